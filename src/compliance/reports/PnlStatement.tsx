import { cn } from "@/base/classNames";
import { Card, SectionHead } from "@/kit/Card";
import { Money } from "@/kit/Money";
import { useT } from "@/language/useT";
import type { ProfitReport } from "@/store/sales/profitReport";
import { profitMargin, statementLines, profitTone } from "./statement";

const LOOKS = { result: "font-bold text-ink", aside: "text-muted", pos: "text-pos", neg: "text-neg" };

/** From the revenue down to the net profit, line by line. */
export function PnlStatement({ report }: { report: ProfitReport }) {
  const t = useT();
  const { netProfit, period } = report;
  return (
    <Card as="section">
      <SectionHead title={`P&L statement — ${period.label}`} />
      <dl className="sums gap-2 text-base">
        {statementLines(report, t).map(({ name, amount, kind }) => (
          <div key={name} className={cn(kind && LOOKS[kind])}>
            <dt>{name}</dt>
            <dd className="whitespace-nowrap">{amount}</dd>
          </div>
        ))}
        <div className="total">
          <dt>{t("rep_net_profit")}</dt>
          <dd>{netProfit === null ? "—" : <Money value={netProfit} size="lg" className={profitTone(netProfit)} />}</dd>
        </div>
        <div>
          <dt>{t("an_margin")}</dt>
          <dd>{profitMargin(report)}</dd>
        </div>
      </dl>
    </Card>
  );
}
