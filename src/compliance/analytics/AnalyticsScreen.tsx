import { ChartColumn } from "lucide-react";
import { useState } from "react";
import { fmtDate } from "@/base/dates";
import { Empty } from "@/kit/Empty";
import { PageHead } from "@/kit/PageHead";
import { ListTools } from "@/kit/PageList";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { AnalyticsCharts } from "./AnalyticsCharts";
import { KpiCards } from "./KpiCards";
import { useAnalytics } from "./useAnalytics";
import { ANALYTICS_WINDOWS, type AnalyticsWindow } from "./windows";

/** How the business is doing, against the same stretch of time before. */
export function AnalyticsScreen() {
  const t = useT();
  const [chosen, choose] = useState<AnalyticsWindow>("30d");
  const analytics = useAnalytics(chosen);
  const { hasRecords, days, now, before } = analytics;

  return (
    <>
      <PageHead
        title={t("an_title")}
        sub={hasRecords ? `${fmtDate(days[0])} to ${fmtDate(days.at(-1))}` : t("an_nothing")}
      />
      <ListTools>
        <fieldset className="seg min-w-0" aria-label={t("an_period")}>
          {ANALYTICS_WINDOWS.map(({ span, label }) => (
            <button key={span} type="button" aria-pressed={span === chosen} onClick={() => choose(span)}>
              {label}
            </button>
          ))}
        </fieldset>
      </ListTools>
      {hasRecords ? (
        <>
          <KpiCards now={now} before={before} />
          <AnalyticsCharts analytics={analytics} isMonthly={chosen === "12m"} />
        </>
      ) : (
        <Empty
          icon={<ChartColumn />}
          title="No numbers to analyse yet"
          sub="Once you record a sale or an expense, revenue trends, profit margins and category breakdowns all appear here."
          action={
            <PermittedLink to="/sales" className="btn">
              {t("sh_record_sale")}
            </PermittedLink>
          }
        />
      )}
    </>
  );
}
