import { phoneDigits } from "@/base/phones";
import { TextField, type TextFieldProps } from "@/kit/TextField";
import { useT } from "@/language/useT";

/** The phone of a new customer or lead, which may carry its country's code. */
export function OptionalPhone(props: Pick<TextFieldProps, "value" | "onChange">) {
  const t = useT();
  return <TextField label={t("phone")} type="tel" placeholder={t("optional")} clean={phoneDigits} {...props} />;
}
