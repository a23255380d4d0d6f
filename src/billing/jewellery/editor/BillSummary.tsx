import { inr } from "@/base/money";
import { SectionHead } from "@/kit/Card";
import { WarnNote } from "@/kit/Note";
import { useT } from "@/language/useT";
import type { SaleTotals } from "@/store/jewellery/totals";
import { SummaryRow } from "../parts";

/** What the bill comes to, and what is left to pay or to hand back. */
export function BillSummary({ totals, gst }: { totals: SaleTotals; gst: boolean }) {
  const t = useT();
  const { cashPaid, nonCashPaid, nonCashOverpaid, excessExchangeCredit, change, due } = totals;
  return (
    <section aria-label="Bill summary">
      <SectionHead title="Bill summary" />
      <div className="sums">
        <SummaryRow label="Metal value" value={totals.metalValue} />
        <SummaryRow label="Wastage" value={totals.wastage} />
        <SummaryRow label="Making" value={totals.making} />
        <SummaryRow label="Stone" value={totals.stoneValue} />
        <SummaryRow label={t("discount")} value={-totals.discount} />
        <SummaryRow label={gst ? t("rcp_taxable_value") : t("rcp_subtotal")} value={totals.taxable} look="bold" />
        {gst && <SummaryRow label={t("inv_gst")} value={totals.tax} />}
        <SummaryRow label="Invoice total" value={totals.invoiceTotal} look="total" />
        <SummaryRow label="Old gold" value={-totals.oldGoldValue} />
        <SummaryRow label={t("st_advance")} value={-totals.advance} />
        <SummaryRow label="Payable" value={totals.payable} look="bold" />
        {excessExchangeCredit > 0 && (
          <div>
            <span>Store credit / Refund</span>
            <b className="pos">+{inr(excessExchangeCredit)}</b>
          </div>
        )}
        <SummaryRow label={t("paid")} value={totals.paid} />
        {cashPaid > 0 && nonCashPaid > 0 && (
          <p className="small text-end">
            {t("cash")} {inr(cashPaid)} · Non-cash {inr(nonCashPaid)}
          </p>
        )}
        <SummaryRow
          label={change > 0 ? "Cash change to return" : "Balance due"}
          value={change || due}
          className={`rounded-sm p-2 font-bold ${due > 0 ? "bg-warn-soft text-warn" : "bg-pos-soft text-pos"}`}
        />
        {nonCashOverpaid > 0 && (
          <output>
            <WarnNote>
              <b className="block">Non-cash overpayment: {inr(nonCashOverpaid)}</b>
              Non-cash payments (UPI/Card/Bank) exceed payable. Adjust the payment entry. Non-cash payments cannot be
              returned as cash change.
            </WarnNote>
          </output>
        )}
      </div>
    </section>
  );
}
