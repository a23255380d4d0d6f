import { type ReactNode, useId, useLayoutEffect, useRef } from "react";
import { cn } from "@/base/classNames";

/** The look of a one-line input, a drop-down or a text area. Add "num" for figures and "code" for codes. */
export const inputCls = "input";
export const fieldCls = inputCls;

/** A caption above one control; pressing the caption reaches the control. The caption may hold a `HelpTip`. */
export function Field({ label, children, className }: { label: ReactNode; children: ReactNode; className?: string }) {
  return (
    <label className={cn("field", className)}>
      <span className="cap">{label}</span>
      {children}
    </label>
  );
}

interface FormFieldProps {
  label: ReactNode;
  hint?: ReactNode;
  /** How to mend it; shown in place of the hint. */
  error?: ReactNode;
  children: ReactNode;
  className?: string;
}

/** A caption, a control or a group of them, and below it the error or else the hint. */
export function FormField({ label, hint, error, children, className }: FormFieldProps) {
  const id = useId();
  const frame = useRef<HTMLFieldSetElement>(null);
  const note = error || hint;
  const isWrong = Boolean(error);
  const hasNote = Boolean(note);

  // A single control is named by the caption and read out with its error, whatever element the screen put in.
  useLayoutEffect(() => {
    const control = frame.current?.querySelector<HTMLInputElement>("input, select, textarea");
    if (!control) return;
    const named = control.hasAttribute("aria-label") || (control.labels?.length ?? 0) > 0;
    const attributes = [
      !named && (["aria-labelledby", `${id}label`] as const),
      hasNote && (["aria-describedby", `${id}note`] as const),
      isWrong && (["aria-invalid", "true"] as const),
    ].filter((attribute) => attribute !== false);

    for (const [name, value] of attributes) control.setAttribute(name, value);
    return () => attributes.forEach(([name]) => control.removeAttribute(name));
  }, [id, hasNote, isWrong]);

  return (
    <fieldset ref={frame} className={cn("field", className)} aria-labelledby={`${id}label`}>
      <span className="cap" id={`${id}label`}>
        {label}
      </span>
      {children}
      {note && (
        <span id={`${id}note`} className={error ? "error" : "hint"}>
          {note}
        </span>
      )}
    </fieldset>
  );
}
