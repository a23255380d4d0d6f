import { useState } from "react";
import { cleanPhone } from "@/base/phones";
import { latinDigits } from "@/base/typed";
import { TextField, type TextFieldProps, TextInput, type TextInputProps } from "./TextField";

interface Reading {
  /** What counts of the typed text, where a phone need not have ten digits. */
  reads?: (text: string) => string;
}

/** A phone of ten digits without a caption. It takes "+91" and a leading 0, key by key as when pasted. */
export function PhoneInput({ reads, ...props }: Omit<TextInputProps, "clean"> & Reading) {
  return <TextInput {...props} {...usePhoneText(props, reads)} />;
}

/** The same with its caption. */
export function PhoneField({ reads, ...props }: Omit<TextFieldProps, "clean"> & Reading) {
  return <TextField {...props} {...usePhoneText(props, reads)} />;
}

/** Only the next key tells whether these begin with the country's code: a plus, or eleven digits that begin with 91. */
const UNDECIDED = /^(?:\+(?!91)\d{0,11}|91\d{9})$/;

function shownPhone(text: string): string {
  const bare = latinDigits(text).replace(/[^\d+]/g, "");
  return UNDECIDED.test(bare) ? bare : cleanPhone(text);
}

/** All that is typed stays in sight until the field is left: the next key of a second phone would else join the first. */
function usePhoneText({ value = "", onChange, onBlur, autoComplete = "off" }: TextInputProps, reads = cleanPhone) {
  const [typing, setTyping] = useState("");
  return {
    type: "tel",
    autoComplete,
    clean: reads === cleanPhone ? shownPhone : undefined,
    value: reads(typing) === value ? typing : value,
    onChange: (text) => {
      setTyping(text);
      onChange(reads(text));
    },
    onBlur: (event) => {
      setTyping("");
      onBlur?.(event);
    },
  } satisfies TextInputProps;
}
