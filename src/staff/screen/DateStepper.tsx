import { addDays, addMonths, monthISO, todayISO } from "@/base/dates";
import { PeriodStepper } from "@/kit/Stepper";
import { TextInput } from "@/kit/TextField";
import { useStaffT } from "../language/useStaffT";

const UNITS = {
  date: { now: todayISO, add: addDays, form: /^\d{4}-\d\d-\d\d$/ },
  // Some browsers have no field for a month and let anything be typed.
  month: { now: monthISO, add: addMonths, form: /^\d{4}-(0[1-9]|1[0-2])$/ },
};

interface DateStepperProps {
  unit: keyof typeof UNITS;
  value: string;
  onChange: (value: string) => void;
}

/** Chooses a day or a month up to the present one. A later one is ignored, as is an emptied field. */
export function DateStepper({ unit, value, onChange }: DateStepperProps) {
  const t = useStaffT();
  const { now, add, form } = UNITS[unit];
  const choose = (wanted: string) => {
    if (form.test(wanted) && wanted <= now()) onChange(wanted);
  };
  return (
    <PeriodStepper
      label={t(unit)}
      previous={t("previous")}
      next={t("next")}
      nextDisabled={value >= now()}
      onStep={(direction) => choose(add(value, direction))}
    >
      <TextInput type={unit} aria-label={t(unit)} max={now()} value={value} onChange={choose} />
    </PeriodStepper>
  );
}
