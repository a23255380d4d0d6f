/*
 * Tests undoing against a whole business state on a test platform. Each test makes its log entries
 * with the ordinary actions, finds one by its action and undoes it by its id. An undo answers null
 * when it worked and a dictionary key when it was refused, so the tests check that answer and then
 * the records, balances or stock left behind. Some records are put straight into the state, which
 * leaves no entry for them in the log.
 */
import { expect, it } from "vitest";
import { createBiz } from "../createBiz";
import { aCreditNote, aParty, aPayment, aProduct, aSale, anInvoice } from "@/test/builders";
import { aJewellerySale } from "@/test/jewelleryBills";
import { createTestPlatform } from "@/test/testPlatform";
import { partyDue } from "../parties/dues";
import { partyLedger, supplierLedger } from "../parties/ledger";
import { wholeReceipt } from "../parties/receipts";
import { undoCheck } from "./undo";

function open() {
  const biz = createBiz(createTestPlatform());
  biz.setState({ session: { kind: "owner" } });
  // The log has its newest entry first, so this finds the latest one of that action. It reads the
  // state anew on each call, which matters after an undo.
  const entryOf = (action: string) => biz.getState().auditLogs.find((entry) => entry.action === action)!;
  return { biz, get: biz.getState, entryOf };
}

it("undoes an invoiced sale with its invoice and its stock, once", () => {
  const { biz, get, entryOf } = open();
  const dal = aProduct({ stock: 10 });
  biz.setState({ products: [dal] });
  const { id: _, no: _no, ...bill } = anInvoice();
  // Ties the line of the bill to the product, so that the sale takes 1 off the stock of 10 and the
  // undo has to give it back.
  bill.items[0]!.productId = dal.id;
  get().addInvoice(bill, { mode: "credit", paidNow: 100 });
  expect(get().products[0]!.stock).toBe(9);

  const entry = entryOf("sale.create");
  expect(undoCheck(entry, get())).toEqual({ ok: true, warn: "und_warn_payments" });
  expect(get().undoActivity(entry.id)).toBeNull();
  expect([get().sales, get().invoices, get().products[0]!.stock]).toEqual([[], [], 10]);
  // Newest first: the entry for the undo is written after the deletions it caused, and the sale
  // goes before its invoice.
  expect(
    get()
      .auditLogs.slice(0, 3)
      .map((each) => each.action),
  ).toEqual(["activity.undo", "invoice.delete", "sale.delete"]);
  expect(entryOf("sale.create").undoneBy).toBe("Owner");
  // The sale is gone by now as well, but the mark on the entry is looked at first.
  expect(get().undoActivity(entry.id)).toBe("und_why_done");
});

it("keeps the counter sale when only its later invoice is undone", () => {
  const { get, entryOf } = open();
  const { id: _, ...sale } = aSale({ mode: "credit", payments: [aPayment()] });
  const saleId = get().addSale(sale);
  const { id: _id, no: _no, ...bill } = anInvoice({ saleId });
  const invoice = get().addInvoice(bill);
  get().updateSale(saleId, { invoiceId: invoice.id });
  const entry = entryOf("invoice.create");
  // The sale has a payment, yet there is no warning: it was there before the invoice, so it stays
  // and keeps its money.
  expect(undoCheck(entry, get())).toEqual({ ok: true });
  expect(get().undoActivity(entry.id)).toBeNull();
  expect([get().invoices.length, get().sales[0]!.id, get().sales[0]!.invoiceId]).toEqual([0, saleId, undefined]);
});

it("takes a payment back, unless it is gone already", () => {
  const { get, entryOf } = open();
  const { id: _, ...sale } = aSale({ mode: "credit", amount: 1000 });
  const saleId = get().addSale(sale);
  get().addSalePayment(saleId, { date: "2026-07-18", amount: 400, mode: "upi" });
  const entry = entryOf("sale.payment");
  // Only the payment goes, not its sale, so the rule has to look inside the sale to find it
  // missing.
  get().removeSalePayment(saleId, entry.undo!.paymentId!);
  expect(get().undoActivity(entry.id)).toBe("und_why_gone");
});

it("takes back a whole receipt, with old udhar and TDS, also from the party that a merge has moved it to", () => {
  const { biz, get, entryOf } = open();
  const [sri, copy] = [aParty({ id: "sri" }), aParty({ id: "copy", openingBalance: 1000 })];
  biz.setState({ contacts: [sri, copy], sales: [aSale({ mode: "credit", amount: 500 })] });
  // The shared group makes the two payments below one receipt.
  const receipt = { date: "2026-07-18", group: "rcpt_1" };
  // Of these 1100, 1000 settle the opening balance and 100 go to the sale, as do the 100 of TDS.
  // That makes one entry for the party and two for the sale. Of 1000 + 500 owed, 1200 are paid and
  // 300 stay due.
  get().receivePartyPayment("copy", { ...receipt, amount: 1100, mode: "upi" });
  get().receivePartyPayment("copy", { ...receipt, amount: 100, mode: "tds", section: "194Q" });
  // The entries were written while the money lay with "copy". From here on it has to be found with
  // "sri".
  get().mergeContacts("sri", "copy");
  const figures = () => {
    const { contacts, sales } = get();
    return [partyDue(contacts[0], sales), partyLedger(contacts[0], sales).at(-1)?.balance];
  };
  expect(figures()).toEqual([300, 300]);

  const { id, summary } = entryOf("party.payment");
  expect(summary).toBe("Received ₹1000 (upi) from Sri Traders against the opening balance");
  expect(wholeReceipt(entryOf("sale.payment"), get())).toBe("The whole receipt of ₹1,200 goes back, TDS included.");
  // The elements are worked out from left to right, so the figures are read after the undo. All
  // 1200 are back: 300 + 1200 = 1500, though only the entry of the 1000 was named.
  expect([get().undoActivity(id), ...figures()]).toEqual([null, 1500, 1500]);
  const others = get().auditLogs.filter(({ action }) => action === "sale.payment");
  // The other two entries of the receipt count as undone with it, so none of them can be taken
  // back a second time.
  expect(others.map((entry) => undoCheck(entry, get()).why)).toEqual(["und_why_done", "und_why_done"]);
});

it("takes back a payment to a supplier, but not for staff, who do not have it", () => {
  const { biz, get, entryOf } = open();
  const mill = { id: "mill", name: "Akash Mills", openingBalance: 5000 };
  biz.setState({ suppliers: [mill] });
  const paid = { supplierId: "mill", date: "2026-07-18", mode: "cash" };
  get().addSupplierPayment({ ...paid, amount: 900 });
  get().addSupplierPayment({ ...paid, amount: 100, mode: "tds", group: "paid" });
  // Added last, so that entryOf finds this payment. Its group joins it to the 100 of TDS, while
  // the 900 before them stand alone.
  get().addSupplierPayment({ ...paid, amount: 9000, group: "paid" });
  const { id, summary } = entryOf("supplier.payment");
  expect(summary).toBe("Paid ₹9000 (cash) to Akash Mills");
  expect(wholeReceipt(entryOf("supplier.payment"), get())).toBe("The whole payment of ₹9,100 goes back, TDS included.");
  // The empty list is in a copy of the state, so the real undo below still finds its payment.
  expect(undoCheck(entryOf("supplier.payment"), { ...get(), supplierPayments: [] }).why).toBe("und_why_gone");
  expect(get().undoActivity(id)).toBeNull();
  // Only the 9100 of the group went back. The 900 still count: 5000 - 900 = 4100.
  expect(supplierLedger(mill, [], get().supplierPayments).at(-1)?.balance).toBe(4100);
});

it("does not take back a party together with its old udhar, nor with what was paid of it", () => {
  const { get, entryOf } = open();
  const undo = () => get().undoActivity(entryOf("crm.contacts_create").id);
  get().crmAdd("contacts", { id: "con_asha", name: "Asha" });
  // The balance comes after the party was created, so the refusal rests on the party as it is now,
  // not on what the entry recorded.
  get().crmUpdate("contacts", "con_asha", { openingBalance: 900 });
  expect(undo()).toBe("udhar_pending");
  get().receivePartyPayment("con_asha", { date: "2026-07-18", amount: 900, mode: "upi" });
  // With the balance cleared nothing is due any more, but the payment of 900 is still on the party
  // and holds it back.
  get().crmUpdate("contacts", "con_asha", { openingBalance: undefined });
  expect(undo()).toBe("pos_payment_taken");
});

it("keeps the invoice and the buyer of a jewellery bill", () => {
  const { get, entryOf } = open();
  const { id: _, ...bill } = aJewellerySale({ custPhone: "9800000001" });
  get().addJewellerySale(bill);
  // The bill wrote both entries itself. Its invoice is held back by the bill that points to it,
  // and its buyer by being the customer on that bill.
  expect(["invoice.create", "crm.contacts_create"].map((action) => get().undoActivity(entryOf(action).id))).toEqual([
    "und_why_kind",
    "und_why_party_used",
  ]);
  expect([get().invoices.length, get().contacts.length]).toEqual([1, 1]);
});

it("refuses where something was built on the record since", () => {
  const { biz, get, entryOf } = open();
  const { id: _, ...sale } = aSale({ customer: "Asha", custPhone: "9800000001" });
  const saleId = get().addSale(sale);
  expect(get().undoActivity(entryOf("crm.contacts_create").id)).toBe("und_why_party_used");

  // The note names only the sale and no invoice need exist, so this covers the first half of the
  // test for returns.
  biz.setState({ creditNotes: [aCreditNote({ saleId })] });
  expect(get().undoActivity(entryOf("sale.create").id)).toBe("und_why_returns");

  const { id: _id, ...fields } = aProduct();
  get().addProduct(fields);
  const productId = get().products[0]!.id;
  // Put in directly, so the product is held back by nothing but the line of this bill that names
  // it.
  biz.setState({
    purchaseBills: [{ id: "pur_1", date: "2026-07-01", total: 1, items: [{ ...anInvoice().items[0]!, productId }] }],
  });
  expect(get().undoActivity(entryOf("inventory.product_create").id)).toBe("und_why_item_used");

  biz.setState({ session: { kind: "staff", staffId: "st_1", name: "Ravi", perms: ["sales"] } });
  // The credit note is still there and would give "und_why_returns". The other answer shows that
  // the right to undo is asked for before the rule.
  expect(get().undoActivity(entryOf("sale.create").id)).toBe("und_why_perm");
  expect(get().sales).toHaveLength(1);
});
