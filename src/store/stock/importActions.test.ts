import { beforeEach, expect, it } from "vitest";
import { createBiz, type BizStore } from "../createBiz";
import { aParty, aProduct, aSale } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import type { ImportBatch } from "../records/stock";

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
