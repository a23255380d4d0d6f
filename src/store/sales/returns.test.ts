import { describe, expect, it } from "vitest";
import { anInvoice, anItem, aProduct, aSale } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { createBiz } from "../createBiz";
import { saleBalance } from "../parties/dues";
import { noteNet } from "../gst/profit";
import type { BusinessDocument } from "../records/document";
import type { InvoiceItem } from "../records/sales";
import { pnl } from "./pnl";
import { priceReturn, returnableQty, returnRows } from "./returns";
import { soldBill } from "./soldBill";

function aShop(document: Partial<BusinessDocument> = {}) {
  const store = createBiz(createTestPlatform());
  store.setState({ products: [aProduct({ id: "soap", stock: 100, cost: 15, price: 20, hsn: "3401" })], ...document });
  const state = store.getState;
  return {
    store,
    state,
    stock: () => state().products[0].stock,
    /** Soap on credit: two boxes of 12 at 240 and 4 pieces free, 18 % GST, 10 % off. */
    invoiced: () =>
      state().addInvoice(
        anInvoice({
          items: [soap({ qty: 2, packSize: 12, rate: 240, discount: 48 }), soap({ qty: 4, rate: 0, free: true })],
        }),
        { mode: "credit" },
      ),
    note: (id: string) => state().creditNotes.find((note) => note.id === id),
    balance: () => saleBalance(state().sales[0]),
    ledgerEnd: () => store.books.ledger(state().contacts[0]).at(-1)?.balance,
    /** Returns as the dialog does: so much of each line that it lists, or all that is left. */
    giveBack(source: { invoiceId?: string; saleId?: string }, quantities?: number[]) {
      const bill = soldBill(state(), source)!;
      const items = returnRows(bill).map(({ line, left }, place) => ({ ...line, qty: quantities?.[place] ?? left }));
      const { total, refund } = priceReturn(bill, items);
      state().addCreditNote({ ...back, ...source, items });
      expect(state().creditNotes[0]).toMatchObject({ total, refund });
      return state().creditNotes[0];
    },
  };
}

const soap = (fields: Partial<InvoiceItem>) => anItem({ name: "Soap", productId: "soap", ...fields });
const back = { date: "2026-07-20", restock: true };

it("returns to four decimals, in the packing it was sold in first", () => {
  const sold = [soap({ qty: 2, packSize: 12 }), soap({ qty: 5 }), anItem({ name: "Saffron", qty: 0.125 })];
  const notes = [{ items: [soap({ qty: 7 })] }];
  expect(returnableQty(sold, notes)).toEqual([1.8333, 0, 0.125]);
});

describe("goods of an invoice", () => {
  it("come back once, whether through the invoice or through its sale", () => {
    const { state, invoiced, note, stock, balance } = aShop();
    const { id: invoiceId, saleId } = invoiced();
    expect([stock(), balance()]).toEqual([72, 509.76]);

    // The sale shows pieces at 20; the note takes price, GST and discount from the invoice: 6 x 20 - 12, with 18 %.
    const first = note(state().addCreditNote({ ...back, saleId, items: [soap({ qty: 6, rate: 20, gstRate: 0 })] }));
    expect(first).toMatchObject({ invoiceId, saleId, total: 127.44, cost: 90, refund: 0 });
    expect(first?.items).toMatchObject([{ qty: 6, rate: 20, gstRate: 18, discount: 12 }]);

    const rest = [soap({ qty: 2, packSize: 12, rate: 240, discount: 48 }), soap({ qty: 9, rate: 0, free: true })];
    const second = note(state().addCreditNote({ ...back, invoiceId, items: rest }));
    expect(second?.items).toMatchObject([{ qty: 18, rate: 20, discount: 36 }, { qty: 4 }]);
    expect([stock(), balance()]).toEqual([100, 0]);
    expect(state().addCreditNote({ ...back, saleId, items: rest })).toBe("");
  });

  it("take off the tax that their note shows", () => {
    const { state, giveBack } = aShop();
    // 5% of 12.5 kg is 27.18, 13.59 twice; of half a kilo it is 1.08, and a share of the 27.18 would be 1.09.
    const items = [anItem({ name: "Rice", rate: 7000, gstRate: 5 }), anItem({ qty: 12.5, rate: 43.5, gstRate: 5 })];
    const { id: invoiceId } = state().addInvoice(anInvoice({ items }), { mode: "credit" });
    expect(giveBack({ invoiceId }, [0, 0.5]).total).toBe(22.83);
    expect(pnl(state(), () => true)).toMatchObject({ revenue: 7522, gst: 376.1 });
    giveBack({ invoiceId });
    expect(pnl(state(), () => true)).toMatchObject({ revenue: 0, gst: 0 });
  });

  it("leave no crumbs when loose pieces and then the rest of the boxes come back", () => {
    const { state, invoiced, stock } = aShop();
    const { id: invoiceId, saleId, items } = invoiced();
    const pieces = (qty: number) => [soap({ qty, rate: 20, gstRate: 0 })];
    state().addCreditNote({ ...back, saleId, items: pieces(2) });
    state().addCreditNote({ ...back, invoiceId, items });
    expect(stock()).toBe(100);
    expect(state().addCreditNote({ ...back, saleId, items: pieces(1) })).toBe("");
  });

  it("are credited as they were paid when only the invoice was deleted", () => {
    const { state, invoiced, note, balance } = aShop();
    const { id, saleId } = invoiced();
    state().deleteInvoice(id);
    const paid = note(state().addCreditNote({ ...back, saleId, items: [soap({ qty: 24, rate: 20, gstRate: 0 })] }));
    expect([paid?.total, noteNet(paid!), balance()]).toEqual([509.76, 432, 0]);
  });

  it("are listed in packs on the invoice until one is opened, and in pieces on the sale", () => {
    const { state, invoiced, giveBack } = aShop();
    const { id: invoiceId, saleId } = invoiced();
    const firstRow = (source: object) => returnRows(soldBill(state(), source)!)[0];
    const inPieces = { qty: 24, rate: 20, gstRate: 18, discount: 48 };
    expect(firstRow({ saleId })).toMatchObject({ line: inPieces, left: 24 });
    giveBack({ invoiceId }, [1, 0]);
    expect(firstRow({ invoiceId })).toMatchObject({ line: { qty: 2, rate: 240, packSize: 12 }, left: 1 });
    giveBack({ saleId }, [5, 0]);
    expect(firstRow({ invoiceId })).toMatchObject({ line: inPieces, left: 7 });
  });

  it("are set off against the line of their own rate", () => {
    const { state, giveBack, balance } = aShop();
    const items = [soap({ qty: 10, rate: 80, gstRate: 0 }), soap({ qty: 5, rate: 100, gstRate: 0 })];
    const { id: invoiceId } = state().addInvoice(anInvoice({ items }), { mode: "credit" });
    state().addCreditNote({ ...back, invoiceId, items: [items[1]] });
    expect(returnableQty(items, [{ items: [items[1]] }])).toEqual([10, 0]);
    expect([state().creditNotes[0].total, giveBack({ invoiceId }).total, balance()]).toEqual([500, 800, 0]);
  });

  it.each([
    [1, 0.9667, 29],
    [20, 0.3333, 10],
  ])("come back to the gram when %d kg of a bag go first, then the rest", (first, bags, kilos) => {
    const { state, giveBack, stock } = aShop({ products: [aProduct({ id: "dal", unit: "kg", stock: 30 })] });
    const bag = anItem({ productId: "dal", unit: "bag", packSize: 30, rate: 3000, gstRate: 0 });
    const { id: invoiceId, saleId } = state().addInvoice(anInvoice({ items: [bag] }), { mode: "credit" });
    giveBack({ saleId }, [first]);
    expect(returnableQty([bag], state().creditNotes)).toEqual([bags]);
    state().addCreditNote({ ...back, invoiceId, items: [{ ...bag, qty: bags }] });
    expect(state().creditNotes[0]).toMatchObject({ items: [{ qty: kilos, unit: "kg", rate: 100 }], refund: 0 });
    expect([state().sales[0].returned, stock()]).toEqual([3000, 30]);
  });

  it("keep the GST, cess and discount of their own line when only the invoice was deleted", () => {
    const { state, giveBack } = aShop();
    const items = [
      anItem({ gstRate: 0 }),
      soap({ qty: 2, packSize: 10, rate: 500, discount: 100, gstRate: 28, cessRate: 12 }),
    ];
    const { id, saleId } = state().addInvoice(anInvoice({ items, shipping: 50 }), { mode: "cash" });
    state().deleteInvoice(id);
    expect([giveBack({ saleId }, [1, 0]).total, giveBack({ saleId }, [0, 10]).total]).toEqual([1000, 630]);
    expect(noteNet(state().creditNotes[0])).toBe(450);
  });

  it("share the tax evenly on an old sale that kept nothing of its deleted invoice", () => {
    const lines = [{ name: "Soap", qty: 10, price: 100 }];
    const { giveBack } = aShop({ sales: [aSale({ id: "s", invoiceId: "gone", lines, amount: 1180, tax: 180 })] });
    const note = giveBack({ saleId: "s" }, [5]);
    expect([note.total, noteNet(note)]).toEqual([590, 500]);
  });

  it("do not come back a second time after their sale was deleted, nor count against profit", () => {
    const { state, invoiced, giveBack, stock } = aShop();
    const { id: invoiceId, saleId = "" } = invoiced();
    state().deleteSale(saleId);
    const note = giveBack({ invoiceId });
    expect(note).toMatchObject({ saleId, restock: false, cost: 0, total: 509.76 });
    expect(pnl(state(), () => true)).toMatchObject({ revenue: 0, gst: 0, profit: 0 });
    expect(stock()).toBe(100);
    state().deleteCreditNote(note.id);
    expect(stock()).toBe(100);
  });

  it("pay back no more than was paid on a credit bill whose sale was deleted", () => {
    const { state, invoiced, giveBack } = aShop();
    const { id: invoiceId, saleId = "" } = invoiced();
    state().addSalePayment(saleId, { date: "2026-07-18", amount: 200, mode: "cash" });
    state().deleteSale(saleId);
    expect([giveBack({ invoiceId }, [1, 0]).refund, giveBack({ invoiceId }).refund]).toEqual([0, 200]);
  });

  it("move once when the bill and its return are both deleted", () => {
    const { state, invoiced, stock } = aShop();
    const { id: invoiceId, saleId = "" } = invoiced();
    const noteId = state().addCreditNote({ ...back, invoiceId, items: [soap({ qty: 1, packSize: 12, rate: 240 })] });
    state().deleteSale(saleId);
    expect(stock()).toBe(100);
    state().deleteCreditNote(noteId);
    expect(stock()).toBe(100);
  });
});

describe("goods sold at the counter", () => {
  const line = { productId: "soap", name: "Soap", qty: 5, price: 23.6, cost: 15 };

  it("keep the price paid, with the GST inside it noted", () => {
    const { state, note } = aShop();
    state().updateProduct("soap", { gstRate: 18 });
    const saleId = state().addSale(aSale({ amount: 118, lines: [line] }));
    const items = [soap({ qty: 2, rate: 23.6, gstRate: 0 })];
    const returned = note(state().addCreditNote({ ...back, saleId, items, restock: false, refundMode: "upi" }));
    expect(returned).toMatchObject({ total: 47.2, cost: 0, refund: 47.2, refundMode: "upi" });
    expect(returned?.items).toMatchObject([{ gstRate: 0, soldGst: 18, hsn: "3401" }]);
    expect(state().sales[0]).toMatchObject({ returned: 47.2, refunded: 47.2 });
  });
});

it("spreads a discount on a whole counter bill over what comes back", () => {
  const { giveBack } = aShop({
    sales: [aSale({ id: "s", amount: 900, lines: [{ name: "Soap", qty: 10, price: 100 }] })],
  });
  expect(giveBack({ saleId: "s" })).toMatchObject({ total: 900, refund: 900 });
});

describe("a counter sale of 1,000 that became an invoice of 1,180", () => {
  function converted(mode: string) {
    const shop = aShop();
    const saleId = shop
      .state()
      .addSale(aSale({ mode, lines: [{ productId: "soap", name: "Soap", qty: 10, price: 100 }] }));
    const { id: invoiceId } = shop.state().addInvoice(anInvoice({ saleId, items: [soap({ qty: 10, rate: 100 })] }));
    shop.state().updateSale(saleId, { invoiceId });
    return { ...shop, saleId, invoiceId };
  }

  it("pays nothing out when it is unpaid and returned whole", () => {
    const { state, giveBack, invoiceId, ledgerEnd, balance } = converted("credit");
    const note = giveBack({ invoiceId });
    expect([note.total, note.refund, state().sales[0].returned, ledgerEnd()]).toEqual([1180, 0, 1000, 0]);
    state().deleteCreditNote(note.id);
    expect([balance(), ledgerEnd()]).toEqual([1000, 1000]);
  });

  it.each([false, true])("pays back no more than was paid (invoice deleted meanwhile: %s)", (isDeleted) => {
    const { state, giveBack, saleId, invoiceId, ledgerEnd } = converted("cash");
    expect(giveBack({ invoiceId }, [5]).refund).toBe(590);
    if (isDeleted) state().deleteInvoice(invoiceId);
    expect([giveBack({ saleId }).refund, ledgerEnd()]).toEqual([410, 0]);
  });
});

it("puts goods back into their batch, also when the counter sale became an invoice, which names none", () => {
  const batches = [{ no: "B1", exp: "2027-06", qty: 10 }];
  const { state, giveBack } = aShop({ products: [aProduct({ id: "syrup", stock: 10, batchTrack: true, batches })] });
  const syrup = { productId: "syrup", name: "Syrup", qty: 4 };
  const saleId = state().addSale(aSale({ amount: 400, lines: [{ ...syrup, price: 100 }] }));
  const { id: invoiceId } = state().addInvoice(anInvoice({ saleId, items: [anItem({ ...syrup, rate: 100 })] }));
  state().updateSale(saleId, { invoiceId });
  giveBack({ invoiceId }, [3]);
  expect(state().products[0]).toMatchObject({ stock: 9, batches: [{ no: "B1", exp: "2027-06", qty: 9 }] });
});

it.each([
  [50, 42.37, 18],
  [1000, 781.25, 28],
])("leaves no paisa of a bill that was rounded off to %d", (amount, rate, gstRate) => {
  const { state, giveBack, balance } = aShop();
  const saleId = state().addSale(aSale({ mode: "credit", amount }));
  const items = [soap({ rate, gstRate })];
  const { id: invoiceId } = state().addInvoice(anInvoice({ saleId, items, roundOff: true }));
  state().updateSale(saleId, { invoiceId });
  expect([giveBack({ invoiceId }).refund, state().sales[0].returned, balance()]).toEqual([0, amount, 0]);
});

it.each(["credit", "cash"])("credits a %s bill to the paisa when its goods come back one by one", (mode) => {
  const { state, giveBack, balance } = aShop();
  const items = [soap({ qty: 2, rate: 10.2, gstRate: 5 })];
  const { id: invoiceId } = state().addInvoice(anInvoice({ items }), { mode });
  const refunds = [giveBack({ invoiceId }, [1]).refund, giveBack({ invoiceId }).refund];
  expect([state().sales[0].returned, balance(), refunds]).toEqual([21.42, 0, mode === "cash" ? [10.72, 10.7] : [0, 0]]);
});

describe("what the party owes after a return", () => {
  const onCredit = (fields = {}) =>
    aShop({ sales: [aSale({ id: "s", mode: "credit", lines: [{ name: "Rent", qty: 10, price: 100 }], ...fields })] });
  const rent = (qty: number) => [anItem({ name: "Rent", qty, rate: 100, gstRate: 0 })];

  it("counts money paid back once the cheque that covered it bounces", () => {
    const { state, balance } = onCredit();
    const cheque = { no: "123456", status: "pending" as const };
    state().addSalePayment("s", { date: "2026-07-18", amount: 700, mode: "cheque", group: "rcpt_1", cheque });
    state().addCreditNote({ ...back, saleId: "s", items: rent(5) });
    expect([balance(), state().creditNotes[0].refund]).toEqual([0, 200]);
    state().setChequeStatus("rcpt_1", "bounced", "2026-07-25");
    expect(balance()).toBe(700);
  });

  it("is open again when the return that had closed the bill is deleted", () => {
    const { state, balance } = onCredit();
    const noteId = state().addCreditNote({ ...back, saleId: "s", items: rent(4) });
    state().addSalePayment("s", { date: "2026-07-21", amount: 600, mode: "cash" });
    expect(state().sales[0].collected).toBe(true);
    state().deleteCreditNote(noteId);
    expect([balance(), state().sales[0].collected]).toEqual([400, false]);
  });

  it("is open again, and what was collected by hand stays paid, when the return had come first", () => {
    const { state, balance } = onCredit();
    const noteId = state().addCreditNote({ ...back, saleId: "s", items: rent(4) });
    state().updateSale("s", { collected: true, collectedMode: "UPI", collectedDate: "2026-07-21" });
    state().deleteCreditNote(noteId);
    expect(state().sales[0].payments).toMatchObject([{ amount: 600, mode: "upi", date: "2026-07-21" }]);
    expect(balance()).toBe(400);
  });

  it("stays settled when the bill was marked as collected by hand", () => {
    const { state, balance } = onCredit({ collected: true });
    state().deleteCreditNote(state().addCreditNote({ ...back, saleId: "s", items: rent(4) }));
    expect([balance(), state().sales[0].collected]).toEqual([0, true]);
  });
});

it.each([
  ["before its invoice adds GST", ["return", "bill"]],
  ["and of which the invoice is deleted then", ["bill", "return", "unbill"]],
  ["before an invoice that is deleted", ["return", "bill", "unbill"]],
])("leaves no profit of a counter sale without GST that comes back whole %s", (_, steps) => {
  const { state, giveBack } = aShop({ products: [aProduct({ id: "rope", gstRate: undefined })] });
  const lines = [{ productId: "rope", name: "Rope", qty: 12, price: 100 }];
  const saleId = state().addSale(aSale({ amount: 1200, cost: 0, lines }));
  const work: Record<string, () => void> = {
    return: () => giveBack({ saleId }),
    bill: () => {
      const items = [anItem({ productId: "rope", qty: 12, rate: 100, gstRate: 18 })];
      state().updateSale(saleId, { invoiceId: state().addInvoice(anInvoice({ saleId, items })).id });
    },
    unbill: () => state().deleteInvoice(state().invoices[0].id),
  };
  for (const step of steps) work[step]();
  expect(pnl(state(), () => true)).toMatchObject({ revenue: 0, gst: 0, profit: 0 });
});

it.each(["before", "after"])(
  "leaves no profit where one item came back %s an invoice added GST to the other",
  (when) => {
    const products = [aProduct({ id: "soap", gstRate: 18 }), aProduct({ id: "rope", gstRate: undefined })];
    const { state, giveBack } = aShop({ products });
    const lines = [
      { productId: "soap", name: "Soap", qty: 1, price: 118 },
      { productId: "rope", name: "Rope", qty: 1, price: 100 },
    ];
    const saleId = state().addSale(aSale({ amount: 218, cost: 0, lines }));
    if (when === "before") giveBack({ saleId }, [1, 0]);
    const items = ["soap", "rope"].map((productId) => anItem({ productId, qty: 1, rate: 100, gstRate: 18 }));
    const { id } = state().addInvoice(anInvoice({ saleId, items }));
    state().updateSale(saleId, { invoiceId: id });

    if (when === "after") giveBack({ invoiceId: id }, [1, 0]);
    giveBack({ invoiceId: id });
    expect(pnl(state(), () => true)).toMatchObject({ revenue: 0, gst: 0, profit: 0 });
  },
);
