import type { ComponentProps } from "react";
import { Field, inputCls } from "./Field";
import { type Option, Select } from "./Select";

interface Tied<Value extends string = string> {
  label: string;
  value: Value;
  onChange: (value: Value) => void;
  className?: string;
}

/** A text of several lines with its caption. */
export function NotesField({
  label,
  onChange,
  className,
  ...rest
}: Tied & Pick<ComponentProps<"textarea">, "rows" | "placeholder">) {
  return (
    <Field label={label} className={className}>
      <textarea className={inputCls} rows={2} onChange={({ target }) => onChange(target.value)} {...rest} />
    </Field>
  );
}

/** A drop-down list with its caption. */
export function ListField<Value extends string>({
  label,
  className,
  ...list
}: Tied<Value> & { options: readonly Option<Value>[] }) {
  return (
    <Field label={label} className={className}>
      <Select {...list} />
    </Field>
  );
}
