interface State {
  code: string;
  name: string;
  isUnionTerritory?: boolean;
}

/** The states as GST counts them, in the spelling of the tax office. 25 and 28 are no longer in use. */
export const GST_STATE_CODES: readonly State[] = [
  { code: "01", name: "Jammu & Kashmir", isUnionTerritory: true },
  { code: "02", name: "Himachal Pradesh" },
  { code: "03", name: "Punjab" },
  { code: "04", name: "Chandigarh", isUnionTerritory: true },
  { code: "05", name: "Uttarakhand" },
  { code: "06", name: "Haryana" },
  { code: "07", name: "Delhi", isUnionTerritory: true },
  { code: "08", name: "Rajasthan" },
  { code: "09", name: "Uttar Pradesh" },
  { code: "10", name: "Bihar" },
  { code: "11", name: "Sikkim" },
  { code: "12", name: "Arunachal Pradesh" },
  { code: "13", name: "Nagaland" },
  { code: "14", name: "Manipur" },
  { code: "15", name: "Mizoram" },
  { code: "16", name: "Tripura" },
  { code: "17", name: "Meghalaya" },
  { code: "18", name: "Assam" },
  { code: "19", name: "West Bengal" },
  { code: "20", name: "Jharkhand" },
  { code: "21", name: "Odisha" },
  { code: "22", name: "Chhattisgarh" },
  { code: "23", name: "Madhya Pradesh" },
  { code: "24", name: "Gujarat" },
  { code: "26", name: "Dadra & Nagar Haveli and Daman & Diu", isUnionTerritory: true },
  { code: "27", name: "Maharashtra" },
  { code: "29", name: "Karnataka" },
  { code: "30", name: "Goa" },
  { code: "31", name: "Lakshadweep", isUnionTerritory: true },
  { code: "32", name: "Kerala" },
  { code: "33", name: "Tamil Nadu" },
  { code: "34", name: "Puducherry", isUnionTerritory: true },
  { code: "35", name: "Andaman & Nicobar Islands", isUnionTerritory: true },
  { code: "36", name: "Telangana" },
  { code: "37", name: "Andhra Pradesh" },
  { code: "38", name: "Ladakh", isUnionTerritory: true },
  { code: "97", name: "Other Territory" },
];

/** The states as addresses spell them, by alphabet: first the states, then the union territories. */
export const INDIAN_STATES: readonly string[] = [...addressNames(false), ...addressNames(true)];

function addressNames(isUnionTerritory: boolean): string[] {
  return GST_STATE_CODES.filter((state) => state.code !== "97" && Boolean(state.isUnionTerritory) === isUnionTerritory)
    .map(({ name }) => name.replaceAll("&", "and"))
    .sort();
}

/** The state that has a code; empty for any other text. */
export const stateName = (code: string) => GST_STATE_CODES.find((state) => state.code === code)?.name ?? "";
