import { type ReactNode, useId } from "react";
import { cn } from "@/base/classNames";
import { FormField } from "./Field";

interface ChoiceProps<Value extends string> {
  /** Names the group for screen readers. */
  label: string;
  value: Value;
  onChange: (value: Value) => void;
  options: readonly { value: Value; label: ReactNode; disabled?: boolean }[];
  columns?: number;
  /** "seg" joins them into one strip, for a choice within a line of fields. */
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

/** The same with its label as a caption above it. */
export function ChoiceField<Value extends string>(props: ChoiceProps<Value>) {
  return (
    <div className="field">
      <span className="cap" aria-hidden>
        {props.label}
      </span>
      <Choice {...props} />
    </div>
  );
}

interface PressChoiceProps<Value extends string> {
  label: ReactNode;
  value: Value;
  onChange: (value: Value) => void;
  options: readonly { value: Value; label: string; icon?: ReactNode; sub?: string; lang?: string; title?: string }[];
  columns?: number;
  className?: string;
}

/** One of a few, each a button that takes effect at once, with a caption above them. */
export function PressChoice<Value extends string>({ label, className, ...buttons }: PressChoiceProps<Value>) {
  return (
    <FormField label={label} className={className}>
      <PressButtons {...buttons} />
    </FormField>
  );
}

/** The same buttons alone, where a heading already names them. */
export function PressButtons<Value extends string>({
  value,
  onChange,
  options,
  columns = options.length,
}: Omit<PressChoiceProps<Value>, "label" | "className">) {
  return (
    <div className="choices" style={{ "--cols": columns } as React.CSSProperties}>
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          className="choice"
          lang={option.lang}
          title={option.title}
          aria-pressed={option.value === value}
          onClick={() => onChange(option.value)}
        >
          {option.icon}
          {option.label}
          {option.sub && <span className="small">{option.sub}</span>}
        </button>
      ))}
    </div>
  );
}
