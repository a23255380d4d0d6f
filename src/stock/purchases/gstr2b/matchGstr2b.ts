import { daysBetween } from "@/base/dates";
import { groupBy } from "@/base/lists";
import { round2 } from "@/base/money";
import type { BookDoc } from "./bookDocs";
import type { Gstr2bDoc, Gstr2bFile } from "./parseGstr2b";

export const MATCH_STATUS = {
  match: { label: "Matched", tone: "green" },
  probable: { label: "Bill no. differs", tone: "blue" },
  diff: { label: "Amount differs", tone: "amber" },
  only2b: { label: "Not in your books", tone: "amber" },
  onlyBooks: { label: "Supplier not filed", tone: "red" },
  noGstin: { label: "No supplier GSTIN", tone: "gray" },
} as const;

type MatchStatus = keyof typeof MATCH_STATUS;

export type MatchResult =
  | { status: "match" | "probable" | "diff"; doc: Gstr2bDoc; bill: BookDoc }
  | { status: "only2b"; doc: Gstr2bDoc; bill?: undefined }
  | { status: "onlyBooks" | "noGstin"; doc?: undefined; bill: BookDoc };

const NEAR_DAYS = 5;
/** Numbers begin anew with each financial year. */
const HALF_YEAR = 183;

/** A bill's number without what people write differently: "inv/0042" and "INV-42" are both "INV42". */
export const normBillNo = (no: string) =>
  no
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, "")
    .replace(/\d+/g, (digits) => digits.replace(/^0+(?=\d)/, ""));

/** Pairs what was filed with the books: by number first, then by amount. The month's leftovers of the books come last. */
export function matchGstr2b({ docs, period }: Gstr2bFile, books: readonly BookDoc[]): MatchResult[] {
  const { byNumber, byAmount, leftovers } = candidatesIn(books);
  const results: MatchResult[] = [];
  const waiting: Gstr2bDoc[] = [];

  for (const doc of docs) {
    const bill = doc.kind === "invoice" ? byNumber(doc) : undefined;
    if (!bill) waiting.push(doc);
    else results.push({ status: near(doc.value, bill.total) && near(doc.tax, bill.tax) ? "match" : "diff", doc, bill });
  }
  for (const doc of waiting) {
    const bill = byAmount(doc);
    if (!bill) results.push({ status: "only2b", doc });
    else results.push({ status: doc.kind === "invoice" ? "probable" : "match", doc, bill });
  }
  for (const bill of leftovers())
    if (bill.date.startsWith(period) && bill.itc && bill.tax > 0)
      results.push({ status: bill.ctin ? "onlyBooks" : "noGstin", bill });
  return results;
}

// In paise, since 4.03 − 3.03 is a little more than 1 to the computer.
const near = (a: number, b: number) => Math.abs(Math.round(a * 100) - Math.round(b * 100)) <= 100;
const dayOf = (date: string) => daysBetween("2000-01-01", date);

/** The books, indexed. A look-up takes the first document that suits and is still free. */
function candidatesIn(books: readonly BookDoc[]) {
  const all = books.map((bill, place) => ({ bill, place, day: dayOf(bill.date), isFree: true }));
  const registered = all.filter(({ bill }) => bill.ctin);
  const numbered = groupBy(registered, ({ bill }) => `${bill.kind} ${bill.ctin} ${normBillNo(bill.no)}`);
  const priced = groupBy(registered, ({ bill }) => `${bill.kind} ${bill.ctin} ${Math.floor(bill.total)}`);

  function take(candidate: (typeof all)[number] | undefined) {
    if (candidate) candidate.isFree = false;
    return candidate?.bill;
  }

  return {
    byNumber(doc: Gstr2bDoc) {
      const no = normBillNo(doc.no);
      const filedOn = dayOf(doc.date);
      const isOtherYears = (day: number) => Math.abs(day - filedOn) > HALF_YEAR;
      const sameNo = no ? numbered.get(`invoice ${doc.ctin} ${no}`) : undefined;
      return take(sameNo?.find(({ isFree, day }) => isFree && !isOtherYears(day)));
    },
    byAmount({ kind, ctin, value, date }: Gstr2bDoc) {
      const filedOn = dayOf(date);
      const isInTime = (day: number) => kind !== "invoice" || Math.abs(day - filedOn) <= NEAR_DAYS;
      // What is near has the same whole rupees, or one more or less.
      const firsts = [-1, 0, 1].flatMap(
        (step) =>
          priced
            .get(`${kind === "credit" ? "credit" : "invoice"} ${ctin} ${Math.floor(value) + step}`)
            ?.find(({ isFree, day, bill }) => isFree && isInTime(day) && near(bill.total, value)) ?? [],
      );
      return take(firsts.sort((a, b) => a.place - b.place)[0]);
    },
    leftovers: () => all.filter(({ isFree }) => isFree).map(({ bill }) => bill),
  };
}

/** The month's input tax credit by the portal and by the books, and how much of it no supplier has filed. */
export function matchSummary(results: readonly MatchResult[], books: readonly BookDoc[], period: string) {
  const counts: Record<MatchStatus, number> = { match: 0, probable: 0, diff: 0, only2b: 0, onlyBooks: 0, noGstin: 0 };
  for (const { status } of results) counts[status]++;
  return {
    itc2b: creditOf(results.flatMap(({ doc }) => doc ?? [])),
    itcBooks: creditOf(books.filter(({ date }) => date.startsWith(period))),
    atRisk: creditOf(results.flatMap(({ doc, bill }) => (doc ? [] : bill))),
    counts,
  };
}

const creditOf = (docs: readonly (Gstr2bDoc | BookDoc)[]) =>
  round2(docs.reduce((sum, { kind, tax, itc }) => sum + (itc ? (kind === "credit" ? -tax : tax) : 0), 0));
