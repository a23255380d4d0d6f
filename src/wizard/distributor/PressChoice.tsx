import { useId } from "react";

interface PressChoiceProps<Value extends string> {
  label: string;
  value: Value;
  onChange: (value: Value) => void;
  options: readonly { value: Value; label: string; lang?: string }[];
  columns: number;
}

/** One of a few, each a button of its own. */
export function PressChoice<Value extends string>({
  label,
  value,
  onChange,
  options,
  columns,
}: PressChoiceProps<Value>) {
  const id = useId();
  return (
    <fieldset className="field" aria-labelledby={id}>
      <span className="cap" id={id}>
        {label}
      </span>
      <div className="choices" style={{ "--cols": columns } as React.CSSProperties}>
        {options.map((option) => (
          <button
            key={option.value}
            type="button"
            className="choice"
            lang={option.lang}
            aria-pressed={option.value === value}
            onClick={() => onChange(option.value)}
          >
            {option.label}
          </button>
        ))}
      </div>
    </fieldset>
  );
}
