import { type ReactNode, useId } from "react";
import { cn } from "@/base/classNames";

interface ChoiceProps<Value extends string> {
  /** Names the group for screen readers. */
  label: string;
  value: Value;
  onChange: (value: Value) => void;
  options: readonly { value: Value; label: ReactNode; disabled?: boolean }[];
  columns?: number;
  className?: string;
}

/** One of a few in a form, all of them in view. */
export function Choice<Value extends string>({
  label,
  value,
  onChange,
  options,
  columns = 2,
  className,
}: ChoiceProps<Value>) {
  const group = useId();
  return (
    <div
      className={cn("choices", className)}
      style={{ "--cols": columns } as React.CSSProperties}
      role="radiogroup"
      aria-label={label}
    >
      {options.map((option) => (
        <label key={option.value} className="choice">
          <input
            type="radio"
            name={group}
            checked={option.value === value}
            disabled={option.disabled}
            onChange={() => onChange(option.value)}
          />
          <span>{option.label}</span>
        </label>
      ))}
    </div>
  );
}
