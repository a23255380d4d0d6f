import type { ChangeEvent, ComponentProps } from "react";
import { inputCls } from "@/kit/Field";

interface ProfileInputProps extends Omit<ComponentProps<"input">, "value" | "onChange"> {
  value: string | undefined;
  onChange: (text: string) => void;
  /** What of the typed text stays. */
  clean?: (text: string) => string;
}

/** One text of the business profile. */
export function ProfileInput({ value = "", onChange, clean, ...rest }: ProfileInputProps) {
  const change = ({ target }: ChangeEvent<HTMLInputElement>) => {
    if (clean) keepCaret(target, clean);
    onChange(target.value);
  };
  return <input className={inputCls} value={value} onChange={change} {...rest} />;
}

/** Cleans the text in place. Left to React, the caret would jump to the end at every correction in the middle. */
function keepCaret(input: HTMLInputElement, clean: (text: string) => string) {
  const cleaned = clean(input.value);
  if (cleaned === input.value) return;
  const caret = clean(input.value.slice(0, input.selectionStart ?? input.value.length)).length;
  input.value = cleaned;
  input.setSelectionRange(caret, caret);
}

/** Leaves the digits of a text, up to a number of them. */
export const digitsUpTo = (most: number) => (text: string) => text.replace(/\D/g, "").slice(0, most);
