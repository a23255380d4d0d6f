import { useState } from "react";
import { dateFault } from "@/base/typed";
import { DateField } from "@/kit/DateField";
import { MonthStepper } from "@/kit/MonthField";
import { Segmented } from "@/kit/Segmented";
import { useT } from "@/language/useT";
import type { PeriodChoice } from "./period";

interface PeriodPickerProps {
  choice: PeriodChoice;
  onChange: (choice: PeriodChoice) => void;
}

/** Chooses the period. While a month or a date is half typed, the report stays as it was. */
export function PeriodPicker({ choice, onChange }: PeriodPickerProps) {
  const t = useT();
  const [{ from, to }, setDays] = useState({ from: choice.from, to: choice.to });

  const typeDays = (days: { from: string; to: string }) => {
    setDays(days);
    if (!dateFault(days.from) && !dateFault(days.to, { min: days.from })) onChange({ ...choice, ...days });
  };
  const refill = () => {
    if (!from || !to) typeDays({ from: from || choice.from, to: to || choice.to });
  };

  return (
    <div className="tools print:hidden sm:items-end">
      <Segmented
        label={t("an_period")}
        value={choice.kind}
        onChange={(kind) => onChange({ ...choice, kind })}
        options={[
          { value: "week", label: t("rep_weekly") },
          { value: "month", label: t("rep_monthly") },
          { value: "custom", label: t("rep_custom") },
        ]}
      />
      {choice.kind === "month" && (
        <MonthStepper label={t("month")} value={choice.month} onChange={(month) => onChange({ ...choice, month })} />
      )}
      {choice.kind === "custom" && (
        <div className="grid w-full grid-cols-2 items-start gap-2 sm:w-96" onBlur={refill}>
          {/* The head of the page has both days in words. */}
          <DateField label={t("from")} hint="" value={from} max={to} onChange={(day) => typeDays({ from: day, to })} />
          <DateField label={t("to")} hint="" value={to} min={from} onChange={(day) => typeDays({ from, to: day })} />
        </div>
      )}
    </div>
  );
}
