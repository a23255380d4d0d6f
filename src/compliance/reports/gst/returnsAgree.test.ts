/*
 * Checks that the GSTR-1 JSON, the period summary and, in several tests, the profit report agree
 * on a sale and its returns, whatever happens to the records afterwards: an item gets a rate, an
 * invoice is added or deleted, the seller joins or leaves GST. Each test drives a store through
 * its own actions, then reads the reports from the resulting state. The order of those actions is
 * what is being tested, so moving a call can change the case. Many tests start from the same
 * counter sale of ten soaps at 118, which is 1180 with tax inside, or 1000 and 180 at 18%.
 */
import { expect, it } from "vitest";
import { createBiz } from "@/store/createBiz";
import type { Business } from "@/store/records/business";
import type { Product } from "@/store/records/stock";
import { pnl } from "@/store/sales/pnl";
import { returnRows } from "@/store/sales/returns";
import { soldBill } from "@/store/sales/soldBill";
import { anInvoice, aProduct, aSale } from "@/test/builders";
import { aRing } from "@/test/jewelleryBills";
import { DAL, PUNE_SELLER, SOAP, SOAP_AND_DAL, taxMonth } from "@/test/taxMonth";
import { createTestPlatform } from "@/test/testPlatform";
import { gstr1Json } from "../../shared/gstr1";
import { gstSummary } from "./gstPeriod";

/** Ten soaps at 118 are sold at the counter in July. */
function aCounterSale(soap: Partial<Product>, seller: Partial<Business> = {}) {
  const { getState, setState } = createBiz(createTestPlatform());
  // This replaces the whole product list but keeps the id, so a later call changes the item to
  // which the sale's line points.
  const stock = (fields: Partial<Product>) => setState({ products: [aProduct({ id: "soap", ...fields })] });
  setState({ business: { ...PUNE_SELLER, ...seller } });
  stock(soap);
  const lines = [{ productId: "soap", name: "Soap", qty: 10, price: 118 }];
  const saleId = getState().addSale(aSale({ date: "2026-07-10", amount: 1180, cost: 0, lines }));
  return {
    getState,
    stock,
    saleId,
    // The line is read from the bill as it stands at the time of the call, so a return made after
    // an invoice was linked or a product deleted is built from that newer state.
    takeBack(qty: number, date = "2026-07-20") {
      const [{ line }] = returnRows(soldBill(getState(), { saleId })!);
      getState().addCreditNote({ saleId, date, items: [{ ...line, qty }], restock: false });
    },
    // Both reports read one snapshot of the state. The end may be the 31st in any month, since
    // dates are compared as text.
    filed(month = "2026-07") {
      const books = getState();
      const summary = gstSummary(books, { start: `${month}-01`, end: `${month}-31` });
      return { summary, ...gstr1Json(books.invoices, books.creditNotes, books.business, month, books) };
    },
  };
}

// The item has no rate when it is sold or returned. At 18% each soap is worth 100 before tax, so
// July keeps 10 - 2 = 8 soaps and 800, while the return of August stands alone there as -100.
it("files a return under the rate and the HSN code that its item got later, as it does the sale", () => {
  const { getState, stock, takeBack, filed } = aCounterSale({});
  takeBack(2);
  takeBack(1, "2026-08-02");
  stock({ gstRate: 18, hsn: "3401" });
  const { json, warnings, summary } = filed();
  expect(warnings).toEqual([]);
  expect(json.b2cs).toMatchObject([{ rt: 18, txval: 800, camt: 72 }]);
  expect(json.hsn.hsn_b2c).toMatchObject([{ hsn_sc: "3401", qty: 8, txval: 800 }]);
  expect(summary.hsn).toEqual([{ hsn: "3401", qty: 8, taxable: 800, tax: 144, rate: 18 }]);
  expect(filed("2026-08").json.b2cs).toMatchObject([{ rt: 18, txval: -100, camt: -9 }]);
  expect(pnl(getState(), (date) => date.startsWith("2026-07"))).toMatchObject({ revenue: 800, gst: 144 });
});

it.each([
  // Two of ten at 118 came back.
  ["got a rate only for that", {}, { rt: 18, txval: 944, camt: 84.96 }],
  ["had another rate", { gstRate: 18 }, { rt: 5, txval: 944, camt: 23.6 }],
])("files a return with the GST of the invoice that its sale got later, where the item %s", (_, soap, left) => {
  // The invoice puts its tax on top of 118 instead of taking it out, so the eight soaps left are
  // worth 944, not 800. CGST is then 84.96 at 18% and 23.60 at 5%.
  const { getState, saleId, takeBack, filed } = aCounterSale(soap);
  takeBack(2);
  const { id } = getState().addInvoice(
    anInvoice({ saleId, items: [{ ...SOAP, qty: 10, rate: 118, gstRate: left.rt }] }),
  );
  // The invoice already names its sale; this sets the link from the sale to the invoice, as a sale
  // without it would count as a counter sale too.
  getState().updateSale(saleId, { invoiceId: id });
  const { json, summary } = filed();
  expect(json.b2cs).toMatchObject([left]);
  expect(json.hsn.hsn_b2c).toMatchObject([{ qty: 8, txval: left.txval }]);
  // A second row would mean that the return went under another rate than the invoice.
  expect(summary.rates).toHaveLength(1);
  // CGST and SGST are equal here, so twice the one is the whole GST.
  expect(pnl(getState(), () => true).gst).toBe(2 * left.camt);
});

it("files goods that were exempt when they were sold, and their return, without the tax that they got later", () => {
  // A rate of 0 is a known rate, unlike a missing one, so the later 5% must not replace it. The
  // full price of the eight soaps left, 8 × 118 = 944, is the taxable value.
  const { stock, takeBack, filed } = aCounterSale({ gstRate: 0, hsn: "1006" });
  stock({ gstRate: 5, hsn: "1006" });
  takeBack(2);
  const { json, warnings } = filed();
  expect(warnings).toEqual([]);
  expect(json.b2cs).toMatchObject([{ rt: 0, txval: 944, camt: 0, samt: 0 }]);
});

it("files the counter sales of an item that was deleted since, and their return, under its HSN code", () => {
  const { getState, takeBack, filed } = aCounterSale({ gstRate: 18, hsn: "3401" });
  // The product is gone before the return is made, so neither the sale nor the return can take its
  // rate and code from the stock list.
  getState().deleteProduct("soap");
  takeBack(2);
  const { json, warnings } = filed();
  expect(warnings).toEqual([]);
  expect(json.hsn.hsn_b2c).toMatchObject([{ hsn_sc: "3401", rt: 18, qty: 8, txval: 800 }]);
});

it("files each item of a sale at its rate, also one that it got later, once the invoice of the sale is deleted", () => {
  const { getState, setState } = createBiz(createTestPlatform());
  const [soap, dal] = SOAP_AND_DAL;
  // The dal has no rate at the time of the sale and gets its 5% only with the next change of the
  // products.
  setState({ business: PUNE_SELLER, products: [soap, { ...dal, gstRate: undefined }] });
  const lines = [soap, dal].map(({ id, name }, at) => ({ productId: id, name, qty: 1, price: [118, 105][at] }));
  const saleId = getState().addSale(aSale({ date: "2026-07-10", amount: 223, lines }));
  setState({ products: SOAP_AND_DAL });
  const { id } = getState().addInvoice(anInvoice({ saleId, billTo: "Sir Traders", items: [SOAP, DAL] }));
  getState().updateSale(saleId, { invoiceId: id });
  // The sale outlives its invoice and is filed from the counter again. Its prices hold the tax, so
  // 118 at 18% and 105 at 5% both leave 100; one rate for the whole bill would miss that.
  getState().deleteInvoice(id);
  const books = getState();
  const { json, warnings } = gstr1Json(books.invoices, books.creditNotes, books.business, "2026-07", books);
  expect(warnings).toEqual([]);
  expect(json.b2cs).toMatchObject([
    { rt: 18, txval: 100, camt: 9 },
    { rt: 5, txval: 100, camt: 2.5 },
  ]);
});

it("follows a consumer's IGST sale into the own state when only its invoice is deleted", () => {
  const { getState, setState } = createBiz(createTestPlatform());
  setState(taxMonth());
  getState().deleteInvoice(getState().invoices.find(({ no }) => no === "INV-0002")!.id);
  const books = getState();
  const { json, warnings } = gstr1Json(books.invoices, books.creditNotes, books.business, "2026-07", books);
  expect(warnings).toEqual([]);
  // The sale of 100000 and its return of 10000 both change to CGST and SGST, and so share a row
  // with the other 18% sales: 100000 + 1000 - 10000 - 200 = 90800, with 9% of it, 8172, for each
  // tax.
  expect(json.b2cs).toMatchObject([{ rt: 5 }, { sply_ty: "INTRA", rt: 18, txval: 90_800, camt: 8172, samt: 8172 }]);
});

it("takes no tax off for the return of a deleted sale, and says so", () => {
  const { getState, saleId, takeBack, filed } = aCounterSale({ gstRate: 18 });
  takeBack(2);
  // The return must come first, as it is made from the sale that is deleted here.
  getState().deleteSale(saleId);
  const { json, warnings, summary } = filed();
  // The JSON leaves out b2cs when it has no rows, but keeps an empty HSN list.
  expect([json.b2cs, json.hsn.hsn_b2c, summary.rates, summary.notes]).toEqual([undefined, [], [], []]);
  expect(warnings).toEqual(["CN-0001: its sale was deleted, so this credit note is left out too."]);
});

it("files neither counter sale nor return of a composition dealer; Tally gets both, without GST", () => {
  const { takeBack, filed } = aCounterSale({ gstRate: 18 }, { gstStatus: "composition" });
  takeBack(2);
  const { json, summary } = filed();
  expect(json.b2cs).toBeUndefined();
  // The note stands among the notes at its full 2 × 118 = 236, yet is not among those deducted.
  // With no rates and no GST on the seller's documents the period is not filed, but it is not
  // empty either.
  expect(summary).toMatchObject({ rates: [], deducted: [], notes: [{ total: 236 }], isFiled: false, isEmpty: false });
  expect(summary.counter).toMatchObject([{ sale: { amount: 1180 }, lines: [{ txval: 1180, camt: 0 }] }]);
});

it("taxes a booked service that is billed like goods from the counter", () => {
  const { getState, setState } = createBiz(createTestPlatform());
  const booking = { id: "a1", date: "2026-07-17", time: "", client: "Asha", status: "upcoming" };
  setState({
    business: PUNE_SELLER,
    products: [aProduct({ id: "facial", kind: "service", gstRate: 18, hsn: "999721" })],
    appointments: [{ ...booking, serviceId: "facial", serviceName: "Facial", amount: 1180 }],
  });
  getState().billAppointment("a1");
  const books = getState();
  // The month is taken from the sale that was made, not from the booking, so the test holds on
  // whatever day the store dates the bill.
  const [{ date }] = books.sales;
  const { json, warnings } = gstr1Json(books.invoices, books.creditNotes, books.business, date.slice(0, 7), books);
  expect(warnings).toEqual([]);
  expect(json.b2cs).toMatchObject([{ rt: 18, txval: 1000, camt: 90, samt: 90 }]);
  expect(gstSummary(books, { start: date, end: date }).counter).toMatchObject([{ sale: { amount: 1180 } }]);
  expect(pnl(books, () => true)).toMatchObject({ revenue: 1000, gst: 180 });
});

// Both rows are for eight soaps left of ten: 800 before tax at 18%, or the full 944 at 0%. The
// last number is what the first sale was worth before the return.
it.each([
  [18, { txval: 800, camt: 72 }, 1000],
  [0, { txval: 944, camt: 0 }, 1180],
])("files the last counter sales at %d %% of a seller who has left GST since, and their return", (rate, left, sold) => {
  const { getState, takeBack, filed } = aCounterSale({ gstRate: rate });
  // The first sale was made while the seller was registered and stays in the return; the second
  // comes after the change and doesn't. Rates are then not empty, which makes the summary count as
  // filed even for a composition dealer.
  getState().setBusiness({ gstStatus: "composition" });
  getState().addSale(
    aSale({ date: "2026-07-11", amount: 590, lines: [{ productId: "soap", name: "Soap", qty: 5, price: 118 }] }),
  );
  takeBack(2);
  const { json, summary } = filed();
  expect(json.b2cs).toMatchObject([{ rt: rate, ...left }]);
  expect(summary.rates).toMatchObject([{ rate, txval: left.txval }]);
  // The newest sale comes first, and its 590 stays whole because no tax is taken out of it.
  expect(summary.counter.map(({ lines }) => lines[0].txval)).toEqual([590, sold]);
});

it("files only the counter sales since the seller came to GST, in the middle of the month", () => {
  const { getState, takeBack, filed } = aCounterSale({ gstRate: 18 }, { gstStatus: "composition" });
  getState().setBusiness({ gstStatus: "registered" });
  getState().addSale(
    aSale({ date: "2026-07-15", amount: 590, lines: [{ productId: "soap", name: "Soap", qty: 5, price: 118 }] }),
  );
  // The return belongs to the first sale, made before the seller charged GST, so it takes nothing
  // off: 500 stays 500 and doesn't become 300.
  takeBack(2);
  const { json, summary } = filed();
  expect(json.b2cs).toMatchObject([{ rt: 18, txval: 500, camt: 45 }]);
  expect(summary.rates).toMatchObject([{ rate: 18, txval: 500 }]);
  expect(summary.counter.map(({ lines }) => lines[0].txval)).toEqual([500, 1180]);
});

it("leaves no loss when a sale comes back whole whose invoice put the tax on top", () => {
  const { getState, saleId, takeBack } = aCounterSale({});
  const { id } = getState().addInvoice(anInvoice({ saleId, items: [{ ...SOAP, qty: 10, rate: 118 }] }));
  getState().updateSale(saleId, { invoiceId: id });
  // Ten soaps at 118 with 18% on top came to 1392.40, more than the counter's 1180. The two
  // returns together must undo that larger amount, or revenue or tax would be left over.
  takeBack(4);
  takeBack(6);
  expect(pnl(getState(), () => true)).toMatchObject({ revenue: 0, gst: 0, profit: 0 });
});

it("files no bill from before the seller charged GST, nor its return; Tally gets both", () => {
  const { getState, setState } = createBiz(createTestPlatform());
  setState({ business: PUNE_SELLER });
  const { id } = getState().addInvoice(
    anInvoice({ date: "2026-07-01", gstStatus: "composition", items: [{ ...SOAP, gstRate: 0 }] }),
  );
  getState().addCreditNote({ invoiceId: id, date: "2026-07-20", items: [{ ...SOAP, gstRate: 0 }], restock: false });
  const books = getState();
  const { json } = gstr1Json(books.invoices, books.creditNotes, books.business, "2026-07", books);
  const summary = gstSummary(books, { start: "2026-07-01", end: "2026-07-31" });
  // Goods at 0% do get a row of their own when they are filed, so empty tables show that the bill
  // was left out and not merely untaxed.
  expect([json.b2cs, json.hsn.hsn_b2c, summary.rates]).toEqual([undefined, [], []]);
  expect([summary.invoices, summary.notes].map((papers) => papers.length)).toEqual([1, 1]);
});

it("files no cancelled jewellery bill but its number, and one that was credited with its credit note", () => {
  const { getState, setState } = createBiz(createTestPlatform());
  setState({ business: PUNE_SELLER });
  const [kept, cancelled, credited] = ["Asha", "Meera", "Noor"].map((customer) =>
    getState().addJewellerySale({ date: "2026-07-10", customer, lines: [aRing()], taxType: "cgst-sgst" }),
  );
  // Both bills are cancelled alike; only the credit note added below sets the second apart, so
  // that it stays in July and is taken off in August.
  for (const { id } of [cancelled, credited]) getState().setJewellerySaleStatus(id, "cancelled");
  const { items } = getState().invoices.find(({ id }) => id === credited.invoiceId)!;
  getState().addCreditNote({ invoiceId: credited.invoiceId, date: "2026-08-02", items, restock: false });

  const books = getState();
  const filed = (month: string) => {
    const { json } = gstr1Json(books.invoices, books.creditNotes, books.business, month, books);
    const { rates, invoices } = gstSummary(books, { start: `${month}-01`, end: `${month}-31` });
    // The summary sorts by rate and the JSON need not, which makes no difference here as there is
    // one rate.
    expect(rates).toMatchObject(json.b2cs!.map(({ rt, txval }) => ({ rate: rt, txval })));
    return { tax: json.b2cs, issued: json.doc_issue.doc_det[0].docs, numbers: invoices.map(({ no }) => no) };
  };
  // Two rings of 60,340 are filed, at 1.5% for each tax. The cancelled bill still counts in the
  // run of three numbers, with one cancelled and two net.
  expect(filed("2026-07")).toMatchObject({
    tax: [{ rt: 3, txval: 120_680, camt: 1810.2, samt: 1810.2 }],
    issued: [{ from: "INV-0001", to: "INV-0003", totnum: 3, cancel: 1, net_issue: 2 }],
    numbers: [credited.invoiceNo, kept.invoiceNo],
  });
  expect(filed("2026-08").tax).toMatchObject([{ rt: 3, txval: -60_340, camt: -905.1, samt: -905.1 }]);
});

it("files an interstate jewellery bill under the state to which it goes, until it is corrected", () => {
  const { getState, setState } = createBiz(createTestPlatform());
  setState({ business: PUNE_SELLER });
  const bill = { date: "2026-07-10", customer: "Asha", lines: [aRing()] };
  const { id } = getState().addJewellerySale({ ...bill, taxType: "igst", placeOfSupply: "29" });
  const filed = () => {
    const { invoices, creditNotes, business } = getState();
    const { json, warnings } = gstr1Json(invoices, creditNotes, business, "2026-07", getState());
    return [json.b2cs, warnings];
  };
  expect(filed()).toMatchObject([[{ sply_ty: "INTER", pos: "29", iamt: 1810.2 }], []]);
  // The state is cleared explicitly, since the bill now belongs to the seller's own state, 27. The
  // tax stays 1810.20 but is split into two halves of 905.10.
  getState().updateJewellerySale(id, { taxType: "cgst-sgst", placeOfSupply: undefined });
  expect(filed()).toMatchObject([[{ sply_ty: "INTRA", pos: "27", camt: 905.1 }], []]);
});
