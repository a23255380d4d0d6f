import { useMemo, useState, useSyncExternalStore } from "react";
import { ShareSheet, type ShareSpec } from "@/documents/share/ShareSheet";
import { useBooking } from "@/kit/useBooking";
import { VirtualList } from "@/kit/VirtualList";
import type { Invoice } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { DeleteInvoice } from "./DeleteInvoice";
import { invoiceShare, sendInvoicePdf } from "./invoicePapers";
import { InvoiceRow, type InvoiceRowActions } from "./InvoiceRow";
import "./invoiceList.css";

/** All invoices, the newest first. */
export function InvoiceList() {
  const invoices = useBiz((state) => state.invoices);
  const sales = useBiz((state) => state.sales);
  const salesById = useMemo(() => new Map(sales.map((sale) => [sale.id, sale])), [sales]);
  const isWide = useSyncExternalStore(onWideChange, () => WIDE.matches);
  const [shared, setShared] = useState<ShareSpec | null>(null);
  const [leaving, setLeaving] = useState<Invoice | null>(null);
  const [preparing, setPreparing] = useState("");
  const { book } = useBooking();

  const [actions] = useState<InvoiceRowActions>(() => ({
    share: (invoice) => setShared(invoiceShare(invoice)),
    async sendPdf(invoice) {
      setPreparing(invoice.id);
      await sendInvoicePdf(invoice);
      setPreparing((current) => (current === invoice.id ? "" : current));
    },
    remove(invoice) {
      const { sales: all, deleteInvoice } = useBiz.getState();
      // A sale behind it moved stock and money: what becomes of them is the user's to say.
      if (invoice.saleId && all.some((sale) => sale.id === invoice.saleId)) return setLeaving(invoice);
      book({
        write() {
          deleteInvoice(invoice.id);
          return true;
        },
      });
    },
  }));

  return (
    <>
      <VirtualList
        items={invoices}
        keyOf={(invoice) => invoice.id}
        rowHeight={isWide ? 65 : 113}
        label="Invoices"
        className="card pad-none"
      >
        {(invoice) => (
          <InvoiceRow
            invoice={invoice}
            sale={salesById.get(invoice.saleId ?? "")}
            isPreparing={preparing === invoice.id}
            hasIcons={!isWide}
            actions={actions}
          />
        )}
      </VirtualList>
      <ShareSheet open={shared !== null} onClose={() => setShared(null)} spec={shared} />
      {leaving && <DeleteInvoice invoice={leaving} onClose={() => setLeaving(null)} />}
    </>
  );
}

const WIDE = matchMedia("(min-width: 1024px)");

function onWideChange(redraw: () => void) {
  WIDE.addEventListener("change", redraw);
  return () => WIDE.removeEventListener("change", redraw);
}
