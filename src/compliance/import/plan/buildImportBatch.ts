import { groupBy } from "@/base/lists";
import type { Contact } from "@/store/records/parties";
import type { ImportBatch, ImportPart, Product } from "@/store/records/stock";
import { isArchived } from "@/store/stock/inventory";
import { stockChange } from "@/store/stock/productRecords";
import { labelOf } from "../columns/fields";
import type { Parsed, ParseResult, RowNote } from "../rows/parseRows";
import { normName } from "../rows/cells";
import { UNIT_NOTE } from "../rows/itemFigures";
import { type ParsedItem, type ParsedParty, PACK_NOTE, PRICE_NOTES, PRICE_OF_PACK } from "../rows/records";
import type { Loss } from "../rows/sheetRow";
import { owedTo, type Shop } from "../shop";
import { losses, OTHER_LIST } from "./losses";
import { barcodeOf, gstinOf, itemKeys, type Match, matchExisting, partyKeysIn, phoneOf, skuOf } from "./matchExisting";
import { newCustomer } from "./oldBills";
import { isOwn, otherNames, ownCodes, type Renamed, SHARED_PHONE } from "./ownCodes";
import { withNamesHere, withSizesHere } from "./packsHere";
import { planBills } from "./planBills";
import { type WhoOwes, withTurnedDues } from "./whoOwes";
import { isCountedOtherwise, partyPatch, productPatch, type Update } from "./patches";
import {
  averageCosts,
  figuresOfRecords,
  inOneUnit,
  notesOnNamesakes,
  type Repeats,
  toldApart,
  withSeveral,
  withSeveralPrices,
  withVariant,
} from "./repeats";
import { pricedFor, type TaxedPrices } from "./taxInPrices";

/** What becomes of the records that the business has already. */
export type ImportMode = "update" | "skip";

/** What only the user knows. The import waits for the answers that its plan asks for. */
export interface Answers {
  /** The file tells this one itself: its rows are batches, of which each may have another MRP. */
  hasBatches?: boolean;
  /** So does it with this, for a shop that bills with GST. */
  taxed?: TaxedPrices;
  /** An invoice adds the GST to such a price, and a bill at the counter has it in there. */
  sellsBy?: "invoice" | "counter";
  /** Which stock of the known items counts. With "none", that of the file is a supplier's, and new items get none either. */
  stockFrom?: "books" | "file" | "none";
  repeats?: Repeats;
  /** Whether pending bills are part of what their customers owe already, or come on top. */
  oldBills?: "part" | "top";
  /** Whether those who have the phone or the code of a known record, but another name, are the same. */
  renamed?: Renamed;
  whoOwes?: WhoOwes;
}

/** What becomes of a row: a new record, an update of an earlier row, nothing, or news about a known record. */
export type Fate = "new" | "update" | "skip" | Update;

export interface ImportPlan {
  batch: ImportBatch;
  /** One for each record of the file. */
  fates: Fate[];
  /** The items of the file as they are written, none for other lists. */
  items?: ParsedItem[];
  /** So are customers and suppliers. */
  parties?: ParsedParty[];
  /** Whether it has dues that the books do not have yet. */
  hasNewDues: boolean;
  added: number;
  /** Records that the business has already, whether they are written or not. */
  updated: number;
  /** What the import writes. */
  count: number;
  /** Known items of which the file has another stock. */
  restocked: number;
  /** The names of what stands in several rows, where only the user knows whether these are added up. */
  repeated: string[];
  /** Rows that repeat a pending bill. */
  repeatedBills: number;
  /** Names in the file whose phone or code has another name here, and that one. Only the user knows whether they are the same. */
  renamed: [inFile: string, here: string][];
  /** Customers that are opened for pending bills. */
  newParties: number;
  /** What the customers of pending bills owe already without a bill. It may be the same money. */
  oldUdhar: number;
  /** What the pending bills of the same customers come to. */
  billedToThem: number;
  /** What the books will lack of the file, one line for each reason. */
  losses: string[];
  /** Those of the rows, and what the books add to them, in the order of the sheet. */
  notes: RowNote[];
}

/** What is said of an item whose batches have different prices. */
export const LAST_BATCH = "Has other prices in a row below, the last ones count";

const noChanges = () => ({ add: [], update: [] });

/** All that an import would write. Nothing is written before `importBatch` is handed its batch. */
export function buildImportBatch(
  parsed: ParseResult,
  mode: ImportMode,
  shop: Shop,
  today: string,
  answers: Answers = {},
): ImportPlan {
  const empty = { products: noChanges(), contacts: noChanges(), suppliers: noChanges(), sales: [] };

  if (parsed.kind === "bills") return planBills(parsed, empty, shop, today, answers);

  const {
    add,
    update,
    fates,
    remarks,
    restocked,
    unclear,
    mixed = [],
    renamed,
    items,
    parties,
    newDues = [],
  } = parsed.kind === "items" ? planItems(parsed, shop, answers) : planParties(parsed, shop, today, answers);
  const notes = [...stillTrue(parsed, fates), ...remarks].sort((a, b) => a.row - b.row);
  const written = mode === "update" ? update : [];
  // Several rows may be about the same record.
  const updated = new Set(update.map(({ id }) => id)).size;
  const count = add.length + (mode === "update" ? updated : 0);
  const isWritten = (place: number) => mode === "update" || typeof fates[place] !== "object";
  const list = { items: "products", parties: "contacts", suppliers: "suppliers" }[parsed.kind];
  return {
    batch: { ...empty, label: labelOf(parsed.kind, count), [list]: { add, update: written } },
    fates,
    items,
    parties,
    hasNewDues: newDues.some(isWritten),
    added: add.length,
    updated,
    count,
    restocked: mode === "update" ? restocked : 0,
    repeated: [
      ...new Set(
        [...mixed, ...(parsed.isProven ? [] : unclear)].filter(isWritten).map((place) => parsed.recs[place].name),
      ),
    ],
    renamed,
    repeatedBills: 0,
    newParties: 0,
    oldUdhar: 0,
    billedToThem: 0,
    losses: [...losses([...parsed.errors, ...notes]), ...otherList(parsed.kind, parties)],
    notes,
  };
}

function otherList(kind: "items" | "parties" | "suppliers", parties: readonly ParsedParty[] = []): string[] {
  const dues = parties.flatMap(({ balance }) => balance || []);
  return kind !== "items" && dues.length > 0 && dues.every((due) => due < 0) ? [OTHER_LIST[kind]] : [];
}

/** A known item keeps its name and unit, and its price when the row has none, so nothing was assumed for it. */
function stillTrue({ warnings, rows }: ParseResult, fates: Fate[]): RowNote[] {
  const knownRows = new Set(rows.filter((_, place) => fates[place] !== "new"));
  const aboutNew = [...Object.values(PRICE_NOTES), PACK_NOTE, PRICE_OF_PACK, UNIT_NOTE];
  return warnings.filter(({ row, msg }) => !(knownRows.has(row) && aboutNew.some((note) => msg.endsWith(note))));
}

/** Asked row by row, it tells the first row of the sheet that was about the same record, if there was one. */
function rowsOfRecords(rows: readonly number[]) {
  const firstRows = new Map<object, number>();
  return (match: Match<object>, place: number): number | undefined => {
    if (!match?.known) return match && rows[match.earlier];
    const first = firstRows.get(match.known);
    if (!first) firstRows.set(match.known, rows[place]);
    return first;
  };
}

interface ListPlan<T> extends ImportPart<T>, Pick<ImportPlan, "restocked" | "fates" | "items" | "parties" | "renamed"> {
  remarks: RowNote[];
  /** The places of what is meant by `repeated`, but for a file whose total proves that they are added up. */
  unclear: number[];
  /** Those that may be different items or people, which no total tells. */
  mixed?: number[];
  newDues?: number[];
}

function planItems(
  { recs: read, rows, beside }: Parsed<"items", ParsedItem>,
  shop: Shop,
  answers: Answers,
): ListPlan<Product> {
  const { stockFrom, repeats = "add", taxed, sellsBy } = answers;
  const recs = withNamesHere(withSizesHere(read, beside, shop.products), shop.products);
  const remarks: RowNote[] = [];
  const earlierRow = rowsOfRecords(rows);
  const fresh = new Map<number, Omit<Product, "id">>();
  const update: ImportPart<Product>["update"] = [];
  const stocks = new Map<Product, Partial<Product>>();
  const barcodes = ownCodes(recs, shop.products, barcodeOf, true);
  const knownBarcodes = new Set(shop.products.map(barcodeOf).filter(Boolean));
  const skus = ownCodes(recs, shop.products, skuOf).map((own, place) =>
    typeof own === "object" && knownBarcodes.has(barcodeOf(recs[place])) ? true : own,
  );
  const coded = recs.map((item, place) => ({
    ...item,
    barcode: barcodes[place] ? item.barcode : undefined,
    sku: isOwn(skus[place], answers.renamed) ? item.sku : undefined,
  }));
  const together = matchExisting(coded, shop.products, itemKeys, isArchived);
  const isEach = repeats === "each";
  const named = isEach ? toldApart(coded.map(withVariant), beside) : coded;
  const matches = isEach ? matchExisting(named, shop.products, itemKeys, isArchived, true) : together;
  const told = named.map((item, place) => {
    const known = matches[place]?.known;
    // Each program writes a name in its own way.
    const ours = known && normName(known.name) === normName(item.name) ? { ...item, name: known.name } : item;
    return sellsBy && taxed ? pricedFor(sellsBy, ours, taxed.places.has(place), taxed, known?.gstRate) : ours;
  });
  const items = inOneUnit(told, matches);
  const counts = items.map(({ given }) => given.stock);
  const { figureAt } = figuresOfRecords(matches, counts, repeats, "last");
  const costAt = averageCosts(matches, repeats === "add" && !answers.hasBatches ? items : []);
  // Also after the answer, which can be changed.
  const { unclear } = figuresOfRecords(together, counts, repeats, "last");
  const alike = groupBy([...matches.keys()], (place) => normName(items[place].name));
  const isShared = (places: readonly number[]) =>
    new Set(places.flatMap((place) => matches[place]?.known ?? [])).size > 1;
  const shared = new Set([...alike.values()].filter(isShared).flat());
  const fates = matches.map((match, place): Fate => {
    const item = items[place];
    const remark = (msg: string, lost?: Loss) =>
      remarks.push({ row: rows[place], msg, ...(lost && { lost, name: item.name }) });
    const patch = productPatch(item, match?.known);
    if (patch.stock !== undefined) patch.stock = figureAt(place);
    if (patch.cost !== undefined) patch.cost = costAt(place) ?? patch.cost;
    // By their codes, the sizes of a shirt are several items here. Under one name, nobody could tell them apart.
    if (shared.has(place)) delete patch.name;
    const earlier = earlierRow(match, place);
    const isAdded = repeats === "add" && counts[place] !== undefined;
    if (earlier) remark(`Same item as row ${earlier}, ${isAdded ? "stock added up" : "written over it"}`);
    if (!barcodes[place]) remark("Barcode is that of another item too, left out");
    if (!isOwn(skus[place], answers.renamed)) remark("Code is that of another item too, left out");
    if (item !== told[place])
      remark(
        `Counted in ${recs[place].countedIn}, but in another unit below, prices and stock left out`,
        recs[place].given.stock ? true : undefined,
      );
    if (match?.known) {
      if (isCountedOtherwise(item, match.known))
        remark(
          `Counted in ${match.known.unit ?? "pcs"} here, prices and stock in ${item.countedIn} left out`,
          [...Object.values(item.given), item.wholesale, item.mrp].some(Boolean) || undefined,
        );
      const { stock } = patch;
      if (stock !== undefined && !isUncounted(match.known)) stocks.set(match.known, { stock });
      if (stockFrom === "none" || (stockFrom === "books" && stocks.has(match.known))) delete patch.stock;
      update.push({ id: match.known.id, patch });
      return { before: shop.seesCosts ? match.known : { ...match.known, cost: undefined }, patch };
    }
    const first = match?.earlier ?? place;
    const barcode = fresh.get(first)?.barcode;
    if (barcode && patch.barcode && patch.barcode !== barcode)
      remark("Has another barcode in a row above, which is left out", true);
    const soFar = fresh.get(first) ?? newItem(item);
    const after = { ...soFar, ...patch, ...(stockFrom === "none" && { stock: 0 }) };
    // What sells at its purchase or wholesale price still does so after the next row.
    const isAtOther = patch.price === undefined && soFar.price === otherPrice(soFar);
    fresh.set(first, { ...after, price: isAtOther ? otherPrice(after) : after.price });
    return match ? "update" : "new";
  });
  // They may be batches of one, or packs of ₹5 and ₹10.
  const mixed = withSeveralPrices(together, recs);
  // A price list has no stock that could be added up: another design of one name would be lost.
  const designs = recs.map(({ given }, place) => (given.stock === undefined ? beside[place].join("") : ""));
  const different = [recs.map(skuOf), recs.map(({ variant }) => variant), answers.hasBatches ? [] : designs];
  if (answers.hasBatches) for (const place of new Set(mixed)) remarks.push({ row: rows[place], msg: LAST_BATCH });
  const restocked = [...stocks].filter(([known, patch]) => stockChange(known, patch) !== 0).length;
  return {
    add: [...fresh.values()],
    update,
    fates,
    items,
    remarks,
    restocked,
    unclear: answers.hasBatches ? [] : unclear,
    mixed: [...(answers.hasBatches ? [] : mixed), ...different.flatMap((told) => withSeveral(together, told))],
    renamed: otherNames(recs, skus),
  };
}

/** Whether nobody has told its stock yet, as after a price list. */
const isUncounted = ({ stock, stockLog }: Product) => stock === 0 && !stockLog?.length;

/** What a new item sells at that has no sale price. */
const otherPrice = ({ prices, cost }: Omit<Product, "id">) => prices?.wholesale ?? cost ?? 0;

function newItem({ name, isService, price, cost, stock }: ParsedItem): Omit<Product, "id"> {
  return {
    kind: isService ? "service" : "product",
    name,
    sku: "",
    price,
    cost,
    stock,
    lowAt: 0,
    duration: "",
    status: "active",
  };
}

const ADVANCES = {
  parties: "Advance / credit balance left out",
  suppliers: "Supplier owes you (advance), balance left out",
};

function planParties(
  { kind, recs: found, rows, beside }: Parsed<"parties" | "suppliers", ParsedParty>,
  shop: Shop,
  today: string,
  answers: Answers,
) {
  const { repeats = "add", whoOwes } = answers;
  const read = whoOwes === "turned" ? found.map(withTurnedDues) : found;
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
    newDues: [...found.keys()].filter(
      (place) =>
        found[place].balance && isOpen(place) && found[place].balance !== together[place]?.known?.openingBalance,
    ),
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
