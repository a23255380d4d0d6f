import { uid } from "@/base/ids";
import { inr, roundPaise } from "@/base/money";
import type { EnteredPayment } from "@/stock/shared/paymentEntry";
import type { PartyPaymentActions } from "@/store/parties/partyPaymentActions";

/** What came of a receipt. */
export interface Receipt {
  message: string;
  /** What was more than the party owed. */
  unrecorded: number;
}

/** Books the money and then the TDS as one receipt, so that the TDS reaches only what the money leaves due. */
export function bookReceipt(store: PartyPaymentActions, partyId: string, payments: readonly EnteredPayment[]): Receipt {
  const group = uid("rcpt");
  let unrecorded = 0;
  for (const payment of payments)
    unrecorded = roundPaise(unrecorded + store.receivePartyPayment(partyId, { ...payment, group }));
  return { message: receiptMessage(payments, unrecorded), unrecorded };
}

function receiptMessage(payments: readonly EnteredPayment[], unrecorded: number): string {
  const { amount = 0, cheque } = payments.find(({ mode }) => mode !== "tds") ?? {};
  const tds = payments.find(({ mode }) => mode === "tds")?.amount ?? 0;
  if (unrecorded > 0) {
    const adjusted = roundPaise(amount + tds - unrecorded);
    return `${inr(adjusted)} adjusted. ${inr(unrecorded)} is more than the due and was not recorded.`;
  }
  return `${inr(amount)} received${cheque ? ` by cheque ${cheque.no}` : ""}${tds > 0 ? ` + ${inr(tds)} TDS` : ""}.`;
}
