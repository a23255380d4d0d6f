import { markOf, uid } from "@/base/ids";
import { byText, patchById } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { New } from "../recordList";
import type { Contact } from "../records/parties";
import type { Payment, Sale } from "../records/sales";
import type { Slice } from "../slice";
import { takePayments } from "../sales/takePayments";
import { openingDue, saleBalance } from "./dues";

export interface PartyPaymentActions {
  /**
   * Places money received from a party on its opening balance, then on its oldest bills. Returns what was more than
   * the party owed; that part is recorded nowhere. Money that other devices may record too comes with its id: where
   * they see the same dues, its parts have the same ids, and else `countReceiptsOnce` keeps those of one device.
   */
  receivePartyPayment(partyId: string, payment: New<Payment> & { id?: string }): number;
}

export const partyPaymentActions = (slice: Slice): PartyPaymentActions => ({
  receivePartyPayment(partyId, payment) {
    const { get, set, scheduleSave, books } = slice;
    let rest = roundPaise(payment.amount);
    const party = get().contacts.find((contact) => contact.id === partyId);
    if (!party || !(rest > 0)) return rest;

    /** What was paid or returned already of the dues that the money came to. */
    let settled = 0;
    /** As much of the money as is due on a bill or an opening balance, or nothing once all is placed. */
    const place = <T extends Contact | Sale>(on: T, billed: number, due: number) => {
      if (rest > 0) settled += billed - due;
      const amount = Math.min(rest, due);
      rest = roundPaise(rest - amount);
      return amount > 0 ? [{ on, amount }] : [];
    };
    const onOpening = place(party, party.openingBalance || 0, openingDue(party));
    // Sorting keeps the order of the list for bills of one date: the one recorded last is paid first.
    const onCredit = books.salesOf(party).filter(({ mode }) => mode === "credit");
    const oldestFirst = onCredit.sort((a, b) => byText(a.date, b.date));
    const onBills = oldestFirst.flatMap((sale) => place(sale, sale.amount, saleBalance(sale)));

    const places = [...onOpening, ...onBills].map(({ on, amount }) => [on.id, amount]);
    // By their names, one that placed all of the money goes before one that found less due, and then one that knew of
    // more payments: the other has put money where none was due any more.
    const inPaise = (rupees: number) => String(Math.round(rupees * 100)).padStart(14, "0");
    const rank = `${inPaise(rest)}_${inPaise(1e11 - settled)}`;
    const placing = payment.id && `${rank}_${payment.date}_${markOf(JSON.stringify(places))}`;
    const receipt = { ...payment, group: payment.group || uid("rcpt"), ...(placing && { placing }) };
    const part = ({ on, amount }: { on: Contact | Sale; amount: number }): Payment => ({
      ...receipt,
      id: placing ? `${payment.id}_${on.id}_${placing}` : uid("pay"),
      amount,
    });
    for (const old of onOpening) {
      const openingPayments = [...(party.openingPayments ?? []), part(old)];
      set(({ contacts }) => ({ contacts: patchById(contacts, partyId, { openingPayments }) }));
    }
    takePayments(
      slice,
      onBills.map((bill) => ({ sale: bill.on, payment: part(bill) })),
    );
    scheduleSave();
    return rest;
  },
});
