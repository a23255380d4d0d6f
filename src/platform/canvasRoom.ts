/** The tallest picture that every browser can hold. */
const LONGEST_SIDE = 32_767;

/**
 * A white canvas for a page, and how many pixels it has for each of the page's: fewer than `sharpness` where the device
 * cannot hold it. One too large stays see-through.
 */
export function roomFor(width: number, height: number, sharpness: number) {
  const canvas = document.createElement("canvas");
  for (let scale = Math.min(sharpness, LONGEST_SIDE / height); scale > 0.3; scale *= 0.8) {
    canvas.width = Math.floor(width * scale);
    canvas.height = Math.floor(height * scale);
    const pen = canvas.getContext("2d");
    if (!pen) continue;
    pen.fillStyle = "#fff";
    pen.fillRect(0, 0, canvas.width, canvas.height);
    if (pen.getImageData(canvas.width - 1, canvas.height - 1, 1, 1).data[3] === 255) return { canvas, scale };
  }
  throw new Error("The page is too long for a picture on this device.");
}
