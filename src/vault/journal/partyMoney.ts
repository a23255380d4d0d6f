import { roundPaise } from "@/base/money";
import { sumOf } from "@/base/lists";
import type { Run } from "./applyOps";
import { type Fields, type JournalOp, isFields, recordsIn } from "./journalOps";
import { deepEqual } from "./merge3";
import { buyerFields } from "./mergeable";

/** The receipts for a party's old udhar. */
export const receiptsOf = (party: unknown): Fields[] => (isFields(party) ? recordsIn(party.openingPayments) : []);

/** Asked of all parties for each receipt that comes. */
export function has(party: unknown, receiptId: unknown): boolean {
  const list = (party as Fields | undefined)?.openingPayments;
  return Array.isArray(list) && list.some((receipt) => (receipt as Partial<Fields> | null)?.id === receiptId);
}

/** A party's old udhar. */
export const balanceOf = ({ openingBalance }: { openingBalance?: unknown }) =>
  typeof openingBalance === "number" ? openingBalance : 0;

/** The ids of the receipts that are not the same in both. */
export function changedReceipts(was: unknown, v: unknown): Set<unknown> {
  const [before, after] = [was, v].map((party) => new Map(receiptsOf(party).map((receipt) => [receipt.id, receipt])));
  return new Set([...before.keys(), ...after.keys()].filter((id) => !deepEqual(before.get(id), after.get(id))));
}

export const isPartyOp = (op: JournalOp): op is JournalOp & { id: string } =>
  op.k === "contacts" && op.id !== undefined;

/** The change of a party without the receipts that it takes off. */
export const withoutTakenOff = (op: JournalOp): JournalOp =>
  op.f?.includes("openingPayments")
    ? { ...op, was: { ...(op.was as Fields), openingPayments: receiptsOf(op.was).filter(({ id }) => has(op.v, id)) } }
    : op;

/** The change of a bill or an order, which leaves it with the party that its author found there. */
export function withFormerBuyer(op: JournalOp): JournalOp {
  const fields = buyerFields(op.k).filter((field) => op.f?.includes(field));
  if (fields.length === 0) return op;
  const was = (op.was ?? {}) as Fields;
  return { ...op, v: { ...(op.v as Fields), ...Object.fromEntries(fields.map((field) => [field, was[field]])) } };
}

/** A merge of duplicate parties: the one that is kept, and the others as its author saw them. */
export interface PartyMerge {
  into?: string;
  others: Fields[];
}

export function mergeIn({ ops, onTop }: Run): PartyMerge {
  const lines = ops.flatMap(({ k, v }) => (k === "auditLogs" && isFields(v) ? [v] : []));
  const isMerge = ({ action }: Fields) => action === "crm.contacts_merge";
  const line = lines.find(isMerge);
  if (!line) return { others: [] };
  const into = line.entityId as string;
  const others = ops.flatMap((op) => (isPartyOp(op) && op.d && isFields(op.v) ? [op.v] : []));
  const isAlone = lines.every((each) => isMerge(each) && each.entityId === into);
  const kept = ops.find((op) => isPartyOp(op) && op.id === into);
  return onTop || (isAlone && hasTakenOver(kept, others)) ? { into, others } : { others: [] };
}

/**
 * Whether a party has gained the money of these others, and no more. Else it is no merge, but a backup file from the
 * evening: it brings the morning's merge of Gupta's copies as a line of the log, and Gupta as he was after a day of payments.
 */
function hasTakenOver({ f = [], ...op }: Partial<JournalOp> = {}, others: Fields[]): boolean {
  const [after, was] = [op.v, op.was].map((party) => (isFields(party) ? party : {}));
  const before = { ...after, ...Object.fromEntries(f.map((field) => [field, was[field]])) };
  const receipts = new Set([before, ...others].flatMap((party) => receiptsOf(party).map(({ id }) => id)));
  const gained = roundPaise(balanceOf(after) - balanceOf(before));
  return (
    gained === roundPaise(sumOf(others, balanceOf)) &&
    receipts.size === receiptsOf(after).length &&
    receiptsOf(after).every(({ id }) => receipts.has(id))
  );
}

/**
 * The change of a party without the money of those that it takes over in the same entry, since that comes from where it is
 * by now.
 */
export function ownChange(op: JournalOp, { into, others }: PartyMerge): JournalOp {
  if (op.id !== into || others.length === 0) return op;
  const v = op.v as Fields;
  const balance = roundPaise(balanceOf(v) - sumOf(others, balanceOf)) || undefined;
  const receipts = receiptsOf(v).filter(({ id }) => has(op.was, id) || !others.some((other) => has(other, id)));
  return {
    ...op,
    v: { ...v, openingPayments: receipts.length > 0 ? receipts : undefined, openingBalance: balance },
    f: op.f?.filter((field) => field !== "openingBalance"),
  };
}
