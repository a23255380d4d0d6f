import { inOneGo } from "@/base/steps";
import type { Run } from "./applyOps";
import { applyingRuns } from "./applyRuns";
import type { JournalStore } from "./journalStore";

/** The entry that stops the others, found in a few tries; undefined when the books fail by themselves. */
function findFailing(document: object, runs: Run[]): Run | undefined {
  const works = (count: number) => {
    try {
      inOneGo(applyingRuns(document, runs.slice(0, count)));
      return true;
    } catch {
      return false;
    }
  };
  if (!works(0)) return undefined;
  let [working, failing] = [0, runs.length];
  while (failing - working > 1) {
    const middle = (working + failing) >> 1;
    if (works(middle)) working = middle;
    else failing = middle;
  }
  return runs[failing - 1];
}

/**
 * Applies entries so that none can keep the owner out: one that fails is left out of the books of this device. Whether a
 * change counts is not decided here, since another device may fail at another one: see `soundOps.ts`.
 */
export function createLeftOut(store: JournalStore, queued: (task: () => Promise<unknown>) => Promise<unknown>) {
  /** Who wrote the entries of which the owner has not been told yet, by business. */
  const authors = new Map<string, Set<string>>();

  function leave(biz: string, { entry }: Run) {
    authors.set(biz, (authors.get(biz) ?? new Set()).add(entry?.by ?? ""));
    if (entry) void queued(() => store.keepLeftOut(biz, entry)).catch(() => undefined);
  }

  return {
    /** As `applyingRuns`. */
    *applying<T extends object>(biz: string, document: T, runs: Run[]): Generator<void, T> {
      for (let left = runs; ;) {
        try {
          return yield* applyingRuns(document, left);
        } catch (error) {
          const failing = findFailing(document, left);
          if (!failing) throw error;
          leave(biz, failing);
          left = left.filter((run) => run !== failing);
        }
      }
    },

    /** The authors of what was left out since the last call: staff ids, "owner", or the empty text. */
    takeLeftOut(biz: string): string[] {
      const found = [...(authors.get(biz) ?? [])];
      authors.delete(biz);
      return found;
    },
  };
}
