import { useMemo } from "react";
import { inr } from "@/base/money";
import { watch194Q } from "@/compliance/shared/tds";
import { Card, SectionHead } from "@/kit/Card";
import { Money } from "@/kit/Money";
import { useBiz } from "@/store/useBiz";

/** The suppliers from whom so much was bought in a year that TDS is due on it, or soon will be. */
export function Watch194Q({ year }: { year: string }) {
  const bills = useBiz((state) => state.purchaseBills);
  const suppliers = useBiz((state) => state.suppliers);
  const payments = useBiz((state) => state.supplierPayments);
  const business = useBiz((state) => state.business);
  const rows = useMemo(
    () => watch194Q(bills, suppliers, payments, business, year),
    [bills, suppliers, payments, business, year],
  );
  if (rows.length === 0) return null;

  return (
    <Card as="section" pad="none">
      <SectionHead title="194Q watch: suppliers near or over ₹50 lakh" />
      <ul className="rows border-b">
        {rows.map(({ supplierId, supplier, value, over, tds, deducted }) => (
          <li key={supplierId} className="row flex-wrap gap-y-0">
            <span className="min-w-0 flex-[1_1_16rem] wrap-anywhere">
              <b>{supplier}</b>
              <span className="small block">
                Bought {inr(value)} before GST{over > 0 && ` · ${inr(over)} over the limit`}
              </span>
            </span>
            {over > 0 ? (
              <span className="text-sm">
                <Money value={tds} /> due · {inr(deducted)} deducted
              </span>
            ) : (
              <span className="muted text-sm">Not over yet</span>
            )}
          </li>
        ))}
      </ul>
      <p className="row small">
        194Q applies only if your turnover last year was above ₹10 crore: 0.1% of purchases from one supplier above ₹50
        lakh in the year.
      </p>
    </Card>
  );
}
