import { memo, startTransition, useEffect, useMemo, useState } from "react";
import { invoiceDesignPreview } from "@/documents/design/designHtml";
import { designPaperHmm, designPaperMm } from "@/documents/design/measures";
import { resolveInvoiceDesign } from "@/documents/design/model";
import { paymentQr } from "@/documents/page/paymentQr";
import { InvoicePreview } from "@/documents/preview/InvoicePreview";
import { PaperPreview } from "@/documents/preview/PaperPreview";
import { isJewelleryBiz } from "@/store/profile/businessType";
import type { Invoice } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { type InvoiceDraft, previewOf } from "../invoiceDraft";
import { taxSplitOf } from "../taxSplit";

/** The pause in the typing after which the page is drawn, in milliseconds. */
const PAUSE = 120;

/** The bill that is being typed, as it will print. The form opens and answers each key first; the page follows. */
export function LivePreview({ draft, no }: { draft: InvoiceDraft; no: string }) {
  const gstin = useBiz((state) => state.business.gstin);
  const [invoice, setInvoice] = useState<Invoice>();
  useEffect(() => {
    const follow = () => startTransition(() => setInvoice(previewOf(draft, taxSplitOf(draft, gstin), no)));
    // The pause begins with the form's own picture, which a slow device may need all of it for.
    let timer: ReturnType<typeof setTimeout>;
    const frame = requestAnimationFrame(() => (timer = setTimeout(follow, PAUSE)));
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [draft, gstin, no]);
  return invoice && <Page invoice={invoice} />;
}

const Page = memo(function Page({ invoice }: { invoice: Invoice }) {
  const business = useBiz((state) => state.business);
  const prefs = useBiz((state) => state.receiptPrefs);
  if (prefs?.invoiceDesign || isJewelleryBiz(business)) return <DesignedPage invoice={invoice} />;
  return <InvoicePreview invoice={invoice} business={business} prefs={{ ...prefs, kind: "invoice" }} />;
});

function DesignedPage({ invoice }: { invoice: Invoice }) {
  const business = useBiz((state) => state.business);
  const prefs = useBiz((state) => state.receiptPrefs);
  const lang = useBiz((state) => state.lang);
  const qr = useMemo(() => paymentQr(business), [business]);
  const design = resolveInvoiceDesign(prefs, business);
  const html = invoiceDesignPreview(invoice, business, prefs, design, qr, lang);
  return <PaperPreview html={html} paperW={designPaperMm(design)} paperH={designPaperHmm(design)} />;
}
