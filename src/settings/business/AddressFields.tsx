import { useId } from "react";
import { Field } from "@/kit/Field";
import { INDIAN_STATES } from "@/store/gst/states";
import { lookupPin } from "@/store/profile/lookupPin";
import { useBiz } from "@/store/useBiz";
import { digitsUpTo, ProfileInput } from "./ProfileInput";

/** Where the business is. The PIN code fills in city and state. */
export function AddressFields() {
  const business = useBiz((state) => state.business);
  const setBusiness = useBiz((state) => state.setBusiness);
  const states = useId();

  return (
    <>
      <Field label="Shop no, street" className="profile-wide">
        <ProfileInput
          value={business.addrLine}
          onChange={(addrLine) => setBusiness({ addrLine })}
          placeholder="Shop no, street"
          autoComplete="street-address"
        />
      </Field>
      <Field label="City" className="profile-third">
        <ProfileInput value={business.city} onChange={(city) => setBusiness({ city })} placeholder="City" />
      </Field>
      <Field label="State" className="profile-third">
        <ProfileInput
          value={business.state}
          onChange={(state) => setBusiness({ state })}
          placeholder="State"
          list={states}
        />
        <datalist id={states}>
          {INDIAN_STATES.map((name) => (
            <option key={name}>{name}</option>
          ))}
        </datalist>
      </Field>
      <Field label="Pincode" className="profile-third">
        <ProfileInput
          inputMode="numeric"
          value={business.pin}
          clean={digitsUpTo(6)}
          onChange={(pin) => void changePin(pin)}
          placeholder="Pincode — City/State auto-fill"
          autoComplete="postal-code"
        />
      </Field>
      <Field label="Landmark (optional)">
        <ProfileInput
          value={business.landmark}
          onChange={(landmark) => setBusiness({ landmark })}
          placeholder="Near…"
        />
      </Field>
      <Field label="Country">
        <ProfileInput
          value={business.country ?? "India"}
          onChange={(country) => setBusiness({ country })}
          placeholder="India"
        />
      </Field>
    </>
  );
}

async function changePin(pin: string) {
  useBiz.getState().setBusiness({ pin });
  if (pin.length < 6) return;
  const place = await lookupPin(pin);
  const { business, setBusiness } = useBiz.getState();
  // The answer may be late: the field can hold another PIN code by now, and the owner may have typed the city.
  if (!place || business.pin !== pin) return;
  const found = {
    ...(!business.city?.trim() && place.city && { city: place.city }),
    ...(!business.state?.trim() && place.state && { state: place.state }),
  };
  if (Object.keys(found).length > 0) setBusiness(found);
}
