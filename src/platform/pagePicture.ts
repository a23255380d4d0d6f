import { roomFor } from "./canvasRoom";
import { drawLetters, SHARPNESS } from "./pageLetters";
import { closeGaps, fillSheets } from "./pageSheets";

export interface Picture {
  jpeg: Uint8Array<ArrayBuffer>;
  width: number;
  height: number;
}

const TIME_LIMIT = 12_000;
/** The time that pictures and fonts get to settle. */
const SETTLE = 200;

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
  closeGaps(sheet);
  fillSheets(sheet);

  const width = sheet.offsetWidth;
  const height = sheet.offsetHeight;
  const letters = await drawLetters(sheet, width, height);
  const { canvas } = roomFor(width, height, SHARPNESS);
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
