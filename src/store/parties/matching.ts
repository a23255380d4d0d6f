import { byText } from "@/base/lists";
import { oncePer } from "@/base/remembered";
import type { Contact } from "../records/parties";

/** What tells whose bill, order or note a record is. */
export interface Named {
  /** Noted with the record, it alone tells. */
  custId?: string;
  customer?: string;
  custPhone?: string;
}

type Party = Pick<Contact, "name" | "phone"> & Partial<Pick<Contact, "id" | "createdDate">>;

/** The digits that identify a phone, however it is written: with blanks, a leading 0 or +91. What is no text is none. */
export function phoneKey(phone: string | undefined): string {
  return typeof phone === "string" ? phone.replace(/\D/g, "").slice(-10) : "";
}

export const PHONE_TAKEN = "Another party has this number already.";

/** The party that has a phone. No other one may have it. */
export const partyWithPhone = <T extends Party>(parties: readonly T[], phone: string | undefined): T | undefined =>
  phoneKey(phone) ? parties.find((party) => phoneKey(party.phone) === phoneKey(phone)) : undefined;

/** Why a party that is typed by hand must not be in the register like this; empty when it may. */
export function partyFault(parties: readonly Party[], { id, phone }: Party): string {
  const holder = partyWithPhone(parties, phone);
  return holder && holder.id !== id ? PHONE_TAKEN : "";
}

/** A name as it is compared: outer blanks, capitals and how a keyboard writes ড় do not matter. What is no text is none. */
export function nameKey(name: string | undefined): string {
  return typeof name === "string" ? name.trim().toLowerCase().normalize() : "";
}

/** What a bill calls a buyer whom nobody keeps in the register. */
export const WALK_IN = "Walk-in";

/** Whether a bill names nobody whom the register could hold. */
export const isNobody = (name: string | undefined) => ["", nameKey(WALK_IN)].includes(nameKey(name));

/** Whether a bill is that of a party. Where it notes none: when both have a phone, the phones alone decide. */
export function isPartySale(party: Party, sale: Named): boolean {
  if (sale.custId) return party.id === sale.custId;
  const phone = phoneKey(party.phone);
  const salePhone = phoneKey(sale.custPhone);
  if (phone && salePhone) return phone === salePhone;

  const name = nameKey(party.name);
  return name !== "" && name === nameKey(sale.customer);
}

/**
 * The parties that a bill without an id may be of, its own one first: the one with the very name and phone that are on it,
 * else the oldest. So no bill is in two khatas.
 */
export function ownerFirst<T extends Party>(fitting: readonly T[], { customer, custPhone }: Named): T[] {
  if (fitting.length < 2) return [...fitting];
  const [name, phone] = [nameKey(customer), phoneKey(custPhone)];
  const isExact = (party: T) => Number(nameKey(party.name) === name && phoneKey(party.phone) === phone);
  return fitting.toSorted(
    (a, b) =>
      isExact(b) - isExact(a) || byText(a.createdDate ?? "", b.createdDate ?? "") || byText(a.id ?? "", b.id ?? ""),
  );
}

/** The parties that a name and phone may belong to: `partiesOf` of the books, for a single question about a list. */
export const partiesIn =
  <T extends Party>(parties: readonly T[]) =>
  (buyer: Named): T[] =>
    ownerFirst(
      parties.filter((party) => isPartySale(party, buyer)),
      buyer,
    );

/** The records of one of the `parties`, or of one that is gone and whose id they note. */
export function recordsOf<T extends Named>(party: Contact, records: readonly T[], parties: readonly Contact[]): T[] {
  const partyOf = partyFinder(parties);
  return records.filter((record) => (record.custId ?? partyOf(record)?.id) === party.id);
}

/** The party that a name and phone belong to. What is looked for is worked out once, and not for each party. */
export function findParty<T extends Party>(parties: readonly T[], name: string, phone = ""): T | undefined {
  const [wantedPhone, wantedName] = [phoneKey(phone), nameKey(name)];
  const fitting = parties.filter((party) => {
    const ownPhone = wantedPhone && phoneKey(party.phone);
    return ownPhone ? ownPhone === wantedPhone : wantedName !== "" && nameKey(party.name) === wantedName;
  });
  return ownerFirst(fitting, { customer: name, custPhone: phone }).at(0);
}

/** `findParty` for many records at once. It goes through the parties one time only, also when it is asked for again. */
export const partyFinder = oncePer((parties: readonly Party[]) => {
  const byId = new Map(parties.map((party) => [party.id, party]));
  // Most records note their party, and many lists have no other.
  let byKey: Map<string, Party[]> | undefined;
  const named = oncePerBuyer((record) => {
    byKey ??= groupByKeys(parties);
    const fitting = buyerKeys(record).flatMap((key) => byKey!.get(key) ?? []);
    return ownerFirst(fitting, record).at(0);
  });
  return (record: Named) => (record.custId ? byId.get(record.custId) : named(record));
}) as <T extends Party>(parties: readonly T[]) => (record: Named) => T | undefined;

function groupByKeys(parties: readonly Party[]): Map<string, Party[]> {
  const byKey = new Map<string, Party[]>();
  for (const party of parties)
    for (const key of partyKeys(party)) {
      const others = byKey.get(key);
      if (others) others.push(party);
      else byKey.set(key, [party]);
    }
  return byKey;
}

/** An answer about the buyers of many records. Most bills name theirs just as one before did, and it is kept for those. */
export function oncePerBuyer<T>(answerOf: (buyer: Named) => T): (record: Named) => T {
  const last = new Map<string | undefined, Named & { answer: T }>();
  return (record) => {
    const { custId, customer, custPhone } = record;
    let known = last.get(custId ?? customer);
    if (!known || known.custId !== custId || (!custId && known.custPhone !== custPhone)) {
      known = { custId, custPhone, answer: answerOf(record) };
      last.set(custId ?? customer, known);
    }
    return known.answer;
  };
}

/** The keys under which a bill is found. It shares one with `partyKeys` exactly when `isPartySale` holds. */
export function buyerKeys({ custId, customer, custPhone }: Named): string[] {
  if (custId) return [`id ${custId}`];
  const [phone, name] = [phoneKey(custPhone), nameKey(customer)];
  if (!phone) return name ? [`name ${name}`] : [];
  return name ? [`phone ${phone}`, `name with phone ${name}`] : [`phone ${phone}`];
}

/** The keys under which a party looks for its bills. */
export function partyKeys(party: Party): string[] {
  const [phone, name] = [phoneKey(party.phone), nameKey(party.name)];
  return [`id ${party.id}`, phone ? `phone ${phone}` : `name with phone ${name}`, `name ${name}`];
}
