import { nextTurn } from "@/platform/nextTurn";
import type { Boxing } from "../staff/boxing";
import type { JournalOp } from "./journalOps";

/** Changes that are written out in one go. */
const PORTION = 100;

/**
 * The changes of one entry as a JSON list, the owner's parts sealed. A change to thousands of items is written out in
 * portions, before each of which the page may draw; a bill does not wait.
 */
export async function entryText(ops: JournalOp[], boxing: Boxing, ownerOnlyKey: string | null): Promise<string> {
  const portions: string[] = [];
  for (let from = 0; from < ops.length; from += PORTION) {
    if (ops.length > PORTION) await nextTurn();
    const boxed = await boxing.boxJournalOps(ops.slice(from, from + PORTION), ownerOnlyKey);
    portions.push(JSON.stringify(boxed).slice(1, -1));
  }
  return `[${portions.join(",")}]`;
}
