import { type ComponentProps, type ReactNode, useId } from "react";
import { cn } from "@/base/classNames";
import { fieldCls } from "@/kit/Field";

interface EntryProps extends Omit<ComponentProps<"input">, "value" | "onChange"> {
  label: ReactNode;
  hint?: ReactNode;
  value: string;
  onChange: (text: string) => void;
  /** Stands beside the field. */
  action?: ReactNode;
}

/** One typed field of a form, with its caption above it and a hint below. */
export function Entry({ label, hint, value, onChange, action, className, ...rest }: EntryProps) {
  const id = useId();
  return (
    <div className={cn("field", className)}>
      {label && (
        <label className="cap" htmlFor={id}>
          {label}
        </label>
      )}
      <span className="flex gap-2">
        <input
          id={id}
          className={fieldCls}
          value={value}
          onChange={(event) => onChange(event.target.value)}
          aria-describedby={hint ? `${id}hint` : undefined}
          autoComplete="off"
          {...rest}
        />
        {action}
      </span>
      {hint && (
        <span id={`${id}hint`} className="hint">
          {hint}
        </span>
      )}
    </div>
  );
}

/** A typed amount or quantity; a phone shows its number keys. */
export function Figure(props: EntryProps) {
  return <Entry inputMode="decimal" placeholder="0" {...props} />;
}
