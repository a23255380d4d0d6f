import { uid } from "@/base/ids";
import { patchById } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { New } from "../collection";
import type { Payment } from "../records/sales";
import type { Slice } from "../slice";
import { openingDue, saleBalance } from "./dues";

export interface PartyPaymentActions {
  /**
   * Places money received from a party on its opening balance, then on its oldest bills. Returns what was more than
   * the party owed; that part is recorded nowhere.
   */
  receivePartyPayment(partyId: string, payment: New<Payment>): number;
}

export const partyPaymentActions = ({ get, set, scheduleSave, books }: Slice): PartyPaymentActions => ({
  receivePartyPayment(partyId, payment) {
    let rest = roundPaise(payment.amount);
    const party = get().contacts.find((contact) => contact.id === partyId);
    if (!party || !(rest > 0)) return rest;

    const receipt = { ...payment, group: payment.group || uid("rcpt") };
    const place = (due: number, pay: (part: New<Payment>) => void) => {
      const amount = Math.min(rest, due);
      if (!(amount > 0)) return;
      pay({ ...receipt, amount });
      rest = roundPaise(rest - amount);
    };

    place(openingDue(party), (part) => {
      const openingPayments = [...(party.openingPayments ?? []), { ...part, id: uid("pay") }];
      set(({ contacts }) => ({ contacts: patchById(contacts, partyId, { openingPayments }) }));
    });
    // Sorting keeps the order of the list for bills of one date: the one recorded last is paid first.
    const oldestFirst = books
      .salesOf(party)
      .filter((sale) => saleBalance(sale) > 0)
      .sort((a, b) => (a.date < b.date ? -1 : a.date > b.date ? 1 : 0));
    for (const sale of oldestFirst) place(saleBalance(sale), (part) => get().addSalePayment(sale.id, part));

    scheduleSave();
    return rest;
  },
});
