import type { ImportBatch, ImportPart } from "@/store/records/stock";
import { labelOf } from "../columns/fields";
import type { ParseResult, RowNote } from "../rows/parseRows";
import { UNIT_NOTE } from "../rows/itemFigures";
import { type ParsedItem, type ParsedParty, PACK_NOTE, PRICE_NOTES, PRICE_OF_PACK } from "../rows/records";
import type { Shop } from "../shop";
import { losses, OTHER_LIST } from "./losses";
import type { Renamed } from "./ownCodes";
import type { Update } from "./patches";
import { planBills } from "./planBills";
import { planItems } from "./planItems";
import { planParties } from "./planParties";
import type { Repeats } from "./repeats";
import type { TaxedPrices } from "./taxInPrices";
import type { Reading } from "./firstRecord";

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
  reading?: Reading;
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
  /** Whether it has items or dues that the books do not have so yet. */
  hasNews: boolean;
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

/** What a list of items or parties would write, and what is said of it. */
export interface ListPlan<T>
  extends ImportPart<T>, Pick<ImportPlan, "restocked" | "fates" | "items" | "parties" | "renamed"> {
  remarks: RowNote[];
  /** The places of what is meant by `repeated`, but for a file whose total proves that they are added up. */
  unclear: number[];
  /** Those that may be different items or people, which no total tells. */
  mixed?: number[];
  /** Whether the record in a place is one of these. */
  isNews: (place: number) => boolean;
}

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
    isNews,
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
    hasNews: fates.some((_, place) => isWritten(place) && isNews(place)),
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
