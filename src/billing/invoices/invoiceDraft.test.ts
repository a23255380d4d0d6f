import { expect, it } from "vitest";
import { addDays, fmtDate, todayISO } from "@/base/dates";
import { round2 } from "@/base/money";
import { createBiz } from "@/store/createBiz";
import { invoiceTotals } from "@/store/gst/gst";
import { indexInvoices } from "@/store/gst/profit";
import { applyLineRules } from "@/store/parties/pricing";
import type { InvoiceItem, SalesOrder } from "@/store/records/sales";
import { orderPending } from "@/store/sales/orders";
import { pieces } from "@/store/sales/returns";
import { anInvoice, anItem, anOrder, aParty, aProduct, aSale } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { BAD_CHEQUE_NO } from "../shared/cheque";
import { givenFree } from "../shared/lines/lineEdits";
import { splitReason, taxSplitOf } from "../shared/taxSplit";
import { linesOfSale, salesToConvert } from "./convertedSale";
import { dropHandOffs, editedLines, readHandOff } from "./handOffs";
import {
  aboveTotal,
  emptyDraft,
  type InvoiceDraft,
  invoiceOf,
  previewOf,
  saleOptionsOf,
  toUdhar,
  whatIsMissing,
  withoutSale,
} from "./invoiceDraft";

const sri = aParty({ phone: "9800000147", gstin: "29AABCS1429B1ZB", address: "Hubli", creditLimit: 5000 });
const draft = (fields: Partial<InvoiceDraft> = {}) => ({ ...emptyDraft(anItem()), ...fields });
const orderBill = (order: SalesOrder, items: readonly InvoiceItem[]) => draft({ order, items, billTo: order.customer });

it.each([
  ["27", "29AABCS1429B1ZB", "cgst-sgst", true],
  ["", "29AABCS1429B1ZB", "igst", true],
  ["", "2", "cgst-sgst", false],
  ["", "", "cgst-sgst", false],
])("splits the tax for place %j and buyer %j", (placeOfSupply, gstin, taxType, isAutomatic) => {
  const split = taxSplitOf(draft({ placeOfSupply, gstin }), "27 AAAPN0000A1ZU");
  expect([split.taxType, split.isAutomatic]).toEqual([taxType, isAutomatic]);
});

it("says why the tax is split so, also for a state that is in no table", () => {
  expect(splitReason(taxSplitOf(draft({ gstin: "99AABCS1429B1ZB" }), "27AAAPN0000A1ZU"))).toBe(
    "IGST: supply to 99, you are in Maharashtra. Change Place of supply to change it.",
  );
});

it("asks for what is missing, the date too", () => {
  const full = draft({ billTo: "Ram" });
  const items = [anItem()];
  expect([
    whatIsMissing(draft(), items, 100),
    whatIsMissing(full, [], 0),
    whatIsMissing(full, items, 0),
    whatIsMissing({ ...full, date: "" }, items, 100),
    whatIsMissing({ ...full, date: addDays(todayISO(), 1) }, items, 100),
    whatIsMissing(full, items, 100),
  ]).toEqual([
    "Add a customer name to continue.",
    "Add at least one item with a name.",
    "The total is still zero — add a quantity and rate.",
    "Add a date to continue.",
    `The date cannot be after ${fmtDate(todayISO())}.`,
    "",
  ]);
});

it("sends the unpaid part to udhar, never less than nothing", () => {
  const part = draft({ pay: "part", partAmount: 5000, partMode: "upi" });
  expect([toUdhar(part, 3000), toUdhar(part, 8000), toUdhar(draft(), 3000)]).toEqual([0, 3000, 0]);
  expect([aboveTotal(part, 3000), aboveTotal(part, 8000), aboveTotal(part, 0)]).toEqual([2000, 0, 0]);
  expect(saleOptionsOf(part, "g1")).toEqual({ mode: "credit", paidNow: 5000, paidMode: "upi", godownId: "g1" });
  expect(saleOptionsOf(draft({ pay: "upi" }), "")).toEqual({ mode: "upi", godownId: "" });
});

it("asks for the number of a cheque that comes with the bill, and hands it on to be tracked", () => {
  const partCheque = { no: "00451", bank: "", date: "2026-07-20" };
  const part = draft({ billTo: "Ram", pay: "part", partAmount: 5000, partMode: "cheque", partCheque });
  const missing = (more: Partial<InvoiceDraft>) => whatIsMissing({ ...part, ...more }, [anItem()], 9000);
  expect(missing({})).toBe(BAD_CHEQUE_NO);
  for (const other of [{ partAmount: undefined }, { partMode: "upi" }, { pay: "credit" }, { saleId: "s1" }] as const)
    expect(missing(other)).toBe("");

  const cheque = { ...partCheque, no: "004512" };
  expect(missing({ partCheque: cheque })).toBe("");
  expect(saleOptionsOf({ ...part, partCheque: cheque }, "")).toMatchObject({
    paidMode: "cheque",
    cheque: { no: "004512", date: "2026-07-20", status: "pending" },
  });
});

it("bills only the lines with a name and a quantity", () => {
  const items = [anItem(), anItem({ name: " " }), anItem({ qty: 0 })];
  const invoice = invoiceOf(draft({ billTo: " Ram ", items, date: "2027-03-31", shipTo: " " }), { taxType: "igst", supply: "29" }); // prettier-ignore
  expect(invoice).toMatchObject({ billTo: "Ram", fy: "2026-27", placeOfSupply: "29", taxType: "igst" });
  expect(invoice.items).toEqual([items[0]]);
  expect("shipTo" in invoice).toBe(false);
});

it("turns a counter sale into lines: tax inside a price comes out, and without GST the price stays whole", () => {
  const tea = aProduct({ id: "tea", name: "Tea", gstRate: 12, hsn: "0902" });
  const byId = new Map([["tea", tea]]);
  const sale = aSale({
    lines: [
      { name: "Soap", qty: 2, price: 118, gst: 18 },
      { name: "Tea", productId: "tea", qty: 1, price: 100 },
    ],
  });
  const rates = (showsGst: boolean) => linesOfSale(sale, byId, showsGst).map(({ rate, gstRate }) => [rate, gstRate]);
  expect(rates(true)).toEqual([[100, 18], [100, 12]]); // prettier-ignore
  expect(rates(false)).toEqual([[118, 0], [100, 0]]); // prettier-ignore
});

it.each([
  [1, 2499.99, 2499.99],
  [3, 100, 33.333],
  [undefined, 850.5, 850.5],
])("bills %s of one item, sold for ₹%s in all, to the paisa", (qty, amount, rate) => {
  const byId = new Map([["tea", aProduct({ id: "tea", name: "Tea", hsn: "0902", gstRate: 12 })]]);
  const items = linesOfSale(aSale({ productId: "tea", qty, amount }), byId, true);
  expect(items).toEqual([{ name: "Tea", hsn: "0902", qty: qty ?? 1, rate, gstRate: 12, productId: "tea" }]);
  expect(invoiceTotals({ items }).taxable).toBe(amount);
});

it.each([
  ["", { unit: "kg" }],
  [", also once the item is counted in grams", { unit: "g", recounts: [{ unit: "kg", by: 1000, stock: 0 }] }],
])("bills in kilos what was sold or ordered in kilos%s", (_, counted) => {
  const dal = aProduct({ id: "dal", name: "Dal", gstRate: 5, ...counted });
  const sale = aSale({ amount: 250, lines: [{ productId: "dal", name: "Dal", qty: 2.5, price: 100, gst: 0 }] });
  expect(linesOfSale(sale, new Map([["dal", dal]]), true)).toMatchObject([{ qty: 2.5, unit: "kg" }]);

  const booked = anOrder({ items: [anItem({ productId: "dal", name: "Dal", qty: 3, unit: "kg", rate: 390 })] });
  const { session } = createTestPlatform();
  session.set("ravelkit.order.toInvoice", booked.id);
  const books = { salesOrders: [booked], invoices: [], contacts: [], products: [dal] };
  const { order = booked, items = [] } = readHandOff(session, books)!;
  expect(items).toMatchObject([{ qty: 3, unit: "kg", rate: 390 }]);
  expect(items.map(pieces)).toEqual([dal.unit === "g" ? 3000 : 3]);
  const less = editedLines(orderBill(order, items), [{ ...items[0]!, qty: 1, rate: 400 }], [dal]);
  expect(less).toMatchObject([{ qty: 1, rate: 390 }]);
});

it.each([
  ["one for 1,000 at 28 %", 1000, 1, 28],
  ["one for 100 at 18 %", 100, 1, 18],
  ["100 for 10 at 18 %", 10, 100, 18],
  ["one for 99.99 at 18 %", 99.99, 1, 18],
  // No price before tax comes to this one.
  ["one for 99.98 at 18 %", 99.98, 1, 18],
])("bills what was paid at the counter: %s", (_, price, qty, gst) => {
  const amount = round2(price * qty);
  const sale = aSale({ amount, lines: [{ name: "Soap", qty, price, gst }] });
  for (const taxType of ["cgst-sgst", "igst"] as const) {
    const items = linesOfSale(sale, new Map(), true);
    const invoice = invoiceOf(draft({ items, saleId: "s", salePaid: amount }), { taxType, supply: "" });
    expect(invoiceTotals(invoice).grandTotal).toBe(amount);
  }
});

it("bills a sale anew, on the same terms, when only its invoice was deleted", () => {
  const shop = createBiz(createTestPlatform());
  const books = shop.getState;
  const soap = aProduct({ id: "soap", name: "Soap", gstRate: 18, scheme: { buy: 10, free: 1 } });
  shop.setState({ products: [soap] });
  const line = anItem({ productId: "soap", name: "Soap", qty: 2, packSize: 12, rate: 100, discount: 20, gstRate: 28 });
  const items = applyLineRules([line], books().products);
  const wrong = books().addInvoice(anInvoice({ items }), { mode: "cash" });
  const offered = () => salesToConvert(books().sales, indexInvoices(books().invoices));
  expect(offered()).toEqual([]);
  books().deleteInvoice(wrong.id);

  const lines = linesOfSale(offered()[0], new Map([["soap", soap]]), true);
  expect(invoiceTotals({ items: lines }).total).toBe(230.4);
  expect(editedLines(draft({ saleId: "s", items: lines }), applyLineRules(lines, [soap]), [soap])).toEqual(lines);
});

it.each([
  ["to the paisa", {}, 1130.91],
  ["rounded off", { roundOff: true }, 1131],
])("bills a sale anew with the freight of its deleted invoice, %s", (_, rounding, amount) => {
  const books = createBiz(createTestPlatform()).getState;
  const items = [anItem({ name: "Cola", qty: 3, rate: 300.11, gstRate: 5, cessRate: 12, discount: 11 })];
  const freight = { shipping: 40.4, packaging: 50 };
  const wrong = books().addInvoice(anInvoice({ items, ...freight, ...rounding }), { mode: "credit" });
  books().deleteInvoice(wrong.id);
  const [sale] = books().sales;
  expect(sale).toMatchObject({ amount, billed: freight });
  const lines = linesOfSale(sale, new Map(), true);
  const anew = draft({ items: lines, saleId: sale.id, salePaid: amount, saleCharges: sale.billed });
  // The right buyer may be of another state, and is named only now.
  for (const taxType of ["cgst-sgst", "igst"] as const)
    for (const invoice of [invoiceOf(anew, { taxType, supply: "" }), previewOf(anew, { taxType, supply: "" }, "2")]) {
      expect(invoice).toMatchObject(freight);
      expect(invoiceTotals(invoice).grandTotal).toBe(amount);
    }
  expect(withoutSale({ ...anew, beforeSale: draft() }, sale.date).saleCharges).toBeUndefined();
});

it.each([
  ["Sent via order link", { hsn: "0713", gstRate: 5 }],
  ["By phone", { hsn: "", gstRate: 18 }],
])("bills an order that came as %j with %o", (note, tax) => {
  const session = createTestPlatform().session;
  const dal = aProduct({ hsn: "0713", gstRate: 5 });
  const order = anOrder({ note, items: [anItem({ productId: dal.id, hsn: "", gstRate: 18 })] });
  session.set("ravelkit.order.toInvoice", order.id);
  expect(
    readHandOff(session, { salesOrders: [order], invoices: [], contacts: [], products: [dal] })?.items,
  ).toMatchObject([tax]);
});

it.each([
  ["typed before it was an item", { unit: undefined }, "new"],
  ["deleted and made anew", { productId: "old", unit: "kg" }, "new"],
  ["counted in another unit", { unit: "bag" }, undefined],
])("bills ordered goods as their item of today when that was %s", (_, line, productId) => {
  const session = createTestPlatform().session;
  const products = [aProduct({ id: "new", name: "Toor Dal", unit: "kg", price: 130 })];
  const order = anOrder({ items: [anItem({ name: "toor dal ", qty: 10, rate: 120, discount: 50, ...line })] });
  session.set("ravelkit.order.toInvoice", order.id);
  const { items = [] } = readHandOff(session, { salesOrders: [order], invoices: [], contacts: [], products })!;
  expect(items.map((item) => [item.productId, item.qty, item.rate])).toEqual([[productId, 10, 120]]);
  const half = editedLines(orderBill(order, items), [{ ...items[0], qty: 5, rate: 130 }], products);
  expect(half).toMatchObject([{ qty: 5, rate: 120, discount: 25 }]);
});

it("bills an order with GST that was booked before the seller charged any", () => {
  const shop = createBiz(createTestPlatform());
  const { session } = createTestPlatform();
  const dal = aProduct({ hsn: "0713", gstRate: 5 });
  shop.setState({ products: [dal], business: { ...shop.getState().business, gstStatus: "unregistered" } });
  const items = [anItem({ productId: dal.id, gstRate: 0 }), anItem({ name: "Loose tea", gstRate: 0 })];
  const { id } = shop.getState().addSalesOrder({ date: "2026-07-10", customer: "Sri Traders", items });
  session.set("ravelkit.order.toInvoice", id);
  expect(readHandOff(session, shop.getState())?.items).toMatchObject([{ gstRate: 5 }, { gstRate: 18 }]);
});

it("bills ordered goods with the GST that their item has by now, unless another one was typed", () => {
  const shop = createBiz(createTestPlatform());
  const { session } = createTestPlatform();
  shop.setState({ products: [aProduct({ id: "dal", gstRate: 12 }), aProduct({ id: "tea" })] });
  const items = [
    ...[12, 28].map((gstRate) => anItem({ productId: "dal", gstRate })),
    anItem({ productId: "tea", gstRate: 18 }),
    anItem({ name: "Loose tea", gstRate: 12 }),
  ];
  const { id } = shop.getState().addSalesOrder({ date: "2026-07-10", customer: "Sri Traders", items });
  for (const item of ["dal", "tea"]) shop.getState().updateProduct(item, { gstRate: 5 });
  session.set("ravelkit.order.toInvoice", id);
  const billed = readHandOff(session, shop.getState())?.items;
  expect(billed?.map(({ gstRate }) => gstRate)).toEqual([5, 28, 5, 12]);
});

it("takes over an order with what is still open, once", () => {
  const { session } = createTestPlatform();
  const order = anOrder({ no: "SO-0007", status: "part", items: [anItem({ qty: 10, supplied: 4 })] });
  const records = { salesOrders: [order], invoices: [], contacts: [sri], products: [] };
  session.set("ravelkit.order.toInvoice", order.id);
  session.set("ravelkit.ai.billDraft", "{ damaged");
  expect(readHandOff(session, records)).toMatchObject({
    billTo: "Sri Traders",
    gstin: sri.gstin,
    items: [{ qty: 6 }],
    note: "Against order SO-0007",
    pay: "credit",
    order,
  });
  expect(readHandOff(session, { ...records, salesOrders: [{ ...order, status: "done" }] })).toBeUndefined();
  dropHandOffs(session);
  expect(readHandOff(session, records)).toBeUndefined();

  session.set("ravelkit.ai.billDraft", JSON.stringify({ party: "Ram", partyId: sri.id, items: [anItem()] }));
  expect(readHandOff(session, records)).toMatchObject({ billTo: "Sri Traders", pay: "credit", items: [{ qty: 1 }] });
});

it.each([
  ["its share of the discount", { discount: 100 }, { rate: 20, discount: 40 }],
  ["a percentage of the booked rate", { discPct: 5, discount: 100 }, { rate: 20, discount: 40 }],
  ["a discount typed by hand", { typed: { discount: 75 } }, { rate: 20, discount: 75 }],
  ["a rate typed by hand", { typed: { rate: 21 } }, { rate: 21, discount: 40 }],
])("sends 40 of an order of 100 with %s", (_, onTheBill, terms) => {
  const booked = anItem({ productId: "soap", qty: 100, rate: 20, discount: 100 });
  const order = anOrder({ items: [booked] });
  // The field is emptied on the way, and the editor takes back the price for 100 pieces.
  const items = [0, 4, 40].reduce(
    (lines, qty) => editedLines(orderBill(order, lines), [{ ...lines[0], qty, rate: 24 }], []),
    [anItem({ ...booked, ...onTheBill, orderLine: 0 })],
  );
  expect(items).toMatchObject([{ qty: 40, ...terms }]);
});

it.each([
  ["whoever booked it", "Sri Traders", { rate: 20, discount: 100 }],
  ["anybody else", "Mohan", { rate: 24 }],
])("charges %s as before once Free is taken back on the invoice of an order", (_, billTo, terms) => {
  const soap = aProduct({ id: "soap", price: 24 });
  const order = anOrder({ items: [anItem({ productId: "soap", qty: 100, rate: 20, discount: 100 })] });
  const byId = new Map([["soap", soap]]);
  const pricing = { products: [soap], byId, tier: "retail", discPct: 0, isJewellery: false, noGst: false } as const;
  const [line] = [true, false].reduce(
    (items, isFree) =>
      editedLines({ ...orderBill(order, items), billTo }, [givenFree(items[0], isFree, pricing)], [soap]),
    orderPending(order),
  );
  expect(line).toMatchObject(terms);
});
