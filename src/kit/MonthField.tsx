import { type FocusEvent, type ReactNode, useState } from "react";
import { addMonths } from "@/base/dates";
import { isUnreadable } from "@/base/figures";
import { monthOf, type MonthRule, readMonth, shortMonth, type TypedMonth } from "@/base/months";
import { useT } from "@/language/useT";
import { PeriodStepper } from "./Stepper";
import { TextField, type TextFieldProps, TextInput, type TextInputProps } from "./TextField";
import { useFault } from "./useFault";

interface MonthFieldProps extends MonthRule, Omit<TextFieldProps, "label" | "value" | "onChange" | "clean" | "max"> {
  value: TypedMonth;
  onChange: (value: TypedMonth) => void;
  /** Stands in place of the label; an empty one leaves the line out. */
  caption?: ReactNode;
}

/** A month, typed in any way that people write one: not every browser has a field for it. What is none stays, and is marked. */
export function MonthField({ caption, error, ...props }: MonthFieldProps) {
  const { input, why } = useMonthText(props);
  return <TextField aria-label={props.label} {...input} label={caption ?? props.label} error={why || error} />;
}

interface MonthStepperProps extends MonthRule {
  value: string;
  onChange: (month: string) => void;
  /** The names of the two arrows. */
  previous?: string;
  next?: string;
}

/** The month that a page shows, between two arrows. An emptied field keeps it. */
export function MonthStepper({ label, max, value, onChange, previous, next }: MonthStepperProps) {
  const t = useT();
  const choose = (typed: TypedMonth) => {
    const month = monthOf(typed);
    if (month) onChange(month);
  };
  const { input, why } = useMonthText({ label, max, value, onChange: choose });
  return (
    <div className="field">
      <PeriodStepper
        previous={previous ?? t("la_prev")}
        next={next ?? t("la_next")}
        nextDisabled={max !== undefined && value >= max}
        onStep={(direction) => onChange(addMonths(value, direction))}
      >
        <TextInput {...input} aria-label={label} aria-invalid={why !== ""} />
      </PeriodStepper>
      {why && (
        <span className="error" role="alert">
          {why}
        </span>
      )}
    </div>
  );
}

function useMonthText({
  label,
  max,
  value,
  onChange,
  onBlur,
  ref,
  ...rest
}: Omit<MonthFieldProps, "caption" | "error">) {
  // What is typed stays as it is until the field is left, and longer where it is no month; unless an arrow, or the
  // form, puts another month in its place.
  const [latest, setLatest] = useState<{ text: string; read: TypedMonth; before: TypedMonth }>();
  const [isTyping, setTyping] = useState(false);
  const typed = latest && [latest.read, latest.before].some((known) => isSame(known, value)) ? latest : undefined;
  if (typed !== latest) setLatest(undefined);
  const read = typed ? typed.read : value;
  const fault = isUnreadable(read) ? read.why : "";

  const input = {
    placeholder: "MM/YYYY",
    autoComplete: "off",
    ...rest,
    ref: useFault(fault, ref),
    value: typed?.text ?? (isUnreadable(value) ? value.unreadable : value && shortMonth(value)),
    onChange: (text: string) => {
      const month = readMonth(text, { label, max });
      setLatest({ text, read: month, before: value });
      setTyping(true);
      onChange(month);
    },
    onBlur: (event: FocusEvent<HTMLInputElement>) => {
      setTyping(false);
      if (!fault) setLatest(undefined);
      onBlur?.(event);
    },
  } satisfies TextInputProps;
  return { input, why: isTyping ? "" : fault };
}

const isSame = (one: TypedMonth, other: TypedMonth) =>
  isUnreadable(one) && isUnreadable(other) ? one.unreadable === other.unreadable : one === other;
