import { toCSV } from "@/base/csv";
import { fmtDate } from "@/base/dates";
import { groupBy } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { fyLabelOf, quarterOf, tdsDueDate } from "@/compliance/shared/taxYear";
import type { TdsRow } from "@/compliance/shared/tds";

/** The heading of the rows of one quarter or month. */
export interface TdsBand {
  title: string;
  /** The day by which the business must hand these to the government. */
  depositBy?: string;
}

/** This financial year and the two before it. */
export function recentYears(today: string): string[] {
  const start = Number(fyLabelOf(today).slice(0, 4));
  return [0, 1, 2].map((back) => fyLabelOf(`${start - back}-06-01`));
}

/** What these rows add up to. */
export const tdsTotal = (rows: readonly TdsRow[]) => roundPaise(rows.reduce((sum, row) => sum + row.amount, 0));

/** The rows of one year, oldest first, with a band above each quarter: the tax office lists them so. */
export function byQuarter(rows: readonly TdsRow[]): (TdsBand | TdsRow)[] {
  const quarters = groupBy(rows, ({ date }) => quarterOf(date));
  return [...quarters].flatMap(([quarter, own]) => [{ title: `${quarter} · ${inr(tdsTotal(own))}` }, ...own]);
}

/** The same with a band above each month, since each month is deposited by itself. */
export function byMonth(rows: readonly TdsRow[]): (TdsBand | TdsRow)[] {
  return [...groupBy(rows, ({ date }) => date.slice(0, 7))].flatMap(([month, own]) => {
    const name = fmtDate(`${month}-01`).replace(/^1 /, "");
    return [{ title: `${name} · ${inr(tdsTotal(own))}`, depositBy: tdsDueDate(month) }, ...own];
  });
}

/** The year's TDS in both directions, as a file for the chartered accountant. */
export function tdsCsv(year: string, businessName: string, byCustomers: readonly TdsRow[], byUs: readonly TdsRow[]) {
  const cells = ({ date, party, section, amount }: TdsRow) => [date, party, section, amount, quarterOf(date)];
  return toCSV([
    [`TDS ${year}`, businessName],
    ["Type", "Date", "Party", "Section", "Amount", "Quarter", "Deposit by"],
    ...byCustomers.map((row) => ["Deducted by customer", ...cells(row), ""]),
    ...byUs.map((row) => ["Deducted by us", ...cells(row), tdsDueDate(row.date)]),
  ]);
}
