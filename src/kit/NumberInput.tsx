import { type FocusEvent, type ReactNode, useState } from "react";
import { cn } from "@/base/classNames";
import { isUnreadable, numberOf, type NumberRule, readNumber, type Typed } from "@/base/figures";
import { TextField, type TextFieldProps, TextInput, type TextInputProps } from "./TextField";
import { useFault } from "./useFault";
import { useFigurePress } from "./useFigurePress";

interface NumberInputProps extends NumberRule, Omit<TextInputProps, "value" | "onChange" | "clean" | "type"> {
  /** To show 0 as an empty field, give `figure || undefined`. */
  value: Typed;
  onChange: (value: Typed) => void;
}

/** A quantity or an amount without a caption. A text that is no number stays as typed and is marked. */
export function NumberInput(props: NumberInputProps) {
  const { input, why } = useNumberText(props);
  return (
    <TextInput
      aria-label={props.label}
      {...input}
      {...(why && { "aria-invalid": true, title: why })}
      className={cn("num", props.className)}
    />
  );
}

interface NumberFieldProps extends NumberInputProps, Pick<TextFieldProps, "hint" | "error" | "action"> {
  /** Stands in place of the label, as when a `HelpTip` goes with it. */
  caption?: ReactNode;
}

/** The same with its caption above it, and below it what is wrong or else the hint. */
export function NumberField({ caption, error, ...props }: NumberFieldProps) {
  const { input, why } = useNumberText(props);
  return <TextField {...input} label={caption ?? props.label} error={why || error} />;
}

/** The same for a figure that the program proposes: the first press selects it, so that a typed one takes its place. */
export const ProposedField = (props: NumberFieldProps) => <NumberField {...useFigurePress()} {...props} />;

function useNumberText({ value, onChange, label, signed, whole, most, onBlur, ref, ...rest }: NumberInputProps) {
  const rule = { label, signed, whole, most };
  // A figure on its way, such as "12." or "0.0", stays as it is until the field is left.
  const [typing, setTyping] = useState<string>();
  const isTyping = typing !== undefined && isSame(readNumber(typing, rule), value);
  const why = isUnreadable(value) ? value.why : "";

  const input = {
    // The number keys of many phones have no minus.
    inputMode: signed ? "text" : whole ? "numeric" : "decimal",
    autoComplete: "off",
    ...rest,
    ref: useFault(why, ref),
    value: isUnreadable(value) ? value.unreadable : isTyping ? typing : String(value ?? ""),
    onChange: (text: string) => {
      setTyping(text);
      onChange(readNumber(text, rule));
    },
    onBlur: (event: FocusEvent<HTMLInputElement>) => {
      setTyping(undefined);
      onBlur?.(event);
    },
  } satisfies TextInputProps;
  return { input, why };
}

const isSame = (typed: Typed, value: Typed) => !isUnreadable(typed) && numberOf(typed) === numberOf(value);
