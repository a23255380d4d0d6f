import type { Contact } from "@/store/records/parties";
import type { Parsed } from "../rows/parseRows";
import type { ParsedParty } from "../rows/records";
import type { Loss } from "../rows/sheetRow";
import { owedTo, type Shop } from "../shop";
import type { Answers, Fate, ListPlan } from "./buildImportBatch";
import { gstinOf, matchExisting, partyKeysIn, phoneOf } from "./matchExisting";
import { newCustomer } from "./oldBills";
import { isOwn, otherNames, ownCodes, SHARED_PHONE } from "./ownCodes";
import { partyPatch } from "./patches";
import { figuresOfRecords, notesOnNamesakes, rowsOfRecords, withSeveral } from "./repeats";
import { withTurnedDues } from "./firstRecord";

const ADVANCES = {
  parties: "Advance / credit balance left out",
  suppliers: "Supplier owes you (advance), balance left out",
};

/** What a list of customers or suppliers would write. */
export function planParties(
  { kind, recs: found, rows, beside }: Parsed<"parties" | "suppliers", ParsedParty>,
  shop: Shop,
  today: string,
  answers: Answers,
): ListPlan<Contact> {
  const { repeats = "add", reading } = answers;
  const read = reading === "turned" ? found.map(withTurnedDues) : found;
  const accounts = kind === "parties" ? customersOf(shop, today) : suppliersOf(shop, today);
  const earlierRow = rowsOfRecords(rows);
  const phones = ownCodes(read, accounts.existing, phoneOf);
  const recs = read.map((party, place) =>
    isOwn(phones[place], answers.renamed) ? party : { ...party, phone: undefined },
  );
  // The shops of one owner may all have his GSTIN, and need it on their bills.
  const gstins = ownCodes(read, accounts.existing, gstinOf);
  const notes = kind === "parties" ? notesOnNamesakes(read, beside) : [];
  const told = recs.map((party, place) => ({
    ...party,
    gstin: isOwn(gstins[place], answers.renamed) ? party.gstin : undefined,
    notes: notes[place],
  }));
  // Suppliers of one name are one supplier everywhere.
  const keysOf = partyKeysIn(kind === "parties" ? told : []);
  const together = matchExisting(told, accounts.existing, keysOf);
  const matches = repeats === "each" ? matchExisting(told, accounts.existing, keysOf, undefined, true) : together;
  const balances = recs.map(({ balance }) => balance);
  const { figureAt } = figuresOfRecords(matches, balances, repeats, "first");
  // Also after the answer, which can be changed.
  const { unclear } = figuresOfRecords(together, balances, repeats, "first");
  const isOpen = (place: number) => !together[place]?.known || !accounts.isInUse(together[place].known);
  const plan: ListPlan<Contact> = {
    add: [],
    update: [],
    fates: [],
    remarks: [],
    restocked: 0,
    unclear: unclear.filter(isOpen),
    mixed: withSeveral(together, notes).filter(isOpen),
    parties: read,
    // Also after the answer, which can be changed.
    isNews: (place) =>
      Boolean(found[place].balance) && isOpen(place) && found[place].balance !== together[place]?.known?.openingBalance,
    renamed: otherNames(read, phones, gstins),
  };
  plan.fates = matches.map((match, place): Fate => {
    const remark = (msg: string, lost?: Loss) =>
      plan.remarks.push({ row: rows[place], msg, ...(lost && { lost, name: recs[place].name }) });
    if (!isOwn(phones[place], answers.renamed)) remark(SHARED_PHONE);
    // The first row wins, for a known party too: else the same file would change a due when it comes a second time.
    const earlier = earlierRow(match, place);
    const isAdded = repeats === "add" && recs[place].balance;
    if (earlier) remark(`Same party as row ${earlier}, ${isAdded ? "dues added up" : "skipped"}`);
    const owed = earlier ? undefined : figureAt(place);
    if (owed && owed < 0) remark(ADVANCES[kind], -owed);
    const patch = earlier ? {} : partyPatch({ ...recs[place], balance: owed && Math.max(0, owed) }, match?.known);
    // Only an old due has to go.
    if (patch.openingBalance === 0 && !match?.known?.openingBalance) delete patch.openingBalance;
    const ownNotes = repeats === "each" && notes[place] ? { notes: notes[place] } : {};
    if (!match) plan.add.push({ ...accounts.blank(recs[place].name), ...ownNotes, ...patch });
    if (!match?.known) return match ? (isAdded ? "update" : "skip") : "new";

    const { known } = match;
    const balance = patch.openingBalance;
    // A list's balance is what is due today. As an opening balance under the bills here, it would count them twice.
    if (balance !== undefined && accounts.isInUse(known)) {
      delete patch.openingBalance;
      if (balance !== known.openingBalance && balance !== accounts.dueOf(known))
        remark("Has bills or payments here, balance left out", balance || true);
    } else if (known.openingBalance && balance !== undefined && balance !== known.openingBalance)
      // The lists of two shops may each have a part of what the party owes.
      remark("Replaces the balance in the app", known.openingBalance);
    plan.update.push({ id: known.id, patch });
    return { before: known, patch };
  });
  return plan;
}

interface Accounts {
  existing: readonly Contact[];
  /** Whether anything was booked on top of the opening balance. */
  isInUse: (party: Contact) => boolean;
  dueOf: (party: Contact) => number;
  blank: (name: string) => Omit<Contact, "id">;
}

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
