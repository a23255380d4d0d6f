import { Card, SectionHead } from "@/kit/Card";
import { Area } from "@/kit/charts/Area";
import { chartColor } from "@/kit/charts/chartColor";
import { Legend } from "@/kit/charts/Legend";
import { Rank } from "@/kit/charts/Rank";
import { useT } from "@/language/useT";
import { Breakdown } from "../shared/Breakdown";
import type { Analytics } from "./useAnalytics";

/** The trends of a window, where its money came from and went, and what sold best. */
export function AnalyticsCharts({ analytics, isMonthly }: { analytics: Analytics; isMonthly: boolean }) {
  const t = useT();
  const { days, buckets, spent, modes, top } = analytics;
  const labels = buckets.map(({ label }) => label);
  const revenue = { name: t("an_revenue"), data: buckets.map((each) => each.revenue), color: "var(--color-pos)" };
  const expense = { name: t("an_expenses"), data: buckets.map((each) => each.expense), color: "var(--color-neg)" };
  const best = top.map((product) => ({
    label: product.name ?? t("an_manual"),
    value: product.revenue,
    note: `${product.qty} sold`,
  }));

  return (
    <>
      <Card as="section">
        <SectionHead
          title={t("an_revenue_trend")}
          sub={isMonthly ? t("an_monthly") : `Daily, last ${days.length} days`}
          action={<Legend series={[revenue, expense]} />}
        />
        <Area name={t("an_money_in_out")} labels={labels} series={[revenue, expense]} height={176} />
      </Card>
      {isMonthly && (
        <Card as="section">
          <SectionHead title={t("an_mom")} sub={t("an_mom_sub")} />
          <Area
            name={t("an_monthly_revenue")}
            labels={labels}
            series={[{ ...revenue, color: chartColor(0) }]}
            height={160}
          />
        </Card>
      )}
      <div className="grid gap-[inherit] sm:grid-cols-2">
        <Breakdown
          title={t("an_where_went")}
          name={t("an_exp_by_cat")}
          amounts={spent}
          empty="No expenses in this window."
        />
        <Breakdown
          title="How it was paid"
          name="Revenue by payment mode"
          amounts={modes}
          empty="No sales in this window."
        />
      </div>
      <Card as="section">
        <SectionHead title="Top products" sub="By revenue in this window" />
        <Rank name="Top products by revenue" rows={best} emptyLabel="No products sold in this window." />
      </Card>
    </>
  );
}
