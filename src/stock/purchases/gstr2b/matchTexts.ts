import { toCSV } from "@/base/csv";
import { fmtDate, monthLabel } from "@/base/dates";
import { inr } from "@/base/money";
import { MATCH_STATUS, type MatchResult } from "./matchGstr2b";

const KINDS = { invoice: "Bill", credit: "Credit note", debit: "Debit note" };

/** Which document a result is about: as it was filed, else as the books have it. */
export function matchFacts({ doc, bill }: MatchResult): string {
  if (!doc) return `Bill ${bill.no || "(no no.)"} · ${fmtDate(bill.date)}`;
  // Read as a date, "1-4-2025" would be one of 1906.
  const date = /^\d{4}-\d\d-\d\d$/.test(doc.date) ? fmtDate(doc.date) : doc.date || "—";
  return `${KINDS[doc.kind]} ${doc.no} · ${date} · ${doc.ctin}`;
}

/** What is wrong and what to do about it; empty for a match. */
export function matchAdvice({ status, doc, bill }: MatchResult): string {
  switch (status) {
    case "match":
      return "";
    case "probable":
      return `Same supplier, amount and date. Your bill no. ${bill.no || "(blank)"}, filed as ${doc.no}. Correct the bill no. if it was typed wrong.`;
    case "diff":
      return `Supplier filed ${inr(doc.value)} (tax ${inr(doc.tax)}); your bill says ${inr(bill.total)} (tax ${inr(bill.tax)}). Check the bill, or ask the supplier to amend.`;
    case "only2b":
      return doc.itc
        ? "Filed by the supplier but not entered here. Enter the bill, or ask the supplier if it is not yours."
        : "Filed by the supplier, ITC not available per the portal.";
    case "onlyBooks":
      return "The supplier has not filed this bill yet. Do not claim its ITC until it shows in 2B.";
    case "noGstin":
      return "This supplier has no GSTIN saved, so the bill cannot be matched. Add it under Suppliers.";
  }
}

const COLUMNS: readonly [string, (result: MatchResult) => string | number | undefined][] = [
  ["Status", ({ status }) => MATCH_STATUS[status].label],
  ["Supplier", ({ doc, bill }) => doc?.name || bill?.supplier],
  ["Supplier GSTIN", ({ doc }) => doc?.ctin],
  ["2B doc no", ({ doc }) => doc?.no],
  ["2B date", ({ doc }) => doc?.date],
  ["2B value", ({ doc }) => doc?.value],
  ["2B tax", ({ doc }) => doc?.tax],
  ["ITC available", ({ doc }) => doc && (doc.itc ? "Yes" : "No")],
  ["Our bill no", ({ bill }) => bill?.no],
  ["Our date", ({ bill }) => bill?.date],
  ["Our total", ({ bill }) => bill?.total],
  ["Our tax", ({ bill }) => bill?.tax],
];

/** The whole match as a file for the accountant. */
export function matchCsv(results: readonly MatchResult[], period: string, gstin = ""): string {
  return toCSV([
    [`GSTR-2B match ${monthLabel(period)}`, gstin],
    COLUMNS.map(([title]) => title),
    ...results.map((result) => COLUMNS.map(([, cell]) => cell(result))),
  ]);
}
