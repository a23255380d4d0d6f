import { inr, roundPaise } from "@/base/money";
import { sumPaid } from "@/store/parties/dues";
import type { ImportBatch } from "@/store/records/stock";
import { labelOf } from "../columns/fields";
import { type Answers, type Asking, asking, type Question } from "../questions";
import { listRows, type ListRow, type ReadColumns, type RowNote } from "../rows/listRows";
import { billReader, readItem, readParty, summedBy } from "../rows/records";
import { withoutSums } from "../rows/sums";
import { whichRows } from "../rows/whichRows";
import type { Shop } from "../shop";
import { firstRecord, type Reading } from "./firstRecord";
import type { Update } from "./patches";
import { planBills, type PlannedBills } from "./planBills";
import { isNews, itemLine, planItems } from "./planItems";
import { partyLine, planParties } from "./planParties";
import { lossesIn, otherList, sumsOf, wrongTotal } from "./totals";

/** What becomes of the records that the business has already. */
export type ImportMode = "update" | "skip";

/** One record as it will be written: a new one, or the changes of a known one. */
export interface Written<T> {
  row: number;
  known?: T;
  patch: Partial<T>;
}

/** One of them on the screen. */
export interface PreviewLine {
  row: number;
  name: string;
  summary: string;
  /** What changes of a known record. */
  update?: Update;
}

/** So many records are shown. What is none of the list, a note or another one, mostly stands below it. */
const SHOWN = 12;
export const SHOWN_FIRST = 8;

const shownOf = <T>(all: readonly T[]): readonly T[] =>
  all.length > SHOWN ? [...all.slice(0, SHOWN_FIRST), ...all.slice(SHOWN_FIRST - SHOWN)] : all;

export interface ImportPlan {
  batch: ImportBatch;
  /** The first and the last records as they will be written, and how many there are between them. */
  lines: PreviewLine[];
  moreLines: number;
  /** All that only the user knows, in the order in which it is asked; that about the first record apart. */
  questions: Question[];
  reading?: Question<Reading>;
  /** The row that is shown as an example. */
  example?: ListRow;
  added: number;
  /** Records that the business has already, whether they are written or not. */
  updated: number;
  /** What the import writes. */
  count: number;
  /** Customers that are opened for pending bills. */
  newParties: number;
  /** What comes in, and what the file itself gives as its total. */
  sums: { label: string; sum: string }[];
  /** What the books will lack of the file, one line for each reason. */
  losses: string[];
  /** The rows that were left out or not taken as they stand, in the order of the sheet. */
  notes: RowNote[];
}

/** What every list is planned with. */
export interface Planning extends ReadColumns {
  mode: ImportMode;
  shop: Shop;
  today: string;
  asking: Asking;
  notes: RowNote[];
}

/** What a list of one kind writes, before it is put together with all that is said of it. */
type Part = Pick<ImportPlan, "lines" | "moreLines" | "added" | "updated" | "count" | "newParties"> & {
  batch: Partial<ImportBatch>;
  /** Whether it changes anything in the books. */
  hasNews: boolean;
};

/** Items or parties, of which the business may have some already. */
function planRecords<T extends { id: string; name: string; cost?: number }>(
  list: "products" | "contacts" | "suppliers",
  all: readonly Written<T>[],
  lineOf: (one: Written<T>) => string,
  { mode, shop }: Planning,
): Part {
  const known = all.filter((one) => one.known);
  const add = all.filter((one) => !one.known).map(({ patch }) => patch as T);
  const update = mode === "skip" ? [] : known.map((one) => ({ id: one.known!.id, patch: one.patch }));
  const lines = shownOf(all).map((one): PreviewLine => {
    const { row, known: before, patch } = one;
    // Staff do not see what the shop pays.
    const seen = before && (shop.seesCosts ? before : { ...before, cost: undefined });
    const name = (patch.name ?? before?.name)!;
    return { row, name, summary: lineOf(one), ...(seen && { update: { before: seen, patch } }) };
  });
  return {
    batch: { [list]: { add, update } },
    lines,
    moreLines: all.length - lines.length,
    added: add.length,
    updated: known.length,
    count: add.length + update.length,
    newParties: 0,
    hasNews: all.some((one) => (mode === "update" || !one.known) && isNews(one)),
  };
}

function planSales({ sales, contacts, rows, known }: PlannedBills): Part {
  const lines = shownOf([...sales.entries()]).map(([at, { customer, date, amount, payments }]) => ({
    row: rows[at],
    name: customer,
    summary: `${date.slice(8)}/${date.slice(5, 7)} · ${inr(roundPaise(amount - sumPaid(payments)))}`,
  }));
  return {
    batch: { sales, contacts },
    lines,
    moreLines: sales.length - lines.length,
    added: sales.length,
    updated: known,
    count: sales.length,
    newParties: contacts.add.length,
    hasNews: known === 0 || sales.length > 0,
  };
}

/**
 * All that an import would write, worked out anew from the file, its columns and the answers. Nothing is written before
 * `importBatch` is handed the batch.
 */
export function buildImportBatch(
  sheet: ReadColumns,
  answers: Answers,
  mode: ImportMode,
  shop: Shop,
  today: string,
): ImportPlan {
  const { kind, map } = sheet;
  const notes: RowNote[] = [];
  const questions = asking(answers);
  const planning: Planning = { ...sheet, mode, shop, today, asking: questions, notes };
  const amountOf = summedBy(kind, map);
  const { rows: listed, total } = withoutSums(listRows(sheet, notes), amountOf, planning);
  const rows = kind === "items" ? listed : whichRows(listed, map, amountOf, questions);
  const first = firstRecord(rows, sheet, today);
  const isTurned = first && asking(answers).ask(first.question)[0] === "turned";
  const turned = (due: number) => (isTurned ? -due : due);

  function planKind(): Part {
    if (kind === "items") {
      const read = rows.flatMap((row) => readItem(row, sheet, notes) ?? []);
      return planRecords("products", planItems(read, planning), itemLine, planning);
    }
    if (kind === "bills") {
      const readBill = billReader(rows, map, today);
      const bills = rows.map((row) => readBill(row, notes));
      const read = bills.map((bill) => ({ ...bill, amount: turned(bill.amount) }));
      return planSales(planBills(read, planning));
    }
    const parties = rows.map((row) => readParty(row, kind, map, notes));
    const read = parties.map((party) => ({ ...party, balance: party.balance && turned(party.balance) }));
    const written = planParties(read, kind, planning);
    return planRecords(kind === "parties" ? "contacts" : "suppliers", written, partyLine, planning);
  }

  const { batch: part, hasNews, ...plan } = planKind();
  const none = () => ({ add: [], update: [] });
  const empty = { products: none(), contacts: none(), suppliers: none(), sales: [] };
  const batch = { ...empty, ...part, label: labelOf(kind, plan.count) };
  const sums = sumsOf(sheet, batch, notes, total);
  return {
    ...plan,
    batch,
    questions: questions.asked,
    reading: hasNews ? first?.question : undefined,
    example: first?.row,
    sums,
    losses: [...lossesIn(notes), ...wrongTotal(listed, amountOf, total, sheet), ...otherList(kind, sums, notes)],
    notes: notes.sort((a, b) => a.row - b.row),
  };
}
