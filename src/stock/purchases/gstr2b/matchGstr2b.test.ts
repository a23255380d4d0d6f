import { expect, it } from "vitest";
import { EMPTY_STATE } from "@/store/records/document";
import { anItem } from "@/test/builders";
import { type BookDoc, bookDocs } from "./bookDocs";
import { matchGstr2b, matchSummary, normBillNo } from "./matchGstr2b";
import { matchFacts } from "./matchTexts";
import type { Gstr2bDoc } from "./parseGstr2b";

const both = { ctin: "27AABPR0000B1ZN", no: "42", date: "2025-04-10", kind: "invoice", tax: 1800, itc: true } as const;
const filed = (fields: Partial<Gstr2bDoc>): Gstr2bDoc => ({ ...both, name: "", value: 11_800, ...fields });
const booked = (fields: Partial<BookDoc>, at: number): BookDoc => ({
  ...both,
  id: "abcdef"[at]!,
  supplier: "Kesar",
  total: 11_800,
  ...fields,
});
const match = (docs: Partial<Gstr2bDoc>[], books: BookDoc[]) =>
  matchGstr2b({ gstin: "", period: "2025-04", docs: docs.map(filed) }, books);

it("reads a bill's number without signs and leading zeros", () => {
  expect(["inv/0042", "INV-42", "R-0010A07", "A000", "1-005"].map(normBillNo)).toEqual([
    "INV42",
    "INV42",
    "R10A7",
    "A0",
    "1005",
  ]);
});

// The documents of the books are called a, b, c.
it.each<[string, Partial<Gstr2bDoc>[], Partial<BookDoc>[], string]>([
  ["paise apart", [{ no: "0042" }], [{ total: 11_800.5, tax: 1800.4 }], "match a"],
  ["exactly a rupee apart", [{ value: 4.03 }], [{ total: 3.03 }], "match a"],
  ["another total", [{}], [{ total: 11_801.01 }], "diff a"],
  ["another tax", [{}], [{ tax: 1798 }], "diff a"],
  ["another number, 5 days apart", [{ no: "X", date: "2025-04-15" }], [{ total: 11_799 }], "probable a"],
  ["another number, 6 days apart", [{ no: "X", date: "2025-04-04" }], [{}], "only2b, onlyBooks a"],
  ["no number on either side", [{ no: "-" }], [{ no: "" }], "probable a"],
  ["another supplier", [{ ctin: "29AABPR0000B1ZJ" }], [{}], "only2b, onlyBooks a"],
  ["no GSTIN on either side", [{ ctin: "" }], [{ ctin: "" }], "only2b, noGstin a"],
  ["one number twice", [{}, {}, {}], [{}, {}], "match a, match b, only2b"],
  ["the same number of last year", [{}], [{ date: "2024-04-12" }, {}], "match b"],
  ["numbers before amounts", [{ no: "X" }, {}], [{}], "match a, only2b"],
  ["the first bill, not the nearest", [{ no: "X" }], [{ total: 11_801 }, {}], "probable a, onlyBooks b"],
  [
    "a credit note of any date",
    [{ kind: "credit" }],
    [{}, { kind: "credit", date: "2024-01-01" }],
    "match b, onlyBooks a",
  ],
  [
    "a debit note, by amount alone",
    [{ kind: "debit" }],
    [{ total: 5 }, { no: "9", date: "2024-01-01" }],
    "match b, onlyBooks a",
  ],
  [
    "bills without tax, without a claim or of another month",
    [],
    [{ tax: 0 }, { itc: false }, { date: "2025-05-01" }],
    "",
  ],
])("%s", (_, docs, books, expected) => {
  const results = match(docs, books.map(booked));
  expect(results.map(({ status, bill }) => (bill ? `${status} ${bill.id}` : status)).join(", ")).toBe(expected);
});

it("sums the credit on both sides, returns against it, and what no supplier filed", () => {
  const books = [
    { date: "2025-03-31" },
    { no: "43", total: 700, tax: 100.1 },
    { kind: "credit" as const, total: 200, tax: 30.05 },
    { ctin: "", tax: 7 },
    { no: "44", tax: 50 },
    { no: "45", total: 59, tax: 9, itc: false },
  ].map(booked);
  const docs: Partial<Gstr2bDoc>[] = [
    {},
    { no: "44", tax: 50 },
    { no: "9", itc: false },
    { kind: "credit", tax: 18.2 },
    { kind: "debit", tax: 9 },
  ];
  expect(matchSummary(match(docs, books), books, "2025-04")).toEqual({
    itc2b: 1840.8,
    itcBooks: 127.05,
    atRisk: 77.05,
    counts: { match: 2, probable: 0, diff: 0, only2b: 3, onlyBooks: 2, noGstin: 1 },
  });
});

it("takes the books' tax with cess and without free goods, also when the supplier is gone", () => {
  const items = [
    anItem({ qty: 10, rate: 100, gstRate: 28, cessRate: 12 }),
    anItem({ rate: 100, gstRate: 28, free: true }),
  ];
  const bill = { date: "2025-04-10", items, total: 1400 };
  const docs = bookDocs({
    business: EMPTY_STATE.business,
    suppliers: [{ id: "s1", name: "Kesar", gstin: " 27aabpr0000b1zn " }],
    purchaseBills: [{ ...bill, id: "a", supplierId: "s1" }],
    debitNotes: [{ ...bill, id: "b", no: "DN-0001", supplierId: "gone" }],
    assets: [],
  });
  expect(docs).toMatchObject([
    { kind: "invoice", supplier: "Kesar", no: "", tax: 400, ctin: both.ctin },
    { kind: "credit", supplier: "Supplier", no: "DN-0001", tax: 400, ctin: "" },
  ]);
});

it("leaves out the return of a deleted bill, as the khata does, and claims nothing of a composition dealer's goods", () => {
  const note = { date: "2025-04-10", items: [anItem({ rate: 100, gstRate: 18 })], total: 118 };
  const docs = bookDocs({
    business: EMPTY_STATE.business,
    suppliers: [],
    purchaseBills: [
      { ...note, id: "kept" },
      { ...note, id: "untaxed", gstStatus: "composition" },
    ],
    assets: [],
    debitNotes: [
      { ...note, id: "b", no: "DN-0001", billId: "kept" },
      { ...note, id: "c", no: "DN-0002", billId: "deleted" },
      { ...note, id: "d", no: "DN-0003", billId: "untaxed" },
    ],
  });
  expect(docs.map(({ no, itc }) => [no, itc])).toEqual([
    ["", true],
    ["", false],
    ["DN-0001", true],
    ["DN-0003", false],
  ]);
});

it("shows a filed date that it cannot read as it stands", () => {
  expect(matchFacts({ status: "only2b", doc: filed({ date: "1-4-2025" }) })).toBe(`Bill 42 · 1-4-2025 · ${both.ctin}`);
});
