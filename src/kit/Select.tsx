import { ChevronDown } from "lucide-react";
import { type ComponentProps, memo } from "react";
import { cn } from "@/base/classNames";
import { fieldCls } from "./Field";

export interface Option<Value extends string = string> {
  value: Value;
  label: string;
  disabled?: boolean;
}

interface SelectProps<Value extends string> extends Omit<ComponentProps<"select">, "value" | "onChange" | "children"> {
  value: Value;
  onChange: (value: Value) => void;
  options: readonly Option<Value>[];
}

/** One of many: the device's own drop-down list. */
export function Select<Value extends string>({ value, onChange, options, className, ...rest }: SelectProps<Value>) {
  return (
    <span className={cn("select", className)}>
      <select className={fieldCls} value={value} onChange={(event) => onChange(event.target.value as Value)} {...rest}>
        <Options options={options} />
      </select>
      <ChevronDown />
    </span>
  );
}

/** A list of thousands that stays the same is not drawn again at each choice. */
const Options = memo(function Options({ options }: { options: readonly Option[] }) {
  return options.map((option) => (
    <option key={option.value} value={option.value} disabled={option.disabled}>
      {option.label}
    </option>
  ));
});
