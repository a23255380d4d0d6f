import { useState } from "react";
import { dateFault, type DateRule } from "@/base/typed";
import { TextField, type TextFieldProps } from "./TextField";
import { useFault } from "./useFault";

interface DateFieldProps extends Omit<DateRule, "label">, Omit<TextFieldProps, "min" | "max" | "type" | "clean"> {}

/** A day with its caption. The form asks `dateFault` with the same limits before it saves. */
export function DateField({ optional, min, max, fromYear, error, onBlur, ref, ...rest }: DateFieldProps) {
  const fault = dateFault(rest.value ?? "", { optional, min, max, fromYear });
  // On its way to 2026 a typed year is 2, 20 and 202.
  const [isTyping, setTyping] = useState(false);
  return (
    <TextField
      {...rest}
      ref={useFault(fault, ref)}
      type="date"
      min={min}
      max={max}
      error={(!isTyping && fault) || error}
      onInput={() => setTyping(true)}
      onBlur={(event) => {
        setTyping(false);
        onBlur?.(event);
      }}
    />
  );
}
