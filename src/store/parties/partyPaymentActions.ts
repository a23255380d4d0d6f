import { markOf, uid } from "@/base/ids";
import { byText, dropById, patchById } from "@/base/lists";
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
   * they see the same dues, its parts have the same ids, and else `afterMerge` keeps those of one device.
   */
  receivePartyPayment(partyId: string, payment: New<Payment> & { id?: string }): number;
  /** Removes what was received on an opening balance, from whichever party has it since a merge. */
  removeOpeningPayment(paymentId: string): void;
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
      const paid = part(old);
      const openingPayments = [...(party.openingPayments ?? []), paid];
      set(({ contacts }) => ({ contacts: patchById(contacts, partyId, { openingPayments }) }));
      log(slice, "party.payment", paid, `Received ₹${paid.amount} (${paid.mode}) from ${party.name}`);
    }
    takePayments(
      slice,
      onBills.map((bill) => ({ sale: bill.on, payment: part(bill) })),
    );
    scheduleSave();
    return rest;
  },

  removeOpeningPayment(paymentId) {
    const { get, set, scheduleSave } = slice;
    const party = holderOf(get().contacts, paymentId);
    const payment = party?.openingPayments?.find(({ id }) => id === paymentId);
    if (!party || !payment) return;
    const left = dropById(party.openingPayments!, paymentId);
    const openingPayments = left.length > 0 ? left : undefined;
    set(({ contacts }) => ({ contacts: patchById(contacts, party.id, { openingPayments }) }));
    const what = `Removed payment of ₹${payment.amount} (${payment.mode}) from ${party.name}`;
    log(slice, "party.payment_remove", payment, what);
    scheduleSave();
  },
});

/** The party whose opening balance a payment was received on. */
export const holderOf = (parties: readonly Contact[], paymentId: string): Contact | undefined =>
  parties.find(({ openingPayments }) => openingPayments?.some(({ id }) => id === paymentId));

const log = ({ get }: Slice, action: string, { id: entityId }: Payment, what: string) =>
  get().addAuditLog({
    action,
    module: "sales",
    entityType: "payment",
    entityId,
    summary: `${what} against the opening balance`,
  });
