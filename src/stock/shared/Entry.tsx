import { type ComponentProps, type ReactNode, useId } from "react";
import { cn } from "@/base/classNames";
import { fieldCls } from "@/kit/Field";

interface LabelledProps {
  label: ReactNode;
  hint?: ReactNode;
  className?: string;
  /** Draws the control, which takes these properties. */
  children: (control: { id: string; "aria-describedby"?: string }) => ReactNode;
}

/** One control of a form, with its caption above it and a hint below. */
export function Labelled({ label, hint, className, children }: LabelledProps) {
  const id = useId();
  return (
    <div className={cn("field", className)}>
      {label && (
        <label className="cap" htmlFor={id}>
          {label}
        </label>
      )}
      {children({ id, "aria-describedby": hint ? `${id}hint` : undefined })}
      {hint && (
        <span id={`${id}hint`} className="hint">
          {hint}
        </span>
      )}
    </div>
  );
}

interface EntryProps extends Omit<ComponentProps<"input">, "value" | "onChange" | "children"> {
  label: ReactNode;
  hint?: ReactNode;
  value: string;
  onChange: (text: string) => void;
  /** Stands beside the field. */
  action?: ReactNode;
}

/** One typed text of a form. */
export function Entry({ label, hint, value, onChange, action, className, ...rest }: EntryProps) {
  return (
    <Labelled label={label} hint={hint} className={className}>
      {(control) => (
        <span className="flex gap-2">
          <input
            className={fieldCls}
            value={value}
            onChange={(event) => onChange(event.target.value)}
            autoComplete="off"
            {...control}
            {...rest}
          />
          {action}
        </span>
      )}
    </Labelled>
  );
}

/** A typed amount or quantity; a phone shows its number keys. */
export function Figure(props: EntryProps) {
  return <Entry inputMode="decimal" placeholder="0" {...props} />;
}
