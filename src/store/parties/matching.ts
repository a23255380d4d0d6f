import type { Contact } from "../records/parties";

/** What tells whose bill, order or note a record is. */
export interface Named {
  customer?: string;
  custPhone?: string;
}

type Party = Pick<Contact, "name" | "phone">;

/** The digits that identify a phone, however it is written: with blanks, a leading 0 or +91. */
export function phoneKey(phone: string | undefined): string {
  return phone ? phone.replace(/\D/g, "").slice(-10) : "";
}

/** A name as it is compared: outer blanks and capitals do not matter. */
export function nameKey(name: string | undefined): string {
  return name ? name.trim().toLowerCase() : "";
}

/** Whether a bill belongs to a party. When both have a phone, the phones alone decide. */
export function isPartySale(party: Party, sale: Named): boolean {
  const phone = phoneKey(party.phone);
  const salePhone = phoneKey(sale.custPhone);
  if (phone && salePhone) return phone === salePhone;

  const name = nameKey(party.name);
  return name !== "" && name === nameKey(sale.customer);
}

/** The first party that a name and phone belong to. */
export function findParty<T extends Party>(parties: readonly T[], name: string, phone = ""): T | undefined {
  return parties.find((party) => isPartySale(party, { customer: name, custPhone: phone }));
}
