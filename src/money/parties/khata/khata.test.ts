/*
 * Checks the khata from bills to text: which parties get a row and what they owe, who is to be
 * asked for money, how a receipt is split, and what a statement says. Most cases build contacts
 * and sales, pass them through createBooks and khataRows, and compare the rows or their wording.
 * The receipt cases use a whole store instead, since bookReceipt writes to it. Amounts are chosen
 * so that a bill put on the wrong party changes a total.
 */
import { describe, expect, it } from "vitest";
import { addDays } from "@/base/dates";
import { searchFor } from "@/base/typed";
import { findItems } from "@/billing/shared/lines/lineEdits";
import type { EnteredPayment } from "@/stock/shared/paymentEntry";
import { createBooks } from "@/store/books/createBooks";
import { createBiz } from "@/store/createBiz";
import { partyLedger } from "@/store/parties/ledger";
import { findParty } from "@/store/parties/matching";
import { EMPTY_STATE } from "@/store/records/document";
import type { Contact } from "@/store/records/parties";
import type { Sale } from "@/store/records/sales";
import { aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { aJewellerySale } from "@/test/jewelleryBills";
import { createTestPlatform } from "@/test/testPlatform";
import { findRows, khataRows, toCollect, totalOf } from "./khataRows";
import { collectionStatus, collectionSummary, partyFacts, statementFileName, statementText } from "./khataTexts";
import { bookReceipt } from "./receipt";

/**
 * A fixed day keeps the counts of late days and the printed dates the same on any run.
 */
const TODAY = "2026-07-17";
/**
 * A bill on credit. The fields come last, so a case can override the defaults.
 */
const udhar = (customer: string, amount: number, fields: Partial<Sale> = {}) =>
  aSale({ customer, amount, mode: "credit", ...fields });
/**
 * Formatted text may hold no-break spaces, which look like plain ones but would fail the
 * comparison.
 */
const plain = (text: string) => text.replaceAll("\u00a0", " ");

/**
 * The books and the rows must see the same contacts and sales, so both are built here from one
 * pair.
 */
function rowsOf(contacts: Contact[], sales: Sale[], scope?: string) {
  const books = createBooks(() => ({ ...EMPTY_STATE, contacts, sales }));
  return khataRows({ contacts, sales, scope }, books, TODAY);
}

// Each pair is one letter in two Unicode spellings, a single code point or a base letter with a
// nukta sign, which differ as raw strings. The second pair swaps the roles, so both the stored
// name and the typed text have to be normalized.
it.each([
  ["রা\u09df", "রা\u09af\u09bc"],
  ["रा\u091c\u093c", "रा\u095b"],
])("finds %s, though another keyboard writes it as %s", (name, typed) => {
  const party = aParty({ name });
  const item = aProduct({ name });
  expect(findParty([party], typed)).toBe(party);
  expect(findRows(rowsOf([party], []), typed)).toHaveLength(1);
  // The longer name is listed first, yet the exact one must be the result.
  expect(findItems([aProduct({ name: `${name} 2` }), item], typed, 1)).toEqual([item]);
  expect(searchFor(typed)(name)).toBe(true);
});

describe("the list of parties", () => {
  const contacts = [
    aParty({ name: "Chutki Stores", phone: "", salesmanId: "bablu" }),
    aParty({ priceTier: "wholesale", creditLimit: 50_000, openingBalance: 100.1 }),
  ];
  // The two spellings of Ramesh join to 300.2 + 200 = 500.2. The bill of Sri & Sons carries the
  // phone of Sri Traders, country code and spaces aside, so it adds to the opening balance: 100.1
  // + 400 = 500.1. The walk-in bill and the collected one give no row.
  const sales = [
    udhar("Ramesh", 300.2),
    udhar("ramesh ", 200),
    udhar("Suresh", 70, { custPhone: "9800000001" }),
    udhar("Suresh", 9000, { custPhone: "9800000002" }),
    udhar("Sri & Sons", 400, { custPhone: "+91 98000 00147" }),
    udhar("Walk-in", 800),
    udhar("Paid up", 50, { collected: true }),
  ];

  it("has the saved ones, and each name that owes without being saved, from its newest bill", () => {
    const rows = rowsOf(contacts, sales);
    expect(rows.map((row) => [row.party.name, row.due, row.saved, plain(partyFacts(row))])).toEqual([
      ["Ramesh", 500.2, false, "Not saved yet"],
      ["Sri Traders", 500.1, true, "9800000147 · Wholesale · limit ₹50,000"],
      ["Suresh", 70, false, "9800000001"],
      ["Chutki Stores", 0, true, "No phone"],
    ]);
    // Blanks and case do not matter: " ESH" finds Ramesh and Suresh, 500.2 + 70 = 570.2. Part of a
    // phone number finds its party too.
    expect(["", " ESH", "00147"].map((search) => totalOf(findRows(rows, search), "owed"))).toEqual([
      1070.3, 570.2, 500.1,
    ]);
  });

  it("has one line for each party that is gone and owes, as its newest open bill names it, and none of a namesake's bills", () => {
    // The saved Gupta shares his name and phone with bills that carry another custId. The id
    // decides, so he owes just the 10 from the bill without one.
    const gupta = aParty({ id: "here", name: "Gupta", phone: "9800000003" });
    const sales = [
      udhar("Gupta", 10),
      udhar("Gupta Stores", 40, { custId: "one", custPhone: "9800000001" }),
      udhar("Gupta", 200, { custId: "one", custPhone: "9800000003" }),
      udhar("Gupta", 3000, { custId: "two" }),
      udhar("Gupta", 1, { custId: "paid", collected: true }),
    ];
    // Both bills of "one" add up to 40 + 200 = 240, under the name on the first of them. The
    // collected bill leaves no line for its id.
    expect(
      rowsOf([gupta], sales).map(({ party, due, saved }) => [party.id, party.name, party.phone, due, saved]),
    ).toEqual([
      ["two", "Gupta", "", 3000, false],
      ["one", "Gupta Stores", "9800000001", 240, false],
      ["here", "Gupta", "9800000003", 10, true],
    ]);
    // Without him, the bill that notes nobody is in neither of the two khatas.
    expect(rowsOf([], sales).map(({ party, due }) => [party.id, due])).toEqual([["two", 3000], ["one", 240], ["", 10]]); // prettier-ignore
  });

  it("counts what is left to pay on jewellery bills, unless they were cancelled", () => {
    const contacts = [aParty({ openingBalance: 100 }), aParty({ id: "meera", name: "Meera Joshi", phone: "" })];
    // The payment leaves 40,000 of the bill open. It counts in owed while due stays 0, and it puts
    // Meera ahead of the 100 of Sri Traders. The cancelled bill adds nothing.
    const ring = aJewellerySale({ payments: [aPayment({ amount: 22_150.2 })] });
    const jewellerySales = [ring, aJewellerySale({ status: "cancelled" })];
    const books = createBooks(() => ({ ...EMPTY_STATE, contacts }));
    const rows = khataRows({ contacts, sales: [], jewellerySales }, books, TODAY);
    expect(rows.map((row) => [row.party.name, row.due, row.owed, plain(partyFacts(row))])).toEqual([
      ["Meera Joshi", 0, 40_000, "₹40,000 on jewellery bills"],
      ["Sri Traders", 100, 100, "9800000147"],
    ]);
  });

  it("shows a salesman his own parties only", () => {
    // Ramesh and the other unsaved names owe money, but no salesman is set for them, so they are
    // left out as well.
    expect(rowsOf(contacts, sales, "bablu").map((row) => row.party.name)).toEqual(["Chutki Stores"]);
  });
});

it("collects first from those who are longest late, then by the day and the amount", () => {
  // Each pair is the bill's age in days and its amount. With 30 credit days, an age of 22 falls
  // due in 8 days and is left out, 27 in 3 days, 30 today, and 45 is 15 days late.
  const bills = {
    far: [22, 100],
    soon: [27, 200],
    today: [30, 300],
    more: [30, 400],
    late: [31, 500],
    later: [45, 50],
  };
  const entries = Object.entries(bills);
  const rows = toCollect(
    rowsOf(
      entries.map(([name]) => aParty({ name, creditDays: 30 })),
      entries.map(([name, [age, amount]]) => udhar(name, amount, { date: addDays(TODAY, -age) })),
    ),
  );
  // Days late outrank the amount, so ₹50 comes before ₹500. Of two bills due on the same day the
  // larger goes first.
  expect(rows.map(collectionStatus)).toEqual([
    "₹50 late · 15 days",
    "₹500 late · 1 day",
    "₹400 due today",
    "₹300 due today",
    "₹200 due 20 Jul 2026",
  ]);
  // Late is 50 + 500, due today 400 + 300; the ₹200 still to come is in neither sum.
  expect(plain(collectionSummary(rows))).toBe("Late ₹550 · Due today ₹700");
  // The last row alone is the one due on 20 July, so nothing is late or due today.
  expect(collectionSummary(rows.slice(-1))).toBe("Nothing late yet. These fall due this week.");
});

describe("a receipt on a due of ₹950", () => {
  const cash = (amount: number): EnteredPayment => ({ date: TODAY, mode: "cash", amount });
  const tds = (amount: number): EnteredPayment => ({ date: TODAY, mode: "tds", amount, section: "194Q" });

  // Payments use up the due in their order: cash takes 900 of the 950, which leaves room for 50 of
  // the 100 TDS. TDS is not money received, hence the ₹0 in the last case.
  it.each([
    [[cash(1150)], "₹950 adjusted. ₹200 is more than the due and was not recorded.", ["cash 950"]],
    [[cash(900), tds(100)], "₹950 adjusted. ₹50 is more than the due and was not recorded.", ["cash 900", "tds 50"]],
    [[tds(9.5)], "₹0 received + ₹9.50 TDS.", ["tds 9.5"]],
  ])("books %j as one receipt", (payments, message, booked) => {
    const store = createBiz(createTestPlatform());
    // The bill has no custId; it reaches the party by the name.
    store.setState({ contacts: [aParty({ id: "sri" })], sales: [udhar("Sri Traders", 950)] });
    expect(bookReceipt(store.getState(), "sri", payments).message).toBe(message);
    const stored = store.getState().sales[0].payments!;
    expect(stored.map(({ mode, amount }) => `${mode} ${amount}`)).toEqual(booked);
    // Cash and TDS of one receipt are stored as separate payments that share one group.
    expect(new Set(stored.map(({ group }) => group)).size).toBe(1);
  });
});

it("sends the last 15 entries as a statement, and asks for UPI only while something is due", () => {
  const party = aParty({ name: "Sri & Sons (पुणे)" });
  // Eight cash bills make sixteen ledger entries, a sale and its payment each. The last fifteen
  // leave out the first sale, so the statement opens with its payment and a balance of ₹0.
  const sales = Array.from({ length: 8 }, (_, at) =>
    aSale({ customer: party.name, date: `2026-07-0${at + 1}`, note: `Bill ${at + 1}` }),
  );
  const [rows, business] = [partyLedger(party, sales), { name: "", upiId: "shop@example" }];
  const lines = statementText(business, party, rows, 0).split("\n");
  // Three lines of heading, fifteen entries, a blank and the balance make twenty.
  expect(lines).toHaveLength(20);
  expect(lines.slice(0, 5)).toEqual([
    "*Statement*",
    "Khata: Sri & Sons (पुणे)",
    "",
    "1 Jul 2026  CASH  -₹1,000  = ₹0",
    "2 Jul 2026  Bill 2  +₹1,000  = ₹1,000",
  ]);
  expect(lines.slice(-2)).toEqual(["", "*Balance due: ₹0*"]);
  // A due on jewellery bills alone also brings the UPI line, even with a khata balance of ₹0.
  expect(statementText(business, party, [], 5)).toMatch(/\*Balance due: ₹5\*\nPay by UPI: shop@example$/);
  expect(statementText(business, party, [], 0, 62_150.2)).toMatch(
    /due: ₹0\*\n\*Due on jewellery bills: ₹62,150.20\*\nPay by UPI: shop@example$/,
  );
  // A run of signs, spaces or Devanagari letters becomes a single underscore, so the bracketed
  // part shrinks to the last one.
  expect(statementFileName(party)).toBe("Statement_Sri_Sons_.pdf");
});
