import { todayISO } from "@/base/dates";
import { faultIn, numberOf, type Typed } from "@/base/figures";
import { round2 } from "@/base/money";
import { blankCheque, type ChequeForm, chequeOf } from "@/billing/shared/cheque";
import type { PayMode } from "@/billing/shared/payModes";
import type { Cheque } from "@/store/records/sales";

/** Tax deducted at source while it is typed. */
export interface TdsForm {
  on: boolean;
  amount: Typed;
  section: string;
}

/** All that the payment row of a khata holds. */
export interface PaymentEntry {
  amount: Typed;
  mode: PayMode;
  cheque: ChequeForm;
  /** Why the cheque was refused, until it is changed. */
  error: string;
  tds: TdsForm;
}

/** A payment as the row records it, for a party as for a supplier. */
export interface EnteredPayment {
  date: string;
  amount: number;
  mode: PayMode | "tds";
  cheque?: Cheque;
  section?: string;
}

const blankTds = (): TdsForm => ({ on: false, amount: undefined, section: "194Q" });

/** An empty payment row. After a payment it keeps its mode. */
export const blankPayment = (mode: PayMode = "cash"): PaymentEntry => ({
  amount: undefined,
  mode,
  cheque: blankCheque(),
  error: "",
  tds: blankTds(),
});

/** The TDS in rupees and paise. */
const tdsAmount = ({ on, amount }: TdsForm): number => (on ? round2(numberOf(amount)) : 0);

const paidAmount = (entry: PaymentEntry) => round2(numberOf(entry.amount));

/** Whether the row holds money to record, and no text that is no number. */
export const canRecord = (entry: PaymentEntry): boolean =>
  !faultIn(entry) && (paidAmount(entry) > 0 || tdsAmount(entry.tds) > 0);

/** What a row records today: the money, then the TDS. Nothing at all while its cheque has an error. */
export function paymentsOf(entry: PaymentEntry): { payments: EnteredPayment[]; error: string } {
  if (!canRecord(entry)) return { payments: [], error: "" };
  const [date, amount, tds] = [todayISO(), paidAmount(entry), tdsAmount(entry.tds)];
  const checked = entry.mode === "cheque" && amount > 0 ? chequeOf(entry.cheque) : undefined;
  if (checked?.error) return { payments: [], error: checked.error };

  const both: EnteredPayment[] = [
    { date, amount, mode: entry.mode, ...checked },
    { date, amount: tds, mode: "tds", section: entry.tds.section },
  ];
  return { payments: both.filter((payment) => payment.amount > 0), error: "" };
}
