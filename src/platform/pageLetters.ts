import { loadImage, readFile } from "./browserImages";

/** Pixels of the picture in one of the page: about 192 to the inch. */
export const SHARPNESS = 2;
/** Room for the sign of a font, in pixels of the page. */
const SIGN = 24;

/**
 * Everything of a page but its photos, as a vector picture `SHARPNESS` times its size. The page brings all its styles
 * along, so its text can be taken as it stands; asking for the computed style of every element, as for a part of a
 * screen, takes four times as long: too long for a phone.
 */
export async function drawLetters(sheet: HTMLElement, width: number, height: number): Promise<HTMLImageElement> {
  const styles = await stylesOf(sheet.ownerDocument);
  const fonts = [...styles.matchAll(/@font-face\{font-family:"([^"]+)"/g)].map(([, family]) => family);
  // Fonts arrive a moment after the picture that holds them: a sign of each stands below the page to tell.
  const signs = fonts.map(
    (family, at) =>
      `<i style="position:absolute;left:${at * SIGN}px;top:${height}px;font:${SIGN * 0.8}px '${family}'">\u25cc</i>`,
  );
  const text = new XMLSerializer().serializeToString(sheet);
  const letters = await loadImage(asSvg(text + signs.join(""), styles, width, height + SIGN));
  if (await allDrawn(letters, fonts.length, height)) return letters;
  return loadImage(asSvg(text, styles.replace(/@font-face\{[^}]*\}/g, ""), width, height + SIGN));
}

function asSvg(body: string, styles: string, width: number, height: number): string {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width * SHARPNESS}" height="${height * SHARPNESS}" viewBox="0 0 ${width} ${height}"><foreignObject width="${width}" height="${height}"><html xmlns="http://www.w3.org/1999/xhtml"><head><style><![CDATA[${styles} img{visibility:hidden}]]></style></head><body>${body}</body></html></foreignObject></svg>`;
  // One control character pasted into a note would make the whole picture unreadable.
  return `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg.replace(/[^\t\n\r\u0020-\ud7ff\ue000-\ufffd\u{10000}-\u{10ffff}]/gu, ""))}`;
}

/** Waits until the sign of every font is drawn; false when that does not happen. */
async function allDrawn(letters: HTMLImageElement, count: number, top: number): Promise<boolean> {
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = SIGN;
  const pen = canvas.getContext("2d", { willReadFrequently: true })!;
  const size = SIGN * SHARPNESS;

  const isDrawn = (at: number) => {
    pen.clearRect(0, 0, SIGN, SIGN);
    pen.drawImage(letters, at * size, top * SHARPNESS, size, size, 0, 0, SIGN, SIGN);
    const { data } = pen.getImageData(0, 0, SIGN, SIGN);
    // Ink is dark and not see-through.
    return data.some((alpha, index) => index % 4 === 3 && alpha > 0 && data[index - 1] < 160);
  };
  for (let tries = 0; tries < 40; tries++) {
    if (Array.from({ length: count }, (_, at) => isDrawn(at)).every(Boolean)) return true;
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
  return false;
}

/** The page's styles with its fonts inside, since a vector picture fetches nothing. */
async function stylesOf(page: Document): Promise<string> {
  let styles = [...page.querySelectorAll("style")].map((style) => style.textContent).join("\n");
  for (const [whole, address] of styles.matchAll(/url\("([^"]+\.woff2)"\)/g)) {
    const font = await fetch(address).then(
      (answer) => (answer.ok ? answer.blob() : null),
      () => null,
    );
    if (font) styles = styles.replace(whole, `url("${await readFile(font)}")`);
  }
  return styles;
}
