import { sumOf } from "@/base/lists";
import { inr } from "@/base/money";
import type { ImportBatch } from "@/store/records/stock";
import { labelOf } from "../columns/fields";
import { firstOf } from "../firstOf";
import type { Parsed, RowNote } from "../rows/parseRows";
import type { ParsedBill } from "../rows/records";
import type { Shop } from "../shop";
import type { Answers, ImportPlan } from "./buildImportBatch";
import { losses, OTHER_LIST } from "./losses";
import { phoneOf } from "./matchExisting";
import { billsIn, planOldBills, repeatedBills } from "./oldBills";
import { isOwn, otherNames, ownCodes, SHARED_PHONE } from "./ownCodes";

/** What is said of a bill whose due date does not follow from the credit days of its customer. */
export const DUE_OTHERWISE = "Due date not taken over";

/** What a list of unpaid bills would write. */
export function planBills(
  { recs, rows, errors, warnings, isProven }: Parsed<"bills", ParsedBill>,
  empty: Omit<ImportBatch, "label">,
  shop: Shop,
  today: string,
  answers: Answers,
): ImportPlan {
  const repeated = isProven ? new Set<number>() : repeatedBills(recs);
  const parties = recs.map(({ party, phone }) => ({ name: party, phone }));
  const known = new Set(recs.filter(billsIn(shop, today)));
  // Nothing has to be known about a bill that is here already.
  const phones = ownCodes(parties, shop.contacts, phoneOf).map((own, place) => known.has(recs[place]) || own);
  const told = recs.map((bill, place) =>
    isOwn(phones[place], answers.renamed) ? bill : { ...bill, phone: undefined },
  );
  const isNew = (bill: ParsedBill, place: number) => !repeated.has(place) && !known.has(bill);
  const bills = told.filter((_, place) => isNew(recs[place], place));
  const { sales, customers, dueOtherwise, lowered, raised, oldUdhar, billedToThem, isSameMoney } = planOldBills(
    bills,
    shop,
    today,
  );
  const remarks = recs.flatMap((bill, place): RowNote[] => [
    ...(repeated.has(place) ? [{ row: rows[place], msg: "Same bill as in a row above, taken once" }] : []),
    ...(told[place] === bill ? [] : [{ row: rows[place], msg: SHARED_PHONE }]),
    ...(dueOtherwise.has(told[place]) ? [{ row: rows[place], msg: DUE_OTHERWISE }] : []),
  ]);
  const lost = losses([...errors, ...warnings]);
  if (answers.oldBills === "part" && raised.length > 0)
    lost.push(
      `These bills come to more than was owed: ${firstOf(raised.map(({ name }) => name))}, ${inr(sumOf(raised, ({ more }) => more))}.`,
      "If that was paid on account, enter the payment in Khata.",
    );
  const areCredits = errors.length > 0 && errors.every((error) => typeof error.lost === "number");
  if (recs.length === 0 && areCredits) lost.push(OTHER_LIST.parties);
  return {
    batch: {
      ...empty,
      label: labelOf("bills", sales.length),
      sales,
      contacts: { add: customers, update: isSameMoney || answers.oldBills === "part" ? lowered : [] },
    },
    fates: recs.map((bill, place) => (isNew(bill, place) ? "new" : "skip")),
    hasNews: bills.length > 0,
    added: sales.length,
    updated: recs.length - repeated.size - bills.length,
    count: sales.length,
    restocked: 0,
    repeated: [],
    repeatedBills: repeated.size,
    renamed: otherNames(parties, phones),
    newParties: customers.length,
    oldUdhar: isSameMoney ? 0 : oldUdhar,
    billedToThem,
    losses: lost,
    notes: [...warnings, ...remarks].sort((a, b) => a.row - b.row),
  };
}
