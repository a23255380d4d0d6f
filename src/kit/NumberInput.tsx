import { type ComponentProps, useState } from "react";
import { cn } from "@/base/classNames";
import { fieldCls } from "./Field";

interface NumberInputProps extends Omit<ComponentProps<"input">, "value" | "onChange" | "type"> {
  /** 0 shows as an empty field. */
  value: number | undefined;
  /** Gets 0 for an emptied field; never a negative number. */
  onChange: (value: number) => void;
}

/** A field for a quantity or an amount. It keeps what is being typed, such as "12.", and no wheel changes it. */
export function NumberInput({ value = 0, onChange, className, onBlur, ...rest }: NumberInputProps) {
  const [typed, setTyped] = useState<string | null>(null);
  const shown = typed !== null && (Number(typed) || 0) === value ? typed : value === 0 ? "" : String(value);

  return (
    <input
      className={cn(fieldCls, "num", className)}
      inputMode="decimal"
      autoComplete="off"
      maxLength={12}
      value={shown}
      onChange={(event) => {
        const text = cleanNumber(event.target.value);
        setTyped(text);
        onChange(Number(text) || 0);
      }}
      onBlur={(event) => {
        setTyped(null);
        onBlur?.(event);
      }}
      {...rest}
    />
  );
}

/** What is left of a typed text as a number being written: digits and one point. */
export function cleanNumber(text: string): string {
  const [whole, ...parts] = text.replace(/[^\d.]/g, "").split(".");
  return parts.length > 0 ? `${whole}.${parts.join("")}` : whole;
}
