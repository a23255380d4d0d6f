import { useMemo } from "react";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { SectionHead } from "@/kit/Card";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { fmtQty, precisionOf, roundQty } from "@/store/stock/units";
import { useBiz } from "@/store/useBiz";
import { recentSales } from "./itemHistory";

/** Who bought an item lately. */
export function RecentSales({ item }: { item: Product }) {
  const t = useT();
  const sales = useBiz((state) => state.sales);
  const recent = useMemo(() => recentSales(sales, item), [sales, item]);
  const sum = (figure: "qty" | "amount") => recent.reduce((total, sale) => total + sale[figure], 0);

  return (
    <section>
      <SectionHead
        title={t("dt_recent_sales")}
        sub={recent.length > 0 && `${roundQty(sum("qty"), precisionOf(item))} sold · ${inr(sum("amount"))} earned`}
      />
      {recent.length === 0 && <p className="small">{t("dt_not_sold")}</p>}
      <ul className="rows text-sm">
        {recent.map((sale) => (
          <li key={sale.saleId} className="py-2">
            <b className="font-semibold">
              {fmtQty(sale.qty, item)} · {inr(sale.amount)}
            </b>
            <p className="small cut">
              {fmtDate(sale.date)} · {sale.customer}
            </p>
          </li>
        ))}
      </ul>
    </section>
  );
}
