import { type Run, writeRuns } from "./applyOps";
import { emptyLostGodowns, showPaid } from "./derived";
import { type Draft, createDraft } from "./draft";
import type { Fields, JournalOp } from "./journalOps";
import { soundOps } from "./soundOps";

/** The fields of a sale that decide what its invoice shows as paid. */
const PAID_BY = ["payments", "collected", "returned", "refunded", "amount", "mode", "invoiceId"];

/**
 * The business with journal entries in it: first those that the server has put in order, then all of this device that
 * are ahead of them, in one call. The very same document when nothing changes. The rules: docs/merging.md.
 */
export function applyRuns<T extends object>(document: T, runs: Run[]): T {
  const sound = runs.map((run) => ({ ...run, ops: soundOps(run.ops).map(withPaidAmount) }));
  const draft = createDraft(document as Fields);
  const renewed = writeRuns(draft, sound);

  const ops = sound.flatMap((run) => run.ops);
  for (const id of new Set(ops.map((op) => paidSaleId(draft, op, renewed))))
    if (typeof id === "string") showPaid(draft, draft.find("sales", id).record);
  if (ops.some(movesGodowns)) emptyLostGodowns(draft);
  return draft.document() as T;
}

/** An invoice that loses its sale keeps what it showed as paid to the device that deleted the sale. */
const withPaidAmount = (op: JournalOp): JournalOp =>
  op.k === "invoices" && op.f?.includes("saleId") ? { ...op, f: [...op.f, "paidAmount"] } : op;

/** The sale whose invoice may show another paid amount after this change. */
function paidSaleId(draft: Draft, { k, id, d, i, f }: JournalOp, renewed: Set<string>): unknown {
  if (id === undefined || d) return undefined;
  const touches = (fields: string[]) => !f || renewed.has(`${k}/${id}`) || f.some((field) => fields.includes(field));
  if (k === "sales" && touches(PAID_BY)) return id;
  if (k !== "invoices" || !touches(["paidAmount"])) return undefined;
  const { record } = draft.find(k, id, i);
  return record?.saleId ?? record?.deletedSaleId;
}

const movesGodowns = ({ k, id, v }: JournalOp) =>
  k === "godowns" || (k === "products" && (id === undefined || (v as Fields | undefined)?.stockAt !== undefined));
