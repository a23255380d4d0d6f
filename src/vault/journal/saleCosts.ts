import { madeAt } from "@/base/ids";
import { settledCostId, settledCostIn, settledCostNote } from "@/store/records/deletedRecords";
import type { BusinessDocument } from "@/store/records/document";
import type { CreditNote, Sale } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { type SoldGoods, costedNote, costedSale, isUncosted } from "@/store/sales/saleCosts";
import { countsToday, roundQty } from "@/store/stock/units";
import type { Run } from "./applyOps";
import type { Draft } from "./draft";
import { type JournalOp, isFields } from "./journalOps";
import { findItem } from "./lateGoods";
import { notesIn } from "./notesIn";
import type { JournalKeys } from "./openEntry";

type Item = Pick<Product, "cost" | "recounts">;

const setsCost = ({ k, id, f }: JournalOp) => k === "products" && Boolean(id && f?.includes("cost"));
const costIn = (item: unknown) => (isFields(item) && Number(item.cost)) || 0;

/** Whether an entry is by staff, and this device knows the costs that they do not see. */
export const lacksCosts = ({ ownerOnlyKey }: JournalKeys, by: string) => Boolean(ownerOnlyKey) && by !== "owner";

/**
 * Staff do not see costs, so what they sell and take back comes without. On the owner's devices it costs what its items do
 * at that point of the server's order, whenever a device hears of it. `hiddenBill` finds a bill that this device has deleted
 * later on.
 */
export function createSaleCosts(draft: Draft, runs: Run[], hiddenBill: (id: string) => object | undefined) {
  const notes = notesIn(draft);
  /** Items as they are at this point, where this device's own later changes of their cost are in the books already. */
  const items = new Map<string, Item>();
  for (const { ops, mode, settled } of runs)
    for (const op of mode === "had" && !settled ? ops.filter(setsCost) : []) {
      const id = op.id!;
      if (items.has(id)) continue;
      const { recounts } = op.v as Item;
      items.set(id, {
        cost: settledCostIn(notes.on(settledCostId(id))) ?? costIn(op.was),
        recounts: op.f!.includes("recounts") ? recounts?.slice(0, -1) : recounts,
      });
      notes.drop(settledCostId(id));
    }

  const itemOf = (id = "") => items.get(id) ?? (findItem(draft, id).record as Item | undefined);
  /** What one unit of an item costs, in the unit in which a bill counts it. */
  function costOf(line: SoldGoods): number {
    const item = itemOf(line.productId);
    return costIn(item) * countsToday(item, line);
  }

  function costedReturn(note: CreditNote): CreditNote {
    const { saleId = "" } = note;
    const sale = (draft.find("sales", saleId).record ?? hiddenBill(saleId)) as Sale | undefined;
    const costs = note.items.map((item) => ({ id: item.productId ?? "", cost: costOf(item) }));
    // What the books tell later of a cost, they tell of its returns too.
    return costedNote(note, sale && costedSale(sale, ({ costLater }) => (costLater ? { cost: 0 } : undefined)), costs);
  }

  /** When each item was bought first, also on a bill that is deleted: this device may have done that ahead of the server. */
  function firstBought(): Map<string, number> {
    const first = new Map<string, number>();
    const note = (billId: string, ids: string[]) => {
      for (const id of ids) if (madeAt(billId) < (first.get(id) ?? Infinity)) first.set(id, madeAt(billId));
    };
    const { purchaseBills, billMoves } = draft.document() as Partial<BusinessDocument>;
    for (const { id, items } of purchaseBills ?? []) note(id, items?.map(({ productId = "" }) => productId) ?? []);
    for (const { kind, billId, goods } of billMoves ?? [])
      if (kind === "purchaseDeleted") note(billId, Object.keys(goods));
    // Where all its goods had gone back, a deletion moves none, but takes the cost that the bill had told.
    for (const { ops, mode } of runs)
      for (const { k, id, d } of mode === "had" ? ops : [])
        if (k === "purchaseBills" && id && d)
          note(
            id,
            ops.filter(setsCost).map((op) => op.id!),
          );
    return first;
  }
  /** The items whose cost changes of this device ahead of the server have set by now. */
  const areAhead = new Set<string>();
  let boughtAt: Map<string, number> | undefined;

  /** Whether goods of which the seller's device knew no cost were sold before any purchase: the books tell it from then on. */
  function isUntold(productId = "", saleId: string, { ops }: Run): boolean {
    const seen = ops.find(({ k, id }) => k === "products" && id === productId);
    if (!seen || costIn(seen.v) > 0) return false;
    boughtAt ??= firstBought();
    return !(boughtAt.get(productId)! < madeAt(saleId));
  }

  function costed(sale: Sale, run: Run, former?: Sale): Sale {
    return costedSale(sale, (goods) => {
      if (!isUncosted(goods)) return undefined;
      const { productId } = goods;
      // Staff who change the lines of their sale send them as they see them.
      const known = former?.lines?.find((line) => line.productId === productId);
      if (!known && isUntold(productId, sale.id, run)) return undefined;
      const { cost = 0, costLater } = known ?? { cost: costOf(goods) };
      return { cost, ...(costLater && { costLater }) };
    });
  }

  /** An item that staff count in another unit from now on costs as much as before: a gram the 1000th part of a kilogram. */
  function recounted(op: JournalOp): JournalOp {
    const { id, f = [], v, was } = op;
    const former = itemOf(id);
    const [by, before] = [(v as Product).recounts?.at(-1)?.by, costIn(former)];
    if (!f.includes("recounts") || f.includes("cost") || !by || !before) return op;
    const cost = roundQty(before / by, 6);
    const item = { ...(v as Product), cost };
    if (items.has(id!)) items.set(id!, item);
    return { ...op, f: [...f, "cost"], v: item, was: { ...(was as object), cost: before } };
  }

  return {
    /** To be called before each change. */
    follow(op: JournalOp, { ahead }: Run) {
      if (op.k === "purchaseBills") boughtAt = undefined;
      if (!setsCost(op)) return;
      const id = op.id!;
      const cost = costIn(itemOf(id));
      // Somebody else's change came before this one, whose author did not know of it.
      if (ahead && !areAhead.has(id) && cost !== costIn(op.was)) notes.put(settledCostNote(id, cost));
      if (ahead) areAhead.add(id);
      if (items.has(id)) items.set(id, op.v as Item);
    },

    /** A change of staff with what its goods cost. */
    of(op: JournalOp, run: Run): JournalOp {
      const { k, id = "", i, f, v } = op;
      if (!run.lacksCosts || !isFields(v)) return op;
      if (k === "products") return recounted(op);
      if (k === "creditNotes") return { ...op, v: costedReturn(v as unknown as CreditNote) };
      if (k !== "sales") return op;
      return { ...op, v: costed(v as unknown as Sale, run, f && (draft.find(k, id, i).record as Sale | undefined)) };
    },
  };
}
