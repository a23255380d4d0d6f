import { useState } from "react";
import { addDays, monthISO, todayISO } from "@/base/dates";
import { MonthStepper } from "@/kit/MonthField";
import { PeriodStepper } from "@/kit/Stepper";
import { TextInput } from "@/kit/TextField";
import { useStaffT } from "../language/useStaffT";

interface StepperProps {
  value: string;
  onChange: (value: string) => void;
}

/** Chooses a month up to this one. */
export function PastMonthStepper(props: StepperProps) {
  const t = useStaffT();
  return <MonthStepper {...props} label={t("month")} previous={t("previous")} next={t("next")} max={monthISO()} />;
}

const WHOLE = /^[12]\d{3}-\d\d-\d\d$/;

/** Chooses a day up to today. A later one is ignored, as is an emptied field. */
export function DateStepper({ value, onChange }: StepperProps) {
  const t = useStaffT();
  // On its way to 25 June a date may be the 25th of this month, or in the year 20: the keys must get past that.
  const [typing, setTyping] = useState<string>();
  const choose = (wanted: string) => {
    if (typing !== undefined) setTyping(wanted);
    if (WHOLE.test(wanted) && wanted <= todayISO()) onChange(wanted);
  };
  return (
    <PeriodStepper
      label={t("date")}
      previous={t("previous")}
      next={t("next")}
      nextDisabled={value >= todayISO()}
      onStep={(direction) => choose(addDays(value, direction))}
    >
      <TextInput
        type="date"
        aria-label={t("date")}
        max={todayISO()}
        value={typing ?? value}
        onChange={choose}
        onKeyDown={() => setTyping(typing ?? value)}
        onBlur={() => setTyping(undefined)}
      />
    </PeriodStepper>
  );
}
