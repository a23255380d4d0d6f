import { useRef } from "react";
import { faultIn } from "@/base/figures";
import { uid } from "@/base/ids";
import { ChequeFields } from "@/billing/shared/ChequeFields";
import { PAY_MODE_OPTIONS } from "@/billing/shared/payModes";
import { Btn } from "@/kit/Btn";
import { Form } from "@/kit/Form";
import { KhataTable } from "@/kit/KhataTable";
import { Modal } from "@/kit/Modal";
import { WarnNote } from "@/kit/Note";
import { NumberInput } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { useBooking } from "@/kit/useBooking";
import { focusForKeys } from "@/kit/useDialog";
import { useScans } from "@/kit/useScans";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import type { Supplier } from "@/store/records/parties";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { useBiz } from "@/store/useBiz";
import { blankPayment, canRecord, type PaymentEntry, paymentsOf } from "../shared/paymentEntry";
import { TdsField } from "../shared/TdsField";
import { GstinField } from "./GstinField";
import { notice194Q } from "./purchaseTexts";
import { useSupplierAccount } from "./useSupplierBooks";

interface SupplierKhataProps {
  supplier: Supplier;
  payment: PaymentEntry;
  onPayment: (payment: PaymentEntry) => void;
  onClose: () => void;
}

/** A supplier's account, and the row in which the supplier is paid. */
export function SupplierKhata({ supplier, payment, onPayment, onClose }: SupplierKhataProps) {
  const t = useT();
  const { rows, watched } = useSupplierAccount(supplier);
  const seesCosts = useSeesCosts();
  const { book, busy } = useBooking();
  const amountField = useRef<HTMLInputElement>(null);
  const patch = (fields: Partial<PaymentEntry>) => onPayment({ ...payment, ...fields });
  const empty = () => onPayment(blankPayment(payment.mode));
  const fault = faultIn(payment.amount);

  function pay() {
    const { payments, error } = paymentsOf(payment);
    if (error) patch({ error });
    book({
      write() {
        const group = uid("rcpt");
        for (const paid of payments) useBiz.getState().addSupplierPayment({ ...paid, group, supplierId: supplier.id });
        return payments.length > 0;
      },
      reset() {
        empty();
        // "Pay" is about to be switched off; on a phone the keyboard would cover the new line.
        focusForKeys(amountField.current);
      },
    });
  }
  useShortcut("form.save", pay);
  // The Enter of a scan would book its code as money.
  useScans(amountField);

  function close() {
    // Closed while the disk is at work: what has been paid must not wait here to be paid again.
    if (busy) empty();
    // The GSTIN is saved when its field is left, and Escape leaves none.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    onClose();
  }

  return (
    <Modal open size="lg" title={`${supplier.name} · khata`} onClose={close}>
      <div className="form">
        <GstinField
          label={t("inv_gstin")}
          className="sm:w-80"
          value={supplier.gstin ?? ""}
          onChange={(gstin) => useBiz.getState().updateSupplier(supplier.id, { gstin: gstin || undefined })}
        />
        <KhataTable
          label={t("ai_scr_khata")}
          className="bleed border-y"
          rows={rows}
          hidesBalance={!seesCosts}
          empty={seesCosts ? undefined : "Only the owner sees earlier entries."}
        />
        <Form className="grid flex-none gap-3" onSave={pay}>
          <div className="grid grid-cols-[minmax(0,1fr)_auto_auto] gap-2">
            <span className="relative flex items-center">
              <span className="muted pointer-events-none absolute start-3">₹</span>
              <NumberInput
                ref={amountField}
                data-autofocus
                className="ps-7 text-start"
                label="Amount paid to supplier"
                placeholder="Pay supplier"
                value={payment.amount}
                onChange={(amount) => patch({ amount })}
              />
            </span>
            <Select
              aria-label="Paid by"
              options={PAY_MODE_OPTIONS}
              value={payment.mode}
              onChange={(mode) => patch({ mode })}
            />
            <Btn type="submit" className="sm:w-28" disabled={!canRecord(payment)} busy={busy}>
              {t("pay")}
            </Btn>
            {fault && <p className="error col-span-full">{fault}</p>}
          </div>
          {payment.mode === "cheque" && (
            <ChequeFields
              value={payment.cheque}
              error={payment.error}
              onChange={(cheque) => patch({ cheque, error: "" })}
            />
          )}
          {watched && seesCosts && <WarnNote>{notice194Q(watched)}</WarnNote>}
          <TdsField who="you" value={payment.tds} onChange={(tds) => patch({ tds })} />
        </Form>
      </div>
    </Modal>
  );
}
