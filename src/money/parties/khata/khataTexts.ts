import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { dotted } from "@/base/dotted";
import { inr } from "@/base/money";
import { tierName } from "@/billing/shared/buyerPrices";
import type { LedgerRow } from "@/store/parties/ledger";
import type { Business } from "@/store/records/business";
import type { Contact } from "@/store/records/parties";
import { jewelleryDue, type KhataRow, totalOf } from "./khataRows";

const ROWS_IN_A_MESSAGE = 15;

/** What the list says of a party below its name. */
export function partyFacts(row: KhataRow): string {
  const { phone, priceTier = "retail", creditLimit } = row.party;
  const atCounter = jewelleryDue(row);
  const facts = dotted([
    phone,
    priceTier !== "retail" && tierName(priceTier),
    creditLimit && `limit ${inr(creditLimit)}`,
    atCounter > 0 && `${inr(atCounter)} on jewellery bills`,
  ]);
  return facts || (row.saved ? "No phone" : "Not saved yet");
}

/** The line above the collections. */
export function collectionSummary(rows: readonly KhataRow[]): string {
  const [late, dueToday] = [totalOf(rows, "overdue"), totalOf(rows, "dueToday")];
  const summary = dotted([late > 0 && `Late ${inr(late)}`, dueToday > 0 && `Due today ${inr(dueToday)}`]);
  return summary || "Nothing late yet. These fall due this week.";
}

/** The most pressing part of what a party owes. */
export function collectionStatus({ overdue, lateDays, dueToday, dueWeek, nextDue }: KhataRow): string {
  if (overdue > 0) return `${inr(overdue)} late · ${counted(lateDays, "day")}`;
  return dueToday > 0 ? `${inr(dueToday)} due today` : `${inr(dueWeek)} due ${fmtDate(nextDue)}`;
}

/** All that it owes, and when it was last asked to pay. */
export function dueAndReminded({ due, party: { remindedAt } }: KhataRow, today: string): string {
  const reminded = remindedAt && `reminded ${remindedAt === today ? "today" : fmtDate(remindedAt)}`;
  return dotted([`Total due ${inr(due)}`, reminded]);
}

/** The end of a khata as a WhatsApp message. */
export function statementText(
  business: Pick<Business, "name" | "upiId">,
  party: Contact,
  rows: readonly LedgerRow[],
  due: number,
  jewelleryDue = 0,
): string {
  const line = ({ date, ref, debit, credit, balance }: LedgerRow) =>
    `${fmtDate(date)}  ${ref}  ${debit ? `+${inr(debit)}` : `-${inr(credit)}`}  = ${inr(balance)}`;
  return [
    `*${business.name || "Statement"}*`,
    `Khata: ${party.name}`,
    "",
    ...rows.slice(-ROWS_IN_A_MESSAGE).map(line),
    "",
    `*Balance due: ${inr(due)}*`,
    ...(jewelleryDue > 0 ? [`*Due on jewellery bills: ${inr(jewelleryDue)}*`] : []),
    ...(due + jewelleryDue > 0 && business.upiId ? [`Pay by UPI: ${business.upiId}`] : []),
  ].join("\n");
}

/** A name for the PDF that every device accepts. */
export const statementFileName = (party: Contact) => `Statement_${party.name.replace(/[^A-Za-z0-9]+/g, "_")}.pdf`;
