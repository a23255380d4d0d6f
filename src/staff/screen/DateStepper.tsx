import { useState } from "react";
import { addDays, addMonths, monthISO, todayISO } from "@/base/dates";
import { PeriodStepper } from "@/kit/Stepper";
import { TextInput } from "@/kit/TextField";
import { useStaffT } from "../language/useStaffT";

const UNITS = {
  date: { now: todayISO, add: addDays, form: /^[12]\d{3}-\d\d-\d\d$/ },
  // Some browsers have no field for a month and let anything be typed.
  month: { now: monthISO, add: addMonths, form: /^[12]\d{3}-(0[1-9]|1[0-2])$/ },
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
  // On its way to 25 June a date may be the 25th of this month, or in the year 20: the keys must get past that.
  const [typing, setTyping] = useState<string>();
  const choose = (wanted: string) => {
    if (typing !== undefined) setTyping(wanted);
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
      <TextInput
        type={unit}
        aria-label={t(unit)}
        max={now()}
        value={typing ?? value}
        onChange={choose}
        onKeyDown={() => setTyping(typing ?? value)}
        onBlur={() => setTyping(undefined)}
      />
    </PeriodStepper>
  );
}
