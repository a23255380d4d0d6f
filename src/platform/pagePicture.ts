import { fillSheets } from "./sheets";

export interface Picture {
  jpeg: Uint8Array<ArrayBuffer>;
  width: number;
  height: number;
}

const TIME_LIMIT = 12_000;
/** The time that pictures and fonts get to settle. */
const SETTLE = 200;
/** Pixels of the picture in one of the page: about 192 to the inch. */
const SHARPNESS = 2;
/** Room for the sign of a font, in pixels of the page. */
const SIGN = 24;
/** The tallest picture that every browser can hold. */
const LONGEST_SIDE = 32_767;

/**
 * Draws a complete printed page as one picture, however long the page is, without showing it. The rows of long tables
 * are moved so that none lies across two sheets of A4.
 */
export async function pagePicture(html: string): Promise<Picture> {
  if (!globalThis.document) throw new Error("renderInvoiceHtmlToPdf can only be executed in a browser context");
  const frame = document.createElement("iframe");
  frame.style.cssText =
    "position:fixed;left:-9999px;top:0;width:794px;height:1123px;border:0;background:#fff;opacity:0;pointer-events:none;z-index:-1";
  frame.ariaHidden = "true";
  frame.tabIndex = -1;
  // Nothing in the page may run, least of all its print dialog.
  frame.setAttribute("sandbox", "allow-same-origin");

  let timer: ReturnType<typeof setTimeout>;
  const tooLate = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error("PDF generation timed out")), TIME_LIMIT);
  });
  try {
    // What still goes on in the frame after the time is up ends without a trace.
    return await Promise.race([draw(frame, html), tooLate]);
  } finally {
    clearTimeout(timer!);
    frame.remove();
  }
}

async function draw(frame: HTMLIFrameElement, html: string): Promise<Picture> {
  const loaded = new Promise((resolve) => frame.addEventListener("load", resolve, { once: true }));
  frame.srcdoc = html.replace(/<script>[^<]*<\/script>/g, "");
  document.body.append(frame);
  await loaded;
  const page = frame.contentDocument;
  if (!page) throw new Error("Could not access iframe document");

  const sheet = page.querySelector<HTMLElement>(".page") ?? page.body;
  await Promise.all([
    new Promise((resolve) => setTimeout(resolve, SETTLE)),
    page.fonts.ready,
    ...[...page.images].map(makeReadable),
  ]);
  sheet.style.margin = "0";
  sheet.style.boxShadow = "none";
  fillSheets(sheet);

  const width = sheet.offsetWidth;
  const height = sheet.offsetHeight;
  const letters = await drawLetters(sheet, width, height, await stylesOf(page));
  const canvas = roomFor(width, height);
  const pen = canvas.getContext("2d")!;
  pen.drawImage(letters, 0, 0, width * SHARPNESS, height * SHARPNESS, 0, 0, canvas.width, canvas.height);
  pen.scale(canvas.width / width, canvas.height / height);
  for (const image of page.images) drawImage(pen, image, sheet);

  const jpeg = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, "image/jpeg", 0.95));
  if (!jpeg) throw new Error("This device could not make a picture of the page.");
  return { jpeg: new Uint8Array(await jpeg.arrayBuffer()), width: canvas.width, height: canvas.height };
}

/** A picture from another server may only be read when that server allows it; else its place stays empty. */
async function makeReadable(image: HTMLImageElement) {
  if (/^https?:/.test(image.src) && new URL(image.src).origin !== location.origin) {
    image.crossOrigin = "anonymous";
    image.src = `${image.src}`;
  }
  await image.decode().catch(() => {});
}

/**
 * The page as a vector picture. It brings all its styles along, so its text can be taken as it stands; asking for the
 * computed style of every element, as for a part of a screen, takes four times as long: too long for a phone.
 */
async function drawLetters(sheet: HTMLElement, width: number, height: number, styles: string) {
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
    if (font) styles = styles.replace(whole, `url("${await asDataUrl(font)}")`);
  }
  return styles;
}

function asDataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(new Error("read failed"));
    reader.readAsDataURL(file);
  });
}

async function loadImage(source: string): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = source;
  await image.decode();
  return image;
}

/** A white canvas for the page, less sharp where the device cannot hold it: one too large stays see-through. */
function roomFor(width: number, height: number): HTMLCanvasElement {
  const canvas = document.createElement("canvas");
  for (let scale = Math.min(SHARPNESS, LONGEST_SIDE / height); scale > 0.3; scale *= 0.8) {
    canvas.width = Math.floor(width * scale);
    canvas.height = Math.floor(height * scale);
    const pen = canvas.getContext("2d");
    if (!pen) continue;
    pen.fillStyle = "#fff";
    pen.fillRect(0, 0, canvas.width, canvas.height);
    if (pen.getImageData(canvas.width - 1, canvas.height - 1, 1, 1).data[3] === 255) return canvas;
  }
  throw new Error("The page is too long for a picture on this device.");
}

/** Photos are put on the canvas one by one: inside a vector picture some browsers leave them out. */
function drawImage(pen: CanvasRenderingContext2D, image: HTMLImageElement, sheet: HTMLElement) {
  const { naturalWidth, naturalHeight } = image;
  if (!naturalWidth || !naturalHeight) return;
  const from = sheet.getBoundingClientRect();
  const box = image.getBoundingClientRect();
  // Each keeps its proportions within its box.
  const scale = Math.min(box.width / naturalWidth, box.height / naturalHeight);
  const [width, height] = [naturalWidth * scale, naturalHeight * scale];
  const left = box.left - from.left + (box.width - width) / 2;
  pen.drawImage(image, left, box.top - from.top + (box.height - height) / 2, width, height);
}
