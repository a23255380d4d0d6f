import { prepareZXingModule, writeBarcode, type WriterOptions } from "zxing-wasm/writer";
import writer from "zxing-wasm/writer/zxing_writer.wasm?url";
import { afterEach, expect, it, vi } from "vitest";
import { loadDecoder, openBarcodeDecoder } from "./barcodeDecoder";

prepareZXingModule({ overrides: { locateFile: () => writer } });
afterEach(() => vi.unstubAllGlobals());

/** A printed code as the camera sees it. */
async function printed(text: string, format: WriterOptions["format"]): Promise<Blob> {
  const { image } = await writeBarcode(text, { format, scale: 3 });
  return image!;
}

it.each([
  ["8901030865275", "EAN13"],
  ["96385074", "EAN8"],
  ["036000291452", "UPCA"],
  ["RICE-25KG", "Code128"],
  ["15400141288763", "ITF"],
  ["upi://pay?pa=sri@upi&pn=श्री ट्रेडर्स", "QRCode"],
  ["PART 4471", "DataMatrix"],
] as const)("reads %s printed as %s", async (text, format) => {
  const decoder = await loadDecoder();
  expect(await decoder.read(await printed(text, format))).toBe(text);
});

it("believes a short carton code only when two pictures agree", async () => {
  const decoder = await loadDecoder();
  const carton = await printed("123456", "ITF");
  expect([await decoder.read(carton), await decoder.read(carton)]).toEqual(["", "123456"]);
});

it("prefers the device's own decoder, and loads one where that does not start", async () => {
  const formats = vi.fn();
  class Own {
    static getSupportedFormats = async () => ["qr_code", "ean_13"];
    constructor(options: { formats: string[] }) {
      formats(options.formats);
    }
    detect = async () => [{ rawValue: "own", format: "qr_code" }];
  }
  vi.stubGlobal("BarcodeDetector", Own);
  expect(await (await openBarcodeDecoder()).read(new Blob())).toBe("own");
  expect(formats).toHaveBeenCalledWith(["ean_13", "qr_code"]);

  Own.getSupportedFormats = () => Promise.reject(new Error("no service"));
  expect((await openBarcodeDecoder()).pause).toBe(130);
});
