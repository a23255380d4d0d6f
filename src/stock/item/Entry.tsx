import type { ComponentProps, ReactNode } from "react";
import { cn } from "@/base/classNames";
import { fieldCls, FormField } from "@/kit/Field";

interface EntryProps extends Omit<ComponentProps<"input">, "value" | "onChange"> {
  label: ReactNode;
  hint?: ReactNode;
  value: string;
  onChange: (text: string) => void;
  /** Stands beside the field. */
  action?: ReactNode;
}

/** One typed field of a form. */
export function Entry({ label, hint, value, onChange, action, className, ...rest }: EntryProps) {
  const input = (
    <input
      className={fieldCls}
      value={value}
      onChange={(event) => onChange(event.target.value)}
      autoComplete="off"
      {...rest}
    />
  );
  return (
    <FormField label={label} hint={hint} className={cn(className)}>
      {action ? (
        <div className="flex gap-2">
          {input}
          {action}
        </div>
      ) : (
        input
      )}
    </FormField>
  );
}

/** A typed amount or quantity; a phone shows its number keys. */
export function Figure(props: EntryProps) {
  return <Entry inputMode="decimal" placeholder="0" {...props} />;
}
