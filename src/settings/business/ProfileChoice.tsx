import type { ReactNode } from "react";
import { FormField } from "@/kit/Field";

interface ProfileChoiceProps<Value extends string> {
  label: ReactNode;
  value: Value;
  onChange: (value: Value) => void;
  options: readonly { value: Value; label: string; sub?: string }[];
  className?: string;
}

/** One of a few, each a button that takes effect at once. */
export function ProfileChoice<Value extends string>({
  label,
  value,
  onChange,
  options,
  className,
}: ProfileChoiceProps<Value>) {
  return (
    <FormField label={label} className={className}>
      <div className="choices">
        {options.map((option) => (
          <button
            key={option.value}
            type="button"
            className="choice flex-col"
            aria-pressed={option.value === value}
            onClick={() => onChange(option.value)}
          >
            {option.label}
            {option.sub && <span className="small font-medium">{option.sub}</span>}
          </button>
        ))}
      </div>
    </FormField>
  );
}
