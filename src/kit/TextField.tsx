import { type ChangeEvent, type ComponentProps, type ReactNode, useId } from "react";
import { cn } from "@/base/classNames";
import { inputCls } from "./Field";

export interface TextInputProps extends Omit<ComponentProps<"input">, "value" | "onChange"> {
  value: string | undefined;
  onChange: (text: string) => void;
  /** What of the typed text stays. */
  clean?: (text: string) => string;
}

/** A typed text without a caption. */
export function TextInput({ value = "", onChange, clean, className, ...rest }: TextInputProps) {
  const change = ({ target }: ChangeEvent<HTMLInputElement>) => {
    if (clean) keepCaret(target, clean);
    onChange(target.value);
  };
  const isCode = rest.autoCapitalize === "characters";
  return <input className={cn(inputCls, isCode && "code", className)} value={value} onChange={change} {...rest} />;
}

/** Cleans the text in place. Left to React, the caret would jump to the end at every correction in the middle. */
function keepCaret(input: HTMLInputElement, clean: (text: string) => string) {
  const cleaned = clean(input.value);
  if (cleaned === input.value) return;
  const caret = clean(input.value.slice(0, input.selectionStart ?? input.value.length)).length;
  input.value = cleaned;
  input.setSelectionRange(caret, caret);
}

export interface TextFieldProps extends TextInputProps {
  label: ReactNode;
  hint?: ReactNode;
  /** How to mend it; shown in place of the hint. */
  error?: ReactNode;
  /** Stands beside the field. */
  action?: ReactNode;
}

/** A typed text with its caption above it, and below it the error or else the hint. */
export function TextField({ label, hint, error, action, className, ...rest }: TextFieldProps) {
  const id = useId();
  const note = error || hint;
  const input = (
    <TextInput
      id={id}
      aria-invalid={error ? true : undefined}
      aria-describedby={note ? `${id}note` : undefined}
      {...rest}
    />
  );
  return (
    <div className={cn("field", className)}>
      {label && (
        <label className="cap" htmlFor={id}>
          {label}
        </label>
      )}
      {action ? (
        <span className="flex gap-2">
          {input}
          {action}
        </span>
      ) : (
        input
      )}
      {note && (
        <span id={`${id}note`} className={error ? "error" : "hint"} role={error ? "alert" : undefined}>
          {note}
        </span>
      )}
    </div>
  );
}
