import type { Contact } from "@/store/records/parties";
import type { ImportBatch, ImportPart, Product } from "@/store/records/stock";
import { kindOf } from "../columns/fields";
import type { ParseResult, RowNote } from "../rows/parseRows";
import { type ParsedItem, type ParsedParty, PRICE_NOTES } from "../rows/records";
import { owedTo, type Shop } from "../shop";
import { itemKeys, matchExisting, partyKeys } from "./matchExisting";
import { newCustomer, planOldBills } from "./oldBills";
import { partyPatch, productPatch, type Update } from "./patches";

/** What becomes of the records that the business has already. */
export type ImportMode = "update" | "skip";

/** What a record of the file is: new, the repeat of an earlier row, or news about a known record. */
export type Fate = "new" | "repeat" | Update;

export interface ImportPlan {
  batch: ImportBatch;
  /** One for each record of the file. */
  fates: Fate[];
  added: number;
  /** Records that the business has already, whether they are written or not. */
  updated: number;
  /** What the import writes. */
  count: number;
  /** Customers that are opened for pending bills. */
  newParties: number;
  /** Those of the rows, and what the books add to them, in the order of the sheet. */
  notes: RowNote[];
}

const nothing = () => ({ add: [], update: [] });

/** All that an import would write. Nothing is written before `importBatch` is handed its batch. */
export function buildImportBatch(parsed: ParseResult, mode: ImportMode, shop: Shop, today: string): ImportPlan {
  const label = `${parsed.recs.length} ${kindOf(parsed.kind).label.toLowerCase()}`;
  const empty: ImportBatch = { label, products: nothing(), contacts: nothing(), suppliers: nothing(), sales: [] };

  if (parsed.kind === "bills") {
    const { sales, customers } = planOldBills(parsed.recs, shop, today);
    return {
      batch: { ...empty, sales, contacts: { add: customers, update: [] } },
      fates: parsed.recs.map(() => "new"),
      added: sales.length,
      updated: parsed.recs.length - sales.length,
      count: sales.length,
      newParties: customers.length,
      notes: parsed.warnings,
    };
  }

  const { add, update, fates, balancesLeftOut } =
    parsed.kind === "items" ? planItems(parsed.recs, shop) : planParties(parsed.recs, parsed.kind, shop, today);
  const written = mode === "update" ? update : [];
  const list = { items: "products", parties: "contacts", suppliers: "suppliers" }[parsed.kind];
  const leftOut = balancesLeftOut.map((place) => ({
    row: parsed.rows[place],
    msg: "Has bills or payments here, balance left out",
  }));
  return {
    batch: { ...empty, [list]: { add, update: written } },
    fates,
    added: add.length,
    updated: update.length,
    count: add.length + written.length,
    newParties: 0,
    notes: [...stillTrue(parsed, fates), ...leftOut].sort((a, b) => a.row - b.row),
  };
}

/** A known item keeps its price when the row has none, so nothing was assumed for it. */
function stillTrue({ warnings, rows }: ParseResult, fates: Fate[]): RowNote[] {
  const knownRows = new Set(rows.filter((_, place) => fates[place] !== "new"));
  const aboutPrice = Object.values(PRICE_NOTES);
  return warnings.filter(({ row, msg }) => !(knownRows.has(row) && aboutPrice.includes(msg)));
}

interface ListPlan<T> extends ImportPart<T> {
  fates: Fate[];
  /** By the place of the record. */
  balancesLeftOut: number[];
}

function planItems(items: readonly ParsedItem[], shop: Shop): ListPlan<Product> {
  const fresh = new Map<number, Omit<Product, "id">>();
  const update: ImportPart<Product>["update"] = [];
  const fates = matchExisting(items, shop.products, itemKeys).map((match, place): Fate => {
    const item = items[place];
    const patch = productPatch(item, match?.known?.prices);
    if (match?.known) {
      update.push({ id: match.known.id, patch });
      return { before: shop.seesCosts ? match.known : { ...match.known, cost: undefined }, patch };
    }
    const first = match?.earlier ?? place;
    fresh.set(first, { ...(fresh.get(first) ?? newItem(item)), ...patch });
    return match ? "repeat" : "new";
  });
  return { add: [...fresh.values()], update, fates, balancesLeftOut: [] };
}

function newItem({ name, price, cost, stock }: ParsedItem): Omit<Product, "id"> {
  return { kind: "product", name, sku: "", price, cost, stock, lowAt: 0, duration: "", status: "active" };
}

function planParties(parties: readonly ParsedParty[], kind: "parties" | "suppliers", shop: Shop, today: string) {
  const { existing, isInUse, dueOf, blank } = kind === "parties" ? customersOf(shop, today) : suppliersOf(shop, today);
  const plan: ListPlan<Contact> = { add: [], update: [], fates: [], balancesLeftOut: [] };
  plan.fates = matchExisting(parties, existing, partyKeys).map((match, place): Fate => {
    const { name, balance } = parties[place];
    const patch = partyPatch(parties[place]);
    if (!match) plan.add.push({ ...blank(name), ...patch });
    if (!match?.known) return match ? "repeat" : "new";

    const { known } = match;
    // A list's balance is what is due today. As an opening balance under the bills here, it would count them twice.
    if (balance && isInUse(known)) {
      delete patch.openingBalance;
      if (balance !== known.openingBalance && balance !== dueOf(known)) plan.balancesLeftOut.push(place);
    }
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
