import { expect, it } from "vitest";
import { toBase64 } from "../cipher/base64";
import { createCipher } from "../cipher/cipher";
import { randomBytes } from "../cipher/keys";
import { createBoxing } from "../staff/boxing";
import { applyOps } from "./applyOps";
import { findChanges } from "./changes";
import type { Fields, JournalOp } from "./journalOps";
import { sealEntry } from "./sealEntry";

const cipher = createCipher();
const boxing = createBoxing(cipher);
const keys = { businessKey: toBase64(randomBytes(32)), ownerOnlyKey: toBase64(randomBytes(32)) };

/** New prices for all items and a sale of the first, written down and read again. */
async function repriced(count: number) {
  const item = { price: 60, cost: 50, stock: 10, stockLog: [{ delta: 10 }] };
  const before = { products: Array.from({ length: count }, (_, at) => ({ ...item, id: `p${at}` })) };
  const sold = { stock: 6, stockLog: [{ delta: 10 }, { delta: -4 }] };
  const after = { products: before.products.map((each, at) => ({ ...each, price: 65, ...(at === 0 && sold) })) };
  return { before, after, ops: await writtenDown(before, after) };
}

async function writtenDown(before: Fields, after: Fields) {
  const change = { biz: "b", by: "owner", seq: 1, keys, ops: findChanges(before, after) };
  const { iv, data } = (await sealEntry(change, cipher, boxing))[0].text;
  const written = JSON.parse(await cipher.decryptWithKey(keys.businessKey, iv, data)) as JournalOp[];
  return boxing.unboxJournalOps(written, keys.ownerOnlyKey);
}

it.each([
  { items: 100, logs: 100 },
  { items: 101, logs: 1 },
])("writes $logs stock logs for $items changed items, and a replay loses none", async ({ items, logs }) => {
  const { before, after, ops } = await repriced(items);
  expect(ops.filter(({ v }) => (v as Fields).stockLog)).toHaveLength(logs);
  expect(applyOps(before, ops, "abs")).toEqual(after);
  expect(applyOps(before, ops, "new")).toEqual(after);
  expect(applyOps(after, ops, "had")).toEqual(after);
});

it("brings back an item that the copy lacks, with its price, cost and stock", async () => {
  const { before, ops } = await repriced(101);
  const { products } = applyOps({ products: before.products.slice(0, 100) }, ops, "new");
  expect(products[100]).toEqual({ id: "p100", price: 65, cost: 50, stock: 10 });
});

it("writes only the log lines that came and went for a count of many items, and a sale meanwhile stays", async () => {
  const [oldest, kept, counted, sold] = [1, 2, 7, -3].map((delta) => ({ delta }));
  const shop = (stock: number, ...stockLog: Fields[]) => ({
    products: Array.from({ length: 101 }, (_, at) => ({ id: `p${at}`, cost: 50, stock, stockLog })),
  });
  const [before, after] = [shop(3, oldest, kept), shop(10, kept, counted)];
  const ops = await writtenDown(before, after);
  expect(ops[0]).toMatchObject({ v: { stockLog: [counted] }, was: { stock: 3, stockLog: [oldest] } });
  for (const [document, mode] of [
    [before, "new"],
    [before, "abs"],
    [after, "abs"],
    [after, "had"],
  ] as const)
    expect(applyOps(document, ops, mode)).toEqual(after);
  expect(applyOps(shop(0, kept, sold), ops, "new")).toEqual(shop(7, kept, sold, counted));
});

it("writes only the lines that came and went for a bill from an item with a long log", async () => {
  const lines = Array.from({ length: 8 }, (_, at) => ({ delta: -1 - at }));
  const shop = (stock: number, stockLog: Fields[]) => ({ products: [{ id: "p", cost: 50, stock, stockLog }] });
  const [before, after] = [shop(20, lines.slice(0, 6)), shop(14, lines.slice(1, 7))];
  const ops = await writtenDown(before, after);
  expect(ops).toMatchObject([{ v: { stockLog: [lines[6]] }, was: { stock: 20, stockLog: [lines[0]] } }]);
  expect(applyOps(before, ops, "abs")).toEqual(after);
  expect(applyOps(after, ops, "had")).toEqual(after);
  const soldHere = [...lines.slice(1, 6), lines[7]];
  expect(applyOps(shop(13, soldHere), ops, "new")).toEqual(shop(7, [...soldHere, lines[6]]));
  expect(applyOps({ products: [] }, ops, "new")).toEqual(shop(14, [lines[6]]));
});

it.each([
  { change: "a sale", image: "old", written: undefined },
  { change: "a new photo", image: "new", written: "new" },
  { change: "the removal of a photo", image: undefined, written: undefined },
])("writes the photo of an item only where it is new: $change", async ({ image, written }) => {
  const shop = (stock: number, photo?: string) => ({ products: [{ id: "p", cost: 50, stock, image: photo }] });
  const [before, after] = [shop(10, "old"), shop(9, image)];
  const ops = await writtenDown(before, after);
  expect((ops[0].v as Fields).image).toBe(written);
  expect(applyOps(before, ops, "abs")).toEqual(after);
  expect(applyOps(before, ops, "new")).toEqual(after);
});

it("writes the logo, the signature and the QR of a business only where they are new", async () => {
  const old = { name: "Sri Jewellers", gstin: "", logo: "logo", signatureImage: "sign", qrImage: "qr" };
  const before = { business: old };
  const after = { business: { ...old, jewellery: { makingRate: 8 }, logo: "new" } };
  const ops = await writtenDown(before, after);
  expect(ops[0].v).toEqual({ name: "Sri Jewellers", gstin: "", jewellery: { makingRate: 8 }, logo: "new" });
  for (const mode of ["abs", "new", "had"] as const) expect(applyOps(before, ops, mode)).toEqual(after);
});
