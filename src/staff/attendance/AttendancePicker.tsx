import type { CSSProperties } from "react";
import type { AttendanceStatus } from "@/store/records/staff";
import { useStaffT } from "../language/useStaffT";
import { ATTENDANCE_ORDER, ATTENDANCE_STYLES } from "../screen/statuses";
import { shortMark } from "./Marks";
import "./attendance.css";

interface AttendancePickerProps {
  value?: AttendanceStatus;
  onPick: (status: AttendanceStatus) => void;
  /** Whose day it is. */
  name: string;
  disabled?: boolean;
}

/** The four marks as buttons. In a narrow register they take a line of their own and show their words. */
export function AttendancePicker({ value, onPick, name, disabled }: AttendancePickerProps) {
  const t = useStaffT();
  return (
    <fieldset className="marks" aria-label={t("mark_for", { name })} disabled={disabled}>
      {ATTENDANCE_ORDER.map((status) => {
        const { solid, soft } = ATTENDANCE_STYLES[status];
        const label = t(`att_${status}`);
        return (
          <button
            key={status}
            type="button"
            aria-label={`${name}: ${label}`}
            aria-pressed={status === value}
            title={label}
            data-sign={shortMark(t, status)}
            style={{ "--mark": solid, "--mark-soft": soft } as CSSProperties}
            onClick={() => onPick(status)}
          >
            <small>{label}</small>
          </button>
        );
      })}
    </fieldset>
  );
}
