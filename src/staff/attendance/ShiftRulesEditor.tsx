import { numberOf, type Typed } from "@/base/figures";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Form, FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { sayWhenStored } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useBiz } from "@/store/useBiz";
import { useStaffT } from "../language/useStaffT";

interface RulesDraft {
  shiftStart: string;
  shiftEnd: string;
  graceMinutes: Typed;
  halfDayHours: Typed;
}

/** Neither figure can be 0 or empty. */
const figuresOf = ({ graceMinutes, halfDayHours }: RulesDraft) => ({
  graceMinutes: numberOf(graceMinutes) || 15,
  halfDayHours: numberOf(halfDayHours) || 4,
});

/** The owner's shift times, grace time and half-day hours. */
export function ShiftRulesEditor() {
  const t = useStaffT();
  const rule = useBiz((state) => state.attendanceRule);
  const stored: RulesDraft = {
    shiftStart: rule.shiftStart || "09:00",
    shiftEnd: rule.shiftEnd || "18:00",
    ...figuresOf(rule),
  };
  const { draft, change, field } = useDraft(stored);

  const save = () => {
    const figures = figuresOf(draft);
    useBiz.getState().setAttendanceRule({ ...draft, ...figures });
    change(figures);
    void sayWhenStored(t("rules_saved"));
  };

  return (
    <Card className="max-w-2xl">
      <SectionHead title={t("rules_title")} sub={t("rules_sub")} />
      <Form onSave={save}>
        <Unsaved draft={draft} saved={stored} question="Discard your changes?" />
        <FormGrid>
          <TextField type="time" label={t("shift_start")} {...field("shiftStart")} />
          <TextField type="time" label={t("shift_end")} {...field("shiftEnd")} />
          <NumberField label={t("grace")} hint={t("grace_hint")} {...field("graceMinutes")} />
          <NumberField label={t("half_hours")} hint={t("half_hint")} {...field("halfDayHours")} />
        </FormGrid>
        <Btn type="submit" className="sm:self-end">
          {t("save_rules")}
        </Btn>
      </Form>
    </Card>
  );
}
