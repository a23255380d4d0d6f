import { digitsUpTo } from "@/base/typed";
import { TextField, type TextFieldProps } from "@/kit/TextField";

/** The phone of a new customer or lead, which may carry its country's code. */
export function OptionalPhone(props: Pick<TextFieldProps, "value" | "onChange">) {
  return <TextField label="Phone" type="tel" placeholder="Optional" clean={digitsUpTo(12)} {...props} />;
}
