import { expect, it } from "vitest";
import { changeById } from "@/base/lists";
import type { BusinessDocument } from "@/store/records/document";
import type { CreditNote, Sale } from "@/store/records/sales";
import { aCreditNote, anItem, aParty, aProduct, aSale } from "@/test/builders";
import { crossDevices, inOneOrder, STAFF } from "@/test/crossingDevices";
import { firstSeed } from "@/test/dice";
import type { Run } from "./applyOps";
import { applyRuns } from "./applyRuns";

const products = [aProduct({ id: "rice", cost: 10 }), aProduct({ id: "salt", cost: 5 })];
const line = (productId: string, qty: number, cost: number) => ({ productId, name: productId, qty, price: 20, cost });

/** The books once an entry by staff with these records has come. */
function sold(sales: Sale[], creditNotes: CreditNote[], lacksCosts = true) {
  const added = (k: string, records: { id: string }[]) => records.map((v) => ({ k, id: v.id, v }));
  const ops = [...added("sales", sales), ...added("creditNotes", creditNotes)];
  return applyRuns({ products, sales: [] as Sale[], creditNotes: [] as CreditNote[] }, [
    { ops, mode: "new", lacksCosts },
  ]);
}

it("fills in what goods cost that staff sold and took back", () => {
  const sales = [
    aSale({ id: "sale_1", cost: 0, lines: [line("rice", 2, 0), line("salt", 1, 0)] }),
    aSale({ id: "sale_2", cost: 6, lines: [line("rice", 2, 3)] }),
    aSale({ id: "sale_3", cost: 0, productId: "salt", qty: 3 }),
  ];
  const items = [anItem({ productId: "rice", qty: 2, gstRate: 0 })];
  const notes = [
    aCreditNote({ id: "cn_1", saleId: "sale_1", items, cost: 0, restock: true }),
    aCreditNote({ id: "cn_2", saleId: "sale_1", items, cost: 0, restock: false }),
  ];
  const books = sold(sales, notes);
  expect(books.sales.map(({ cost }) => cost)).toEqual([25, 6, 15]);
  expect(books.sales[0]!.lines?.map(({ cost }) => cost)).toEqual([10, 5]);
  expect(books.creditNotes.map(({ cost }) => cost)).toEqual([20, 0]);
  expect(sold(sales, notes, false)).toMatchObject({ sales, creditNotes: notes });
});

it("completes a sale and its return where staff knew the cost of one item, having bought it themselves", () => {
  const sale = aSale({ id: "sale_1", cost: 20, lines: [line("rice", 2, 10), line("salt", 3, 0)] });
  const items = [
    anItem({ productId: "rice", name: "rice", qty: 1 }),
    anItem({ productId: "salt", name: "salt", qty: 1 }),
  ];
  const note = aCreditNote({ id: "cn_1", saleId: "sale_1", items, cost: 10, restock: true });
  expect(sold([sale], [note])).toMatchObject({ sales: [{ cost: 35 }], creditNotes: [{ cost: 15 }] });
});

it("gives a late sale the cost of before the owner's purchase, and not of before a member's after that", () => {
  const pays = (was: number, cost: number, lacksCosts = false): Run => ({
    ops: [{ k: "products", id: "rice", f: ["cost"], was: { cost: was }, v: aProduct({ id: "rice", cost }) }],
    mode: "had",
    ahead: true,
    lacksCosts,
  });
  // The member has not seen what the owner paid.
  const own = [pays(10, 50), pays(0, 60, true)];
  const comes = (books: object, k: string, v: { id: string }) =>
    applyRuns(books, [{ ops: [{ k, id: v.id, v }], mode: "new", lacksCosts: true }, ...own]);
  const morning = { products: [aProduct({ id: "rice", cost: 60 })], sales: [], contacts: [], deletedRecords: [] };
  const sale = aSale({ id: "sale_1", cost: 0, lines: [line("rice", 2, 0)] });
  expect(comes(comes(morning, "contacts", aParty()), "sales", sale)).toMatchObject({ sales: [{ cost: 20 }] });
});

type Books = Pick<BusinessDocument, "products" | "sales" | "deletedRecords">;

const STORIES = Number(process.env.STORIES) || 400;
const MORNING: Books = {
  products: ["rice", "dal"].map((id) => aProduct({ id, cost: 100 })),
  sales: [],
  deletedRecords: [],
};

it("gives what staff sell one cost on both of the owner's devices, however changes of that cross", () => {
  const first = firstSeed();
  for (let seed = first; seed < first + STORIES; seed++) {
    const { devices, inOrder } = crossDevices(seed, 20, MORNING, (books, name, { pick, oneIn }, device) => {
      const { id: productId, cost } = pick(books.products);
      if (oneIn(2))
        return { ...books, products: changeById(books.products, productId, (item) => ({ ...item, cost: name })) };
      const lines = [{ productId, name: productId, qty: 1, price: 200, cost: device === STAFF ? 0 : cost }];
      return { ...books, sales: [aSale({ id: `${name}`, lines, cost: lines[0]!.cost }), ...books.sales] };
    });
    const expected = inOneOrder(inOrder);
    for (const { id, books } of devices) if (id !== STAFF) expect(inOneOrder(books), `SEED=${seed}`).toEqual(expected);
  }
});
