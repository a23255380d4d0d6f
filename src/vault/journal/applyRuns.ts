import { type WithId, differences, idOf } from "@/base/lists";
import { inOneGo } from "@/base/steps";
import { newestLines } from "@/store/activity/newestLines";
import type { AuditEntry } from "@/store/records/activity";
import { LOG } from "../staff/ownerOnly";
import { type Renewed, type Run, writeOp } from "./applyOps";
import { findChanges } from "./changes";
import { settlingBills } from "./crossedDeletions";
import { createDraft } from "./draft";
import type { Fields, JournalOp } from "./journalOps";
import { createLateGoods } from "./lateGoods";
import { createLateMoney } from "./lateMoney";
import { emptyLostGodowns } from "./lostGodowns";
import { ordersOf, recountOrders } from "./orderSupplies";
import { keepAuthorsPaid, showingPaid } from "./paidAmounts";
import { createPartyOrder, withPartiesToRedo } from "./partyOrder";
import { createSaleCosts } from "./saleCosts";
import { soundOps } from "./soundOps";

/**
 * The business with journal entries in it: first those that the server has put in order, then all of this device that
 * are ahead of them, in one call. The very same document when nothing changes. The rules: docs/merging.md.
 */
export function applyRuns<T extends object>(document: T, runs: Run[]): T {
  return inOneGo(applyingRuns(document, runs));
}

/** The same in small steps, between which the page can go on. */
export function* applyingRuns<T extends object>(document: T, runs: Run[]): Generator<void, T> {
  const draft = createDraft(document as Fields);
  const renewed: Renewed = new Set();
  const written: JournalOp[] = [];
  const sound = runs.map((run) => ({ ...run, ops: soundOps(run.ops) }));
  const lateMoney = createLateMoney(draft, sound);
  const lateGoods = createLateGoods(draft, sound, renewed);
  const parties = createPartyOrder(draft, sound);
  const costs = createSaleCosts(draft, sound, lateMoney.hidden);
  for (const [key, ids] of idsNamed(sound)) yield* draft.expect(key, ids);
  parties.begin();
  for (const [at, run] of sound.entries()) {
    parties.start(run);
    for (const op of run.ops) {
      costs.follow(op, run);
      const isDone = parties.take(op, run) || lateGoods.take(op, run, at);
      if (!isDone && lateMoney.isToWrite(op, run, at)) writeOp(draft, costs.of(parties.ofBill(op), run), run, renewed);
      written.push(op);
      yield;
    }
    keepAuthorsPaid(draft, run.ops);
  }
  yield* settlingBills(draft, written);
  yield* showingPaid(draft, written, renewed);
  recountOrders(draft, ordersOf(draft, written));
  if (written.some(movesGodowns)) emptyLostGodowns(draft);
  const log = draft.get(LOG);
  if (Array.isArray(log) && written.some(({ k }) => k === LOG)) draft.set(LOG, newestLines(log as AuditEntry[]));
  return draft.document() as T;
}

/** What was `merged` into `base`, with what the user has made of `base` meanwhile on top. */
export function withChangesSince<T extends object>(base: T, current: T, merged: T): T {
  const partiesIn = (books: object) => (books as { contacts: WithId[] }).contacts;
  // Parties that the merge has left alone stay as the user sees them.
  const isCrossed = partiesIn(merged) !== partiesIn(base);
  const ops = findChanges(base as Fields, current as Fields).filter(({ k }) => isCrossed || k !== "contacts");
  const next = ops.length > 0 ? applyRuns(merged, [{ ops, mode: "new", ahead: true, onTop: true }]) : merged;
  if (partiesIn(current) === partiesIn(base)) return next;
  if (!isCrossed) return { ...next, contacts: partiesIn(current) };
  const { gone, come } = differences(partiesIn(base), partiesIn(current));
  return withPartiesToRedo(next, [...gone, ...come].map(idOf));
}

/** The records that these entries name, by their list. */
function idsNamed(runs: Run[]): Map<string, Set<string>> {
  const named = new Map<string, Set<string>>();
  for (const { ops } of runs)
    for (const { k, id } of ops) if (id !== undefined) named.set(k, (named.get(k) ?? new Set<string>()).add(id));
  return named;
}

const movesGodowns = ({ k, id, v }: JournalOp) =>
  k === "godowns" || (k === "products" && (id === undefined || (v as Fields | undefined)?.stockAt !== undefined));
