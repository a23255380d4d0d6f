/** A4 in points. */
export const WIDTH = 595.28;
export const HEIGHT = 841.89;

type Bytes = Uint8Array<ArrayBuffer>;

/** One object of a PDF: a dictionary's entries, and for a stream its content. */
export interface PdfObject {
  entries: string;
  /** As a text: ASCII only, with a line end after its last line. */
  stream?: string | Bytes;
}

interface PdfPage {
  /** What is drawn, in the operators of the format. */
  content: string;
  /** What that uses: fonts, pictures. */
  resources: string;
}

/** How a page names the shared object at a place of their list. */
export const sharedObject = (place: number, pageCount: number) => `${3 + 2 * pageCount + place} 0 R`;

/** Puts A4 pages and the objects that they share into a file. */
export function pdfFile(pages: readonly PdfPage[], shared: readonly PdfObject[], fileName: string): File {
  const kids = pages.map((_, at) => `${3 + 2 * at} 0 R`).join(" ");
  const objects: PdfObject[] = [
    { entries: "/Type /Catalog /Pages 2 0 R" },
    { entries: `/Type /Pages /Kids [${kids}] /Count ${pages.length}` },
    ...pages.flatMap(({ content, resources }, at) => [
      {
        entries: `/Type /Page /Parent 2 0 R /MediaBox [0 0 ${WIDTH} ${HEIGHT}] /Resources << ${resources} >> /Contents ${4 + 2 * at} 0 R`,
      },
      { entries: "", stream: content },
    ]),
    ...shared,
  ];

  const encoder = new TextEncoder();
  const parts: Bytes[] = [];
  let length = 0;
  const put = (part: string | Bytes) => {
    const bytes = typeof part === "string" ? encoder.encode(part) : part;
    parts.push(bytes);
    length += bytes.length;
  };
  const write = (...lines: string[]) => put(`${lines.join("\n")}\n`);

  // The second line holds bytes above 127, by which programs see that the file is not plain text.
  write("%PDF-1.4", "%âãÏÓ");
  const offsets = objects.map(({ entries, stream }, at) => {
    const offset = length;
    write(`${at + 1} 0 obj`);
    if (stream === undefined) write(`<< ${entries} >>`);
    else {
      write(`<< ${`${entries} /Length ${stream.length}`.trimStart()} >>`, "stream");
      put(stream);
      write(typeof stream === "string" ? "endstream" : "\nendstream");
    }
    write("endobj");
    return offset;
  });

  const start = length;
  const size = offsets.length + 1;
  const table = offsets.map((offset) => `${String(offset).padStart(10, "0")} 00000 n `);
  write("xref", `0 ${size}`, "0000000000 65535 f ", ...table);
  write("trailer", `<< /Size ${size} /Root 1 0 R >>`, "startxref", String(start), "%%EOF");
  return new File(parts, fileName, { type: "application/pdf" });
}
