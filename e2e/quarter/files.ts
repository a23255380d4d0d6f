import type { Page } from "@playwright/test";
import { vouchersIn } from "../../src/test/tallyVouchers";
import { expect } from "../pages/app";
import { sheetsSavedBy, textSavedBy } from "../pages/files";
import { openMonthReport, openReportSince } from "../pages/reports";
import { visit } from "../pages/tour";
import * as hand from "./figures";

const { CASH_SALE, CN1, CN2, DN1, GSTIN, INV1, INV2, INV3, K101, UDHAR_SALE, VAN, sum } = hand;

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });

/** What goes to the GST portal and to the accountant. */
export async function expectFiles(page: Page) {
  for (const [month, tables] of Object.entries(GSTR1)) {
    await openMonthReport(page, month);
    const filed = JSON.parse(await textSavedBy(button(page, "GSTR-1 JSON"))) as object;
    expect(Object.keys(filed)).toEqual(["gstin", "fp", "version", "hash", ...Object.keys(tables), "doc_issue"]);
    expect(filed).toMatchObject({ gstin: GSTIN.own, fp: `${month.slice(5)}2025`, ...tables });
  }
  await openReportSince(page, "2025-04-01");
  const vouchers = vouchersIn(await textSavedBy(button(page, "Tally XML")));
  expect(vouchers.map((each) => each.replace(/^Sales \w{6}:/, "Sales (counter):")).sort()).toEqual(VOUCHERS);
  await expectReportWorkbook(page);
  await expectCsvFiles(page);
  await expectLists(page);

  await visit(page, { path: "/assets" });
  const schedule = (await sheetsSavedBy(button(page, "Excel")))["Year-wise schedule"];
  expect(schedule.slice(1)).toEqual([["Van", "2025-26", VAN.price, VAN.firstYear, VAN.price - VAN.firstYear]]);
}

type Line = { taxable: number; half: number } | { taxable: number; igst: number };

const taxed = (rt: number, line: Line) => ({
  rt,
  txval: line.taxable,
  ...("igst" in line ? { iamt: line.igst } : { camt: line.half, samt: line.half }),
});
const rates = ({ rice, powder }: Record<"rice" | "powder", Line>) => [taxed(5, rice), taxed(18, powder)];
const items = (lines: object[]) => lines.map((itm_det) => ({ itm_det }));
const codes = ({ rice, powder }: Record<"rice" | "powder", Line & { qty: number }>) => [
  { hsn_sc: "1006", qty: rice.qty, ...taxed(5, rice) },
  { hsn_sc: "3402", qty: powder.qty, ...taxed(18, powder) },
];

const JUNE_WITHOUT_GSTIN = {
  rice: {
    qty: INV3.rice.qty + 2 - 1,
    taxable: sum(INV3.rice.taxable, UDHAR_SALE.taxable, -CN2.taxable),
    half: sum(INV3.rice.half, UDHAR_SALE.half, -CN2.half),
  },
  powder: INV3.powder,
};

const GSTR1 = {
  "2025-04": {
    b2b: [{ ctin: GSTIN.rangoli, inv: [{ idt: "30-04-2025", val: INV1.total, pos: "27", itms: items(rates(INV1)) }] }],
    hsn: { hsn_b2b: codes(INV1), hsn_b2c: [] },
  },
  "2025-05": {
    b2b: [{ ctin: GSTIN.surat, inv: [{ idt: "12-05-2025", val: INV2.total, pos: "24", itms: items(rates(INV2)) }] }],
    b2cs: rates(CASH_SALE),
    hsn: { hsn_b2b: codes(INV2), hsn_b2c: codes(CASH_SALE) },
  },
  "2025-06": {
    b2cs: rates(JUNE_WITHOUT_GSTIN),
    cdnr: [
      { ctin: GSTIN.surat, nt: [{ val: CN1.total, pos: "24", itms: items([taxed(18, { ...CN1, igst: CN1.gst })]) }] },
    ],
    // The portal takes no quantity below 0.
    hsn: { hsn_b2b: [{ qty: 0, txval: -CN1.taxable, iamt: -CN1.gst }], hsn_b2c: codes(JUNE_WITHOUT_GSTIN) },
  },
};

/** The party's ledger stands against the others: a sale debits it, which Tally writes with a minus. */
function voucher(title: string, sign: 1 | -1, party: string, total: number, ledgers: Record<string, number>) {
  const entries = Object.entries({ [party]: -total, ...ledgers });
  return `${title}: ${entries.map(([ledger, amount]) => `${ledger} ${(sign * amount).toFixed(2)}`).join(", ")}`;
}

// prettier-ignore
const VOUCHERS = [
  voucher("Credit Note CN-0001 (Against INV-0002)", -1, "Surat Provisions", CN1.total, { Sales: CN1.taxable, IGST: CN1.gst }),
  voucher("Credit Note CN-0002", -1, "Meena Kirana", CN2.total, { Sales: CN2.taxable, CGST: CN2.half, SGST: CN2.half }),
  voucher("Debit Note DN-0001 (Against K-101)", 1, "Kesar Mills", DN1.total, { Purchase: DN1.taxable, "Input IGST": DN1.igst }),
  voucher("Purchase DM-77 (Asset purchase)", -1, "Deccan Motors", VAN.total, { Van: VAN.price, "Input CGST": VAN.half, "Input SGST": VAN.half }),
  voucher("Purchase K-101", -1, "Kesar Mills", K101.total, { Purchase: K101.taxable, "Input IGST": K101.igst, "Round Off": K101.roundOff }),
  voucher("Sales (counter)", 1, "Meena Kirana", UDHAR_SALE.total, { Sales: UDHAR_SALE.taxable, CGST: UDHAR_SALE.half, SGST: UDHAR_SALE.half }),
  voucher("Sales (counter)", 1, "Walk-in", CASH_SALE.total, { Sales: CASH_SALE.taxable, CGST: CASH_SALE.gst / 2, SGST: CASH_SALE.gst / 2 }),
  voucher("Sales INV-0001 (Against order SO-0001)", 1, "Rangoli General Store", INV1.total, { Sales: INV1.taxable, CGST: INV1.half, SGST: INV1.half }),
  voucher("Sales INV-0002", 1, "Surat Provisions", INV2.total, { Sales: INV2.taxable, IGST: INV2.gst }),
  voucher("Sales INV-0003", 1, "Meena Kirana", INV3.total, { Sales: INV3.taxable, CGST: INV3.half, SGST: INV3.half }),
];

async function expectReportWorkbook(page: Page) {
  const { QUARTER, SPENT, WAGE } = hand;
  const { Summary, Daily, Invoices, Assets } = await sheetsSavedBy(button(page, "Excel"));
  expect(Object.fromEntries(Summary)).toMatchObject({
    Revenue: QUARTER.revenue,
    "Stock cost": QUARTER.cost,
    Expenses: QUARTER.expense,
    "Profit before depreciation": hand.TRADING_PROFIT,
    "Depreciation (non-cash)": QUARTER.wear,
    "Net profit": QUARTER.net,
    "GST collected (not revenue)": QUARTER.gst,
    "Stock bought via Expenses (not subtracted)": SPENT.looseGoods,
    Cash: CASH_SALE.total,
    UPI: INV3.total,
    "Credit (Udhar)": sum(INV1.total, INV2.total, UDHAR_SALE.total),
  });
  expect(Daily.slice(1).map((day) => day.slice(0, 4))).toEqual([
    ["2025-04-10", 0, 0, SPENT.rent],
    ["2025-04-30", INV1.taxable, INV1.cost, 0],
    ["2025-05-01", CASH_SALE.taxable, CASH_SALE.cost, 0],
    ["2025-05-12", INV2.taxable, INV2.cost, 0],
    ["2025-05-31", 0, 0, WAGE.earned],
    ["2025-06-02", -CN1.taxable, -CN1.cost, 0],
    ["2025-06-23", UDHAR_SALE.taxable, UDHAR_SALE.cost, 0],
    ["2025-06-24", INV3.taxable, INV3.cost, 0],
    ["2025-06-25", -CN2.taxable, -CN2.cost, 0],
    ["2025-06-30", 0, 0, SPENT.fuel],
  ]);
  expect(Invoices.slice(1).map((invoice) => invoice.slice(-3))).toEqual(
    [INV3, INV2, INV1].map(({ taxable, gst, total }) => [taxable, gst, total]),
  );
  expect(Assets[1].slice(3, 7)).toEqual([VAN.price, "WDV", QUARTER.wear, sum(VAN.price, -QUARTER.wear)]);
}

/** What the accountant reads without a program of his own. */
async function expectCsvFiles(page: Page) {
  const { QUARTER, BY_RATE, SOLD } = hand;
  const rowsIn = async (name: string) => (await textSavedBy(button(page, name))).replaceAll('"', "").split("\n");
  expect(await rowsIn("CSV")).toEqual(
    expect.arrayContaining([`Revenue,${QUARTER.revenue}`, `Stock cost,${QUARTER.cost}`, `Net profit,${QUARTER.net}`]),
  );
  const [rice, powder] = BY_RATE.map(({ taxable, gst, rate }) => [taxable.toFixed(2), gst.toFixed(2), rate].join());
  expect((await rowsIn("HSN CSV")).slice(2)).toEqual([`1006,${SOLD.rice},${rice}`, `3402,${SOLD.powder},${powder}`]);
  expect((await rowsIn("Tally CSV")).at(-1)).toBe("Grand total: ₹1,17,514.79");
}

/** The lists that another program would begin with. */
async function expectLists(page: Page) {
  const lists = {
    Items: ["Stock", [hand.STOCK.rice, hand.STOCK.powder]],
    Customers: ["Balance", [hand.RANGOLI.due, hand.SURAT.due, hand.MEENA.due]],
    Suppliers: ["Balance", [hand.OWED_TO_KESAR, VAN.total]],
    "Pending bills": ["Pending amount", [hand.RANGOLI.due, hand.SURAT.due, 8400, 2150]],
  } as const;
  await visit(page, { path: "/import" });
  for (const [list, [column, figures]] of Object.entries(lists)) {
    await page.getByRole("tab", { name: list }).click();
    const [heading, ...rows] = (await textSavedBy(button(page, "CSV"))).trim().split("\r\n");
    const place = heading.split(",").indexOf(column);
    expect(new Set(rows.map((row) => Number(row.split(",")[place])))).toEqual(new Set(figures));
  }
}
