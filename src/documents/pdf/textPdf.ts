import { zlibSync } from "fflate";
import type { Lettering, LetterPicture } from "@/platform/lettering";
import { helveticaCodes, helveticaWidth } from "./helvetica";
import { HEIGHT, pdfFile, type PdfObject, sharedObject } from "./pdfFile";

export interface TextStyle {
  /** In points. */
  size: number;
  bold?: boolean;
  /** As "#17201c". */
  color: string;
}

export type TextPdf = ReturnType<typeof createTextPdf>;

/** Points in a millimetre. */
const MM = 72 / 25.4;
const FONTS = ["Helvetica", "Helvetica-Bold"].map((name) => ({
  entries: `/Type /Font /Subtype /Type1 /BaseFont /${name} /Encoding /WinAnsiEncoding`,
}));

/**
 * A PDF of A4 pages with real text, measured in millimetres from the top left corner. A text that Helvetica cannot
 * write is drawn by `lettering` and placed as a picture, which is stored once however often it stands.
 */
export function createTextPdf(lettering: Lettering) {
  const pages: string[][] = [[]];
  let page = pages[0];
  const pictures = new Map<string, Omit<LetterPicture, "ink"> & { name: string; color: string; packed: Bytes }>();

  const pictureOf = (text: string, { bold = false, color }: TextStyle) => {
    const key = `${bold}${color}${text}`;
    if (!pictures.has(key)) {
      const { ink, ...measures } = lettering.draw(text, bold);
      pictures.set(key, { ...measures, name: `/T${pictures.size}`, color, packed: pack(ink) });
    }
    return pictures.get(key)!;
  };

  return {
    widthOf(text: string, { size, bold = false }: TextStyle): number {
      const line = oneLine(text);
      const codes = helveticaCodes(line);
      return ((codes ? helveticaWidth(codes, bold) : lettering.widthOf(line, bold)) * size) / MM;
    },
    /** `y` is the baseline. */
    text(text: string, x: number, y: number, style: TextStyle): void {
      const line = oneLine(text);
      const codes = helveticaCodes(line);
      if (codes) {
        const hex = codes.map((code) => code.toString(16)).join("");
        const font = `/F${style.bold ? 1 : 0} ${style.size} Tf`;
        page.push(`BT ${rgb(style.color)} rg ${font} ${place(x, y)} Td <${hex}> Tj ET`);
        return;
      }
      const { name, width, height, em, origin } = pictureOf(line, style);
      const pixel = style.size / em / MM;
      const corner = place(x - origin.x * pixel, y + (height - origin.y) * pixel);
      page.push(`q ${points(width * pixel)} 0 0 ${points(height * pixel)} ${corner} cm ${name} Do Q`);
    },
    fill(x: number, y: number, width: number, height: number, color: string): void {
      page.push(`${rgb(color)} rg ${place(x, y + height)} ${points(width)} ${points(height)} re f`);
    },
    /** A level line. */
    rule(from: number, to: number, y: number, thickness: number, color: string): void {
      page.push(`${rgb(color)} RG ${points(thickness)} w ${place(from, y)} m ${place(to, y)} l S`);
    },
    addPage(): void {
      pages.push((page = []));
    },
    /** Goes back to each page in turn. */
    onEveryPage(draw: (number: number, count: number) => void): void {
      pages.forEach((each, at) => {
        page = each;
        draw(at + 1, pages.length);
      });
    },
    toFile(fileName: string): File {
      const shared: PdfObject[] = [...FONTS];
      const add = (object: PdfObject) => sharedObject(shared.push(object) - 1, pages.length);
      // A picture is a plain area of the colour, seen through its ink.
      const named = [...pictures.values()].map(({ name, width, height, color, packed }) => {
        const image = `/Type /XObject /Subtype /Image /Width ${width} /Height ${height} /Filter /FlateDecode`;
        const ink = add({ entries: `${image} /ColorSpace /DeviceGray /BitsPerComponent 8`, stream: packed });
        const entries = `${image} /ColorSpace [/Indexed /DeviceRGB 0 <${color.slice(1)}>] /BitsPerComponent 1 /SMask ${ink}`;
        return `${name} ${add({ entries, stream: pack(new Uint8Array(Math.ceil(width / 8) * height)) })}`;
      });
      const fonts = FONTS.map((_, at) => `/F${at} ${sharedObject(at, pages.length)}`);
      const resources = `/Font << ${fonts.join(" ")} >> /XObject ${add({ entries: named.join(" ") })}`;
      const drawn = pages.map((steps) => ({ content: `${steps.join("\n")}\n`, resources }));
      return pdfFile(drawn, shared, fileName);
    },
  };
}

type Bytes = Uint8Array<ArrayBuffer>;
const pack = (bytes: Uint8Array) => zlibSync(bytes, { level: 3, mem: 4 }) as Bytes;

/** Also the narrow space that browsers put before "pm" becomes a plain one. */
const oneLine = (text: string) => text.replace(/\s/g, " ");
const points = (millimetres: number) => (millimetres * MM).toFixed(2);
const place = (x: number, y: number) => `${points(x)} ${points(HEIGHT / MM - y)}`;
const rgb = (color: string) =>
  [1, 3, 5].map((at) => (parseInt(color.slice(at, at + 2), 16) / 255).toFixed(3)).join(" ");
