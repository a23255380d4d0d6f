import { APP_ID } from "@/base/config";
import { latinDigits } from "@/base/typed";
import { type Business, EMPTY_BUSINESS } from "@/store/records/business";
import { businessType } from "./apps/appChoice";
import { clinicConfig } from "./clinic/practice";
import { countryProfile } from "./countries";
import { fullName, hasTaxNumber, type OnboardingState } from "./state";

/** What a kind of business sells, where that is not goods alone. */
const SELLS: Partial<Record<string, Business["sells"]>> = {
  services: "services",
  school: "services",
  clinic: "services",
  salon: "both",
  custom: "both",
};

const nameOf = (state: OnboardingState) => state.businessName.trim() || "My Business";

/** The profile of the new business. Optional parts that are empty are left out; contact details may be empty texts. */
export function buildProfile(state: OnboardingState): Business {
  const type = businessType(state.operatingScale);
  const name = nameOf(state);
  const country = state.country.trim() || "India";
  const { dialCode, currency } = countryProfile(country);
  const place = {
    addrLine: state.addrLine.trim(),
    city: state.city.trim(),
    state: state.state.trim(),
    pin: state.pin.trim(),
  };
  const optional = {
    ...place,
    legalName: state.legalName.trim(),
    website: state.website.trim(),
    logo: state.logo,
    signatureImage: state.signatureImage,
  };
  const mainBranch = {
    id: "br_main",
    name: "Main Location",
    ...place,
    addrLine: place.addrLine || country,
    landmark: "",
    phone: state.phone.trim(),
  };

  return {
    app: APP_ID,
    name,
    owner: fullName(state) || "Owner",
    type: type.title,
    sells: SELLS[type.id] ?? "products",
    mode: "both",
    dialCode,
    phone: latinDigits(state.phone).replace(/\D/g, ""),
    email: state.email.trim(),
    address: [...Object.values(place), country].filter(Boolean).join(", "),
    country,
    currency: state.currency.trim().toUpperCase() || currency,
    workshop: type.workshop,
    staffMode: state.staffCount === "individual" ? "individual" : "team",
    gstStatus: state.gstStatus,
    gstin: hasTaxNumber(state) ? state.taxId.trim() : "",
    upiId: state.upiId.trim(),
    upiName: state.upiName.trim() || name,
    qrImage: "",
    branches: state.isMultiBranch ? [mainBranch] : [],
    ...Object.fromEntries(Object.entries(optional).filter(([, text]) => text)),
    ...(type.id === "clinic" && {
      type: state.clinicFacilityType === "hospital" ? "Hospital" : "Clinic / Healthcare",
      clinic: clinicConfig(state, name),
    }),
  };
}

/** A plain shop, for an owner whose entries make no profile: the settings can mend it later. */
export function fallbackProfile(state: OnboardingState): Business {
  const name = nameOf(state);
  return {
    ...EMPTY_BUSINESS,
    name,
    owner: "Owner",
    type: "Retail Store",
    sells: "products",
    address: "India",
    staffMode: "team",
    gstStatus: "unregistered",
    upiName: name,
  };
}
