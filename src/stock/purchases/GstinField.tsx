import { useState } from "react";
import { TextField } from "@/kit/TextField";
import { gstinChecksum } from "@/store/gst/gst";

interface GstinFieldProps {
  label: string;
  /** Read only when the field is first shown. */
  value: string;
  /** Hears of a whole or an emptied GSTIN at once, of any other when the field is left. */
  onChange: (gstin: string) => void;
  className?: string;
}

const LENGTH = 15;

const clean = (text: string) =>
  text
    .toUpperCase()
    .replace(/[^0-9A-Z]/g, "")
    .slice(0, LENGTH);

/** A supplier's GSTIN. What it has against one stops no save. */
export function GstinField({ value, onChange, ...rest }: GstinFieldProps) {
  const [text, setText] = useState(value);
  const isWhole = text.length === LENGTH;
  return (
    <TextField
      {...rest}
      aria-label="Supplier GSTIN"
      placeholder="27ABCDE1234F1Z5"
      autoCapitalize="characters"
      autoComplete="off"
      spellCheck={false}
      clean={clean}
      value={text}
      hint={text && !isWhole && `${LENGTH - text.length} more characters.`}
      error={
        isWhole && !gstinChecksum(text) && "This GSTIN fails the check digit. Check it against the supplier's bill."
      }
      onChange={(typed) => {
        setText(typed);
        if (typed === "" || typed.length === LENGTH) onChange(typed);
      }}
      onBlur={() => text !== value && onChange(text)}
    />
  );
}
