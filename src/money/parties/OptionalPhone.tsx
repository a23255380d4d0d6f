import { phoneDigits } from "@/base/phones";
import { PhoneField } from "@/kit/PhoneInput";
import type { TextFieldProps } from "@/kit/TextField";
import { useT } from "@/language/useT";

/** The phone of a new customer or lead, which may carry its country's code. */
export function OptionalPhone(props: Pick<TextFieldProps, "value" | "onChange">) {
  const t = useT();
  return <PhoneField label={t("phone")} placeholder={t("optional")} reads={phoneDigits} {...props} />;
}
