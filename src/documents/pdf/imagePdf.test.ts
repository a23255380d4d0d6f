import { expect, it } from "vitest";
import { buildImagePdf } from "./imagePdf";

const jpeg = new Uint8Array([0xff, 0xd8, 0x0a, 0x80, 0xff, 0xd9]);

/** The file with one character for each byte, so that places in the text are places in the file. */
async function read(height: number) {
  const file = buildImagePdf(jpeg, 1588, height, "bill.pdf");
  return Buffer.from(await file.arrayBuffer()).toString("latin1");
}

it("writes a page around the picture, with a table that finds every object", async () => {
  const pdf = await read(2238);
  expect(Buffer.from(pdf.slice(0, 19), "latin1").toString()).toBe("%PDF-1.4\n%âãÏÓ\n");
  expect(pdf).toContain("/Length 40 >>\nstream\nq\n595.28 0 0 838.94 0 2.95 cm\n/Im1 Do\nQ\nendstream\n");
  expect(pdf).toContain(`/Length 6 >>\nstream\n${Buffer.from(jpeg).toString("latin1")}\nendstream\n`);

  const table = Number(/startxref\n(\d+)\n%%EOF\n$/.exec(pdf)![1]);
  expect(pdf.slice(table)).toMatch(/^xref\n0 6\n0000000000 65535 f \n/);
  const offsets = [...pdf.matchAll(/^(\d{10}) 00000 n $/gm)].map(([, offset]) => Number(offset));
  expect(offsets).toEqual([19, 68, 125, 261, 350]);
  offsets.forEach((offset, at) => expect(pdf.slice(offset)).toMatch(new RegExp(`^${at + 1} 0 obj\n`)));
});

it("goes on where the page before ended", async () => {
  const pdf = await read(3400);
  expect(pdf).toContain("/Kids [3 0 R 5 0 R] /Count 2");
  expect([...pdf.matchAll(/(\S+) cm$/gm)].map(([, bottom]) => bottom)).toEqual(["-432.64", "409.25"]);
});
