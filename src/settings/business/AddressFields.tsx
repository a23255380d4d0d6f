import { useId } from "react";
import { digitsUpTo } from "@/base/typed";
import { INDIAN_STATES } from "@/store/gst/states";
import { lookupPin } from "@/store/profile/lookupPin";
import { useBiz } from "@/store/useBiz";
import { ProfileField } from "./ProfileField";

/** Where the business is. The PIN code fills in city and state. */
export function AddressFields() {
  const business = useBiz((state) => state.business);
  const setBusiness = useBiz((state) => state.setBusiness);
  const states = useId();

  return (
    <>
      <ProfileField
        label="Shop no, street"
        className="profile-wide"
        value={business.addrLine}
        onChange={(addrLine) => setBusiness({ addrLine })}
        placeholder="Shop no, street"
        autoComplete="street-address"
      />
      <ProfileField
        label="City"
        className="profile-third"
        value={business.city}
        onChange={(city) => setBusiness({ city })}
        placeholder="City"
      />
      <ProfileField
        label="State"
        className="profile-third"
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
      <ProfileField
        label="Pincode"
        className="profile-third"
        inputMode="numeric"
        value={business.pin}
        clean={digitsUpTo(6)}
        onChange={(pin) => void changePin(pin)}
        placeholder="Pincode — City/State auto-fill"
        autoComplete="postal-code"
      />
      <ProfileField
        label="Landmark (optional)"
        value={business.landmark}
        onChange={(landmark) => setBusiness({ landmark })}
        placeholder="Near…"
      />
      <ProfileField
        label="Country"
        value={business.country ?? "India"}
        onChange={(country) => setBusiness({ country })}
        placeholder="India"
      />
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
