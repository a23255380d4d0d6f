import { Users } from "lucide-react";
import { useMemo, useState } from "react";
import { cn } from "@/base/classNames";
import { WorkbookButton } from "@/documents/xlsx/WorkbookButton";
import { Card } from "@/kit/Card";
import { CountStat } from "@/kit/CountUp";
import { Empty } from "@/kit/Empty";
import { Ledger } from "@/kit/Ledger";
import { Segmented } from "@/kit/Segmented";
import { Figures } from "@/kit/Stat";
import { TextField } from "@/kit/TextField";
import { NO_MARKS, paidDaysOf, sumOfTallies, type Tallies } from "@/store/staff/markIndex";
import { useBiz } from "@/store/useBiz";
import { roleLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { ATTENDANCE_ORDER, ATTENDANCE_TONE } from "../screen/statuses";
import { useActiveStaff } from "../screen/useTeam";
import { type Period, periodRange } from "./register";

const PERIODS: Period[] = ["month", "30", "all"];

/** The marks of a period, for the whole team and for each member. */
export function AttendanceMonthView() {
  const t = useStaffT();
  const staff = useBiz((state) => state.staff);
  const attendance = useBiz((state) => state.attendance);
  const [range, setRange] = useState(() => ({ period: "month", ...periodRange("month") }));
  const { period, from, to } = range;
  const tallies = useMemo(() => useBiz.books.marks.between(attendance, from, to), [attendance, from, to]);
  const totals = sumOfTallies(tallies.values());

  return (
    <>
      <div className="grid grid-cols-2 items-end gap-2 lg:flex">
        <Segmented
          label={t("v_matrix")}
          className="seg-light col-span-2"
          value={period}
          onChange={(chosen) => setRange({ period: chosen, ...periodRange(chosen as Period) })}
          options={PERIODS.map((value) => ({ value, label: t(`r_${value}`) }))}
        />
        {(["from", "to"] as const).map((end) => (
          <TextField
            key={end}
            type="date"
            label={t(end)}
            value={range[end]}
            onChange={(date) => setRange({ ...range, period: "custom", [end]: date })}
          />
        ))}
        <WorkbookButton
          className="col-span-2 lg:ms-auto"
          write={({ exportAttendance }) =>
            exportAttendance({ staff, attendance: useBiz.books.marks.during(attendance, from, to), from, to })
          }
        >
          {t("export_excel")}
        </WorkbookButton>
      </div>
      <Figures>
        {ATTENDANCE_ORDER.map((status) => (
          <CountStat key={status} label={t(`days_${status}`)} value={totals[status]} tone={ATTENDANCE_TONE[status]} />
        ))}
      </Figures>
      <MemberTable tallies={tallies} />
    </>
  );
}

function MemberTable({ tallies }: { tallies: Tallies }) {
  const t = useStaffT();
  const members = useActiveStaff();
  if (members.length === 0) return <Empty icon={<Users />} title={t("empty_team")} />;

  const figures = [...ATTENDANCE_ORDER.map((status) => t(`att_${status}`)), t("paid_days")];
  const columns = [{ label: t("member") }, ...figures.map((label) => ({ label, figure: true }))];
  return (
    <Card pad="none">
      <Ledger label={t("attendance_word")} columns={columns} className="ledger-pinned">
        {members.map(({ id, name, post }) => {
          const tally = tallies.get(id) ?? NO_MARKS;
          return (
            <tr key={id}>
              <td>
                <b className="line-clamp-2 font-semibold">{name}</b>
                <span className="small line-clamp-2">{roleLabel(t, post)}</span>
              </td>
              {ATTENDANCE_ORDER.map((status) => (
                <td key={status} className={cn("n", tally[status] === 0 && "muted")}>
                  {tally[status]}
                </td>
              ))}
              <td className="n font-bold">{paidDaysOf(tally)}</td>
            </tr>
          );
        })}
      </Ledger>
    </Card>
  );
}
