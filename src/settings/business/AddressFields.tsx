import { useId } from "react";
import { digitsUpTo } from "@/base/typed";
import { StateNames } from "@/kit/StateNames";
import { useT } from "@/language/useT";
import { lookupPin } from "@/store/profile/lookupPin";
import { useBiz } from "@/store/useBiz";
import { ProfileField } from "./ProfileField";

/** Where the business is. The PIN code fills in city and state. */
export function AddressFields() {
  const t = useT();
  const states = useId();

  return (
    <>
      <ProfileField
        field="addrLine"
        label="Shop no, street"
        className="span-all"
        placeholder="Shop no, street"
        autoComplete="street-address"
      />
      <ProfileField field="city" label={t("ob_city")} className="span-third" placeholder={t("ob_city")} />
      <ProfileField
        field="state"
        label={t("ob_state")}
        className="span-third"
        placeholder={t("ob_state")}
        list={states}
      />
      <StateNames id={states} />
      <ProfileField
        field="pin"
        label="Pincode"
        className="span-third"
        inputMode="numeric"
        clean={digitsUpTo(6)}
        onStored={(pin) => void findPlace(pin)}
        placeholder="Pincode — City/State auto-fill"
        autoComplete="postal-code"
      />
      <ProfileField field="landmark" label="Landmark (optional)" placeholder="Near…" />
      <ProfileField field="country" label={t("on_country")} fallback="India" placeholder="India" />
    </>
  );
}

async function findPlace(pin: string) {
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
