/*
 * Checks jewellery bills from the bottom up: the pure sums of weight, price and payment first,
 * then lookups and validation, and last the store's actions. The sums start from one shared
 * `ring`, which tests copy and alter. Each store test builds its own store, and there the order of
 * calls matters, since later steps rest on the bill, invoice and contacts left by earlier ones.
 */
import { expect, it } from "vitest";
import { createBiz } from "../createBiz";
import { createTestPlatform } from "@/test/testPlatform";
import { isJewelleryBiz } from "../profile/businessType";
import type { JewelleryConfig, JewelleryLine } from "../records/jewellery";
import { DEFAULT_JEWELLERY_CONFIG, puritiesFor, rateFor, suggestMaking } from "./config";
import { blankJewelleryLine, newLineId, validateHsnCode, validateJewelleryLine } from "./lines";
import { jewelleryLineTotals, jewellerySaleTotals, oldGoldValue } from "./totals";

const ring: JewelleryLine = {
  ...blankJewelleryLine(undefined),
  name: "Ring",
  grossWt: 10,
  stoneWt: 0.5,
  metalRate: 6000,
  wastagePct: 2,
  makingCharge: 1500,
  stoneValue: 800,
  discount: 100,
};

it("prices a line by its weight", () => {
  expect(jewelleryLineTotals(ring, "cgst-sgst")).toEqual({
    netWt: 9.5,
    metalValue: 57_000,
    wastageValue: 1140,
    makingCharge: 1500,
    stoneValue: 800,
    gross: 60_440,
    discount: 100,
    taxable: 60_340,
    cgst: 905.1,
    sgst: 905.1,
    igst: 0,
    tax: 1810.2,
    total: 62_150.2,
  });
  // Stones heavier than the piece bring the net weight to 0, not below. Making and stones still
  // count: 1500 + 800 − 100 = 2200, and 3% of that is 66.
  expect(jewelleryLineTotals({ ...ring, stoneWt: 11 }, "igst")).toMatchObject({ netWt: 0, cgst: 0, igst: 66 });
});

it("sets old gold and an advance against the bill", () => {
  const bill = (oldGold: number, advance: number) =>
    jewellerySaleTotals([ring], "cgst-sgst", { oldGoldValue: oldGold, advance });
  expect(bill(20_000, 5000)).toMatchObject({ payable: 37_150.2, advance: 5000, due: 37_150.2, status: "unpaid" });
  // Old gold goes first. It already covers the 62,150.20, so the advance stays unused and 75,000 −
  // 62,150.20 is left over. With nothing payable, the bill is paid without a payment.
  expect(bill(70_000, 5000)).toMatchObject({ payable: 0, advance: 0, excessExchangeCredit: 12_849.8, status: "paid" });
  expect(oldGoldValue({ metal: "Gold", purity: "22K", grossWt: 10, deductionPct: 2.5, rate: 5500 })).toBe(53_625);
  // A given net weight wins over the deduction, which is then ignored: 9 × 5500.
  expect(oldGoldValue({ metal: "Gold", purity: "22K", grossWt: 10, netWt: 9, deductionPct: 50, rate: 5500 })).toBe(
    49_500,
  );
});

// Change comes out of cash alone: after 8000 by UPI, cash owes 2000, so 3000 gives back 1000. In
// the third row UPI covers the bill by itself, so all the cash goes back; its mode is matched
// without spaces or capitals.
it.each([
  [
    { upi: 8000, cash: 3000 },
    { paid: 11_000, due: 0, change: 1000, nonCashOverpaid: 0, status: "paid" },
  ],
  [{ upi: 12_000 }, { paid: 12_000, due: 0, change: 0, nonCashOverpaid: 2000, status: "paid" }],
  [
    { upi: 10_500, " Cash ": 200 },
    { change: 200, nonCashOverpaid: 500 },
  ],
  [{ card: 4000 }, { due: 6000, change: 0, status: "partial" }],
])("gives change for %j on a bill of ₹10,000", (paid, expected) => {
  const line = {
    ...ring,
    grossWt: 1,
    stoneWt: 0,
    metalRate: 10_000,
    wastagePct: 0,
    makingCharge: 0,
    stoneValue: 0,
    discount: 0,
  };
  const payments = Object.entries(paid).map(([mode, amount]) => ({ mode, amount }));
  expect(jewellerySaleTotals([{ ...line, gstRate: 0 }], "cgst-sgst", { payments })).toMatchObject(expected);
});

it("looks up rates, purities and making charges", () => {
  const config: JewelleryConfig = {
    ...DEFAULT_JEWELLERY_CONFIG,
    makingRate: 8,
    rates: [
      { metal: "Gold", rate: 5000 },
      { metal: "Gold", purity: "22K", rate: 6000 },
    ],
  };
  // 18K has no rate of its own and falls back to the gold rate without a purity.
  expect([rateFor(config, "Gold", "22K"), rateFor(config, "Gold", "18K"), rateFor(config, "Silver")]).toEqual([
    6000, 5000, 0,
  ]);
  expect(blankJewelleryLine(config).metalRate).toBe(6000);
  // Percent takes 8% of the metal value of 57,000; per gram takes 8 × 9.5.
  expect([suggestMaking(config, ring), suggestMaking({ ...config, makingMode: "per-gram" }, ring)]).toEqual([4560, 76]);
  const typed = { ...config, makingMode: "flat", makingRate: "1500" as unknown as number } as const;
  expect(suggestMaking(typed, ring)).toBe(1500);
  expect(puritiesFor(undefined, "Diamond").map((purity) => purity.label)).toEqual(["24K", "22K", "18K", "14K"]);
  // A configured list replaces the standard one entirely, so without gold in it there is nothing
  // to fall back on.
  const onlySilver = { ...config, purities: [{ metal: "Silver", label: "925", factor: 0.925 }] };
  expect(puritiesFor(onlySilver, "Platinum")).toEqual([]);
});

it("names what is wrong with a line", () => {
  expect(validateJewelleryLine({ ...ring, grossWt: 0, stoneWt: -1 })).toMatchObject({
    error: "Gross weight must be greater than 0",
  });
  expect(validateJewelleryLine({ ...ring, stoneWt: 11 })).toMatchObject({
    error: "Stone weight cannot exceed gross weight",
  });
  expect(["", "7113", "7", "71A3"].map((code) => validateHsnCode(code).valid)).toEqual([true, true, false, false]);
  expect(new Set(Array.from({ length: 500 }, newLineId)).size).toBe(500);
});

it("issues a GST invoice for a bill, and keeps it in step", () => {
  const { getState: get } = createBiz(createTestPlatform());
  const sale = get().addJewellerySale({
    date: "2026-07-17",
    customer: "Asha",
    custPhone: "9800000001",
    taxType: "cgst-sgst",
    lines: [ring],
    payments: [{ date: "2026-07-17", amount: 50_000, mode: "upi" }],
  });
  expect([sale.invoiceNo, sale.status, get().sales, get().contacts[0]!.name]).toEqual([
    "INV-0001",
    "partial",
    [],
    "Asha",
  ]);
  // The rate is already net of the ring's discount; repeating that in `discount` would take it off
  // twice.
  expect(get().invoices[0]!.items).toEqual([
    { name: "Ring", hsn: "7113", qty: 1, rate: 60_340, gstRate: 3, discount: 0, desc: "Gold · 22K · Net 9.5g" },
  ]);

  get().recordJewelleryPayment(sale.id, { date: "2026-07-18", amount: 12_150.2, mode: "cash" });
  expect(get().jewellerySales[0]!.status).toBe("paid");
  // The status adds signed amounts, so 62,150.20 − 2150.20 leaves 60,000, short of the bill.
  get().recordJewelleryPayment(sale.id, { date: "2026-07-19", amount: -2150.2, mode: "upi", ref: "Paid back" });
  expect(get().jewellerySales[0]!.status).toBe("partial");
  get().recordJewelleryPayment(sale.id, { date: "2026-07-20", amount: 2150.2, mode: "upi" });
  // The status is worked out after the patch is applied, so "cancelled" gives way to what the
  // payments say. The larger discount lowers the taxable value to 60,440 − 340 = 60,100, and the
  // invoice follows under its old number.
  get().updateJewellerySale(sale.id, { lines: [{ ...ring, discount: 340 }], status: "cancelled" });
  expect(get().invoices[0]).toMatchObject({ no: "INV-0001", items: [{ rate: 60_100 }] });
  expect(get().jewellerySales[0]!.status).toBe("paid");

  // A bill without lines is stored but gets no invoice.
  const empty = get().addJewellerySale({ date: "2026-07-17", customer: "", taxType: "igst", lines: [] });
  expect([empty.invoiceId, get().invoices.length]).toEqual([undefined, 1]);
});

it("opens a khata for a buyer whose name is put right later, but not for a linked one", () => {
  const { getState: get } = createBiz(createTestPlatform());
  const { id } = get().addJewellerySale({ date: "2026-07-17", customer: "Asha", taxType: "igst", lines: [ring] });
  get().updateJewellerySale(id, { customer: "Meera" });
  const meera = { custId: get().contacts[0].id };
  expect(get()).toMatchObject({ contacts: [{ name: "Meera" }, {}], jewellerySales: [meera], invoices: [meera] });
  // With a `custId` in the patch, the new name stays on the bill and neither adds nor renames a
  // contact.
  get().updateJewellerySale(id, { customer: "M. Joshi", custId: get().contacts[0].id });
  expect(get().contacts.map(({ name }) => name)).toEqual(["Meera", "Asha"]);
});

it("makes a business a jeweller by its rates only while it has them and no other trade", () => {
  const { getState: get } = createBiz(createTestPlatform());
  get().setJewelleryConfig({ rates: [{ metal: "Gold", rate: 6000 }], makingRate: 8 });
  const isJeweller = (workshop: string) => {
    get().setBusiness({ workshop });
    return isJewelleryBiz(get().business);
  };
  expect(["", "jewellery", "retail", "general"].map(isJeweller)).toEqual([true, true, false, true]);
  // The last workshop set was "general", which leaves the decision to the rates.
  get().setJewelleryConfig({ rates: [] });
  expect(isJewelleryBiz(get().business)).toBe(false);
  expect(get().business.jewellery).toMatchObject({ makingRate: 8, defaultGstRate: 3 });
});
