const UNIT_CODES = new Map(
  Object.entries({
    pcs: "NOS",
    nos: "NOS",
    packet: "PAC",
    pkt: "PAC",
    box: "BOX",
    dozen: "DOZ",
    dz: "DOZ",
    case: "CTN",
    bag: "BAG",
    kg: "KGS",
    g: "GMS",
    l: "LTR",
    ml: "MLT",
    m: "MTR",
  }),
);

/** The government's code for a unit. Goods without a unit count in pieces. */
export const uqc = (unit?: string) => UNIT_CODES.get((unit || "pcs").toLowerCase()) ?? "OTH";

/** The HSN code of a line; empty when it has none. */
export const hsnOf = (line: { hsn?: string }) => (line.hsn ?? "").trim();

/** The portals take HSN codes of 4, 6 or 8 digits, not all of them 0. */
export const hasValidHsn = (line: { hsn?: string }) => /^(?!0+$)(\d\d){2,4}$/.test(hsnOf(line));

/** Services have codes of their own. */
export const isService = (hsn: string) => hsn.startsWith("99");
