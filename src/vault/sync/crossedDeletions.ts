import { changeWhere } from "@/base/lists";
import type { BusinessDocument } from "@/store/records/document";
import { applyRuns } from "../journal/applyRuns";
import { type Fields, type JournalOp, isFields } from "../journal/journalOps";
import { mergeMultiset } from "../journal/merge3";
import type { Safe } from "../safe";
import type { PulledEntry } from "./exchange";
import type { KeyedLink } from "./link";

/** Records whose deletion moves goods. */
const BILLS = ["sales", "creditNotes", "purchaseBills", "debitNotes"];
/** What such a deletion adds to or takes from. */
const MOVED: Record<string, string[]> = {
  products: ["stock", "stockAt", "batches", "stockLog"],
  sales: ["returned", "refunded"],
};

/** The bills that each kind of return is made on, and the field by which it names one. */
const RETURNS: Record<string, [list: string, link: string]> = {
  creditNotes: ["sales", "saleId"],
  debitNotes: ["purchaseBills", "billId"],
};

/** The changes of an entry that deleted a bill, or moved goods that such a deletion has moved again. */
type Deletion = JournalOp[];

interface Crossed {
  /** What is to be taken back. */
  deletions: Deletion[];
  /** The goods of returns that we took back with our deletion of a sale, which has come back since. */
  returns: JournalOp[][];
}

/** The bill that an entry makes or deletes. None when there are several: their goods cannot be told apart. */
function onlyBill(ops: JournalOp[]): JournalOp | undefined {
  const bills = ops.filter(({ k, f }) => BILLS.includes(k) && !f);
  return bills.length === 1 ? bills[0] : undefined;
}

function deletedBy(ops: JournalOp[]): JournalOp | undefined {
  const bill = onlyBill(ops);
  return bill?.d ? bill : undefined;
}

/** The bill on which an entry makes a return. */
function returnedOn(ops: JournalOp[]): JournalOp | undefined {
  const note = onlyBill(ops);
  if (!note || !RETURNS[note.k] || !isFields(note.v)) return undefined;
  const [k, link] = RETURNS[note.k];
  return { k, id: String(note.v[link]) };
}

const goodsOf = (ops: JournalOp[]) => ops.filter(({ k }) => k === "products");

/** The goods of the returns on a bill that stood when the server took our deletion of it, which did not know of them. */
async function returnsUnheard({ bizId, journal, keys }: KeyedLink, bill: JournalOp, srv: number): Promise<Deletion[]> {
  const unheard = await journal.changesUnheard(bizId, keys, srv);
  const undone = new Set(unheard.flat().flatMap(({ id, d }) => (d ? id : [])));
  return unheard.filter((ops) => returnedOn(ops)?.id === bill.id && !undone.has(onlyBill(ops)?.id)).map(goodsOf);
}

/** The purchase whose goods an entry moves by making or deleting a debit note. */
async function purchaseOf({ bizId, journal, keys }: KeyedLink, { ops, srv }: PulledEntry) {
  const note = onlyBill(ops);
  if (note?.k !== "debitNotes") return undefined;
  if (!note.d) return returnedOn(ops);
  for await (const earlier of journal.changesBefore(bizId, keys, srv)) {
    const made = onlyBill(earlier);
    if (made?.id === note.id && !made?.d) return returnedOn(earlier);
  }
  return undefined;
}

/** The entry by which a bill was gone when the server took the one with this number. */
async function goneBy({ bizId, journal, keys }: KeyedLink, { k, id }: JournalOp, srv: number) {
  let deletion: { ops: Deletion; srv: number } | undefined;
  for await (const ops of journal.changesBefore(bizId, keys, srv)) {
    srv--;
    const op = ops.find((each) => each.k === k && each.id === id);
    if (op && !op.d) break;
    if (op) deletion = { ops, srv };
  }
  return deletion;
}

/** Of the sales that the entries on this page change, those that may have been gone by then. */
function salesInDoubt(before: Fields, entries: PulledEntry[]): Set<unknown> {
  const onSales = entries.flatMap(({ ops }) => ops.filter(({ k }) => k === "sales"));
  const doubted = new Set(onSales.flatMap(({ id, f }) => (f ? id : [])));
  if (doubted.size === 0) return doubted;
  for (const { id } of before.sales as BusinessDocument["sales"]) doubted.delete(id);
  for (const { id, d } of onSales) if (d) doubted.add(id);
  return doubted;
}

/** What one of our entries has moved, or let stand, that must not count because its bill or return crossed another. */
async function movedTwice(link: KeyedLink, entry: PulledEntry): Promise<Deletion[]> {
  const { ops, srv } = entry;
  const bill = deletedBy(ops);
  if (bill && (await goneBy(link, bill, srv))) return [ops];
  // A return brings its sale back, but not its purchase.
  const purchase = await purchaseOf(link, entry);
  if (purchase && (await goneBy(link, purchase, srv))) return [goodsOf(ops)];
  return bill ? returnsUnheard(link, bill, srv) : [];
}

/**
 * What this device has to put right, by what the entries on this page met in the server's order. See "A deletion that
 * must not count" in docs/merging.md.
 */
export async function crossedDeletions(link: KeyedLink, before: Fields, entries: PulledEntry[]): Promise<Crossed> {
  const doubted = salesInDoubt(before, entries);
  const crossed: Crossed = { deletions: [], returns: [] };
  for (const entry of entries) {
    const { ops, srv, isOwn } = entry;
    if (isOwn) crossed.deletions.push(...(await movedTwice(link, entry)));
    for (const change of ops.filter(({ k, id, f }) => k === "sales" && f && doubted.has(id))) {
      const deletion = await goneBy(link, change, srv);
      if (!deletion || !deletedBy(deletion.ops)) continue;
      if (isOwn) crossed.deletions.push(deletion.ops);
      else crossed.returns.push(...(await returnsUnheard(link, change, deletion.srv)));
    }
  }
  return crossed;
}

const movedBy = ({ k, f = [] }: JournalOp) => f.filter((field) => MOVED[k]?.includes(field));

function repeated(op: JournalOp): JournalOp[] {
  const f = movedBy(op);
  return f.length > 0 ? [{ ...op, f }] : [];
}

function reversed(op: JournalOp): JournalOp[] {
  const { k, id, i, v, was } = op;
  const moved = movedBy(op);
  if (moved.length === 0) return [];
  const [from, to]: Fields[] = [{ ...(v as Fields) }, { ...(isFields(was) && was), id }];
  // The line that it wrote goes; one that it pushed out of a full log does not come back.
  if (Array.isArray(from.stockLog)) from.stockLog = mergeMultiset([to.stockLog ?? []].flat(), from.stockLog, []);
  return [{ k, id, i, f: moved, was: from, v: { ...to, stockLog: [] } }];
}

/** Takes back the deletions and repeats the returns, as a change of this device that reaches the others like any. */
export function takeBack({ get, set, scheduleSave }: Safe, { deletions, returns }: Crossed): void {
  if (deletions.length + returns.length === 0) return;
  const runs = [...deletions.map((ops) => ops.flatMap(reversed)), ...returns.map((ops) => ops.flatMap(repeated))];
  const { products, sales, invoices } = applyRuns(
    get(),
    runs.map((ops) => ({ ops, mode: "new", ahead: true })),
  );
  const bills = new Set(deletions.map((deletion) => deletedBy(deletion)?.id));
  const back = new Set<unknown>(sales.filter(({ id }) => bills.has(id)).map(({ id }) => id));
  set({
    products,
    sales,
    invoices: changeWhere(
      invoices,
      ({ deletedSaleId }) => back.has(deletedSaleId),
      ({ deletedSaleId: saleId, ...invoice }) => ({ ...invoice, saleId }),
    ),
  });
  scheduleSave();
}
