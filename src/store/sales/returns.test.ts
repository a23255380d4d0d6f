import { describe, expect, it } from "vitest";
import { anInvoice, anItem, aProduct, aSale } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { createBiz } from "../createBiz";
import { saleBalance } from "../parties/dues";
import { noteNet } from "../gst/profit";
import type { BusinessDocument } from "../records/document";
import type { InvoiceItem } from "../records/sales";
import { returnableQty } from "./returns";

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
    expect(second?.items).toMatchObject([{ qty: 1.5, discount: 36 }, { qty: 4 }]);
    expect([stock(), balance()]).toEqual([100, 0]);
    expect(state().addCreditNote({ ...back, saleId, items: rest })).toBe("");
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

  it("stays settled when the bill was marked as collected by hand", () => {
    const { state, balance } = onCredit({ collected: true });
    state().deleteCreditNote(state().addCreditNote({ ...back, saleId: "s", items: rent(4) }));
    expect([balance(), state().sales[0].collected]).toEqual([0, true]);
  });
});
