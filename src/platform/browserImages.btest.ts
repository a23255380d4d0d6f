import { expect, it } from "vitest";
import { browserImages } from "./browserImages";

/** A picture of one colour. */
async function picture(width: number, height: number, colour: string, name = "photo.png") {
  const canvas = new OffscreenCanvas(width, height);
  const pen = canvas.getContext("2d")!;
  pen.fillStyle = colour;
  pen.fillRect(0, 0, width, height);
  return new File([await canvas.convertToBlob()], name);
}

async function look(url: string) {
  const bitmap = await createImageBitmap(await (await fetch(url)).blob());
  const pen = new OffscreenCanvas(bitmap.width, bitmap.height).getContext("2d")!;
  pen.drawImage(bitmap, 0, 0);
  return {
    type: url.split(";")[0],
    size: [bitmap.width, bitmap.height],
    pixel: [...pen.getImageData(0, 0, 1, 1).data],
  };
}

it.each([
  [800, 600, 256, [256, 192]],
  [100, 50, 256, [100, 50]],
  [900, 1, 256, [256, 1]],
  [600, 800, 320, [240, 320]],
])("cuts a photo of %i x %i down to %i", async (width, height, max, size) => {
  const photo = await look(await browserImages.compressPhoto(await picture(width, height, "transparent"), max));
  expect(photo).toEqual({ type: "data:image/jpeg", size, pixel: [0, 0, 0, 255] });
});

it("keeps a PNG see-through and puts anything else on white", async () => {
  const logo = await picture(1024, 512, "transparent");
  expect(await look(await browserImages.imageToDataURL(logo))).toEqual({
    type: "data:image/png",
    size: [512, 256],
    pixel: [0, 0, 0, 0],
  });
  const webp = new File([logo], "logo.webp", { type: "image/webp" });
  expect(await look(await browserImages.imageToDataURL(webp, 64))).toEqual({
    type: "data:image/jpeg",
    size: [64, 32],
    pixel: [255, 255, 255, 255],
  });
});

it("copes with a file that is no picture", async () => {
  const text = new File(["hello"], "note.txt", { type: "text/plain" });
  await expect(browserImages.compressPhoto(text)).rejects.toThrow("Could not read image");
  expect(await browserImages.imageToDataURL(text)).toBe("data:text/plain;base64,aGVsbG8=");
  const scan = new File([new Uint8Array(8_000_000)], "signature.tif", { type: "image/tiff" });
  await expect(browserImages.imageToDataURL(scan)).rejects.toThrow("Could not read image");
});
