import { useState } from "react";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Modal } from "@/kit/Modal";
import { ErrorNote } from "@/kit/Note";
import { useBooking } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import { invoiceTotals } from "@/store/gst/gst";
import type { Invoice } from "@/store/records/sales";
import { backToDebtor, withReceived } from "@/store/sales/invoiceSale";
import { useBiz } from "@/store/useBiz";

/** Asks whether the sale behind an invoice goes with it. */
export function DeleteInvoice({ invoice, onClose }: { invoice: Invoice; onClose: () => void }) {
  const t = useT();
  const deleteInvoice = useBiz((state) => state.deleteInvoice);
  const sale = useBiz((state) => state.sales.find(({ id }) => id === invoice.saleId));
  const [isRefused, setIsRefused] = useState(false);
  const { book, busy } = useBooking();

  const other = useBiz(({ invoices }) =>
    invoices.find(({ id, saleId }) => sale && saleId === sale.id && id !== invoice.id),
  );
  const goesBack = sale && backToDebtor(sale, invoice, useBiz.getState().invoices);

  const remove = (withSale: boolean) => {
    // A return has put goods back and money off already: deleting the sale would do both once more.
    if (withSale && hasReturn(invoice)) return setIsRefused(true);
    const write = () => {
      deleteInvoice(invoice.id, withSale);
      return true;
    };
    book({ write, close: onClose });
  };

  return (
    <Modal open onClose={onClose} title="Delete this invoice?">
      <div className="grid gap-4">
        <b>{inOneLine(invoice.no, invoice.billTo, inr(invoiceTotals(invoice).grandTotal))}</b>
        <p className="text-ink-2">
          {other
            ? `${other.no} was made of the same sale. It stays, and so does the sale.`
            : `This invoice has a linked sale. Delete the sale too and its stock goes back on the shelf and its udhar leaves the khata${withReceived(invoice)}. Keep the sale and only the paperwork is removed.`}
          {goesBack && ` ${goesBack}`}
        </p>
        {isRefused && <ErrorNote>{t("und_why_returns")}</ErrorNote>}
        <div className="grid gap-2 sm:grid-flow-col">
          <Btn tone="ghost" onClick={onClose}>
            {t("cancel")}
          </Btn>
          <Btn tone="ghost" busy={busy} onClick={() => remove(false)}>
            Invoice only
          </Btn>
          {!other && (
            <Btn tone="danger" busy={busy} onClick={() => remove(true)}>
              Invoice + sale
            </Btn>
          )}
        </div>
      </div>
    </Modal>
  );
}

const hasReturn = ({ id, saleId }: Invoice) =>
  useBiz.getState().creditNotes.some((note) => note.invoiceId === id || note.saleId === saleId);
