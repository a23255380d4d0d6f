/** A4 in points. */
const WIDTH = 595.28;
const HEIGHT = 841.89;

/**
 * Writes a PDF of A4 pages around one JPEG picture, which is as wide as the page and goes on from page to page. The
 * picture is stored once, unchanged.
 */
export function buildImagePdf(jpeg: Uint8Array<ArrayBuffer>, width: number, height: number, fileName: string): File {
  const drawnHeight = (height / width) * WIDTH;
  const count = Math.max(1, Math.ceil(drawnHeight / HEIGHT));
  const pages = Array.from({ length: count }, (_, page) => page);
  const picture = 3 + 2 * count;

  const encoder = new TextEncoder();
  const parts: Uint8Array<ArrayBuffer>[] = [];
  let length = 0;
  const put = (bytes: Uint8Array<ArrayBuffer>) => {
    parts.push(bytes);
    length += bytes.length;
  };
  const write = (...lines: string[]) => put(encoder.encode(lines.map((line) => `${line}\n`).join("")));

  const offsets: number[] = [];
  const object = (...lines: string[]) => {
    offsets.push(length);
    write(`${offsets.length} 0 obj`, ...lines);
  };

  // The second line holds bytes above 127, by which programs see that the file is not plain text.
  write("%PDF-1.4", "%âãÏÓ");
  object("<< /Type /Catalog /Pages 2 0 R >>", "endobj");
  const kids = pages.map((page) => `${3 + 2 * page} 0 R`).join(" ");
  object(`<< /Type /Pages /Kids [${kids}] /Count ${count} >>`, "endobj");
  for (const page of pages) {
    const resources = `<< /XObject << /Im1 ${picture} 0 R >> >>`;
    object(
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${WIDTH} ${HEIGHT}] /Resources ${resources} /Contents ${4 + 2 * page} 0 R >>`,
      "endobj",
    );
    // Points count from the bottom of the page: each page pulls the picture up by one page more.
    const bottom = (page + 1) * HEIGHT - drawnHeight;
    const content = `q\n${WIDTH} 0 0 ${drawnHeight.toFixed(2)} 0 ${bottom.toFixed(2)} cm\n/Im1 Do\nQ\n`;
    object(`<< /Length ${content.length} >>`, "stream", `${content}endstream`, "endobj");
  }
  object(
    `<< /Type /XObject /Subtype /Image /Width ${width} /Height ${height} /ColorSpace /DeviceRGB /BitsPerComponent 8 /Filter /DCTDecode /Length ${jpeg.length} >>`,
    "stream",
  );
  put(jpeg);
  write("", "endstream", "endobj");

  const start = length;
  const size = offsets.length + 1;
  const entries = offsets.map((offset) => `${String(offset).padStart(10, "0")} 00000 n `);
  write("xref", `0 ${size}`, "0000000000 65535 f ", ...entries);
  write("trailer", `<< /Size ${size} /Root 1 0 R >>`, "startxref", String(start), "%%EOF");
  return new File(parts, fileName, { type: "application/pdf" });
}
