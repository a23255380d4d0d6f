import { useEffect, useRef } from "react";
import { focusForKeys } from "@/kit/useDialog";
import { isTyping } from "@/navigation/isTyping";

/**
 * The field for codes takes every character that is typed outside a field. Else a scanner's digits would be lost after
 * a press on "+", and its Enter would press that button again.
 */
export function useCodeField() {
  const field = useRef<HTMLInputElement>(null);
  useEffect(() => {
    const catchKey = ({ key, ctrlKey, metaKey, altKey, target }: KeyboardEvent) => {
      const isCharacter = /^\S$/.test(key) && !ctrlKey && !metaKey && !altKey;
      if (isCharacter && !(target instanceof HTMLInputElement && isTyping(target))) field.current?.focus();
    };
    focusForKeys(field.current);
    document.addEventListener("keydown", catchKey);
    return () => document.removeEventListener("keydown", catchKey);
  }, []);
  return field;
}
