import { expect, it } from "vitest";
import type { BizStore } from "@/store/createBiz";
import { aProduct } from "@/test/builders";
import { settle, startDevice } from "@/test/startDevice";
import { type TestPlatform, createTestPlatform } from "@/test/testPlatform";
import { createJournalStore } from "./journalStore";

const PIN = "482913";

/** A device whose databases refuse to write while they are named in `refusing`. */
async function aDevice() {
  const platform = createTestPlatform();
  const refusing = new Set<string>();
  const { open } = platform.databases;
  platform.databases.open = async (name, ...shape) => {
    const database = await open(name, ...shape);
    const full = () => Promise.reject(new DOMException("The disk is full.", "QuotaExceededError"));
    return { ...database, write: (changes) => (refusing.has(name) ? full() : database.write(changes)) };
  };
  const refuse = (...names: ("journal" | "vault")[]) => {
    refusing.clear();
    for (const name of names) refusing.add(`ravelkit-${name}`);
    platform.test.storage = names.includes("vault") ? "full" : "ok";
  };
  return { platform, refuse, biz: await startDevice(platform) };
}

/** A saved business with 100 kg of rice. */
async function openShop() {
  const device = await aDevice();
  const { biz, platform } = device;
  await biz.getState().setupPin(PIN, { name: "Sri Traders" });
  biz.setState({ products: [aProduct({ id: "rice", stock: 100 })] });
  await biz.getState().flushSave();
  await settle(platform);
  return device;
}

/** 10 kg on credit to a new party: an invoice, a sale, stock, a party, a counter and the log. */
function bill(biz: BizStore) {
  const items = [{ productId: "rice", name: "Rice", qty: 10, rate: 100, gstRate: 5 }];
  biz.getState().addInvoice({ date: "2026-07-17", billTo: "Ram", items, taxType: "cgst-sgst" }, { mode: "credit" });
}

const booksOf = (biz: BizStore) => {
  const { invoices, sales, products, contacts, invoiceSeq } = biz.getState();
  const due = contacts.map(biz.books.due);
  return { invoices: invoices.length, sales: sales.length, stock: products[0].stock, due, invoiceSeq };
};
const NONE = { invoices: 0, sales: 0, stock: 100, due: [], invoiceSeq: 1 };
const ONE = { invoices: 1, sales: 1, stock: 90, due: [1050], invoiceSeq: 2 };
const TWO = { invoices: 2, sales: 2, stock: 80, due: [2100], invoiceSeq: 3 };

async function afterPowerCut(platform: TestPlatform) {
  const biz = await startDevice(platform.test.restart());
  expect(await biz.getState().unlock(PIN)).toBe(true);
  return booksOf(biz);
}

it.each([
  [0, NONE],
  [1, ONE],
])("has a bill whole or not at all when the power fails after %i writes", async (writes, books) => {
  const { platform, biz } = await openShop();
  platform.test.stopAfterWrites(writes);
  bill(biz);
  await settle(platform);
  expect(await afterPowerCut(platform)).toEqual(books);
});

it("counts a bill once, and keeps the lock in the log, when both come in one run", async () => {
  const { platform, biz } = await openShop();
  bill(biz);
  biz.getState().lock();
  await settle(platform);
  const later = await startDevice(platform.test.restart());
  await later.getState().unlock(PIN);
  expect(booksOf(later)).toEqual(ONE);
  expect(later.getState().auditLogs.filter(({ action }) => action === "security.lock")).toHaveLength(1);
});

it("leaves out of the entry what came with a change of session", async () => {
  const { platform, biz } = await openShop();
  bill(biz);
  biz.setState({ session: { kind: "owner" }, invoiceSeq: 50 });
  bill(biz);
  await biz.getState().whenStored();
  expect(await afterPowerCut(platform)).toEqual(TWO);
});

it.each([
  { how: "in the journal", refusing: [], isStored: true, books: ONE },
  { how: "in the journal when no save gets through", refusing: ["vault"], isStored: true, books: ONE },
  { how: "by a save when the journal refuses", refusing: ["journal"], isStored: true, books: ONE },
  { how: "nowhere when both refuse", refusing: ["journal", "vault"], isStored: false, books: NONE },
] as const)("answers when a bill is stored: $how", async ({ refusing, isStored, books }) => {
  const { platform, biz, refuse } = await openShop();
  refuse(...refusing);
  bill(biz);
  expect(await biz.getState().whenStored()).toBe(isStored);
  platform.test.stopAfterWrites(0);
  expect(booksOf(biz)).toEqual(ONE);
  refuse();
  expect(await afterPowerCut(platform)).toEqual(books);
});

it("stores a refused bill with the next one, once the disk has room", async () => {
  const { platform, biz, refuse } = await openShop();
  refuse("journal", "vault");
  bill(biz);
  expect(await biz.getState().whenStored()).toBe(false);
  refuse();
  bill(biz);
  expect(await biz.getState().whenStored()).toBe(true);
  expect(await afterPowerCut(platform)).toEqual(TWO);
});

it("does not trust the journal of a business that was never saved", async () => {
  const { platform, biz, refuse } = await aDevice();
  refuse("vault");
  await biz.getState().setupPin(PIN, { name: "Sri Traders" });
  biz.setState({ products: [aProduct({ id: "rice", stock: 100 })] });
  bill(biz);
  expect(await biz.getState().whenStored()).toBe(false);
  refuse();
  expect(await biz.getState().whenStored()).toBe(true);
  expect(await afterPowerCut(platform)).toEqual(ONE);
});

it.each([
  { writes: 0, entries: 0, items: 1 },
  { writes: 1, entries: 6, items: 10 },
])("cuts a change of 9 MB into entries that are stored together ($writes writes)", async (after) => {
  const { platform, biz } = await openShop();
  const stored = async ({ databases }: TestPlatform) =>
    (await createJournalStore(databases).entries(biz.getState().activeBizId!)).length;
  const before = await stored(platform);
  const added = Array.from({ length: 9 }, (_, at) => aProduct({ id: `p${at}`, image: "x".repeat(1_000_000) }));
  platform.test.stopAfterWrites(after.writes);
  biz.setState(({ products }) => ({ products: [...products, ...added] }));
  await settle(platform);

  const restarted = platform.test.restart();
  const later = await startDevice(restarted);
  expect((await stored(restarted)) - before).toBe(after.entries);
  await later.getState().unlock(PIN);
  expect(later.getState().products).toEqual(biz.getState().products.slice(0, after.items));
});
