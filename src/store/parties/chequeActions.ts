import type { Slice } from "../slice";

export interface ChequeActions {
  /** Marks a cheque cleared or bounced. The key is its receipt group, or the payment's id when it has none. */
  setChequeStatus(key: string, status: "cleared" | "bounced", date: string): void;
  /** Notes the dates on which payments reached the bank, which clears their cheques. */
  markBanked(matches: { key: string; bankDate: string }[]): void;
}

export const chequeActions = (_: Slice): ChequeActions => ({}) as ChequeActions;
