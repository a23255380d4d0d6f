import { groupBy, sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { sumPaid } from "@/store/parties/dues";
import type { ImportBatch, ImportPart } from "@/store/records/stock";
import { labelOf } from "../columns/fields";
import { type Answers, asking, firstOf, type Question, quoted } from "../questions";
import { listRows, type ListRow, type ReadColumns, type RowNote } from "../rows/listRows";
import { readBill, readItem, readParty, summedBy } from "../rows/records";
import { withoutSums } from "../rows/sums";
import { whichRows } from "../rows/whichRows";
import type { Shop } from "../shop";
import { firstRecord, type Reading } from "./firstRecord";
import type { Update } from "./patches";
import { planBills } from "./planBills";
import { isNews, itemLine, planItems } from "./planItems";
import { partyLine, planParties } from "./planParties";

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

export interface ImportPlan {
  batch: ImportBatch;
  lines: PreviewLine[];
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

/**
 * All that an import would write, worked out anew from the file, its columns and the answers. Nothing is written before
 * `importBatch` is handed the batch.
 */
export function planImport(
  sheet: ReadColumns,
  answers: Answers,
  mode: ImportMode,
  shop: Shop,
  today: string,
): ImportPlan {
  const { kind, map } = sheet;
  const notes: RowNote[] = [];
  const questions = asking(answers);
  const amountOf = summedBy(kind, map);
  const { rows: listed, total } = withoutSums(listRows(sheet, notes), sheet, amountOf, questions, notes);
  const rows = kind === "items" ? listed : whichRows(listed, map, amountOf, questions);
  const first = firstRecord(rows, sheet, today);
  const [reading] = first ? asking(answers).ask(first.question) : [];
  const sign = reading === "turned" ? -1 : 1;

  const empty: Omit<ImportBatch, "label"> = {
    products: { add: [], update: [] },
    contacts: { add: [], update: [] },
    suppliers: { add: [], update: [] },
    sales: [],
  };
  const finish = (
    written: Omit<ImportBatch, "label">,
    plan: Pick<ImportPlan, "lines" | "added" | "updated" | "count" | "newParties">,
    hasNews: boolean,
  ): ImportPlan => ({
    ...plan,
    batch: { ...written, label: labelOf(kind, plan.count) },
    questions: questions.asked,
    reading: hasNews ? first?.question : undefined,
    example: first?.row,
    sums: sumsOf(sheet, written, notes, total),
    losses: [...lossesIn(notes), ...missing(rows, amountOf, total, kind)],
    notes: notes.sort((a, b) => a.row - b.row),
  });

  if (kind === "bills") {
    const read = rows
      .map((row) => readBill(row, map, today, notes))
      .map((bill) => ({ ...bill, amount: sign * bill.amount }));
    const { sales, contacts, rows: saleRows, known } = planBills(read, shop, today, questions, notes);
    const lines = sales.map(({ customer, date, amount, payments }, at) => ({
      row: saleRows[at],
      name: customer,
      summary: `${date.slice(8)}/${date.slice(5, 7)} · ${inr(roundPaise(amount - sumPaid(payments)))}`,
    }));
    const counts = { added: sales.length, updated: known, count: sales.length, newParties: contacts.add.length };
    return finish(
      { ...empty, sales, contacts },
      { lines, ...counts },
      sales.length > 0 || read.some(({ amount }) => amount < 0),
    );
  }

  /** A list of records that may be known. */
  function finishList<T extends { id: string; name: string; cost?: number }>(
    list: "products" | "contacts" | "suppliers",
    all: readonly Written<T>[],
    lineOf: (one: Written<T>) => string,
  ): ImportPlan {
    const known = all.filter((one) => one.known);
    const part: ImportPart<T> = {
      add: all.filter((one) => !one.known).map(({ patch }) => patch as T),
      update: mode === "skip" ? [] : known.map((one) => ({ id: one.known!.id, patch: one.patch })),
    };
    const lines = all.map((one): PreviewLine => {
      const { row, known: before, patch } = one;
      // Staff do not see what the shop pays.
      const seen = before && (shop.seesCosts ? before : { ...before, cost: undefined });
      const name = (patch.name ?? before?.name)!;
      return { row, name, summary: lineOf(one), ...(seen && { update: { before: seen, patch } }) };
    });
    const counts = {
      added: part.add.length,
      updated: known.length,
      count: part.add.length + part.update.length,
      newParties: 0,
    };
    const hasNews = all.some((one) => (mode === "update" || !one.known) && isNews(one));
    return finish({ ...empty, [list]: part }, { lines, ...counts }, hasNews);
  }

  if (kind === "items") {
    const read = rows.flatMap((row) => readItem(row, map, notes) ?? []);
    return finishList("products", planItems(read, map, mode, shop, questions, notes), itemLine);
  }
  const read = rows.map((row) => readParty(row, kind, map, notes));
  const turned = read.map((party) => ({ ...party, balance: party.balance && sign * party.balance }));
  const list = kind === "parties" ? "contacts" : "suppliers";
  return finishList(list, planParties(turned, map, kind, shop, today, questions, notes), partyLine);
}

/** What comes in, to be compared with the former program, and with the total of the file where it has one. */
function sumsOf(
  { kind, map }: ReadColumns,
  { products, contacts, suppliers, sales }: Omit<ImportBatch, "label">,
  notes: readonly RowNote[],
  total: number | undefined,
): ImportPlan["sums"] {
  const sumWritten = <T>({ add, update }: ImportPart<T>, figureOf: (record: Partial<T>) => number | undefined) =>
    sumOf([...(add as Partial<T>[]), ...update.map(({ patch }) => patch)], figureOf);
  const dues =
    kind === "bills"
      ? sumOf(sales, ({ amount, payments }) => amount - sumPaid(payments))
      : sumWritten(kind === "parties" ? contacts : suppliers, (party) => party.openingBalance);
  const advances = sumOf(notes, ({ msg, lost }) => (/advance/i.test(msg) && typeof lost === "number" ? lost : 0));
  const lines: [string, number | undefined, (figure: number) => string][] = [
    ["Stock imported", sumWritten(products, (item) => item.stock), inIndia],
    ["Dues imported", dues, inr],
    ["Advances left out", total && -advances, inr],
    ["Total in the file", total && Math.abs(total), kind === "items" && map.value === undefined ? inIndia : inr],
  ];
  return lines.flatMap(([label, sum, shown]) => (sum ? [{ label, sum: shown(roundPaise(sum)) }] : []));
}

const inIndia = (figure: number) => figure.toLocaleString("en-IN");

/** Says where the file's own total does not come out: it was misread, or is wrong itself. */
function missing(
  rows: readonly ListRow[],
  amountOf: (row: ListRow) => number | undefined,
  total: number | undefined,
  kind: ReadColumns["kind"],
): string[] {
  const sum = roundPaise(sumOf(rows, amountOf));
  const shown = (figure: number) => (kind === "items" ? inIndia(figure) : inr(figure));
  return total === undefined || Math.abs(sum - total) < 1
    ? []
    : [`The file's own total is ${shown(total)}, but its rows come to ${shown(sum)}.`];
}

/** What the books lack of a file, one line for each reason: whose it is, and how much. */
function lossesIn(notes: readonly RowNote[]): string[] {
  // "350 dena" and "2.5k" are not understood alike.
  const reasons = groupBy(
    notes.filter(({ lost }) => lost),
    ({ msg }) => msg.replace(/"[^"]*"/, ""),
  );
  return Array.from(reasons.values(), (same) => {
    const sum = roundPaise(sumOf(same, ({ lost }) => (lost === true ? 0 : lost)));
    const names = firstOf([...new Set(same.map(({ name, row }) => (name ? quoted(name) : `row ${row}`)))]);
    return `${same[0].msg}: ${names}${sum ? `, ${inr(sum)}` : ""}.`;
  });
}
