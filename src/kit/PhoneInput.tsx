import { useState } from "react";
import { cleanPhone } from "@/base/phones";
import { latinDigits } from "@/base/typed";
import { TextField, type TextFieldProps, TextInput, type TextInputProps } from "./TextField";

/** A phone of ten digits without a caption. It takes "+91" and a leading 0, key by key as when pasted. */
export function PhoneInput(props: Omit<TextInputProps, "clean">) {
  return <TextInput {...props} {...usePhoneText(props)} />;
}

/** The same with its caption. */
export function PhoneField(props: Omit<TextFieldProps, "clean">) {
  return <TextField {...props} {...usePhoneText(props)} />;
}

/** Only the next key tells whether these begin with the country's code: a plus, or eleven digits that begin with 91. */
const UNDECIDED = /^(?:\+(?!91)\d{0,11}|91\d{9})$/;

function shownPhone(text: string): string {
  const bare = latinDigits(text).replace(/[^\d+]/g, "");
  return UNDECIDED.test(bare) ? bare : cleanPhone(text);
}

function usePhoneText({ value = "", onChange, onBlur }: TextInputProps) {
  const [typing, setTyping] = useState("");
  return {
    type: "tel",
    autoComplete: "off",
    clean: shownPhone,
    value: cleanPhone(typing) === value ? typing : value,
    onChange: (text) => {
      setTyping(text);
      onChange(cleanPhone(text));
    },
    onBlur: (event) => {
      setTyping("");
      onBlur?.(event);
    },
  } satisfies TextInputProps;
}
