import { useState } from "react";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Modal } from "@/kit/Modal";
import { ErrorNote } from "@/kit/Note";
import { useBooking } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import type { Invoice, Sale } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";

/** Asks whether the sale behind an invoice goes with it. */
export function DeleteInvoice({ invoice, onClose }: { invoice: Invoice; onClose: () => void }) {
  const t = useT();
  const deleteInvoice = useBiz((state) => state.deleteInvoice);
  const sale = useBiz((state) => state.sales.find(({ id }) => id === invoice.saleId));
  const [isRefused, setIsRefused] = useState(false);
  const { book, busy } = useBooking();

  const received = invoice.paidAmount ? `, with the ${inr(invoice.paidAmount)} received for it` : "";
  const debtor = sale && formerDebtor(sale, invoice);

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
        <p className="text-ink-2">
          This invoice has a linked sale. Delete the sale too and its stock goes back on the shelf and its udhar leaves
          the khata{received}. Keep the sale and only the paperwork is removed.
          {debtor && ` The sale then goes back to the khata of ${debtor}${received}.`}
        </p>
        {isRefused && <ErrorNote>{t("und_why_returns")}</ErrorNote>}
        <div className="grid gap-2 sm:grid-cols-[repeat(3,auto)]">
          <Btn tone="ghost" onClick={onClose}>
            Cancel
          </Btn>
          <Btn tone="ghost" busy={busy} onClick={() => remove(false)}>
            Invoice only
          </Btn>
          <Btn tone="danger" busy={busy} onClick={() => remove(true)}>
            Invoice + sale
          </Btn>
        </div>
      </div>
    </Modal>
  );
}

/** Who had bought on credit before an invoice named somebody else; nobody while another invoice of the sale stands. */
function formerDebtor({ id, mode, customer, invoiceId, beforeInvoice }: Sale, invoice: Invoice): string | undefined {
  const isOther = (each: Invoice) => each.saleId === id && each.id !== invoice.id;
  if (mode !== "credit" || invoiceId !== invoice.id || useBiz.getState().invoices.some(isOther)) return undefined;
  return beforeInvoice?.customer === customer ? undefined : beforeInvoice?.customer;
}

const hasReturn = ({ id, saleId }: Invoice) =>
  useBiz.getState().creditNotes.some((note) => note.invoiceId === id || note.saleId === saleId);
