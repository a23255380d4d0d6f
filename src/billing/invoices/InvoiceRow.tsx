import { Trash2 } from "lucide-react";
import { memo } from "react";
import { inr } from "@/base/money";
import { isFiled } from "@/compliance/shared/buyer";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { EmailButton } from "@/kit/EmailButton";
import { PartyName } from "@/kit/PartyName";
import { ActionGap, RecordRow } from "@/kit/RecordRow";
import { useT } from "@/language/useT";
import { invoiceTotals, showGstOnDocs } from "@/store/gst/gst";
import { saleBalance } from "@/store/parties/dues";
import { billedTo } from "@/store/parties/owners";
import type { Invoice, Sale } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { printInvoice } from "./invoicePapers";
import { invoiceFacts, invoiceMail } from "./invoiceTexts";

interface InvoiceRowProps {
  invoice: Invoice;
  /** The sale behind the invoice, if it is still there. */
  sale?: Sale;
  /** The business deals in jewellery, which comes back at its own counter. */
  isJeweller: boolean;
  /** This one is of a jewellery bill, whatever the business deals in by now. */
  isJewellery: boolean;
  /** Its PDF is being made. */
  isPreparing: boolean;
  actions: InvoiceRowActions;
}

/** What a row asks of the list; always the same functions. */
export interface InvoiceRowActions {
  share(invoice: Invoice): void;
  sendPdf(invoice: Invoice): void;
  register(invoice: Invoice): void;
  takeBack(invoice: Invoice): void;
  remove(invoice: Invoice): void;
}

/** One invoice of the list: who and how much at one glance, and all that can be done with it. */
export const InvoiceRow = memo(function InvoiceRow(props: InvoiceRowProps) {
  const t = useT();
  const { invoice, sale, isJeweller, isJewellery, isPreparing, actions } = props;
  const due = sale ? saleBalance(sale) : 0;
  const returned = sale?.returned ?? 0;
  // A composition dealer registers no bill but the former ones with GST.
  const canRegister = useBiz(
    ({ business }) => Boolean(business.gstin) && (showGstOnDocs(business) || isFiled(invoice)),
  );

  return (
    <RecordRow
      title={
        <>
          <span className="muted">{invoice.no} · </span>
          <PartyName of={billedTo(invoice)}>{invoice.billTo}</PartyName>
        </>
      }
      facts={invoiceFacts(invoice)}
      figure={
        <>
          <Badge tone="green">{inr(invoiceTotals(invoice).grandTotal)}</Badge>
          {due > 0 && <b className="neg">Due {inr(due)}</b>}
          {returned > 0 && (
            <span className="muted">
              {t("dt_returned")} {inr(returned)}
            </span>
          )}
        </>
      }
      actions={
        <>
          <Btn tone="quiet" onClick={() => printInvoice(invoice)}>
            Print / PDF
          </Btn>
          <Btn tone="quiet" onClick={() => actions.share(invoice)}>
            Share as…
          </Btn>
          {invoice.billEmail ? (
            <InvoiceEmail invoice={invoice} to={invoice.billEmail} />
          ) : (
            <ActionGap label={t("email")} />
          )}
          <Btn
            tone="quiet"
            title="Share real PDF bill on WhatsApp"
            disabled={isPreparing}
            onClick={() => actions.sendPdf(invoice)}
          >
            {isPreparing ? "Preparing PDF…" : "WhatsApp PDF"}
          </Btn>
          {!isJeweller && canRegister && (
            <Btn
              tone="quiet"
              className="sm:min-w-22"
              title="E-way bill / e-invoice JSON"
              onClick={() => actions.register(invoice)}
            >
              {invoice.irn ? "IRN ✓" : invoice.ewbNo ? "EWB ✓" : "E-way / IRN"}
            </Btn>
          )}
          {!isJeweller && !isJewellery && (
            <Btn tone="quiet" title="Goods came back: make a credit note" onClick={() => actions.takeBack(invoice)}>
              Return
            </Btn>
          )}
          <Btn tone="quiet" aria-label="Delete invoice" onClick={() => actions.remove(invoice)}>
            <Trash2 />
          </Btn>
        </>
      }
    />
  );
});

function InvoiceEmail({ invoice, to }: { invoice: Invoice; to: string }) {
  const business = useBiz((state) => state.business);
  return <EmailButton to={to} {...invoiceMail(invoice, business)} replyTo={business.email || undefined} />;
}
