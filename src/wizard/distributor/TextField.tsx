import { type ChangeEvent, type ComponentProps, type ReactNode, useId } from "react";
import { cn } from "@/base/classNames";
import { inputCls } from "@/kit/Field";

interface TextFieldProps extends Omit<ComponentProps<"input">, "onChange"> {
  label: ReactNode;
  value: string;
  onChange: (text: string) => void;
  /** What of the typed text stays. */
  clean?: (text: string) => string;
  error?: string | false;
}

/** A text field with its caption above it and, when something is wrong, what to do about it below. */
export function TextField({ label, value, onChange, clean, error, className, ...rest }: TextFieldProps) {
  const id = useId();
  const change = ({ target }: ChangeEvent<HTMLInputElement>) => {
    if (clean) keepCaret(target, clean);
    onChange(target.value);
  };
  return (
    <div className={cn("field", className)}>
      <label className="cap" htmlFor={id}>
        {label}
      </label>
      <input
        id={id}
        className={cn(inputCls, rest.autoCapitalize === "characters" && "code")}
        value={value}
        onChange={change}
        aria-invalid={error ? true : undefined}
        aria-describedby={error ? `${id}error` : undefined}
        {...rest}
      />
      {error && (
        <p id={`${id}error`} className="error" role="alert">
          {error}
        </p>
      )}
    </div>
  );
}

/** Cleans the text in place. Left to React, the caret would jump to the end at every correction in the middle. */
function keepCaret(input: HTMLInputElement, clean: (text: string) => string) {
  const cleaned = clean(input.value);
  if (cleaned === input.value) return;
  const caret = clean(input.value.slice(0, input.selectionStart ?? input.value.length)).length;
  input.value = cleaned;
  input.setSelectionRange(caret, caret);
}
