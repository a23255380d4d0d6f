import { groupBy, sumOf } from "@/base/lists";
import { inOneGo } from "@/base/steps";
import type { BusinessDocument } from "@/store/records/document";
import type { Cheque, Payment } from "@/store/records/sales";
import { whole } from "./figures";

/** A payment by cheque, or one bill's part of it. */
export type ChequePayment = Pick<Payment, "id" | "group" | "date" | "amount"> & { cheque: Cheque; party: string };

type IsWanted = (cheque: Cheque) => boolean;

function byCheque(
  payments: readonly Payment[] | undefined,
  party: string,
  found: ChequePayment[] = [],
  isWanted: IsWanted = () => true,
) {
  for (const { id, group, date, amount, cheque } of payments ?? [])
    if (cheque && isWanted(cheque)) found.push({ id, group, date, amount, cheque, party });
  return found;
}

/** The cheques taken for bills and for opening balances; one cheque may have paid both. */
export const chequesReceived = (state: BusinessDocument): ChequePayment[] => inOneGo(findingCheques(state));

/** Some of them, or all, in steps. */
export function* findingCheques({ sales, contacts }: BusinessDocument, isWanted?: IsWanted) {
  const found: ChequePayment[] = [];
  for (const { payments, customer } of sales) {
    if (payments) byCheque(payments, customer, found, isWanted);
    yield;
  }
  for (const { openingPayments, name } of contacts) byCheque(openingPayments, name, found, isWanted);
  return found;
}

/** The cheques given to suppliers. */
export function chequesGiven({ suppliers, supplierPayments }: BusinessDocument): ChequePayment[] {
  const names = new Map(suppliers.map(({ id, name }) => [id, name]));
  return supplierPayments.flatMap((payment) => byCheque([payment], names.get(payment.supplierId) ?? "supplier"));
}

export const isPending = ({ cheque }: ChequePayment): boolean => cheque.status === "pending";

/** A cheque that paid several bills is one cheque, of their sum. */
function wholeCheques(parts: readonly ChequePayment[]): ChequePayment[] {
  const receipts = groupBy(parts, (part) => part.group || part.id);
  return [...receipts.values()].map((own) => ({ ...own[0], amount: sumOf(own, (part) => part.amount) }));
}

/** How many cheques these are, and of how many rupees. */
export const chequeTotal = (parts: readonly ChequePayment[]) => ({
  count: wholeCheques(parts).length,
  amount: whole(sumOf(parts, (part) => part.amount)),
});

/** The cheques that bounced on a date or later. */
export function bouncedSince(parts: readonly ChequePayment[], from: string) {
  const dayOf = ({ cheque, date }: ChequePayment) => cheque.on || date;
  const bounced = parts.filter((part) => part.cheque.status === "bounced" && dayOf(part) >= from);
  return wholeCheques(bounced).map((each) => ({ party: each.party, amount: whole(each.amount), on: dayOf(each) }));
}
