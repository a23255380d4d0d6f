import type { JournalOp } from "./journalOps";

const COSTED = ["sales", "creditNotes"];

/** Ids of the sales and credit notes that staff made. Staff do not see costs, so these have none. */
export function staffMadeSaleIds(entries: { ops: JournalOp[]; by?: string }[]): Set<string> {
  const ids = new Set<string>();
  for (const { ops, by } of entries)
    if (by && by !== "owner")
      for (const op of ops) if (COSTED.includes(op.k) && op.id && op.v !== undefined && !op.d && !op.f) ids.add(op.id);
  return ids;
}
