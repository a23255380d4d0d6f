/*
 * Takes one payment, with its cheque and TDS details, and books it on a party's dues. The draft
 * lives here, while the pay mode belongs to the caller and is laid over the draft at each render.
 * The button and the save shortcut both run receive, which turns the entry into payments, stops if
 * there are none, and hands the rest to useBooking. The receipt that comes back replaces the hint
 * at the foot of the form.
 */
import { useRef, useState } from "react";
import { cn } from "@/base/classNames";
import { faultIn } from "@/base/figures";
import { BAD_CHEQUE_NO } from "@/billing/shared/cheque";
import { ChequeFields } from "@/billing/shared/ChequeFields";
import { PAY_MODE_OPTIONS, type PayMode } from "@/billing/shared/payModes";
import { Btn } from "@/kit/Btn";
import { Choice } from "@/kit/Choice";
import { Form } from "@/kit/Form";
import { NumberInput } from "@/kit/NumberInput";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { focusForKeys } from "@/kit/useDialog";
import { useScans } from "@/kit/useScans";
import { useT } from "@/language/useT";
import { Kbd } from "@/navigation/Kbd";
import { useShortcut } from "@/navigation/useShortcut";
import { blankPayment, canRecord, type PaymentEntry, paymentsOf } from "@/stock/shared/paymentEntry";
import { TdsField } from "@/stock/shared/TdsField";
import { useBiz } from "@/store/useBiz";
import { bookReceipt, type Receipt } from "./receipt";

/**
 * The due serves as the placeholder of the amount and is not filled in: an untouched field still
 * has no amount.
 */
interface ReceiveFormProps {
  partyId: string;
  due: number;
  mode: PayMode;
  onMode: (mode: PayMode) => void;
}

/** Takes a payment from a party. All that is typed here goes with its khata, and is never booked on the next. */
export function ReceiveForm({ partyId, due, mode, onMode }: ReceiveFormProps) {
  const t = useT();
  const [typed, setTyped] = useState(blankPayment);
  const [receipt, setReceipt] = useState<Receipt>();
  const { book, busy } = useBooking();
  const form = useRef<HTMLFormElement>(null);
  const amountField = useRef<HTMLInputElement>(null);
  // The caller's mode comes last, so it wins over any mode within the draft.
  const entry = { ...typed, mode };
  // Builds on the draft of this render, so two calls in one event would lose the first; fields
  // that change together go in one call.
  const change = (fields: Partial<PaymentEntry>) => setTyped({ ...typed, ...fields });
  const fault = faultIn(entry.amount);

  // An error is put into the draft, where ChequeFields shows it. For a bad cheque number the
  // cursor also goes to the field, found by its label, so the text here must match the one in
  // ChequeFields.
  function receive() {
    const { payments, error } = paymentsOf(entry);
    if (error) change({ error });
    if (error === BAD_CHEQUE_NO) form.current?.querySelector<HTMLElement>("[aria-label='Cheque number']")?.focus();
    if (payments.length === 0) return;
    // The store is read when the write runs, not when the form was drawn, so the receipt is worked
    // out on the dues of that moment. Resetting also clears the last receipt, whose message would
    // otherwise stand beside an empty form.
    book({
      write: () => bookReceipt(useBiz.getState(), partyId, payments),
      reset() {
        setTyped(blankPayment());
        setReceipt(undefined);
        focusForKeys(amountField.current);
      },
      stored: setReceipt,
    });
  }
  useShortcut("form.save", receive);
  // KhataView listens to this shortcut while no party is open, so the two do not compete for it.
  useShortcut("payment.take", () => amountField.current?.focus());
  // The Enter of a scan would book its code as money.
  useScans(form);

  // The receipt's colour warns when part of the money was not recorded: 1150 on a due of 950
  // leaves 200 unrecorded.
  return (
    <Form ref={form} className="khata-take" aria-label="Receive payment" onSave={receive}>
      <Unsaved draft={typed} busy={busy} question="Discard this payment?" />
      <h3>
        Receive payment <Kbd combo="F8" />
      </h3>
      <div className="khata-take-row">
        <NumberInput
          ref={amountField}
          id="khata-amt"
          data-autofocus
          label="Amount received"
          placeholder={due > 0 ? String(due) : t("amount")}
          value={entry.amount}
          onChange={(amount) => change({ amount })}
        />
        <Choice label="Received by" className="seg" options={PAY_MODE_OPTIONS} value={mode} onChange={onMode} />
        <Btn type="submit" tone="green" disabled={!canRecord(entry)} busy={busy}>
          Receive
        </Btn>
      </div>
      {fault && <p className="error">{fault}</p>}
      {mode === "cheque" && (
        <ChequeFields value={entry.cheque} error={entry.error} onChange={(cheque) => change({ cheque, error: "" })} />
      )}
      <div className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1">
        <div className={cn(entry.tds.on && "w-full")}>
          <TdsField who="customer" value={entry.tds} onChange={(tds) => change({ tds })} />
        </div>
        <output className={receipt ? cn("text-sm font-semibold", receipt.unrecorded > 0 ? "warn" : "pos") : "small"}>
          {receipt?.message ?? "Settles the oldest bills first."}
        </output>
      </div>
    </Form>
  );
}
