import type { InvoiceDesign } from "@/store/records/settings";

/** The design being worked on, with those before it (oldest first) and those undone (the next one first). */
export interface History {
  past: readonly InvoiceDesign[];
  design: InvoiceDesign;
  future: readonly InvoiceDesign[];
}

const MOST_STEPS = 40;

/** A change that can be undone. What was undone before it is gone. */
export const stepped = ({ past, design }: History, changed: InvoiceDesign): History => ({
  past: [...past, design].slice(-MOST_STEPS),
  design: changed,
  future: [],
});

/** One step back, if there is one. */
export function undone(history: History): History {
  const { past, design, future } = history;
  const before = past.at(-1);
  return before ? { past: past.slice(0, -1), design: before, future: [design, ...future] } : history;
}

/** One undone step again, if there is one. */
export function redone(history: History): History {
  const [next, ...future] = history.future;
  return next ? { past: [...history.past, history.design], design: next, future } : history;
}
