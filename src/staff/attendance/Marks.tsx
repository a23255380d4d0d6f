import { cn } from "@/base/classNames";
import { StackedBar } from "@/kit/StackedBar";
import type { AttendanceStatus } from "@/store/records/staff";
import type { MarkTotals } from "@/store/staff/markIndex";
import type { StaffT } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { ATTENDANCE_ORDER, ATTENDANCE_STYLES, attendanceParts } from "../screen/statuses";

/** A mark in one sign. */
export const shortMark = (t: StaffT, status: AttendanceStatus) => (status === "half" ? "½" : t(`short_${status}`));

/** The marks of a day as shares of the team. */
export const MarksBar = ({ counts, total }: { counts: MarkTotals; total: number }) => (
  <StackedBar parts={attendanceParts(counts)} total={total} />
);

/** A member's marks in one line: 24 P, 2 ½, 1 L, 0 A. */
export function MarkCounts({ counts, className }: { counts: MarkTotals; className?: string }) {
  const t = useStaffT();
  return (
    <span className={cn("small flex gap-3 whitespace-nowrap", className)}>
      {ATTENDANCE_ORDER.map((status) => (
        <span key={status} title={t(`att_${status}`)}>
          <b style={counts[status] > 0 ? { color: ATTENDANCE_STYLES[status].solid } : undefined}>{counts[status]}</b>
          {/* "2 ½" would read as two and a half. */}
          {status === "half" ? " × " : " "}
          {shortMark(t, status)}
        </span>
      ))}
    </span>
  );
}
