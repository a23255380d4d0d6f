/*
 * Shows the contact fields of the setup form, with values from `form`. Edits go back through
 * `change`, except for the PIN code, which goes through `changePin` because it also starts a
 * search. City and state remain ordinary fields, so they can be typed or corrected by hand.
 */
import { useId } from "react";
import { firstPhone } from "@/base/phones";
import { PhoneField } from "@/kit/PhoneInput";
import { StateNames } from "@/kit/StateNames";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { cleanPin } from "./form";
import type { Setup } from "./setup";

/** Where parties reach the business. The PIN code fills in city and state. */
export function ContactStep({ form, finding, change, changePin }: Setup) {
  const t = useT();
  // Joins the state field to its suggestions: `list` and `StateNames` must get the same id.
  const states = useId();
  // The PIN label says that a search is running only while `finding` equals the code in the field.
  // If 600001 is being looked up and a digit is deleted, the usual label returns at once.
  return (
    <div className="wiz-contact">
      <PhoneField
        className="half"
        label={t("ob_phone")}
        value={form.phone}
        onChange={(phone) => change({ phone })}
        reads={firstPhone}
        autoComplete="tel"
      />
      <TextField
        className="half"
        label={t("ob_email")}
        value={form.email}
        onChange={(email) => change({ email })}
        type="email"
        autoComplete="email"
      />
      <TextField
        label={t("ob_addr")}
        value={form.addrLine}
        onChange={(addrLine) => change({ addrLine })}
        autoComplete="street-address"
      />
      <TextField
        className="third"
        label={finding && finding === form.pin ? t("ob_looking") : t("ob_pin")}
        value={form.pin}
        clean={cleanPin}
        onChange={(pin) => void changePin(pin)}
        inputMode="numeric"
        autoComplete="postal-code"
      />
      <TextField
        className="third"
        label={t("ob_city")}
        value={form.city}
        onChange={(city) => change({ city })}
        autoComplete="address-level2"
      />
      <TextField
        className="third state"
        label={t("ob_state")}
        value={form.state}
        onChange={(state) => change({ state })}
        list={states}
        autoComplete="address-level1"
      />
      <StateNames id={states} />
    </div>
  );
}
