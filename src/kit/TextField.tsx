import {
  type ChangeEvent,
  type ComponentProps,
  type CSSProperties,
  type KeyboardEvent,
  type ReactNode,
  useId,
  useRef,
} from "react";
import { cn } from "@/base/classNames";
import { inputCls } from "./Field";

export interface TextInputProps extends Omit<ComponentProps<"input">, "value" | "onChange"> {
  value: string | undefined;
  onChange: (text: string) => void;
  /** What of the typed text stays. */
  clean?: (text: string) => string;
  /** A PIN or the like: "hidden" shows dots. The browser neither remembers nor corrects it. */
  secret?: "hidden" | "shown";
}

const canShowDots = globalThis.CSS?.supports("-webkit-text-security", "disc");
const DOTS = { WebkitTextSecurity: "disc" } as CSSProperties;
const AS_TYPED = { autoCapitalize: "none", autoCorrect: "off", spellCheck: false } as const;

/**
 * A browser offers to remember whatever stands in a password field, also against the page's wish, and would then open
 * the shop for anybody. So only the password of an account, which `autoComplete` names, stands in one.
 */
const isPasswordField = ({ secret, autoComplete }: TextInputProps) =>
  secret === "hidden" && (!canShowDots || Boolean(autoComplete?.endsWith("-password")));

/**
 * React also writes each value down as the one that the field began with. In Firefox that empties a date or a time of
 * which one part was deleted, so it gets another place to write to.
 */
const keepParts = ({ currentTarget: input }: KeyboardEvent<HTMLInputElement>) =>
  Object.defineProperty(input, "defaultValue", { value: input.defaultValue, writable: true, configurable: true });

/** A typed text without a caption. */
export function TextInput(props: TextInputProps) {
  const { value = "", onChange, clean, secret, autoComplete = secret && "off", className, ...rest } = props;
  const pressedOn = useRef<string>(undefined);
  const change = ({ target }: ChangeEvent<HTMLInputElement>) => {
    if (clean) keepCaret(target, clean);
    // A press that slipped out of the field had no click of its own, and the next one finds what was typed since.
    pressedOn.current = undefined;
    onChange(target.value);
  };
  const isCode = rest.autoCapitalize === "characters";
  const hasParts = rest.type === "date" || rest.type === "time";
  return (
    <input
      type={isPasswordField(props) ? "password" : "text"}
      autoComplete={autoComplete}
      className={cn(inputCls, isCode && "code", className)}
      // A style of its own: without the style sheet it would show the PIN. The placeholder stays readable.
      style={secret === "hidden" && value ? DOTS : undefined}
      value={value}
      onChange={change}
      onKeyDownCapture={hasParts ? keepParts : undefined}
      onPointerDownCapture={({ currentTarget }) => (pressedOn.current = currentTarget.value)}
      // Leaving the field before may fill this one under the pointer. As after Tab, the next key types over that.
      onClickCapture={({ currentTarget }) => {
        if ((pressedOn.current ?? currentTarget.value) !== currentTarget.value) currentTarget.select();
        pressedOn.current = undefined;
      }}
      {...(secret && AS_TYPED)}
      {...rest}
    />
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
