import { todayISO } from "@/base/dates";
import { dateFault } from "@/base/typed";
import type { Cheque } from "@/store/records/sales";

export const BAD_CHEQUE_NO = "Cheque number is the 6 digits at the bottom left of the cheque.";

/** A cheque while it is typed. */
export interface ChequeForm {
  no: string;
  bank: string;
  date: string;
}

export const blankCheque = (): ChequeForm => ({ no: "", bank: "", date: todayISO() });

/** The cheque to be stored, or why there is none. Without a date it is today's. */
export function chequeOf(form: ChequeForm): { cheque: Cheque; error?: never } | { cheque?: never; error: string } {
  const [no, bank] = [form.no.trim(), form.bank.trim()];
  const error = /^\d{6}$/.test(no) ? dateFault(form.date, { label: "Cheque date", optional: true }) : BAD_CHEQUE_NO;
  if (error) return { error };
  return { cheque: { no, ...(bank && { bank }), date: form.date || todayISO(), status: "pending" } };
}
