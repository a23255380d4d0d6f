import { qrCodesIn } from "./barcodeDecoder";
import type { Images } from "./device";

/** More pixels than any code needs; some phones have no room for a photo of twice that. */
const LARGEST_PHOTO = 4096;
/** Characters of a file that is kept although it cannot be drawn: a far larger one would stop the sync. */
const LARGEST_UNDRAWN = 10_000_000;

export const browserImages: Images = {
  async readPicture(file) {
    const original = await readFile(file);
    if (!original.startsWith("data:image/")) throw new Error("not a picture");
    await loadImage(original);
    return original;
  },

  // On white: the dark squares of a see-through picture would lie on black.
  qrCodesIn: async (picture) => qrCodesIn(draw(await loadImage(picture), LARGEST_PHOTO, "#fff")),

  async imageToDataURL(file, max = 512) {
    const original = await readFile(file);
    const png = original.startsWith("data:image/png") || /\.png$/i.test(file.name);
    try {
      const image = await loadImage(original);
      return png ? draw(image, max).toDataURL("image/png") : draw(image, max, "#fff").toDataURL("image/jpeg", 0.85);
    } catch {
      if (original.length > LARGEST_UNDRAWN) throw new Error("Could not read image");
      return original;
    }
  },

  async compressPhoto(file, max = 256) {
    const url = URL.createObjectURL(file);
    try {
      return draw(await loadImage(url), max).toDataURL("image/jpeg", 0.82);
    } catch {
      throw new Error("Could not read image");
    } finally {
      URL.revokeObjectURL(url);
    }
  },
};

/** A file as a data URL. */
export function readFile(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(new Error("read failed"));
    reader.readAsDataURL(file);
  });
}

/** A picture, ready to draw. */
export function loadImage(source: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve(image);
    image.onerror = () => reject(new Error("not a picture"));
    image.src = source;
  });
}

/** Draws a picture so that its longer side has at most `max` pixels; it is never enlarged. */
function draw(image: HTMLImageElement, max: number, background?: string): HTMLCanvasElement {
  const { naturalWidth: width, naturalHeight: height } = image;
  if (!width || !height) throw new Error("A drawing without a size of its own.");
  const scale = Math.min(1, max / Math.max(width, height));

  const canvas = document.createElement("canvas");
  canvas.width = Math.max(1, Math.round(width * scale));
  canvas.height = Math.max(1, Math.round(height * scale));
  const pen = canvas.getContext("2d")!;
  if (background) {
    pen.fillStyle = background;
    pen.fillRect(0, 0, canvas.width, canvas.height);
  }
  pen.drawImage(image, 0, 0, canvas.width, canvas.height);
  return canvas;
}
