import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { gstSummary } from "@/compliance/reports/gst/gstPeriod";
import { gstr1Json } from "@/compliance/shared/gstr1";
import { tallyXml } from "@/compliance/reports/gst/tallyXml";
import { timeOf } from "./stopwatch";

const JULY = { start: "2026-07-01", end: "2026-07-31" };

/** The files of a very busy month and of a year. Each is timed up to the text that is saved. */
export async function measure({ busyShop, median }: Tools): Promise<Row[]> {
  const row = async (what: string, run: () => unknown): Promise<Row> => ({
    what,
    value: await median(3, async () => timeOf(run)),
    unit: "ms",
  });
  const month = busyShop({ bills: 5000, counterSales: 5000, creditNotes: 500, items: 5000, today: JULY.end, days: 31 });
  const year = busyShop({ bills: 20_000, today: JULY.end, days: 365 });
  const purchases = { bills: year.purchaseBills, debitNotes: year.debitNotes, suppliers: year.suppliers };
  return [
    await row("GSTR-1 of 5,000 invoices, 5,000 counter sales and 500 notes (aim: under 1,000)", () =>
      JSON.stringify(gstr1Json(month.invoices, month.creditNotes, month.business, "2026-07", month).json),
    ),
    await row("the figures of the GST block for that month (aim: under 300)", () => gstSummary(month, JULY)),
    await row("the same for a year of 20,000 invoices", () => gstSummary(year, { ...JULY, start: "2025-08-01" })),
    await row("Tally XML of that year, with its purchases (aim: under 2,000)", () =>
      tallyXml(year.invoices, year.creditNotes, year.business, purchases),
    ),
  ];
}
