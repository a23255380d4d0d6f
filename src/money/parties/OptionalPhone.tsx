import { digitsUpTo, latinDigits } from "@/base/typed";
import { TextField, type TextFieldProps } from "@/kit/TextField";

const twelveDigits = (text: string) => digitsUpTo(12)(latinDigits(text));

/** The phone of a new customer or lead, which may carry its country's code. */
export function OptionalPhone(props: Pick<TextFieldProps, "value" | "onChange">) {
  return <TextField label="Phone" type="tel" placeholder="Optional" clean={twelveDigits} {...props} />;
}
