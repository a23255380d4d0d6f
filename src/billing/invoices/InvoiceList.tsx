import { useMemo, useState } from "react";
import { idOf, indexById } from "@/base/lists";
import { ShareSheet, type ShareSpec } from "@/documents/share/ShareSheet";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { PageList } from "@/kit/PageList";
import { useBooking } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import { isJewelleryBiz } from "@/store/profile/businessType";
import type { Invoice } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { CreditNoteModal } from "../shared/CreditNoteModal";
import { DeleteInvoice } from "./DeleteInvoice";
import { EDocModal } from "./edoc/EDocModal";
import { invoiceShare, sendInvoicePdf } from "./invoicePapers";
import { InvoiceRow, type InvoiceRowActions } from "./InvoiceRow";

/** All invoices, the newest first. */
export function InvoiceList() {
  const t = useT();
  const invoices = useBiz((state) => state.invoices);
  const sales = useBiz((state) => state.sales);
  const salesById = useMemo(() => indexById(sales), [sales]);
  const isJeweller = useBiz((state) => isJewelleryBiz(state.business));
  const jewellerySales = useBiz((state) => state.jewellerySales);
  const ofJewellery = useMemo(() => new Set(jewellerySales.map(({ invoiceId }) => invoiceId)), [jewellerySales]);
  const [shared, setShared] = useState<ShareSpec | null>(null);
  const [leaving, setLeaving] = useState<Invoice | null>(null);
  const [preparing, setPreparing] = useState("");
  const [registering, setRegistering] = useState("");
  const [returning, setReturning] = useState("");
  /** Its jewellery bill would stand on without it. */
  const [untaxing, setUntaxing] = useState<Invoice | null>(null);
  const { book } = useBooking();

  const removePaper = ({ id }: Invoice) => {
    setUntaxing(null);
    book({
      write() {
        useBiz.getState().deleteInvoice(id);
        return true;
      },
    });
  };

  const [actions] = useState<InvoiceRowActions>(() => ({
    share: (invoice) => setShared(invoiceShare(invoice)),
    async sendPdf(invoice) {
      setPreparing(invoice.id);
      await sendInvoicePdf(invoice);
      setPreparing((current) => (current === invoice.id ? "" : current));
    },
    register: (invoice) => setRegistering(invoice.id),
    takeBack: (invoice) => setReturning(invoice.id),
    remove(invoice) {
      const { sales: all, jewellerySales } = useBiz.getState();
      // A sale behind it moved stock and money: what becomes of them is the user's to say.
      if (invoice.saleId && all.some((sale) => sale.id === invoice.saleId)) return setLeaving(invoice);
      if (jewellerySales.some((bill) => bill.invoiceId === invoice.id)) return setUntaxing(invoice);
      removePaper(invoice);
    },
  }));

  return (
    <>
      <PageList items={invoices} keyOf={idOf} rowHeights={[185, 65]} label={t("invoices")}>
        {(invoice) => (
          <InvoiceRow
            invoice={invoice}
            sale={salesById.get(invoice.saleId ?? "")}
            isJeweller={isJeweller}
            isJewellery={ofJewellery.has(invoice.id)}
            isPreparing={preparing === invoice.id}
            actions={actions}
          />
        )}
      </PageList>
      <ShareSheet open={shared !== null} onClose={() => setShared(null)} spec={shared} />
      {registering && <EDocModal invoiceId={registering} onClose={() => setRegistering("")} />}
      {returning && <CreditNoteModal invoiceId={returning} onClose={() => setReturning("")} />}
      {leaving && <DeleteInvoice invoice={leaving} onClose={() => setLeaving(null)} />}
      {untaxing && (
        <ConfirmDialog
          open
          danger
          title={`Delete invoice ${untaxing.no}?`}
          body="Its jewellery bill stays, but will be missing from your GST returns. To take the sale back, cancel the bill at the jewellery counter instead."
          confirmLabel="Delete invoice"
          onClose={() => setUntaxing(null)}
          onConfirm={() => removePaper(untaxing)}
        />
      )}
    </>
  );
}
