import { inOneGo } from "@/base/steps";
import type { Run } from "./applyOps";
import { applyingRuns } from "./applyRuns";

// Loaded on demand: no entry should fail.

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
 * Books with these entries in them, but for those that `fail`: none can keep the owner out. Whether a change counts is not
 * decided here, since another device may fail at another one: see `soundOps.ts`.
 */
export function withoutFailing<T extends object>(document: T, runs: Run[], fail: (run: Run) => void): T {
  for (let left = runs; ;) {
    try {
      return inOneGo(applyingRuns(document, left));
    } catch (error) {
      const failing = findFailing(document, left);
      if (!failing) throw error;
      fail(failing);
      left = left.filter((run) => run !== failing);
    }
  }
}
