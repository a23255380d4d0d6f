/** A line of text as a picture. Its measures are in pixels, of which `em` make one font size. */
export interface LetterPicture {
  /** How much ink each pixel has, from 0 to 255, row by row. */
  ink: Uint8Array;
  width: number;
  height: number;
  em: number;
  /** Where the text's baseline begins, from the top left corner. */
  origin: { x: number; y: number };
}

/** Measures and draws text of any script. */
export interface Lettering {
  /** In font sizes. */
  widthOf(text: string, bold: boolean): number;
  draw(text: string, bold: boolean): LetterPicture;
}

/** At 9 points, that is 512 pixels to the inch. */
const EM = 64;
const fontOf = (bold: boolean) =>
  `${bold ? 700 : 400} ${EM}px Helvetica, Arial, "Noto Sans Devanagari", "Noto Sans Bengali", sans-serif`;

/** The browser's lettering, once it has the fonts for these characters. Offline it may have only those of the device. */
export async function browserLettering(characters: string): Promise<Lettering> {
  await Promise.allSettled([false, true].map((bold) => document.fonts.load(fontOf(bold), characters)));
  const canvas = document.createElement("canvas");
  const pen = canvas.getContext("2d", { willReadFrequently: true })!;
  const measure = (text: string, bold: boolean) => {
    pen.font = fontOf(bold);
    return pen.measureText(text);
  };

  return {
    widthOf: (text, bold) => measure(text, bold).width / EM,
    draw(text, bold) {
      const box = measure(text, bold);
      const origin = { x: Math.ceil(box.actualBoundingBoxLeft) + 1, y: Math.ceil(box.actualBoundingBoxAscent) + 1 };
      const width = (canvas.width = Math.max(1, origin.x + Math.ceil(box.actualBoundingBoxRight) + 1));
      const height = (canvas.height = Math.max(1, origin.y + Math.ceil(box.actualBoundingBoxDescent) + 1));
      // A canvas forgets its font with its size.
      pen.font = fontOf(bold);
      pen.fillText(text, origin.x, origin.y);
      const { data } = pen.getImageData(0, 0, width, height);
      const ink = new Uint8Array(width * height);
      for (let at = 0; at < ink.length; at++) ink[at] = data[4 * at + 3];
      return { ink, width, height, em: EM, origin };
    },
  };
}
