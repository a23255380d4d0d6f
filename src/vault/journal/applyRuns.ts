import { type Renewed, type Run, writeOp } from "./applyOps";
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
  const work = applyingRuns(document, runs);
  for (;;) {
    const step = work.next();
    if (step.done) return step.value;
  }
}

/** The same in small steps, between which the page can go on. */
export function* applyingRuns<T extends object>(document: T, runs: Run[]): Generator<void, T> {
  const draft = createDraft(document as Fields);
  const renewed: Renewed = new Set();
  const written: JournalOp[] = [];
  for (const run of runs)
    for (const op of soundOps(run.ops)) {
      writeOp(draft, withPaidAmount(op), run, renewed);
      written.push(op);
      yield;
    }

  for (const op of written) {
    const id = paidSaleId(draft, op, renewed);
    if (typeof id === "string") showPaid(draft, draft.find("sales", id).record);
    yield;
  }
  if (written.some(movesGodowns)) emptyLostGodowns(draft);
  return draft.document() as T;
}

/** An invoice that loses its sale keeps what it showed as paid to the device that deleted the sale. */
const withPaidAmount = (op: JournalOp): JournalOp =>
  op.k === "invoices" && op.f?.includes("saleId") ? { ...op, f: [...op.f, "paidAmount"] } : op;

/** The sale whose invoice may show another paid amount after this change. */
function paidSaleId(draft: Draft, { k, id, d, i, f }: JournalOp, renewed: Renewed): unknown {
  if (id === undefined || d) return undefined;
  const touches = (fields: string[]) => !f || renewed.has(`${k}/${id}`) || f.some((field) => fields.includes(field));
  if (k === "sales" && touches(PAID_BY)) return id;
  if (k !== "invoices" || !touches(["paidAmount", "saleId"])) return undefined;
  const { record } = draft.find(k, id, i);
  return record?.saleId ?? record?.deletedSaleId;
}

const movesGodowns = ({ k, id, v }: JournalOp) =>
  k === "godowns" || (k === "products" && (id === undefined || (v as Fields | undefined)?.stockAt !== undefined));
