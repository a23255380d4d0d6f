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

/** The goods of the returns on a bill that reached the server before our deletion of it, which did not know of them. */
async function returnsUnheard({ bizId, journal, keys }: KeyedLink, bill: JournalOp, srv: number): Promise<Deletion[]> {
  const unheard = await journal.changesUnheard(bizId, keys, srv);
  return unheard.filter((ops) => returnedOn(ops)?.id === bill.id).map(goodsOf);
}

/** The entry by which a bill was gone when the server took the one with this number. */
async function goneBy({ bizId, journal, keys }: KeyedLink, { k, id }: JournalOp, srv: number) {
  let deletion: Deletion | undefined;
  for await (const ops of journal.changesBefore(bizId, keys, srv)) {
    const op = ops.find((each) => each.k === k && each.id === id);
    if (op && !op.d) break;
    if (op) deletion = ops;
  }
  return deletion;
}

/** Of the sales that our entries on this page change, those that may have been gone by then. */
function salesInDoubt(before: Fields, entries: PulledEntry[]): Set<unknown> {
  const onSales = (some: PulledEntry[]) => some.flatMap(({ ops }) => ops.filter(({ k }) => k === "sales"));
  const doubted = new Set(onSales(entries.filter(({ isOwn }) => isOwn)).flatMap(({ id, f }) => (f ? id : [])));
  if (doubted.size === 0) return doubted;
  for (const { id } of before.sales as BusinessDocument["sales"]) doubted.delete(id);
  for (const { id, d } of onSales(entries)) if (d) doubted.add(id);
  return doubted;
}

/**
 * The deletions that must not count, by what our entries on this page met in the server's order: ours of a bill that
 * was gone already, and anybody's of a sale that our change has brought back; also returns that ours overlooked. See docs/merging.md.
 */
export async function crossedDeletions(link: KeyedLink, before: Fields, entries: PulledEntry[]): Promise<Deletion[]> {
  const doubted = salesInDoubt(before, entries);
  const crossed: Deletion[] = [];
  for (const { ops, srv } of entries.filter(({ isOwn }) => isOwn)) {
    const bill = deletedBy(ops);
    if (bill && (await goneBy(link, bill, srv))) crossed.push(ops);
    else if (bill) crossed.push(...(await returnsUnheard(link, bill, srv)));
    // A return brings its sale back, but not its purchase.
    const purchase = returnedOn(ops);
    if (purchase?.k === "purchaseBills" && (await goneBy(link, purchase, srv))) crossed.push(goodsOf(ops));
    for (const change of ops.filter(({ k, id, f }) => k === "sales" && f && doubted.has(id))) {
      const deletion = await goneBy(link, change, srv);
      if (deletion && deletedBy(deletion)) crossed.push(deletion);
    }
  }
  return crossed;
}

function reversed({ k, id, i, v, f = [], was }: JournalOp): JournalOp[] {
  const moved = f.filter((field) => MOVED[k]?.includes(field));
  if (moved.length === 0) return [];
  const [from, to]: Fields[] = [{ ...(v as Fields) }, { ...(isFields(was) && was), id }];
  // The line that it wrote goes; one that it pushed out of a full log does not come back.
  if (Array.isArray(from.stockLog)) from.stockLog = mergeMultiset([to.stockLog ?? []].flat(), from.stockLog, []);
  return [{ k, id, i, f: moved, was: from, v: { ...to, stockLog: [] } }];
}

/** Takes back what these deletions moved, as a change of this device that reaches the others like any. */
export function takeBack({ get, set, scheduleSave }: Safe, deletions: Deletion[]): void {
  if (deletions.length === 0) return;
  const ops = deletions.flat().flatMap(reversed);
  const { products, sales, invoices } = applyRuns(get(), [{ ops, mode: "new", ahead: true }]);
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
