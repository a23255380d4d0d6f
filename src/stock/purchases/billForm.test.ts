import { describe, expect, it } from "vitest";
import { readNumber } from "@/base/figures";
import { anItem } from "@/test/builders";
import {
  billedGoods,
  type BillForm,
  billFromDraft,
  billOf,
  blankBill,
  NEW_SUPPLIER,
  usualRoundOff,
  whatIsMissing,
} from "./billForm";
import { billFacts, notice194Q } from "./purchaseTexts";

const dal = anItem({ name: "Toor Dal", qty: 4, rate: 1000, gstRate: 5 });
const typed = (fields: Partial<BillForm>) => ({ ...blankBill(), supplierId: "s1", items: [dal], ...fields });
const habits = { paidMode: "upi", godownId: "" } as const;

describe("a purchase bill", () => {
  it("keeps the lines with a name and a quantity, and of them only what a purchase needs", () => {
    const soap = { productId: "soap", qty: 3, rate: 33.33, gstRate: 5, unit: "box", packSize: 12, exp: "2027-03" };
    const lines = [
      { ...soap, name: " Soap ", hsn: "", batch: " B7 ", mrp: 5, discount: 9, discPct: 9, desc: "blue", free: false },
      { name: "Soap", hsn: "3401", qty: 1, rate: 0, gstRate: 0, free: true, batch: " ", discount: 0 },
      { ...dal, name: " " },
      { ...dal, qty: 0 },
    ];
    expect(billedGoods(lines)).toStrictEqual({
      items: [
        { ...soap, name: "Soap", batch: "B7", mrp: 5, discount: 9 },
        { name: "Soap", hsn: "3401", qty: 1, rate: 0, gstRate: 0, free: true },
      ],
      // 90.99 and twice 2.27; as IGST it would be a paisa more.
      total: 95.53,
    });
  });

  it.each([
    [5000, { paidNow: 4200, paidMode: "upi" }],
    [100.456, { paidNow: 100.46, paidMode: "upi" }],
    [0.004, {}],
    [undefined, {}],
  ])("of ₹4,200 with %s paid now stores %o", (paidNow, paid) => {
    const bill = billOf(typed({ paidNow, billNo: " R-1 ", note: " ", date: "2026-07-17" }), habits);
    expect({ ...bill, items: [] }).toStrictEqual({
      billNo: "R-1",
      date: "2026-07-17",
      items: [],
      total: 4200,
      ...paid,
    });
  });

  it("rounded off like the supplier's paper owes whole rupees, and his next bill is proposed so", () => {
    const items = [{ ...dal, qty: 1, rate: 11_756.84 }];
    const bill = billOf(typed({ items, roundOff: true, paidNow: 12_345 }), habits);
    expect(bill).toMatchObject({ total: 12_345, paidNow: 12_345, roundOff: true });
    const exact = billOf(typed({ items }), habits);
    expect(exact.total).toBe(12_344.68);
    const bills = [
      { ...exact, id: "b2", supplierId: "s2" },
      { ...bill, id: "b1", supplierId: "s1" },
    ];
    expect(["s1", "s2", NEW_SUPPLIER].map((id) => usualRoundOff(id, bills))).toEqual([true, false, false]);
    expect(usualRoundOff(NEW_SUPPLIER, [bills[1]])).toBe(true);
  });

  it.each<[Partial<BillForm>, string]>([
    [{}, ""],
    [{ supplierId: "", items: [] }, "Pick or add a supplier."],
    [{ supplierId: NEW_SUPPLIER, newSupplier: { name: " K ", phone: "", gstin: "" } }, "Pick or add a supplier."],
    [{ supplierId: NEW_SUPPLIER, newSupplier: { name: "KK", phone: "", gstin: "27A" } }, ""],
    [
      { supplierId: NEW_SUPPLIER, newSupplier: { name: "kesar mills ", phone: "", gstin: "" } },
      "This supplier is in the list already: pick it there.",
    ],
    [{ items: [{ ...dal, rate: 0 }] }, "Add at least one item with a rate."],
    [{ date: "" }, "Add a date to continue."],
    [{ paidNow: readNumber("1.2.3", { label: "Paid now" }) }, "Paid now: “1.2.3” is not a number."],
  ])("with %j lacks '%s'", (fields, missing) => {
    const form = typed(fields);
    const suppliers = [{ id: "s1", name: "Kesar Mills" }];
    expect(whatIsMissing(form, billedGoods(form.items).total, suppliers)).toBe(missing);
  });

  it("is listed with its godown and what was paid", () => {
    const bill = { id: "b1", date: "2026-07-17", items: [dal], total: 4200 };
    expect(billFacts(bill, [])).toBe("17 Jul 2026 · 1 item");
    expect(billFacts({ ...bill, items: [dal, dal], godownId: "gone", paidNow: 1200.5, paidMode: "upi" }, [])).toBe(
      "17 Jul 2026 · 2 items · into godown · paid ₹1,200.50 by UPI",
    );
  });
});

it.each([
  [{ supplierId: "s1", supplier: "Kesar Mills" }, "s1", ""],
  [{ supplierId: "gone", supplier: "Old Mills" }, "", ""],
  [{ newSupplier: true, supplier: "New Mills" }, NEW_SUPPLIER, "New Mills"],
  [{ newSupplier: true, supplier: "" }, "", ""],
])("the assistant's draft %j chooses the supplier '%s'", (draft, supplierId, name) => {
  const suppliers = [{ id: "s1", name: "Kesar Mills" }];
  expect(billFromDraft({ ...draft, items: [dal] }, suppliers)).toMatchObject({
    supplierId,
    newSupplier: { name },
    items: [dal],
  });
  expect(billFromDraft({ ...draft, items: [] }, suppliers)).toBeUndefined();
});

it("tells how a supplier stands with the limit of 194Q", () => {
  const near = { supplierId: "s1", supplier: "Kesar Mills", value: 4_500_000, over: 0, tds: 0, deducted: 0 };
  expect(notice194Q(near)).toBe(
    "Purchases from Kesar Mills this year: ₹45,00,000 before GST, close to ₹50 lakh. If your turnover last year was above ₹10 crore, 194Q TDS of 0.1% applies once it crosses ₹50 lakh.",
  );
  expect(notice194Q({ ...near, value: 6_000_000, over: 1_000_000, tds: 1000, deducted: 250 })).toBe(
    "Purchases from Kesar Mills this year: ₹60,00,000 before GST, ₹10,00,000 over ₹50 lakh. If your turnover last year was above ₹10 crore, 194Q TDS of 0.1% applies: ₹1,000 for the year, ₹250 deducted so far.",
  );
});
