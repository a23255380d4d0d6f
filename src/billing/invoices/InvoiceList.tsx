import { useMemo, useState } from "react";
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
  const [shared, setShared] = useState<Invoice | null>(null);
  const [leaving, setLeaving] = useState<Invoice | null>(null);
  const [preparing, setPreparing] = useState("");

  const [actions] = useState<InvoiceRowActions>(() => ({
    share: setShared,
    async sendPdf(invoice) {
      setPreparing(invoice.id);
      await sendInvoicePdf(invoice);
      setPreparing((current) => (current === invoice.id ? "" : current));
    },
    remove(invoice) {
      const { sales: all, deleteInvoice } = useBiz.getState();
      // A sale behind it moved stock and money: what becomes of them is the user's to say.
      if (invoice.saleId && all.some((sale) => sale.id === invoice.saleId)) setLeaving(invoice);
      else deleteInvoice(invoice.id);
    },
  }));

  return (
    <>
      <VirtualList
        items={invoices}
        keyOf={(invoice) => invoice.id}
        rowHeight={62}
        label="Invoices"
        className="card pad-none"
      >
        {(invoice) => (
          <InvoiceRow
            invoice={invoice}
            sale={salesById.get(invoice.saleId ?? "")}
            isPreparing={preparing === invoice.id}
            actions={actions}
          />
        )}
      </VirtualList>
      {shared && <span hidden>{invoiceShare(shared).title}</span>}
      {leaving && <DeleteInvoice invoice={leaving} onClose={() => setLeaving(null)} />}
    </>
  );
}
