import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Form, FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { DEFAULT_TIMING } from "@/store/school/week";
import { useBiz } from "@/store/useBiz";
import { ChipsField, DAY_CHIPS } from "./ChipsField";
import { timingDraft, timingOf } from "./drafts";

/** The school's hours, periods, breaks and days. */
export function SchoolTimingForm() {
  const t = useT();
  const stored = useBiz((state) => state.schoolTiming);
  const saved = timingDraft(stored ?? DEFAULT_TIMING);
  const { draft, change, field } = useDraft(saved);

  function save() {
    const timing = timingOf(draft);
    useBiz.getState().setSchoolTiming(timing);
    change(timingDraft(timing));
  }

  return (
    <Card as="section">
      <SectionHead title={t("tt_school_timing")} />
      <Form onSave={save}>
        <Unsaved draft={draft} saved={saved} question="Discard your changes?" />
        <FormGrid columns={4}>
          <TextField label="Start" type="time" {...field("start")} />
          <TextField label="End" type="time" {...field("end")} />
          <NumberField label="Periods/day" hint="1 to 12" whole {...field("periodsPerDay")} />
          <NumberField label="Minutes/period" hint="15 to 120" {...field("periodMinutes")} />
          <TextField label={t("tt_breaks")} placeholder="4:30" className="span-half" {...field("breaks")} />
          <div className="span-half">
            <ChipsField label={t("tt_school_days")} options={DAY_CHIPS} {...field("days")} />
          </div>
        </FormGrid>
        <Btn type="submit" className="sm:self-start">
          {t("tt_save_timing")}
        </Btn>
      </Form>
    </Card>
  );
}
