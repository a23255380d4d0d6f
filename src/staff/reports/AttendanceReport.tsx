import { CountStat } from "@/kit/CountUp";
import { Meter } from "@/kit/Ledger";
import { Figures } from "@/kit/Stat";
import { MarkCounts } from "../attendance/Marks";
import { roleLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { Who } from "../screen/Who";
import { ReportList } from "./ReportParts";
import type { attendanceReport } from "./reports";

const percent = (rate: number) => `${Math.round(rate)}%`;
const toneOf = (rate: number) => (rate >= 90 ? undefined : rate >= 75 ? "gold" : "neg");

/** How often the team came in a month. */
export function AttendanceReport({ rows, overall, period }: ReturnType<typeof attendanceReport> & { period: string }) {
  const t = useStaffT();
  return (
    <>
      <Figures>
        <CountStat
          label={t("att_rate")}
          value={overall.rate}
          format={percent}
          tone="green"
          sub={t("n_shifts", { n: overall.total })}
        />
        <CountStat label={t("days_present")} value={overall.present} sub={t("full_days")} />
        <CountStat label={t("days_half")} value={overall.half} tone="amber" sub={t("half_credit")} />
        <CountStat
          label={t("days_absent")}
          value={overall.absent}
          tone="red"
          sub={t("plus_leave", { n: overall.leave })}
        />
      </Figures>
      <ReportList
        title={t("by_member")}
        sub={period}
        rows={rows}
        keyOf={({ member }) => member.id}
        empty={{ title: t("no_data"), sub: t("no_data_sub") }}
      >
        {(row) => (
          <div className="row">
            <Who member={row.member} size={36}>
              {roleLabel(t, row.member.post)} · {t("n_marked", { n: row.total })}
            </Who>
            <MarkCounts counts={row} className="max-sm:hidden" />
            <div className="w-12 flex-none sm:w-32">
              <Meter label={t("att_rate")} share={row.rate / 100} tone={toneOf(row.rate)} />
            </div>
            <b className="w-10 flex-none text-end">{percent(row.rate)}</b>
          </div>
        )}
      </ReportList>
    </>
  );
}
