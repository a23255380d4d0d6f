import { useMemo, useState } from "react";
import { useShallow } from "zustand/react/shallow";
import { addMonths, monthLabel } from "@/base/dates";
import { inr } from "@/base/money";
import { PageHead } from "@/kit/PageHead";
import { Figures, Stat } from "@/kit/Stat";
import { useToday } from "@/kit/useToday";
import { useT } from "@/language/useT";
import { paymentModes, profitReport } from "@/store/sales/profitReport";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { useBiz } from "@/store/useBiz";
import { expenseBreakdown } from "../shared/amountsBy";
import { Breakdown } from "../shared/Breakdown";
import { GstReportsBlock } from "./gst/GstReportsBlock";
import { firstChoice, chosenPeriod } from "./period";
import { PeriodPicker } from "./PeriodPicker";
import { PnlStatement } from "./PnlStatement";
import { ReportExports } from "./ReportExports";
import { amountShown, profitTone } from "./statement";

/** The profit and loss of a week, a month or any other days, and the GST of the same days. */
export function ReportsPage() {
  const t = useT();
  const books = useBiz(
    useShallow(({ sales, jewellerySales, expenses, invoices, creditNotes, assets, products, business }) => ({
      sales,
      jewellerySales,
      expenses,
      invoices,
      creditNotes,
      assets,
      products,
      business,
    })),
  );
  const seesCosts = useSeesCosts();
  const today = useToday();
  const [choice, setChoice] = useState(() => firstChoice(today));
  const period = useMemo(() => chosenPeriod(choice, today), [choice, today]);
  const report = useMemo(() => profitReport(books, period, seesCosts), [books, period, seesCosts]);
  const { revenue, cost, expense, netProfit } = report;

  return (
    <>
      <PageHead
        title={t("rep_title")}
        sub={`${period.label} · revenue ${inr(revenue)} · profit ${amountShown(netProfit)}.`}
        action={<ReportExports report={report} />}
      />
      <PeriodPicker choice={choice} onChange={setChoice} />
      <Figures>
        <Stat label={t("rep_revenue")} value={inr(revenue)} />
        <Stat label={t("rep_stock_cost")} value={amountShown(cost)} />
        <Stat label={t("rep_expenses")} value={inr(expense)} />
        <Stat label={t("rep_net_profit")} value={amountShown(netProfit)} tone={profitTone(netProfit)} />
      </Figures>
      <div className="grid gap-[inherit] sm:grid-cols-2">
        <Breakdown
          name="Revenue by payment mode"
          amounts={revenue === 0 ? [] : paymentModes(report)}
          empty="No sales in this period."
        />
        <Breakdown
          name={t("an_exp_by_cat")}
          amounts={expense === 0 ? [] : expenseBreakdown(report.expenses, t)}
          empty="No expenses in this period."
        />
      </div>
      <PnlStatement report={report} />
      <GstReportsBlock period={period} />
      <p className="small print:hidden">
        Tip: monthly reports auto-include everything — share the CSV straight with your CA. Next:{" "}
        {monthLabel(addMonths(choice.month, 1))}.
      </p>
    </>
  );
}
