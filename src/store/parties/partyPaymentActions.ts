import { uid } from "@/base/ids";
import { byText, patchById } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { New } from "../recordList";
import type { Payment } from "../records/sales";
import type { Slice } from "../slice";
import { takePayments } from "../sales/takePayments";
import { openingDue, saleBalance } from "./dues";

export interface PartyPaymentActions {
  /**
   * Places money received from a party on its opening balance, then on its oldest bills. Returns what was more than
   * the party owed; that part is recorded nowhere. Money that other devices may record too comes with its id, from
   * which those of its parts follow.
   */
  receivePartyPayment(partyId: string, payment: New<Payment> & { id?: string }): number;
}

export const partyPaymentActions = (slice: Slice): PartyPaymentActions => ({
  receivePartyPayment(partyId, payment) {
    const { get, set, scheduleSave, books } = slice;
    let rest = roundPaise(payment.amount);
    const party = get().contacts.find((contact) => contact.id === partyId);
    if (!party || !(rest > 0)) return rest;

    const receipt = { ...payment, group: payment.group || uid("rcpt") };
    /** As much of the money as is due on a bill or an opening balance, or nothing once all is placed. */
    const place = (due: number, on: string): Payment[] => {
      const amount = Math.min(rest, due);
      if (!(amount > 0)) return [];
      rest = roundPaise(rest - amount);
      return [{ ...receipt, id: payment.id ? `${payment.id}_${on}` : uid("pay"), amount }];
    };

    for (const part of place(openingDue(party), partyId)) {
      const openingPayments = [...(party.openingPayments ?? []), part];
      set(({ contacts }) => ({ contacts: patchById(contacts, partyId, { openingPayments }) }));
    }
    // Sorting keeps the order of the list for bills of one date: the one recorded last is paid first.
    const oldestFirst = books.salesOf(party).sort((a, b) => byText(a.date, b.date));
    takePayments(
      slice,
      oldestFirst.flatMap((sale) => place(saleBalance(sale), sale.id).map((payment) => ({ sale, payment }))),
    );
    scheduleSave();
    return rest;
  },
});
