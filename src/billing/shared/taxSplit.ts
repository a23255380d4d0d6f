import { gstinState, showGstOnDocs } from "@/store/gst/gst";
import { GST_STATE_CODES, stateName } from "@/store/gst/states";
import type { Business } from "@/store/records/business";
import type { TaxType } from "@/store/records/sales";
import type { Buyer } from "./whoBuys";

export interface TaxSplit {
  taxType: TaxType;
  /** The state to which the goods go; empty when nobody said. */
  supply: string;
  /** The seller's state. */
  own: string;
  /** Both states are known, so the law decides and not the user. */
  isAutomatic: boolean;
}

export const SPLIT_NAMES: Record<TaxType, string> = { "cgst-sgst": "CGST+SGST", igst: "IGST" };

/** The states as a form offers them. */
export const STATES = GST_STATE_CODES.map(({ code, name }) => ({ value: code, label: `${code} — ${name}` }));

const isCode = (text: string) => /^\d{2}$/.test(text);

/** How the tax of a bill is split: half each within the state, all together to another one. */
export function taxSplitOf(
  { placeOfSupply, gstin, ownSplit }: Pick<Buyer, "placeOfSupply" | "gstin" | "ownSplit">,
  businessGstin: string,
): TaxSplit {
  const own = businessGstin.replace(/\s/g, "").slice(0, 2);
  const supply = placeOfSupply || gstinState(gstin);
  const isAutomatic = isCode(own) && isCode(supply);
  return { supply, own, isAutomatic, taxType: isAutomatic ? (own === supply ? "cgst-sgst" : "igst") : ownSplit };
}

/** Why the split is what it is. */
export const splitReason = ({ taxType, supply, own }: TaxSplit) =>
  `${SPLIT_NAMES[taxType]}: supply to ${stateName(supply) || supply}, you are in ${stateName(own) || "your state"}. Change Place of supply to change it.`;

/** Asks a seller who charges GST for the GSTIN, which decides how the tax is split; empty when it is there. */
export const gstinMissing = (business: Business) =>
  showGstOnDocs(business) && !business.gstin?.trim() ? "Add your GSTIN in Settings to continue." : "";
