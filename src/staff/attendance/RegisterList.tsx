import { memo } from "react";
import { idOf } from "@/base/lists";
import { Badge } from "@/kit/Badge";
import { VirtualList } from "@/kit/VirtualList";
import type { AttendanceStatus, Staff } from "@/store/records/staff";
import { mayUse } from "@/store/staff/staffLog";
import { useBiz } from "@/store/useBiz";
import { roleLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { ATTENDANCE_TONE } from "../screen/statuses";
import { Who } from "../screen/Who";
import { AttendancePicker } from "./AttendancePicker";
import type { Register } from "./register";

/** Every active member with the mark of a date and the buttons that change it. It stands in a `Card` without padding. */
export function RegisterList({ register, date }: { register: Register; date: string }) {
  const t = useStaffT();
  return (
    <div className="register">
      <VirtualList items={register.members} keyOf={idOf} label={t("attendance_word")} rowHeight={57}>
        {(member) => <RegisterLine member={member} date={date} status={register.statusOf.get(member.id)} />}
      </VirtualList>
    </div>
  );
}

interface RegisterLineProps {
  member: Staff;
  date: string;
  status?: AttendanceStatus;
}

/** A mark draws only its own line anew. */
const RegisterLine = memo(function RegisterLine({ member, date, status }: RegisterLineProps) {
  const t = useStaffT();
  const mayMark = useBiz((state) => mayUse(state, "attendance"));
  return (
    <div className="register-line">
      <Who member={member}>{roleLabel(t, member.post)}</Who>
      <Badge tone={status && ATTENDANCE_TONE[status]}>{t(status ? `att_${status}` : "not_marked")}</Badge>
      <AttendancePicker
        name={member.name}
        value={status}
        disabled={!mayMark}
        onPick={(picked) => useBiz.getState().addAttendance(member.id, date, picked)}
      />
    </div>
  );
});
