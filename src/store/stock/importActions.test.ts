import { beforeEach, expect, it, onTestFinished, vi } from "vitest";
import { createBiz, type BizStore } from "../createBiz";
import { anInvoice, anItem, aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { aJewellerySale } from "@/test/jewelleryBills";
import { createTestPlatform } from "@/test/testPlatform";
import { partyFinder } from "../parties/matching";
import type { ImportBatch } from "../records/stock";
import { keptOfImport, PAID_BEFORE_IMPORT } from "./importUndo";

let shop: BizStore;
const books = () => shop.getState();
const rice = aProduct({ id: "rice", name: "Rice", stock: 10, price: 60 });
const party = aParty({ id: "con_1", name: "Sri Traders", phone: "" });

const batch = (fields: Partial<ImportBatch>): ImportBatch => ({
  label: "items.xlsx",
  products: { add: [], update: [] },
  contacts: { add: [], update: [] },
  suppliers: { add: [], update: [] },
  sales: [],
  ...fields,
});
const recount = (stock: number) =>
  batch({ products: { add: [], update: [{ id: "rice", patch: { stock, price: 65 } }] } });

beforeEach(() => {
  shop = createBiz(createTestPlatform());
  shop.setState({ products: [rice], contacts: [party] });
});

it("takes over a spreadsheet and puts everything back as it was", () => {
  const oldBill = aSale({ mode: "credit", amount: 900 });
  const undo = books().importBatch({
    ...recount(25),
    products: { ...recount(25).products, add: [{ name: "Oil", price: 150, stock: 3 }] },
    contacts: {
      add: [{ name: "Maa Stores" }, { name: "New Kirana" }],
      update: [{ id: "con_1", patch: { phone: "98" } }],
    },
    sales: [oldBill],
  });
  expect(books().products).toMatchObject([
    { stock: 25, price: 65, stockLog: [{ delta: 15, note: "Import" }] },
    { name: "Oil", stockLog: [{ delta: 3, reason: "opening", after: 3 }] },
  ]);
  expect(books().contacts.map(({ name }) => name)).toEqual(["New Kirana", "Maa Stores", "Sri Traders"]);
  expect(books().auditLogs[0].summary).toBe("Imported items.xlsx: 4 new, 2 updated");

  books().crmUpdate("contacts", "con_1", { notes: "edited since" });
  books().undoImport(undo);
  expect([books().products, books().contacts, books().sales]).toEqual([[rice], [party], []]);
});

it("keeps what was sold since the import out of the stock", () => {
  const undo = books().importBatch(recount(25));
  books().addSale(aSale({ lines: [{ productId: "rice", name: "Rice", qty: 4, price: 65 }] }));
  books().undoImport(undo);
  expect(books().products[0]).toMatchObject({ price: 60, stock: 6 });
});

it.each([
  { file: 65, costHistory: [{ cost: 70 }] },
  { file: 70, costHistory: undefined },
])("keeps the cost of ₹70 at which goods were bought since, also where the file has $file", ({ file, costHistory }) => {
  const update = [{ id: "rice", patch: { stock: 25, price: 65, cost: file } }];
  const undo = books().importBatch(batch({ products: { add: [], update } }));
  books().addPurchaseBill({ date: "2026-07-18", total: 350, items: [anItem({ productId: "rice", qty: 5, rate: 70 })] });
  books().undoImport(undo);
  const [{ price, stock, cost, costHistory: history }] = books().products;
  expect({ price, stock, cost }).toEqual({ price: 60, stock: 15, cost: 70 });
  expect(history?.map((each) => ({ cost: each.cost }))).toEqual(costHistory);
});

it.each([
  { sold: 0, stock: 2.5, moves: [2.5] },
  { sold: 1, stock: 2, moves: [2.5, -1] },
])("remembers no stock log for a new price, and its undo keeps the log ($sold sold since)", (after) => {
  books().addProduct({ name: "Dal", kind: "product", unit: "kg", price: 90, stock: 2.5 });
  const dal = () => books().products.find(({ name }) => name === "Dal")!;
  const before = dal();
  const update = [{ id: before.id, patch: { price: 95, stock: 2.5, unit: "pcs" } }];
  const undo = books().importBatch(batch({ products: { add: [], update } }));
  expect(undo.prev.products).toEqual([{ ...before, stockLog: undefined }]);

  if (after.sold) books().addSale(aSale({ lines: [{ productId: before.id, name: "Dal", qty: 1, price: 95 }] }));
  books().undoImport(undo);
  expect({ ...dal(), stockLog: dal().stockLog!.map(({ delta }) => delta) }).toEqual({
    ...before,
    stock: after.stock,
    stockLog: after.moves,
  });
});

it.each([
  { sold: 0, stock: 10, moves: [10] },
  { sold: 1, stock: 9, moves: [10, 15, -1, -15] },
])("remembers no stock log for a new stock, and takes back only its own move ($sold sold since)", (after) => {
  books().addProduct({ name: "Dal", kind: "product", unit: "kg", price: 90, stock: 10 });
  const dal = () => books().products.find(({ name }) => name === "Dal")!;
  const before = dal();
  const undo = books().importBatch(batch({ products: { add: [], update: [{ id: before.id, patch: { stock: 25 } }] } }));
  expect(undo.prev.products).toEqual([{ ...before, stockLog: undefined }]);

  if (after.sold) books().addSale(aSale({ lines: [{ productId: before.id, name: "Dal", qty: 1, price: 95 }] }));
  books().undoImport(undo);
  expect([dal().stock, dal().stockLog!.map(({ delta }) => delta)]).toEqual([after.stock, after.moves]);
});

it("remembers no photo, and its undo leaves the item the one that it has by then", () => {
  shop.setState({ products: [{ ...rice, image: "a photo" }] });
  const undo = books().importBatch(recount(25));
  expect(undo.prev.products).toEqual([rice]);
  books().updateProduct("rice", { image: "a new photo" });
  books().undoImport(undo);
  expect(books().products).toMatchObject([{ price: 60, stock: 10, image: "a new photo" }]);
});

it("puts an item back into its unit, with its stock, that is counted in grams since", () => {
  const kilos = { unit: "kg", stock: 9.5, cost: 40 };
  shop.setState({ products: [{ ...rice, ...kilos }] });
  const update = [{ id: "rice", patch: { cost: 4000 } }];
  const undo = books().importBatch(batch({ products: { add: [], update } }));
  books().updateProduct("rice", { unit: "g", stock: 9500, cost: 4 });
  books().undoImport(undo);
  expect(books().products).toMatchObject([kilos]);
});

it("leaves the new items that are on a bill since", () => {
  const add = ["Sold", "Bought", "Idle"].map((name) => ({ name, price: 10, stock: 3 }));
  const undo = books().importBatch(batch({ products: { add, update: [] } }));
  const [sold, bought] = undo.added.products;
  books().addSale(aSale({ lines: [{ productId: sold, name: "Sold", qty: 1, price: 10 }] }));
  books().addPurchaseBill({ date: "2026-07-18", total: 16, items: [anItem({ productId: bought, qty: 2, rate: 8 })] });
  books().undoImport(undo);
  expect(books().products.map(({ name, stock }) => [name, stock])).toEqual([["Rice", 10], ["Sold", 2], ["Bought", 5]]); // prettier-ignore
});

it("leaves the money that was booked since, with what it is booked on", () => {
  const oldBill = aSale({
    customer: "Ram",
    mode: "credit",
    payments: [aPayment({ amount: 100, note: PAID_BEFORE_IMPORT })],
  });
  const undo = books().importBatch(
    batch({
      contacts: {
        add: ["Pays", "Idle"].map((name) => ({ name, openingBalance: 700 })),
        update: [{ id: "con_1", patch: { address: "Wrong Road", openingBalance: 12_500 } }],
      },
      suppliers: { add: [{ name: "Delivers" }, { name: "Idle" }], update: [] },
      sales: [oldBill, oldBill],
    }),
  );
  for (const id of ["con_1", undo.added.contacts[0]])
    books().crmUpdate("contacts", id, { openingPayments: [aPayment({ amount: 500 })] });
  books().addPurchaseBill({ supplierId: undo.added.suppliers[0], date: "2026-07-18", total: 2360, items: [] });
  books().addSalePayment(undo.added.sales[1], { date: "2026-07-18", amount: 300, mode: "upi" });

  books().undoImport(undo);
  expect(books().contacts.map((one) => [one.name, one.address, shop.books.due(one)])).toEqual([
    ["Pays", undefined, 200],
    ["Sri Traders", undefined, 12_000],
  ]);
  expect(books().suppliers.map(({ name }) => name)).toEqual(["Delivers"]);
  expect(books().sales.map(({ id }) => id)).toEqual([undo.added.sales[1]]);
});

it.each([
  { paid: 5000, owed: 0 },
  { paid: 100, owed: 200 },
])("makes no advance to a supplier of the $paid rupees that were paid since on the balance of the file", (since) => {
  shop.setState({ suppliers: [{ id: "tara", name: "Tara", openingBalance: 300 }] });
  const update = [{ id: "tara", patch: { openingBalance: 5000 } }];
  const undo = books().importBatch(batch({ suppliers: { add: [], update } }));
  books().addSupplierPayment({ supplierId: "tara", date: "2026-07-18", amount: since.paid, mode: "cash" });
  books().undoImport(undo);
  expect(shop.books.supplierLedger(books().suppliers[0]).at(-1)?.balance).toBe(since.owed);
});

it("brings back the old udhar under what was received since, where it covers that", () => {
  books().crmUpdate("contacts", "con_1", { openingBalance: 500 });
  const update = [{ id: "con_1", patch: { openingBalance: 945 } }];
  const undo = books().importBatch(batch({ contacts: { add: [], update } }));
  books().receivePartyPayment("con_1", { date: "2026-07-18", amount: 5, mode: "cash" });
  expect(shop.books.due(books().contacts[0])).toBe(940);
  books().undoImport(undo);
  expect(shop.books.due(books().contacts[0])).toBe(495);
});

it.each(["new", "changed"])("leaves a %s party that has taken in another one since, with the udhar of both", (fate) => {
  shop.setState({ contacts: [{ ...party, openingBalance: 500 }, aParty({ id: "con_2", name: "Sri", phone: "" })] });
  const undo = books().importBatch(
    batch({
      contacts:
        fate === "new"
          ? { add: [{ name: "Sri Traders, Pune", openingBalance: 20 }], update: [] }
          : { add: [], update: [{ id: "con_2", patch: { openingBalance: 20 } }] },
    }),
  );
  const keptId = undo.added.contacts[0] ?? "con_2";
  books().mergeContacts(keptId, "con_1");
  expect(keptOfImport(undo, books())).toEqual(new Set([keptId]));
  books().undoImport(undo);
  expect(shop.books.due(books().contacts.find(({ id }) => id === keptId)!)).toBe(520);
});

it("leaves the khata of a customer who has bought on udhar since, or paid on an old bill", () => {
  const onUdhar = (customer: string) => aSale({ customer, mode: "credit", amount: 1000 });
  const names = ["Buys", "Pays", "Idle", "Pays cash", "Owes for a ring"];
  const undo = books().importBatch(
    batch({
      contacts: { add: names.map((name) => ({ name, phone: "" })), update: [] },
      sales: [onUdhar("Pays"), onUdhar("Idle")],
    }),
  );
  books().addSale(onUdhar("Buys"));
  books().addSale(aSale({ customer: "Pays cash" }));
  books().addJewellerySale(aJewellerySale({ customer: "Owes for a ring" }));
  books().addSalePayment(undo.added.sales[0], { date: "2026-07-18", amount: 300, mode: "upi" });

  books().undoImport(undo);
  expect(books().contacts.map((one) => [one.name, shop.books.due(one)])).toEqual([["Owes for a ring", 0], ["Pays", 700], ["Buys", 1000], ["Sri Traders", 0]]); // prettier-ignore
});

it("leaves an old bill that a GST invoice was made of since", () => {
  const oldBill = aSale({ customer: "Sri Traders", mode: "credit", amount: 900 });
  const undo = books().importBatch(batch({ sales: [oldBill, oldBill] }));
  const [saleId] = undo.added.sales;
  const { id: invoiceId } = books().addInvoice(anInvoice({ billTo: "Sri Traders", saleId }));
  books().updateSale(saleId, { invoiceId });
  books().undoImport(undo);
  expect(books().sales.map(({ id }) => id)).toEqual([saleId]);
});

it.each(["newest", "oldest"])("is back at the start when two imports are undone, the %s first", (first) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const changing = (patch: object) => ({ add: [], update: [{ id: "con_1", patch }] });
  books().importBatch({ ...recount(25), contacts: changing({ openingBalance: 12_500 }) });
  vi.advanceTimersByTime(60_000);
  books().importBatch({ ...recount(30), contacts: changing({ address: "Mill Road" }) });

  const entries = books().auditLogs;
  for (const { id } of first === "newest" ? entries : entries.toReversed()) books().undoActivity(id);
  expect(books().products[0]).toMatchObject({ price: 60, stock: 10 });
  expect(books().contacts).toEqual([party]);
});

it("keeps only the newest ten imports undoable", () => {
  for (let count = 0; count < 11; count++) books().importBatch(recount(count));
  const undoable = books().auditLogs.map((entry) => Boolean(entry.undo?.importData));
  expect(undoable).toEqual([...Array(10).fill(true), false]);
});

it("leaves a party its udhar when the file brings a new phone, and when that is undone", () => {
  const phone = "9800000001";
  shop.setState({ contacts: [{ ...party, phone }], sales: [aSale({ mode: "credit", amount: 900, custPhone: phone })] });
  const khata = () => books().contacts.map((each) => [each.phone, shop.books.due(each)]);

  const update = [{ id: party.id, patch: { phone: "9800000002" } }];
  const undo = books().importBatch(batch({ contacts: { add: [], update } }));
  expect(khata()).toEqual([["9800000002", 900]]);
  books().undoImport(undo);
  expect(khata()).toEqual([[phone, 900]]);
});

it("leaves a party the jewellery bill that names its old phone, printed as it was, when the file brings a new one", () => {
  shop.setState({ contacts: [] });
  const { lines, taxType, date } = aJewellerySale();
  books().addJewellerySale({ customer: "Meera", custPhone: "12345", lines, taxType, date, time: "14:30" });
  const [{ id }] = books().contacts;
  const owner = () => books().jewellerySales.map((bill) => partyFinder(books().contacts)(bill)?.id);
  expect(owner()).toEqual([id]);

  books().importBatch(batch({ contacts: { add: [], update: [{ id, patch: { phone: "9800000002" } }] } }));
  expect(owner()).toEqual([id]);
  expect(books().jewellerySales[0].custPhone).toBe("12345");
});

it("gives a customer what he paid at once, also when his list is undone and comes in again", () => {
  const list = batch({ contacts: { add: [{ name: "Maa Stores", phone: "9800000001" }], update: [] } });
  const undo = books().importBatch(list);
  books().addSale(aSale({ customer: "Maa", custPhone: "9800000001" }));
  books().undoImport(undo);
  expect(books().sales[0].custId).toBeUndefined();

  books().importBatch(list);
  const [maa] = books().contacts;
  books().crmUpdate("contacts", maa.id, { phone: "" });
  expect([books().sales[0].customer, books().sales[0].custId]).toEqual(["Maa", maa.id]);
});
