import type { New } from "../collection";
import type { Payment } from "../records/sales";
import type { Slice } from "../slice";

export interface PartyPaymentActions {
  /**
   * Places money received from a party on its opening balance, then on its oldest bills. Returns what was more than
   * the party owed; that part is recorded nowhere.
   */
  receivePartyPayment(partyId: string, payment: New<Payment>): number;
}

export const partyPaymentActions = (_: Slice): PartyPaymentActions => ({}) as PartyPaymentActions;
