import { roundPaise } from "@/base/money";
import { sumOf } from "@/base/lists";
import type { Run } from "./applyOps";
import { type Fields, type JournalOp, isFields } from "./journalOps";
import { deepEqual } from "./merge3";

/** The receipts for a party's old udhar. */
export function receiptsOf(party: unknown): Fields[] {
  const list = isFields(party) ? party.openingPayments : undefined;
  return Array.isArray(list) ? (list as unknown[]).filter(isFields) : [];
}

/** Asked of all parties for each receipt that comes. */
export function has(party: unknown, receiptId: unknown): boolean {
  const list = (party as Fields | undefined)?.openingPayments;
  return Array.isArray(list) && list.some((receipt) => (receipt as Partial<Fields> | null)?.id === receiptId);
}

/** A party's old udhar. */
export const balanceOf = ({ openingBalance }: Fields) => (typeof openingBalance === "number" ? openingBalance : 0);

/** The ids of the receipts that are not the same in both. */
export function changedReceipts(was: unknown, v: unknown): Set<unknown> {
  const [before, after] = [was, v].map((party) => new Map(receiptsOf(party).map((receipt) => [receipt.id, receipt])));
  return new Set([...before.keys(), ...after.keys()].filter((id) => !deepEqual(before.get(id), after.get(id))));
}

export const isPartyOp = (op: JournalOp): op is JournalOp & { id: string } =>
  op.k === "contacts" && op.id !== undefined;

/** Whether a change of a party takes this receipt off it. */
export const takesOff = ({ d, f, v }: JournalOp, receiptId: unknown) =>
  d === 1 || (f?.includes("openingPayments") === true && !has(v, receiptId));

/** A merge of duplicate parties: the one that is kept, and the others as its author saw them. */
export interface PartyMerge {
  into?: string;
  others: Fields[];
}

export function mergeIn({ ops, onTop }: Run): PartyMerge {
  const lines = ops.flatMap(({ k, v }) => (k === "auditLogs" && isFields(v) ? [v] : []));
  const isMerge = ({ action }: Fields) => action === "crm.contacts_merge";
  const line = lines.find(isMerge);
  // A backup file, too, can bring such lines, with the parties as they were after it all.
  const isAlone = onTop || lines.every((each) => isMerge(each) && each.entityId === line?.entityId);
  if (!line || !isAlone) return { others: [] };
  const others = ops.flatMap((op) => (isPartyOp(op) && op.d && isFields(op.v) ? [op.v] : []));
  return { into: line.entityId as string, others };
}

/**
 * The change of a party without the money of those that it takes over in the same entry, since that comes from where it is
 * by now; and the balance that the author saw before, if there are any.
 */
export function ownChange(op: JournalOp, { into, others }: PartyMerge): { op: JournalOp; balance?: number } {
  if (op.id !== into || others.length === 0) return { op };
  const v = op.v as Fields;
  const balance = roundPaise(balanceOf(v) - sumOf(others, balanceOf)) || undefined;
  const receipts = receiptsOf(v).filter(({ id }) => has(op.was, id) || !others.some((other) => has(other, id)));
  return {
    op: {
      ...op,
      v: { ...v, openingPayments: receipts.length > 0 ? receipts : undefined, openingBalance: balance },
      f: op.f?.filter((field) => field !== "openingBalance"),
    },
    balance,
  };
}
