import type { Run } from "./applyOps";
import type { Draft } from "./draft";
import { type Fields, type JournalOp, isFields } from "./journalOps";
import { deepEqual } from "./merge3";

const recordsIn = (list: unknown) => (Array.isArray(list) ? list.filter(isFields) : []);
const idsOf = (list: unknown) => recordsIn(list).map(({ id }) => id);

/** The payments on a record that goes with them when it is deleted. An invoice goes and stays with its sale. */
const MONEY_ON = new Map<string, (record: Fields) => unknown[]>([
  ["sales", ({ payments }) => idsOf(payments)],
  ["invoices", () => []],
  ["contacts", ({ openingPayments }) => idsOf(openingPayments)],
  [
    "deals",
    ({ id, advancePaid, milestones }) => [
      ...(advancePaid ? [id] : []),
      ...idsOf(recordsIn(milestones).filter(({ paid }) => paid)),
    ],
  ],
]);

/** Whether such records can hold payments: their deletion tells what its author knew. */
export const holdsMoney = (list: string) => MONEY_ON.has(list);

const moneyOn = (list: string, record: Fields) => MONEY_ON.get(list)!(record);

/** Whether payments were on the record, even if all were removed: another device may be removing one of them too. */
const hasHeldMoney = ({ payments, openingPayments }: Fields) => Array.isArray(payments ?? openingPayments);

/** The payments that a change has added, and those that it has removed. */
function moneyBy({ k, v, f = [], was }: JournalOp): { added: unknown[]; removed: unknown[] } {
  const former = Object.fromEntries(f.map((field) => [field, isFields(was) ? was[field] : undefined]));
  const [before, after] = [moneyOn(k, { ...(v as Fields), ...former }), moneyOn(k, v as Fields)];
  return {
    added: after.filter((money) => !before.includes(money)),
    removed: before.filter((money) => !after.includes(money)),
  };
}

/** The party that took over the deleted one, when this was a merge of duplicates. */
const mergedBy = (ops: JournalOp[]) =>
  ops.map(({ v }) => v).find((v): v is Fields => isFields(v) && v.action === "crm.contacts_merge")?.entityId;

/** Whether a deleted record was kept for good, with all that was in it. */
const isWhole = ({ isAhead, mergedInto, ...record }: Fields) =>
  !isAhead && !mergedInto && Object.keys(record).length > 1;

/** Where deleted records lie that a change may still need. */
const DELETED = "deletedRecords";

export type LateMoney = ReturnType<typeof createLateMoney>;

/**
 * Lets no deletion take a payment with it that its author did not know of: the record stays. For that, a deleted record
 * is kept aside while a change of it may come from before its deletion, and for good when it holds money. See "A deletion
 * that did not know of a payment" in docs/merging.md.
 */
export function createLateMoney(draft: Draft, runs: Run[]) {
  /** This device's own deletions that have yet to have their turn. */
  const deletedHere = new Map<string, JournalOp>();
  /** Payments that are in the books before their change has its turn: by record and payment, the place of its run. */
  const paidIn = new Map<string, number>();
  /** Payments that have left the books before their removal has its turn. */
  const takenOut: { id: string; money: unknown; at: number }[] = [];
  /** Sales that could not be deleted, with the place of the run that wanted to. */
  const standing = new Map<unknown, number>();

  runs.forEach(({ ops, mode }, at) => {
    for (const op of mode === "had" ? ops : []) {
      if (op.id === undefined || !holdsMoney(op.k) || !isFields(op.v)) continue;
      if (op.d) deletedHere.set(op.id, op);
      else if (op.f) {
        const { added, removed } = moneyBy(op);
        for (const money of added) paidIn.set(`${op.id} ${money as string}`, at);
        for (const money of removed) takenOut.push({ id: op.id, money, at });
      }
    }
  });

  /** By the entry of a merge, the parties that stay all the same, or that an earlier one had merged already. */
  const notMerged = new Map<JournalOp[], string[]>();

  const noteNotMerged = (ops: JournalOp[], id: string) => notMerged.set(ops, [...(notMerged.get(ops) ?? []), id]);

  const keptOf = (id: string) => draft.find(DELETED, id);

  /** What came back on a sale is counted anew when the sale does. */
  function keep(id: string, { returned: _, refunded: __, ...record }: Fields) {
    const { at, record: kept } = keptOf(id);
    if (!kept) draft.insert(DELETED, 0, record);
    else if (!deepEqual(kept, record)) draft.replace(DELETED, at, record);
  }

  function forget(id: string) {
    const { at, record } = keptOf(id);
    if (record) draft.remove(DELETED, at);
  }

  /** A record that only this device's own deletion, which has its turn later, has taken out of its list. */
  function hidden(id: string): Fields | undefined {
    const { record: kept } = keptOf(id);
    if (!kept || !deletedHere.has(id)) return deletedHere.get(id)?.v as Fields | undefined;
    const { isAhead, ...record } = kept;
    return isAhead ? record : undefined;
  }

  const partyNow = (id: string) => draft.find("contacts", id).record ?? hidden(id);

  /** The party itself, or whoever has taken it over since; `merging` is the one whose merge has its turn. */
  function holderOf(partyId: unknown, merging?: string, passed: unknown[] = []): string | undefined {
    if (typeof partyId !== "string" || passed.includes(partyId)) return undefined;
    if (partyId === merging || partyNow(partyId)) return partyId;
    return holderOf(keptOf(partyId).record?.mergedInto, merging, [...passed, partyId]);
  }

  /**
   * Adds receipts to the party that took over another one, or to whoever took over that one, and takes out the removed
   * ones; false when all are gone.
   */
  function handOn(partyId: unknown, receipts: Fields[], removed: unknown[] = []): boolean {
    const id = holderOf(partyId);
    if (!id) return false;
    const party = partyNow(id)!;
    const own = recordsIn(party.openingPayments);
    const missing = receipts.filter((receipt) => !own.some((each) => each.id === receipt.id));
    const left = own.filter((receipt) => !removed.includes(receipt.id));
    if (missing.length === 0 && left.length === own.length) return true;
    const openingPayments = [...left, ...missing];
    const paid = { ...party, openingPayments: openingPayments.length > 0 ? openingPayments : undefined };
    const { at, record: present } = draft.find("contacts", id);
    if (present) draft.replace("contacts", at, paid);
    else keep(id, { ...paid, isAhead: true });
    return true;
  }

  /** The change of a party that took over others, without the receipts that another party has. */
  function withoutTaken(op: JournalOp, { ops }: Run): JournalOp {
    const merged = notMerged.get(ops);
    if (!merged || op.k !== "contacts" || !op.f?.includes("openingPayments")) return op;
    const own = holderOf(op.id);
    const others = merged.map((id) => holderOf(id)).filter((id) => id !== undefined && id !== own);
    const taken = others.flatMap((id) => moneyOn("contacts", partyNow(id!)!));
    const [v, was] = [op.v as Fields, (op.was ?? {}) as Fields];
    const [now, before] = [recordsIn(v.openingPayments), recordsIn(was.openingPayments)];
    const gone = now.filter(({ id }) => taken.includes(id) && !idsOf(before).includes(id));
    if (gone.length === 0) return op;
    const left = now.filter((receipt) => !gone.includes(receipt));
    return {
      ...op,
      v: { ...v, openingPayments: left.length > 0 ? left : undefined },
      was: { ...was, openingPayments: [...before, ...gone] },
    };
  }

  /** Puts a deleted record back into its list when this change of it is to find it there. True when that does for it. */
  function bringBack(op: JournalOp, { ahead }: Run): boolean {
    const { k, id = "", i = Infinity, f } = op;
    const { record: kept } = keptOf(id);
    if ((!kept && !deletedHere.has(id)) || draft.find(k, id, i).record) return false;
    const unsettled = hidden(id);
    if (!unsettled && f && kept?.mergedInto) {
      const { added: paid, removed } = moneyBy(op);
      const receipts = recordsIn((op.v as Fields).openingPayments).filter((receipt) => paid.includes(receipt.id));
      if (ahead || handOn(kept.mergedInto, receipts, removed)) return true;
    }
    const record = unsettled ?? (f && !ahead && kept && isWhole(kept) ? kept : undefined);
    if (record) draft.insert(k, i, record);
    if (record || !f || !ahead) forget(id);
    return false;
  }

  function remove(op: JournalOp, { ops, ahead }: Run, at: number) {
    const { k, id = "", i = Infinity } = op;
    const seen = op.v as Fields;
    const { at: place, record: present } = draft.find(k, id, i);
    const record = present ?? hidden(id);
    if (deletedHere.get(id) === op) deletedHere.delete(id);
    const isOpen = deletedHere.has(id);
    const party = k === "contacts" ? mergedBy(ops) : undefined;
    if (!record) {
      const { record: kept } = keptOf(id);
      if (party && kept?.mergedInto) noteNotMerged(ops, id);
      if (kept && !isWhole(kept) && !kept.mergedInto && !ahead && !isOpen) forget(id);
      return;
    }

    const known = moneyOn(k, seen);
    const takenLater = takenOut.filter((taken) => taken.id === id && taken.at > at).map(({ money }) => money);
    const late = [...moneyOn(k, record), ...takenLater].filter(
      (money) => !known.includes(money) && !(paidIn.get(`${id} ${money as string}`)! > at),
    );
    const receipts = recordsIn(record.openingPayments).filter((receipt) => late.includes(receipt.id));
    // Two devices that merged the same parties either way leave the one that the first of them kept.
    const isCrossed = party !== undefined && holderOf(party, id) === id;
    // Somebody else's merge may still come first, and take the receipts elsewhere.
    const isHandedOn = party !== undefined && !isCrossed && (receipts.length === 0 || ahead || handOn(party, receipts));
    if (!isHandedOn && (isCrossed || late.length > 0 || (k === "invoices" && standing.get(seen.saleId) === at))) {
      standing.set(id, at);
      if (party) noteNotMerged(ops, id);
      if (present || isOpen) return;
      draft.insert(k, i, record);
      return forget(id);
    }
    if (present) draft.remove(k, place);
    if (ahead) {
      if (present || record !== seen) keep(id, { ...record, isAhead: true });
    } else if (party) keep(id, { id, mergedInto: party });
    else if (known.length > 0 || hasHeldMoney(seen)) keep(id, record);
    // Only tells that it is gone, whatever this device's own deletion, still to come, says of it.
    else if (isOpen) keep(id, { id });
    else forget(id);
  }

  return {
    /** Does what a change needs beforehand, and answers what is left to write of it. */
    take(op: JournalOp, run: Run, at: number): JournalOp | undefined {
      if (run.mode === "abs" || op.id === undefined || !holdsMoney(op.k) || (op.d && !op.v)) return op;
      if (op.d) remove(op, run, at);
      const change = op.d ? undefined : withoutTaken(op, run);
      return change && !bringBack(change, run) ? change : undefined;
    },
  };
}
