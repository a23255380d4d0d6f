import { roomFor } from "./canvasRoom";

/** Draws a part of the screen as a PNG picture on white, `sharpness` pixels for each of its own where there is room. */
export async function elementPicture(element: HTMLElement, sharpness: number): Promise<Blob> {
  const { domToBlob } = await import("modern-screenshot");
  await element.ownerDocument.fonts.ready;
  const { canvas, scale } = roomFor(element.offsetWidth, element.offsetHeight, sharpness);
  // Gives its memory back: the picture gets a canvas of its own.
  canvas.width = 0;
  return domToBlob(element, {
    type: "image/png",
    // As laid out: a part that is shown smaller or moved would come out cut.
    width: element.offsetWidth,
    height: element.offsetHeight,
    scale,
    backgroundColor: "#ffffff",
    style: { transform: "none", zoom: "1", margin: "0" },
  });
}
