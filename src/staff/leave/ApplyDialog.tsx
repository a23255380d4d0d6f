import { useState } from "react";
import { daysBetween, todayISO } from "@/base/dates";
import { Btn } from "@/kit/Btn";
import { Chip } from "@/kit/Chip";
import { FormField, inputCls } from "@/kit/Field";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { sayWhenStored } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import type { LeaveType } from "@/store/records/staff";
import { validateLeave } from "@/store/staff/leave";
import { leaveDays } from "@/store/staff/workingDays";
import { useBiz } from "@/store/useBiz";
import { leaveTypeLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { LEAVE_TYPES } from "../leave-analytics/leaveAnalysis";
import { MemberField, useChosenMember, useStillHere } from "../screen/MemberField";

interface ApplyDialogProps {
  open: boolean;
  /** A member asks for nobody else. */
  ownId?: string;
  onClose: () => void;
  onSent: () => void;
}

/** A year on its way to 2026 is 2, 20 and 202: counting the days of centuries would hold up the next key. */
const COUNTED_DAYS = 3660;

/** Asks for leave. Member, type and dates stay from one opening to the next. */
export function ApplyDialog({ open, ownId, onClose, onSent }: ApplyDialogProps) {
  const t = useStaffT();
  const { draft, change, field } = useDraft({
    staffId: useChosenMember(undefined),
    type: "casual" as LeaveType,
    startDate: todayISO(),
    endDate: todayISO(),
    reason: "",
  });
  const [error, setError] = useState("");
  const chosenId = useStillHere(draft.staffId);
  const { startDate, endDate } = draft;
  const days =
    startDate && endDate && daysBetween(startDate, endDate) < COUNTED_DAYS ? leaveDays(startDate, endDate) : 0;

  const close = () => {
    setError("");
    onClose();
  };

  const submit = () => {
    const { leaveRequests, addLeaveRequest } = useBiz.getState();
    const request = { ...draft, staffId: ownId ?? chosenId, reason: draft.reason.trim() };
    if (!request.staffId) return setError(t("err_pick_staff"));
    const check = validateLeave({ ...request, existing: leaveRequests, today: todayISO() });
    if (!check.ok) return setError(check.message ?? t("err_leave"));

    addLeaveRequest(request);
    void sayWhenStored(t("toast_leave_sent"));
    change({ reason: "" });
    close();
    onSent();
  };

  return (
    <Modal open={open} onClose={close} title={t("apply_leave")}>
      <Unsaved draft={draft} question="Discard this request?" />
      <Form onSave={submit}>
        {!ownId && <MemberField {...field("staffId")} value={chosenId} />}
        <FormField label={t("leave_type")}>
          <div className="flex flex-wrap gap-2">
            {LEAVE_TYPES.map((type) => (
              <Chip key={type} active={type === draft.type} onClick={() => change({ type })}>
                {leaveTypeLabel(t, type)}
              </Chip>
            ))}
          </div>
        </FormField>
        <FormGrid>
          <TextField type="date" label={t("from")} {...field("startDate")} />
          <TextField
            type="date"
            label={t("to")}
            min={startDate}
            hint={days > 0 && t("total_days", { n: days })}
            {...field("endDate")}
          />
        </FormGrid>
        <FormField label={t("reason")}>
          <textarea
            className={inputCls}
            rows={3}
            placeholder={t("reason_ph")}
            value={draft.reason}
            onChange={(event) => change({ reason: event.target.value })}
          />
        </FormField>
        <FormFoot label={t("submit")} error={error}>
          <Btn tone="ghost" onClick={close}>
            {t("cancel")}
          </Btn>
        </FormFoot>
      </Form>
    </Modal>
  );
}
