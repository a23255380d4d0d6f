import { Users } from "lucide-react";
import { fmtDate } from "@/base/dates";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { sayWhenStored } from "@/kit/useBooking";
import { useBiz } from "@/store/useBiz";
import { useStaffT } from "../language/useStaffT";
import { ATTENDANCE_ORDER, ATTENDANCE_STYLES } from "../screen/statuses";
import { useOwnerView } from "../screen/useTeam";
import { MarksBar } from "./Marks";
import type { Register } from "./register";
import { RegisterList } from "./RegisterList";
import { useRegister } from "./useRegister";

/** The register of one date. */
export function AttendanceDayView({ date, isToday }: { date: string; isToday: boolean }) {
  const t = useStaffT();
  const register = useRegister(date);
  if (register.members.length === 0) return <Empty icon={<Users />} title={t("empty_team")} sub={t("att_empty_sub")} />;
  return (
    <>
      <DaySummary register={register} date={date} isToday={isToday} />
      <Card pad="none">
        <RegisterList register={register} date={date} />
      </Card>
      <p className="small">{t("att_feeds_payroll")}</p>
    </>
  );
}

function DaySummary({ register, date, isToday }: { register: Register; date: string; isToday: boolean }) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const { members, counts, marked, unmarked, rest } = register;

  const markRest = (status: "present" | "absent") => {
    const n = useBiz.getState().markRemaining(date, status);
    if (n > 0) void sayWhenStored(t("toast_marked", { n, st: t(`att_${status}`) }));
  };

  return (
    <Card className="grid gap-3">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-3">
        <div className="me-auto">
          <h2 className="title">{isToday ? t("today") : fmtDate(date)}</h2>
          <p className="small">{t("n_of_marked", { a: marked, b: members.length })}</p>
        </div>
        {isOwner && rest > 0 && (
          <div className="flex flex-wrap gap-2 max-sm:w-full">
            {(["present", "absent"] as const).map((status) => (
              <Btn key={status} tone="ghost" className="flex-1 px-3" onClick={() => markRest(status)}>
                {t(`mark_rest_${status}`)}
              </Btn>
            ))}
          </div>
        )}
      </div>
      <MarksBar counts={counts} total={members.length} />
      <p className="small flex flex-wrap gap-x-4 gap-y-1">
        {ATTENDANCE_ORDER.map((status) => (
          <Legend
            key={status}
            label={t(`att_${status}`)}
            count={counts[status]}
            color={ATTENDANCE_STYLES[status].bar}
          />
        ))}
        {unmarked > 0 && <Legend label={t("not_marked")} count={unmarked} color="var(--line-2)" />}
      </p>
    </Card>
  );
}

function Legend({ label, count, color }: { label: string; count: number; color: string }) {
  return (
    <span>
      <i className="me-1.5 inline-block size-2 rounded-full" style={{ background: color }} />
      {label} <b className="text-ink">{count}</b>
    </span>
  );
}
