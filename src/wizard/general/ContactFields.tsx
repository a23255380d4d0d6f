import { useId } from "react";
import { firstPhone } from "@/base/phones";
import { FormField } from "@/kit/Field";
import { PhoneInput } from "@/kit/PhoneInput";
import { StateNames } from "@/kit/StateNames";
import { TextInput } from "@/kit/TextField";
import { countryProfile, isIndia } from "./countries";
import type { Setup } from "./setup";

/** Where customers reach the business. In India the PIN code fills in city and state. */
export function ContactFields({ state, updateState, finding, changePin }: Setup) {
  const states = useId();
  const inIndia = isIndia(state.country);
  const text = (field: "phone" | "email" | "website" | "addrLine" | "pin" | "city" | "state", label: string) => ({
    "aria-label": label,
    placeholder: label,
    value: state[field],
    onChange: (typed: string) => (field === "pin" ? void changePin(typed) : updateState({ [field]: typed })),
  });
  return (
    <>
      <FormField
        label="Business Contact Details"
        hint="Printed on customer receipts so customers can reach your support."
      >
        <div className="wiz-three">
          <div className="flex items-center gap-2">
            <b>{countryProfile(state.country).dialCode}</b>
            <PhoneInput reads={firstPhone} autoComplete="tel-national" {...text("phone", "Phone number")} />
          </div>
          <TextInput type="email" autoComplete="email" {...text("email", "Business email")} />
          <TextInput type="url" autoComplete="url" {...text("website", "Website (optional)")} />
        </div>
      </FormField>
      <FormField
        label="Full Address & State"
        hint="Printed on tax invoices for Place of Supply and GST inter-state vs intra-state determination."
      >
        <div className="wiz-three">
          <TextInput
            className="col-span-full"
            autoComplete="street-address"
            {...text("addrLine", "Shop / Unit No., Building, Street address")}
          />
          <div className="relative flex items-center">
            <TextInput
              inputMode={inIndia ? "numeric" : "text"}
              autoComplete="postal-code"
              {...text("pin", inIndia ? "PIN Code (6 digits)" : "Postal Code")}
            />
            <output className="small absolute end-3">{finding && finding === state.pin.trim() && "Looking up…"}</output>
          </div>
          <TextInput autoComplete="address-level2" {...text("city", "City / District")} />
          <TextInput
            autoComplete="address-level1"
            list={inIndia ? states : undefined}
            {...text("state", "State / Province")}
          />
        </div>
        <StateNames id={states} />
      </FormField>
    </>
  );
}
