import { type SyntheticEvent, useState } from "react";
import { fmtDate } from "@/base/dates";
import { dateFault, type DateRule, HALF_TYPED } from "@/base/typed";
import { TextField, type TextFieldProps } from "./TextField";
import { useFault } from "./useFault";

interface DateFieldProps extends Omit<DateRule, "label">, Omit<TextFieldProps, "min" | "max" | "type" | "clean"> {}

/** A day with its caption. The form asks `dateFault` with the same limits before it saves. */
export function DateField({ optional, min, max, fromYear, error, onBlur, ref, ...rest }: DateFieldProps) {
  const fault = dateFault(rest.value ?? "", { optional, min, max, fromYear });
  // On its way to 2026 a typed year is 2, 20 and 202.
  const [isTyping, setTyping] = useState(false);
  // A PC in US English takes 04/05 for the 5th of April.
  const [isByKeys, setByKeys] = useState(false);
  const watched = optional ? optionalDate(rest.value, rest.onChange) : undefined;
  return (
    <TextField
      // Blank until the day is whole, so that nothing below jumps meanwhile.
      hint={isByKeys && ((!fault && rest.value && fmtDate(rest.value)) || "\u00A0")}
      {...rest}
      {...watched}
      ref={useFault(fault, ref)}
      type="date"
      min={min}
      max={max}
      error={(!isTyping && fault) || error}
      onInput={() => setTyping(true)}
      onKeyDown={({ key }) => {
        setTyping(true);
        if (/^\d$/.test(key)) setByKeys(true);
      }}
      onBlur={(event) => {
        setTyping(false);
        watched?.onBlur(event);
        onBlur?.(event);
      }}
    />
  );
}

/** What the input of a date or month that may stay empty needs, so that half of one is `HALF_TYPED` and not lost. */
export function optionalDate(value: string | undefined, onChange: (date: string) => void) {
  // The browser reports no change between empty and half typed.
  const look = ({ currentTarget: input }: SyntheticEvent<HTMLInputElement>) => {
    const date = input.validity.badInput ? HALF_TYPED : input.value;
    if (date !== (value ?? "")) onChange(date);
  };
  return { value: value === HALF_TYPED ? "" : value, onChange, onKeyUp: look, onBlur: look };
}
