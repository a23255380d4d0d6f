/*
 * Runs the lookups as the assistant does, by a tool's name and arguments through `runTool`, and
 * compares the JSON that comes back. Most tests read one small shop, set up once and never
 * changed; those that need other records spread it into a copy or build their own books. Its
 * records are chosen to work together, so a changed amount or date moves the figures expected in
 * several tests. The clock is passed in as `NOW`, which falls on 2026-07-17.
 */
import { expect, it } from "vitest";
import type { BusinessDocument } from "@/store/records/document";
import type { Asset } from "@/store/records/money";
import type { Staff } from "@/store/records/staff";
import { anEntry, anInvoice, anItem, aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { aPurchase, booksOf, byCheque, lineOf, NOW, onCredit } from "@/test/smallBooks";
import { runTool } from "./runTool";

/**
 * The three places test one case each: g1 has a godown with a name, "gone" has none and must
 * appear under its id, and g2 holds nothing and must not appear. The note in the stock log names a
 * party, which the item's answer must leave out.
 */
const soap = aProduct({
  name: "Soap",
  price: 12,
  cost: 9,
  stock: 30,
  stockAt: { g1: 10, gone: 5, g2: 0 },
  pack: { unit: "box", size: 12 },
  scheme: { buy: 10, free: 1 },
  stockLog: [{ date: "2026-07-01", time: "10:00", delta: -5, reason: "sale", note: "Sri", after: 30 }],
});
/**
 * The cess of 1 % makes the total 1000 + 180 + 10 = 1190, so the total differs from the taxable
 * amount plus GST.
 */
const invoice = anInvoice({ no: "INV-0042", date: "2026-06-01", items: [anItem({ cessRate: 1 })] });
/**
 * Bought on the first day of a financial year, so the first full year takes 15,000 and the next
 * one starts from 85,000.
 */
const van: Asset = {
  id: "van",
  name: "Van",
  category: "vehicle",
  cost: 100_000,
  boughtOn: "2025-04-01",
  status: "active",
  rate: 15,
  regNo: "MH12AB1234",
  due: { puc: "2026-08-16" },
};
/**
 * The second "Sri" party and the scrapped van make a short search ambiguous. The credit bill of
 * 1190 has 190 paid and a bounced cheque of 500, which must leave 1000 due. The soap is sold once
 * under two spellings in the lines of a bill and once by a bill that has no lines, so both kinds
 * of sale are read.
 */
const shop = booksOf({
  contacts: [aParty({ creditDays: 10 }), aParty({ name: "Sri Stores", phone: "" })],
  products: [soap],
  godowns: [{ id: "g1", name: "Back" }],
  invoices: [invoice],
  sales: [
    aSale({ customer: "", amount: 240, cost: 180, lines: [lineOf(soap, 12), { ...lineOf(soap, 8), name: "SOAP" }] }),
    onCredit("Sri Traders", "2026-06-01", 1190, {
      invoiceId: invoice.id,
      cost: 700,
      note: "Invoice INV-0042",
      payments: [aPayment({ date: "2026-07-02", amount: 190 }), byCheque(500, { status: "bounced" })],
    }),
    aSale({ customer: "Old", date: "2026-05-01", productId: soap.id, qty: 3, amount: 30, cost: 21 }),
  ],
  suppliers: [{ id: "s1", name: "Shah Agency", openingBalance: 100 }],
  purchaseBills: [aPurchase({ supplierId: "s1", billNo: "77", total: 400.5 })],
  expenses: [
    { id: "e1", date: "2026-07-03", category: "Transport", amount: 10.5, assetId: "van", note: "Diesel" },
    { id: "e2", date: "2026-07-04", category: "Transport", amount: 20.5 },
    { id: "e3", date: "2026-07-05", category: "stock", amount: 900 },
  ],
  assets: [van, { ...van, id: "old", name: "Old van", regNo: "", status: "scrapped" }],
  staff: [{ id: "st1", name: "Bablu", status: "active" } as Staff],
  attendance: [
    { id: "m1", staffId: "st1", date: "2026-07-01", status: "present" },
    { id: "m2", staffId: "st1", date: "2026-07-02", status: "half" },
    { id: "m3", staffId: "st1", date: "2026-06-30", status: "absent" },
  ],
  auditLogs: [anEntry(), anEntry({ actorName: "Ravi", outcome: "denied", failureReason: "No right" })],
});
/**
 * The ends are swapped on purpose: the answers must still run from the 1st to the 31st.
 */
const JULY = { from: "2026-07-31", to: "2026-07-01" };

/**
 * Going through JSON drops the keys that are undefined, so the expected objects show what the
 * assistant really receives.
 */
const ask = (name: string, args?: Record<string, unknown>, state = shop) =>
  JSON.parse(runTool(state, { name, args }, NOW)) as Record<string, unknown>;

it("opens a party's khata", () => {
  const row = (date: string, kind: string, ref: string, debit: number, credit: number, balance: number) => ({
    date,
    kind,
    ref,
    debit,
    credit,
    balance,
  });
  // With 10 days of credit the bill of 1 June falls due on the 11th, 36 days before `NOW`. The
  // profit is the taxable 1000 less the cost of 700, without GST or cess. The bounced cheque is
  // first credited and then debited again, which brings the balance back to 1000.
  expect(ask("party_ledger", { name: "sri traders" })).toEqual({
    found: true,
    party: "Sri Traders",
    udharDue: 1000,
    overdue: 1000,
    daysLate: 36,
    nextDue: "2026-06-11",
    ageingDays: { "0-30": 0, "31-60": 1000, "61-90": 0, "90+": 0 },
    creditDays: 10,
    rateTier: "retail",
    last6Months: { bills: 1, sales: 1190, profit: 300 },
    openBills: [{ date: "2026-06-01", ref: "INV-0042", amount: 1190, balance: 1000 }],
    khataLast25: [
      row("2026-06-01", "bill", "Invoice INV-0042", 1190, 0, 1190),
      row("2026-07-02", "payment", "CASH", 0, 190, 1000),
      row("2026-07-17", "payment", "CHEQUE · Chq 000123", 0, 500, 500),
      row("2026-07-17", "bounce", "Cheque 000123 bounced", 500, 0, 1000),
    ],
  });
  // The opening 100 and the bill of 400.5 make 500.5, and a half goes upward. The empty object
  // stands for a row whose content doesn't matter here.
  expect(ask("supplier_ledger", { name: "shah" })).toMatchObject({
    weOwe: 501,
    ledgerLast25: [{}, { ref: "Bill 77" }],
  });
});

it("tells all about an item", () => {
  // The 30 days hold just the bill with 12 + 8 pieces; the 90 days reach back to 19 April and add
  // the 3 pieces sold on 1 May. At 20 pieces in 30 days, a stock of 30 lasts 45 days.
  expect(ask("product", { name: "soap" })).toEqual({
    found: true,
    item: "Soap",
    pack: "1 box = 12",
    stock: 30,
    stockByGodown: { Main: 15, Back: 10, gone: 5 },
    rates: { retail: 12 },
    cost: 9,
    marginPctAtRetail: 25,
    scheme: "buy 10 get 1 free",
    soldLast30Days: { qty: 20, sales: 240, profit: 60 },
    soldLast90Days: { qty: 23, sales: 270, profit: 69 },
    daysOfStockLeft: 45,
    stockMovesLast10: [{ date: "2026-07-01", change: -5, why: "sale", after: 30 }],
  });
});

it("says what an item earned without the GST inside its price", () => {
  // Without its 18 % the price of 11.8 is 10, so ten pieces bring 100 against a cost of 90. The
  // sales figure keeps the GST: 118.
  const sales = [aSale({ lines: [{ ...lineOf(soap, 10), price: 11.8, gst: 18 }] })];
  expect(ask("product", { name: "soap" }, { ...shop, sales })).toMatchObject({
    soldLast30Days: { qty: 10, sales: 118, profit: 10 },
  });
});

// The first two match the whole number once signs and case are gone, the others by their digits.
// The assistant may also send a number instead of a text.
it.each(["inv 0042", "INV0042", "42", 42])("finds an invoice by %j", (number) => {
  expect(ask("invoice", { number })).toEqual({
    found: true,
    no: "INV-0042",
    date: "2026-06-01",
    party: "Sri Traders",
    b2b: false,
    tax: "CGST+SGST",
    lines: [{ item: "Toor Dal 30 kg", qty: 1, rate: 1000, gstPct: 18 }],
    taxable: 1000,
    gst: 180,
    total: 1190,
    paymentMode: "credit",
    balanceDue: 1000,
  });
});

it("sums up a period, by day up to 62 days", () => {
  // The profit is 240 less the cost of 180 and the expenses of 31. Money collected goes by the
  // date of the payment, so the 190 paid in July counts although its bill is from June, and the
  // bounced cheque doesn't.
  expect(ask("sales_between", JULY)).toEqual({
    from: "2026-07-01",
    to: "2026-07-31",
    sales: 240,
    profit: 29,
    cost: 180,
    expense: 31,
    gst: 0,
    bills: 1,
    givenOnCredit: 0,
    collectedAgainstUdhar: 190,
    byPayMode: { cash: 240 },
    byDay: { "2026-07-17": 240 },
    topItems: [{ name: "Soap", qty: 20, sales: 240 }],
    topParties: [{ name: "Walk-in", sales: 240, bills: 1 }],
  });
  // With both ends counted this is exactly 62 days; the next period starts a day earlier and has
  // 63.
  expect(ask("sales_between", { from: "2026-05-31", to: "2026-07-31" })).toHaveProperty("byDay");
  // Compared as text, because comparing objects would not notice months in the wrong order.
  expect(runTool(shop, { name: "sales_between", args: { from: "2026-05-30", to: "2026-07-31" } })).toContain(
    '"byMonth":{"2026-06":1190,"2026-07":240}',
  );
  // The total is rounded once, 10.5 + 20.5 = 31, but the category after each addition: 10.5
  // becomes 11, and 31.5 becomes 32.
  expect(ask("expenses_between", JULY)).toMatchObject({
    total: 31,
    byCategory: { Transport: 32 },
    stockBought_notAnExpense: 900,
    largest: [{ amount: 21 }, { amount: 11, note: "Diesel" }],
  });
});

it("reads the log, the attendance and the assets", () => {
  expect(ask("activity_log", { ...JULY, search: "RAVI!" })).toMatchObject({
    search: "ravi",
    total: 1,
    byPerson: { Ravi: 1 },
    byScreen: { sales: 1 },
    failed: 1,
    latest60: [{ at: "2026-07-17 10:00", by: "Ravi", role: "owner", outcome: "denied", why: "No right" }],
  });
  // "January" is no month the lookup can read, so it takes the current one. The absence on 30 June
  // lies outside it.
  expect(ask("staff_attendance", { month: "January" })).toEqual({
    month: "2026-07",
    staff: [{ name: "Bablu", present: 1, half: 1, absent: 0, leave: 0, daysMarked: 2 }],
  });
  // 15 % of 85,000 for the year, and 108 of its 365 days.
  expect(ask("assets", { search: "mh 12 ab 1234" })).toMatchObject({
    financialYear: "2026-27",
    assets: [
      {
        name: "Van",
        valueToday: 81_227,
        depreciationThisYear: 12_750,
        depreciationSoFarThisYear: 3773,
        runningCostThisMonth: 11,
        lastCosts: [{ date: "2026-07-03", amount: 11, note: "Diesel" }],
      },
    ],
    dueSoon: [{ asset: "Van", what: "puc", date: "2026-08-16", daysLeft: 30 }],
  });
  expect(runTool(shop, { name: "assets" }, NOW)).not.toContain("lastCosts");
});

// "constructor" is a property that plain objects inherit, so a tool looked up carelessly by that
// name would seem to exist. The date "2027-1-5" is refused for its missing zeros.
it.each([
  [
    "party_ledger",
    { name: "sri" },
    { found: false, note: 'Several partys match "sri". Ask which one.', matches: ["Sri Traders", "Sri Stores"] },
  ],
  ["product", undefined, { found: false, note: 'No item named "".' }],
  ["invoice", { number: "7" }, { found: false, note: 'No invoice numbered "7".', latest: ["INV-0042"] }],
  ["assets", { search: "lift" }, { error: 'No asset called "lift".', all: ["Van", "Old van"] }],
  ["assets", { search: "va" }, { error: "Several assets match; ask which one.", similar: ["Van", "Old van"] }],
  ["sales_between", { from: "2027-1-5", to: "2027-01-31" }, { error: "from and to must be YYYY-MM-DD dates." }],
  ["constructor", {}, { error: "Unknown lookup." }],
])("says what is wrong with %s of %j", (name, args, answer) => expect(ask(name, args)).toEqual(answer));

it("keeps the days within their bounds", () => {
  const days = ["0", "abc", "500", "-3", "2.5"];
  // Zero and text that is no number fall back to the default, while other values are held between
  // 1 and the upper bound. Fractions are kept.
  expect(days.map((each) => ask("reorder_plan", { days: each }).withinDays)).toEqual([14, 14, 90, 1, 2.5]);
  expect(days.map((each) => ask("unusual_activity", { days: each }).lastDays)).toEqual([7, 7, 60, 1, 2.5]);
});

it("cuts a long answer, and survives a damaged record", () => {
  // Not parsed, since an answer cut at 6000 characters is no longer valid JSON.
  expect(runTool(shop, { name: "product", args: { name: "z".repeat(7000) } })).toHaveLength(6000);
  // A null among the sales makes the lookup throw; the assistant must get an error it can read,
  // not an exception.
  const damaged = { ...shop, sales: [null] } as unknown as BusinessDocument;
  expect(ask("daily_brief", {}, damaged)).toEqual({ error: "This lookup failed on the device." });
});

it("counts no namesake's bill for a party, and knows a party that is gone and owes", () => {
  const bill = (custId: string, customer: string, amount: number) =>
    onCredit(customer, "2026-07-10", amount, { custId });
  // The bills carry the bare name "Gupta" for three different customer ids, so the id has to
  // decide. Both bills of the id "gone" belong to one party, known as Meena, which owes 30 + 4.
  const state = booksOf({
    contacts: ["ram", "shyam"].map((id) => aParty({ id, name: `Gupta ${id}`, phone: "" })),
    sales: [
      bill("ram", "Gupta", 1000),
      bill("shyam", "Gupta", 200),
      bill("gone", "Meena", 30),
      bill("gone", "Gupta", 4),
    ],
  });
  const khata = (name: string) => ask("party_ledger", { name }, state);
  expect([khata("gupta ram"), khata("gupta shyam"), khata("meena")].map(({ udharDue }) => udharDue)).toEqual([1000, 200, 34]); // prettier-ignore
  expect(ask("sales_between", JULY, state)).toMatchObject({
    topParties: [
      { name: "Gupta ram", sales: 1000 },
      { name: "Gupta shyam", sales: 200 },
      { name: "Meena", sales: 34 },
    ],
  });
  // 1000 + 200 + 34, with the party that is gone counted as the third.
  expect(ask("collection_plan", {}, state)).toMatchObject({ totalDue: 1234, parties: 3 });
});
