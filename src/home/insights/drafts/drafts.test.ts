import { expect, it } from "vitest";
import { BILL_DRAFT, readDraft, stashDraft } from "@/billing/shared/assistantDrafts";
import { anItem, aParty, aProduct } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { aPurchase, booksOf, registered } from "@/test/smallBooks";
import { billDraft, expenseDraft, purchaseDraft } from "./drafts";
import { parseItemText } from "./itemText";

it.each([
  ["Noodles x 10 pcs @ 12; Sugar 5 kg\nTea", ["Noodles", 10, 12, "Sugar", 5, "Tea", 1]],
  ["Rice 25kg @ Rs. 40; Oil qty 2.5 @₹0; Soap*3", ["Rice", 25, 40, "Oil", 2.5, 0, "Soap", 3]],
  ["Biscuit G 20 5; Box 12", ["Biscuit G 20", 5, "Bo", 12]],
  ["sugar @ 40; Dal x 0; @ 5", ["sugar", 1]],
  ["a;".repeat(40), Array.from({ length: 30 }, () => ["a", 1]).flat()],
])("reads %j", (text, read) => expect(parseItemText(text).flatMap(Object.values)).toEqual(read));

const soap = aProduct({
  name: "Soap",
  price: 12,
  cost: 7,
  prices: { wholesale: 11 },
  gstRate: 5,
  unit: "pcs",
  slabs: [{ minQty: 20, price: 10 }],
  scheme: { buy: 10, free: 1 },
});
const tea = aProduct({ name: "Tea", price: 100, cost: 80 });
const sri = aParty({ priceTier: "wholesale", extraDiscount: 2 });
const state = booksOf({
  business: registered,
  contacts: [sri],
  products: [soap, tea, aProduct({ name: "Salt", status: "archived" })],
  suppliers: [{ id: "s1", name: "Shah Agency" }],
  purchaseBills: [
    aPurchase({
      items: [
        anItem({ productId: soap.id, rate: 0, free: true }),
        anItem({ productId: soap.id, rate: 100, packSize: 12, hsn: "3401" }),
      ],
    }),
  ],
});

it("bills at the party's own terms, whatever rate the text names", () => {
  const line = { hsn: "", gstRate: 5, productId: soap.id, unit: "pcs" };
  expect(billDraft(state, "sri", "soap x 25 @ 5; salt 2")).toEqual({
    party: "Sri Traders",
    partyId: sri.id,
    newParty: false,
    items: [
      { ...line, name: "Soap", qty: 25, rate: 10, discPct: 2, discount: 5 },
      { ...line, name: "Soap (free, 10+1)", qty: 2, rate: 0, free: true, scheme: true },
    ],
    missing: ["salt"],
    estTotal: 257,
  });
});

it("bills a new party at retail, and without GST where the business charges none", () => {
  expect(billDraft(state, " Mohan ", "tea")).toMatchObject({ party: "Mohan", newParty: true, estTotal: 118 });
  const composition = { ...state, business: { ...registered, gstStatus: "composition" as const } };
  expect(billDraft(composition, "Mohan", "tea")).toMatchObject({ items: [{ gstRate: 0 }], estTotal: 100 });
});

it("buys at the typed rate, else at the last one for a piece, else at cost", () => {
  const draft = purchaseDraft(state, "shah", "soap 24; soap 1 @ 0; tea 2");
  expect(draft.items.map(({ rate, hsn, gstRate }) => [rate, hsn, gstRate])).toEqual([
    [8.33, "3401", 5],
    [0, "3401", 5],
    [80, "", 18],
  ]);
  expect(draft).toMatchObject({ supplier: "Shah Agency", supplierId: "s1", newSupplier: false, estTotal: 399 });
});

it.each([
  ["1,250.50", 1250.5],
  ["₹500", 500],
  [" RS. 500", 500],
  ["0.001", undefined],
  ["abc", undefined],
  ["200000000", undefined],
])("reads the expense %j as %j", (text, amount) => expect(expenseDraft(text)?.amount).toBe(amount));

it("files an expense without a category under Other, and cuts long texts", () => {
  expect(expenseDraft("5", " ", " ")).toEqual({ amount: 5, category: "Other" });
  const long = "x".repeat(200);
  expect(expenseDraft("5", long, long)).toEqual({ amount: 5, category: "x".repeat(40), note: "x".repeat(120) });
});

it("hands a draft to its form, or says that the storage refused it", () => {
  const { session } = createTestPlatform();
  const draft = billDraft(state, "sri", "tea");
  expect(stashDraft(session, BILL_DRAFT, draft)).toBe(true);
  expect(readDraft(session, BILL_DRAFT)).toEqual(draft);
  expect(stashDraft({ ...session, set: () => "full" }, BILL_DRAFT, draft)).toBe(false);
});
