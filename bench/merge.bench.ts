/*
 * Prepares a shop in memory, adds 1,000 bills to it and keeps what each one changed as a run. The
 * timed part then applies one, 200 or all of these runs to the document as it was before the first
 * bill. Building the runs is not timed.
 */
import { createBiz } from "@/store/createBiz";
import { persistedDocument } from "@/store/records/document";
import { inTurn } from "@/test/busyShop/shop";
import { createTestPlatform } from "@/test/testPlatform";
import type { Run } from "@/vault/journal/applyOps";
import { applyRuns } from "@/vault/journal/applyRuns";
import { findChanges } from "@/vault/journal/changes";
import type { JournalOp } from "@/vault/journal/journalOps";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { timeOf } from "./stopwatch";

/** Putting another device's bills into a shop of 50,000, without the way there and without decrypting them. */
export async function measure({ busyShop, median }: Tools): Promise<Row[]> {
  const { getState, setState } = createBiz(createTestPlatform());
  // As it comes from the disk: ids that were pieced together in memory are slower to compare.
  const shop = JSON.parse(JSON.stringify(busyShop({ bills: 50_000 }))) as ReturnType<typeof busyShop>;
  setState(shop);
  const books = () => persistedDocument(getState());
  // Taken before any bill is added; each timing begins from this document.
  const start = books();
  // Each run holds the difference that one bill made to the books with all earlier bills in them.
  // A part of the list must therefore start at the first run, as the slices below do.
  const runs = Array.from({ length: 1000 }, (_, turn): Run => {
    const before = books();
    getState().addInvoice({ ...inTurn(shop.invoices, turn), saleId: undefined }, { mode: "credit", paidNow: 100 });
    // The detour through JSON gives operations that share no objects with this store, like ones
    // that arrive as text.
    return { ops: JSON.parse(JSON.stringify(findChanges(before, books()))) as JournalOp[], mode: "new" };
  });

  const row = async (what: string, times: number, work: () => unknown): Promise<Row> => ({
    what,
    value: await median(times, () => timeOf(work)),
    unit: "ms",
  });
  return [
    await row("one bill (aim: a few)", 51, () => applyRuns(start, runs.slice(0, 1))),
    await row("a page of 200 bills", 5, () => applyRuns(start, runs.slice(0, 200))),
    await row("1,000 bills (aim: well under 5,000)", 3, () => applyRuns(start, runs)),
  ];
}
