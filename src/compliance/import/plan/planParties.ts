import { inOneLine } from "@/base/dotted";
import { sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import type { Contact } from "@/store/records/parties";
import { remark, type RowNote } from "../rows/listRows";
import type { ParsedParty } from "../rows/records";
import { owedTo, type Shop } from "../shop";
import { matchRecords, partyKeysIn, sharedKeys } from "./matchRecords";
import { withNamesakes, withoutOthersCodes } from "./otherNames";
import { partyPatch } from "./patches";
import type { Planning, Written } from "./planImport";
import { withRepeats } from "./repeats";

const ADVANCES = {
  parties: "Advance / credit balance left out",
  suppliers: "Supplier owes you (advance), balance left out",
};

/** Bills belong to whoever has their number, so no two parties may have it. */
export function withOwnPhones<Rec extends ParsedParty>(parties: readonly Rec[], notes: RowNote[]): Rec[] {
  const shared = sharedKeys(
    parties.map(({ name }) => name),
    parties.map(({ phone }) => (phone ? [phone] : [])),
  );
  return parties.map((party) => {
    if (!party.phone || !shared.has(party.phone)) return party;
    remark(notes, party, "Phone is that of another party too, left out");
    return { ...party, phone: undefined };
  });
}

/** What a list of customers or suppliers would write, one record for each of them. */
export function planParties(
  read: readonly ParsedParty[],
  kind: "parties" | "suppliers",
  { map, mode, shop, today, asking, notes }: Planning,
): Written<Contact>[] {
  const accounts = kind === "parties" ? customersOf(shop, today) : suppliersOf(shop, today);
  function matchAll(parties: readonly ParsedParty[]) {
    const keysOf = partyKeysIn(parties);
    return matchRecords(parties, accounts.existing, (party) => {
      const own = party.id ? [`id ${party.id}`] : [];
      return "row" in party && party.id ? own : [...own, ...keysOf(party)];
    });
  }
  const told = withOwnPhones(read, notes);
  const { existing, dueOf } = accounts;
  const coded = withoutOthersCodes(told, matchAll(told), "phone or GSTIN", asking);
  const owes = kind === "parties" ? "owes" : "you owe";
  // Staff do not see what suppliers are owed.
  const dueIn = (party: Contact) => (kind === "parties" || shop.seesCosts ? `${owes} ${inr(dueOf(party))}` : "");
  const own = withNamesakes(coded, existing, dueIn, asking);
  const context = { map, kind, existing, isFixed: accounts.isInUse };
  const { recs: parties, matches, repeats } = withRepeats(own, matchAll, context, asking);

  return [...new Set(matches)].map(({ places, known }): Written<Contact> => {
    const rows = places.map((place) => parties[place]);
    const [{ row, name }] = rows;
    const note = (msg: string, lost?: RowNote["lost"]) => remark(notes, rows[0], msg, lost);
    const balances = rows.flatMap(({ balance }) => balance ?? []);
    const sum = balances.length > 0 ? roundPaise(sumOf(balances, (balance) => balance)) : undefined;
    const owed = repeats === "add" ? sum : balances.at(repeats === "last" ? -1 : 0);
    for (const other of rows.slice(1)) {
      const fate = repeats === "add" && other.balance ? "dues added up" : "skipped";
      remark(notes, other, `Same party as row ${row}, ${fate}`);
    }
    if (owed && owed < 0) note(ADVANCES[kind], -owed);
    const patch = partyPatch({ ...rows[0], balance: owed && Math.max(0, owed) }, known);
    // Only an old due has to go.
    if (patch.openingBalance === 0 && !known?.openingBalance) delete patch.openingBalance;
    if (!known) return { row, patch: { ...accounts.blank(name), ...patch } };

    const balance = patch.openingBalance;
    // A list's balance is what is due today. As an opening balance under the bills here, it would count them twice.
    if (balance !== undefined && accounts.isInUse(known)) {
      delete patch.openingBalance;
      if (balance !== known.openingBalance && balance !== accounts.dueOf(known))
        note("Has bills or payments here, balance left out", balance);
    } else if (mode === "update" && known.openingBalance && balance !== undefined && balance !== known.openingBalance)
      // The lists of two shops may each have a part of what the party owes.
      note("Replaces the balance in the app", known.openingBalance);
    return { row, known, patch };
  });
}

/** A customer or supplier in a few words. */
export const partyLine = ({ patch: { phone, openingBalance } }: Written<Contact>): string =>
  inOneLine(phone, openingBalance && inr(openingBalance));

interface Accounts {
  existing: readonly Contact[];
  /** Whether anything was booked on top of the opening balance. */
  isInUse: (party: Contact) => boolean;
  dueOf: (party: Contact) => number;
  blank: (name: string) => Omit<Contact, "id">;
}

/** A customer of whom only the name is known yet. */
export const newCustomer = (name: string, today: string): Omit<Contact, "id"> => ({
  name,
  phone: "",
  email: "",
  tags: "",
  notes: "",
  createdDate: today,
});

const customersOf = ({ contacts, books }: Shop, today: string): Accounts => ({
  existing: contacts,
  isInUse: (party) =>
    Boolean(party.openingPayments?.length) || books.salesOf(party).some((sale) => sale.mode === "credit"),
  dueOf: (party) => books.due(party),
  blank: (name) => newCustomer(name, today),
});

function suppliersOf(shop: Shop, today: string): Accounts {
  const used = new Set(
    [...shop.purchaseBills, ...shop.supplierPayments, ...shop.debitNotes].map((entry) => entry.supplierId),
  );
  return {
    existing: shop.suppliers,
    isInUse: ({ id }) => !shop.seesCosts || used.has(id),
    dueOf: (supplier) => owedTo(supplier, shop),
    blank: (name) => ({ name, phone: "", createdDate: today }),
  };
}
