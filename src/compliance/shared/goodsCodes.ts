const UNIT_CODES = new Map(
  Object.entries({
    pcs: "NOS",
    pc: "NOS",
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

/** The HSN code of a line. Where it has none that the portals take, or a shorter one, its item may have got it since. */
export function fullHsn(line: { hsn?: string }, item: { hsn?: string } = {}): string {
  const [own, now] = [hsnOf(line), hsnOf(item)];
  return now && (now.startsWith(own) || !hasValidHsn(line)) ? now : own;
}

const NOTIFIED_RATES = [0, 0.1, 0.25, 1, 1.5, 3, 5, 6, 7.5, 12, 18, 28, 40];

/** Tells whether goods or services are taxed at this rate anywhere. */
export const isNotifiedRate = (rate: number) => NOTIFIED_RATES.includes(rate);

/** Services have codes of their own. */
export const isService = (hsn: string) => hsn.startsWith("99");
