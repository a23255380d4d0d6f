import { nameKey, phoneKey } from "@/store/parties/matching";
import type { JewellerySale } from "@/store/records/jewellery";
import type { Contact } from "@/store/records/parties";

/** The fields of a bill that a party may fill in, and where a party keeps them. */
const SOURCES = { customer: "name", custPhone: "phone", custEmail: "email", custAddress: "address", custGstin: "gstin" } as const; // prettier-ignore
export type BuyerField = keyof typeof SOURCES;
const FIELDS = Object.keys(SOURCES) as BuyerField[];

/** A shorter phone tells nobody apart. */
export const FEWEST_DIGITS = 7;

/** Who buys, as the editor holds it. */
export interface Buyer extends Record<BuyerField, string> {
  /** The linked party; empty for none. */
  custId: string;
  /** Fields that still hold what the party supplied. One that the user changes leaves this list. */
  fromParty: readonly BuyerField[];
  /** The party was not chosen, but found by the typed phone. */
  isFoundByPhone: boolean;
}

export const NO_BUYER: Buyer = {
  customer: "",
  custPhone: "",
  custEmail: "",
  custAddress: "",
  custGstin: "",
  custId: "",
  fromParty: [],
  isFoundByPhone: false,
};

const valuesOf = (fields: readonly BuyerField[], value: (field: BuyerField) => string | undefined) =>
  Object.fromEntries(fields.map((field) => [field, value(field) ?? ""]));

/** The buyer of a saved bill. What agrees with its party counts as supplied by it. */
export function buyerOf(sale: JewellerySale, contacts: readonly Contact[]): Buyer {
  const party = contacts.find(({ id }) => id === sale.custId);
  const fromParty = FIELDS.filter((field) => sale[field] && sale[field] === party?.[SOURCES[field]]);
  return { ...NO_BUYER, ...valuesOf(FIELDS, (field) => sale[field]), custId: sale.custId ?? "", fromParty };
}

/** Without the party and what it supplied, which is wrong for any other buyer. What was typed stays. */
export function withoutParty<Draft extends Buyer>(draft: Draft): Draft {
  return { ...draft, ...valuesOf(draft.fromParty, () => ""), custId: "", fromParty: [], isFoundByPhone: false };
}

/** For a party of the register; one without an id only ends the link. */
export function forParty<Draft extends Buyer>(draft: Draft, party: Contact): Draft {
  if (!party.id) return { ...draft, custId: "", isFoundByPhone: false };
  const fromParty = FIELDS.filter((field) => party[SOURCES[field]]);
  const supplied = valuesOf(fromParty, (field) => party[SOURCES[field]]);
  return { ...withoutParty(draft), ...supplied, custId: party.id, fromParty };
}

/** After the user changed a field that a party may fill in. */
export function withTyped<Draft extends Buyer>(draft: Draft, field: BuyerField, text: string): Draft {
  return { ...draft, [field]: text, fromParty: draft.fromParty.filter((other) => other !== field) };
}

/** After the name was typed in. Capitals and outer blanks make no other buyer. */
export function withName<Draft extends Buyer>(draft: Draft, name: string): Draft {
  return withTyped(nameKey(name) === nameKey(draft.customer) ? draft : withoutParty(draft), "customer", name);
}

/** After the phone was typed in, which links the party that has it for as long as it does. */
export function withPhone<Draft extends Buyer>(draft: Draft, phone: string, contacts: readonly Contact[]): Draft {
  const typed = withTyped(draft.isFoundByPhone ? withoutParty(draft) : draft, "custPhone", phone);
  const digits = phoneKey(phone);
  if (typed.custId || digits.length < FEWEST_DIGITS) return typed;
  const party = contacts.find((contact) => phoneKey(contact.phone).endsWith(digits));
  if (!party) return typed;
  const named = typed.customer.trim() ? {} : { customer: party.name, fromParty: [...typed.fromParty, "customer"] };
  return { ...typed, ...named, custId: party.id, isFoundByPhone: true };
}
