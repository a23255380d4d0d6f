import { roundPaise } from "@/base/money";
import {
  mergedPartyIn,
  mergedPartyNote,
  settledId,
  settledPartyIn,
  settledPartyNote,
  udharIn,
  udharNote,
} from "@/store/records/deletedRecords";
import { asBackIn } from "../staff/ownerOnly";
import { applyChange } from "./applyChange";
import { type Run, writeOp } from "./applyOps";
import { type Draft, createDraft } from "./draft";
import { type Fields, type JournalOp, isFields } from "./journalOps";
import { deepEqual } from "./merge3";
import { notesIn } from "./notesIn";
import {
  type PartyMerge,
  balanceOf,
  changedReceipts,
  has,
  isPartyOp,
  mergeIn,
  ownChange,
  receiptsOf,
  withFormerBuyer,
  withoutTakenOff,
} from "./partyMoney";

const PARTIES = "contacts";

/** Notes a party as it is, with what was noted of it. */
function noteSettled(draft: Draft, id: string) {
  const notes = notesIn(draft);
  if (notes.on(settledId(id))) return;
  const gone = notes.on(id);
  notes.put(settledPartyNote(id, draft.find(PARTIES, id).record, gone && asBackIn(PARTIES, gone)));
}

/**
 * Books in which this device's changes of parties that are ahead of the server are to be done again with the next ones:
 * also where they have left these parties as they were.
 */
export function withPartiesToRedo<T extends object>(books: T, ids: string[]): T {
  const draft = createDraft(books as Fields);
  for (const id of ["", ...ids]) noteSettled(draft, id);
  return draft.document() as T;
}

/** What is known of a party that two devices added, and that the first of them left open. */
const gapsIn = (party: Fields, added: Fields) => Object.keys(added).filter((field) => added[field] && !party[field]);

/**
 * Parties and their old udhar, by the server's order alone: what this device has ahead of that is taken back, and done
 * again in its turn. So a merge of duplicates moves the money that is there by then. See "Parties" in docs/merging.md.
 */
export function createPartyOrder(draft: Draft, runs: Run[]) {
  const notes = notesIn(draft);
  const settled = notes.all().flatMap((note) => settledPartyIn(note) ?? []);
  const isOurs = ({ mode, settled: isSettled }: Run) => mode === "had" && !isSettled;
  const ours = runs.filter((run) => isOurs(run) && run.ops.some(isPartyOp));
  /** Else this device's own changes are in the books as everybody will have them. */
  const isCrossed = settled.length > 0 || runs.some(({ mode, ops }) => mode === "new" && ops.some(isPartyOp));
  /** Own changes alone, which go on top of all else: made while a merge was worked out, or found after a crash. */
  const isOwnOnly = runs.every(({ mode, ahead }) => mode === "new" && ahead);
  /** After a crash the books hold this device's earlier changes, so they are not as the server's order has them. */
  const isRecovering = isOwnOnly && !runs.some(({ onTop }) => onTop);
  const merges = new Map(runs.map((run) => [run.ops, run.ops.some(isPartyOp) ? mergeIn(run) : { others: [] }]));
  let [isAhead, isInBooks, isTooLate] = [false, false, false];

  const find = (id: string, likely?: number) => draft.find(PARTIES, id, likely).record;
  const mergeOf = (id: string) => mergedPartyIn(notes.on(id));

  function write(id: string, party: unknown, place = 0) {
    const { at, record: present } = draft.find(PARTIES, id, place);
    if (!isFields(party)) {
      if (present) draft.remove(PARTIES, at);
    } else if (!present) draft.insert(PARTIES, place, party);
    else if (!deepEqual(present, party)) draft.replace(PARTIES, at, party);
  }

  function remember(id: string) {
    if (isAhead && !isRecovering) noteSettled(draft, id);
  }

  function put(id: string, party: Fields | undefined, place?: number) {
    remember(id);
    write(id, party, place);
  }

  /**
   * Notes where a party went that is gone; without a note, nothing is known of it any more. The notes are as the server's
   * order has them, so changes that are only found again add none.
   */
  function note(id: string, gone?: Fields) {
    if (isRecovering) return;
    remember(id);
    if (gone) notes.put(gone);
    else notes.drop(id);
  }

  const noteMerge = (id: string, party: Fields, into: string) => note(id, mergedPartyNote(party, into));
  const noteDeletion = (id: string, party: Fields) =>
    note(id, balanceOf(party) === 0 ? undefined : udharNote(id, balanceOf(party)));

  /**
   * Takes back a change that nothing has crossed. A field that holds something else by now was changed and changed back
   * while others' changes came in.
   */
  function undo({ id = "", i, d, f, v, was = {} }: JournalOp) {
    const present = find(id, i);
    if (d) {
      if (!present) write(id, v, i);
    } else if (!f) write(id, undefined);
    else if (present) {
      const party = { ...present };
      for (const field of f) if (deepEqual(present[field], (v as Fields)[field])) party[field] = (was as Fields)[field];
      write(id, party);
    }
  }

  function takeBack() {
    const areKept = new Set(settled.map(({ partyId }) => partyId));
    for (const { ops } of ours.toReversed())
      for (const op of ops.toReversed()) if (isPartyOp(op) && !areKept.has(op.id)) undo(op);
    for (const { partyId, party, note: former } of settled) {
      notes.drop(settledId(partyId));
      if (ours.length === 0) continue;
      write(partyId, party);
      if (former) notes.put(former);
      else notes.drop(partyId);
    }
  }

  /** The party itself, or whoever has taken it over since. */
  function holderOf(id: unknown, passed: unknown[] = []): string | undefined {
    if (typeof id !== "string" || passed.includes(id)) return undefined;
    return find(id) ? id : holderOf(mergeOf(id)?.mergedInto, [...passed, id]);
  }

  /** The party that has this receipt, or else the `likely` one. */
  function homeOf(receiptId: unknown, likely: string): string {
    if (has(find(likely), receiptId)) return likely;
    const home = ((draft.get(PARTIES) ?? []) as Fields[]).find((party) => has(party, receiptId));
    return (home?.id as string | undefined) ?? likely;
  }

  /** What an entry takes off its parties goes first: it may give that to another of them. */
  function takeOff({ ops }: Run) {
    for (const { id, f, v, was } of ops.filter(isPartyOp))
      for (const receipt of f?.includes("openingPayments") ? receiptsOf(was) : []) {
        if (has(v, receipt.id)) continue;
        const home = homeOf(receipt.id, id);
        const party = find(home);
        if (!has(party, receipt.id)) continue;
        const left = receiptsOf(party).filter((each) => each.id !== receipt.id);
        put(home, { ...party, openingPayments: left.length > 0 ? left : undefined });
      }
  }

  /** Changes each receipt where it is by now; new ones go to the party `id`. */
  function changeReceipts(id: string, { v, was }: JournalOp) {
    for (const receiptId of changedReceipts(was, v)) {
      const only = (party: unknown) => receiptsOf(party).filter((receipt) => receipt.id === receiptId);
      const home = homeOf(receiptId, id);
      const party = find(home)!;
      const change = { was: only(was), v: only(v), now: party.openingPayments };
      const left = applyChange(change, { counted: false, ahead: false }, "openingPayments", PARTIES);
      put(home, { ...party, openingPayments: (left as Fields[] | undefined)?.length ? left : undefined });
    }
  }

  /** Adds a party, without receipts that another one has by now. */
  function insert(id: string, party: Fields, place?: number) {
    const receipts = receiptsOf(party);
    const own = receipts.filter((receipt) => homeOf(receipt.id, id) === id);
    note(id);
    put(id, own.length === receipts.length ? party : { ...party, openingPayments: own }, place);
  }

  /** A change of a party that another one has taken over: of it, only the money counts. */
  function changeTakenOver(holder: string, { id = "", f = [], ...op }: JournalOp) {
    if (f.includes("openingPayments")) changeReceipts(holder, op as JournalOp);
    if (!f.includes("openingBalance")) return;
    const [party, gone, v] = [find(holder)!, mergeOf(id)!, op.v as Fields];
    put(holder, { ...party, openingBalance: roundPaise(balanceOf(party) + balanceOf(v) - balanceOf(gone)) });
    note(id, { ...gone, openingBalance: v.openingBalance });
  }

  /** The merged parties whose old udhar came to this one since its balance was last typed. */
  const copiesIn = (id: string) =>
    notes.all().flatMap((each) => {
      const gone = mergedPartyIn(each);
      return gone?.mergedInto === id && !gone.isTypedOver ? gone : [];
    });

  /** A balance typed by somebody who saw all that merges had brought holds that too. */
  function typeOver(id: string) {
    for (const gone of copiesIn(id)) note(gone.id, { ...gone, isTypedOver: true });
  }

  /**
   * Old udhar that came to a party by merges which the author of a typed balance did not know of. Ravi corrects Gupta's
   * ₹100 to ₹50, while Asha merges a copy with ₹900 into Gupta: he owes ₹950.
   */
  function unseenUdhar(id: string, { was }: JournalOp): number {
    const unseen = roundPaise(balanceOf(find(id)!) - balanceOf((was ?? {}) as Fields));
    const isUpToUnseen = (sum: number) => sum <= unseen;
    const merged = copiesIn(id).map(balanceOf);
    const sums = merged.reduce(
      (known, udhar) => new Set([...known, ...[...known].map((sum) => roundPaise(sum + udhar)).filter(isUpToUnseen)]),
      new Set([0]),
    );
    return sums.has(unseen) ? unseen : 0;
  }

  function change(whole: JournalOp, run: Run) {
    const merge = merges.get(run.ops)!;
    const op = ownChange(withoutTakenOff(whole), merge);
    const { id = "", i, f = [] } = op;
    const v = op.v as Fields;
    const holder = holderOf(id);
    if (!holder) {
      const hasMoney = receiptsOf(v).length > 0 || balanceOf(v) > 0;
      const bringsMoney = hasMoney && (f.includes("openingPayments") || f.includes("openingBalance"));
      // Old udhar that its author saw there, and that did not go with it, counts where others had moved it.
      const openingBalance = f.includes("openingBalance") ? v.openingBalance : udharIn(notes.on(id));
      // Whoever had taken it over is gone too.
      if (bringsMoney || !mergeOf(id)) insert(id, { ...v, openingBalance: openingBalance || undefined }, i);
    } else if (holder !== id) changeTakenOver(holder, op);
    else {
      const areElsewhere =
        f.includes("openingPayments") && [...changedReceipts(op.was, v)].some((each) => homeOf(each, id) !== id);
      if (areElsewhere) changeReceipts(id, op);
      const isTyped = f.includes("openingBalance");
      const unseen = isTyped ? unseenUdhar(id, op) : 0;
      if (isTyped && balanceOf(find(id)!) === balanceOf((op.was ?? {}) as Fields)) typeOver(id);
      const left = f.filter(
        (field) => !(field === "openingPayments" ? areElsewhere : field === "openingBalance" && unseen),
      );
      writeOp(draft, { ...op, f: left }, { mode: "new" }, new Set());
      if (unseen) put(id, { ...find(id), openingBalance: roundPaise(balanceOf(v) + unseen) });
    }
  }

  /** Deletes a party, unless it has money that the author of the deletion did not know of. */
  function remove(id: string, party: Fields, seen: Fields) {
    const isLate = receiptsOf(party).some((receipt) => !has(seen, receipt.id));
    if (isLate || (balanceOf(party) !== 0 && balanceOf(party) !== balanceOf(seen))) return;
    put(id, undefined);
    noteDeletion(id, party);
  }

  /**
   * Whether somebody else has merged one of these parties before, into a different one: Asha kept "Gupta" of two copies,
   * and Ravi, who comes later, "Gupta & Sons".
   */
  const isLateMerge = ({ into, others }: PartyMerge) =>
    others.some(({ id }) => {
      const takenBy = mergeOf(id as string)?.mergedInto;
      return find(id as string) ? holderOf(into) === id : takenBy !== undefined && takenBy !== into;
    });

  /** Moves all money of a party to the one that takes it over, unless that went into this one before. */
  function merge(id: string, party: Fields, into: string, run: Run) {
    const kept = run.ops.find((op) => isPartyOp(op) && op.id === into && op.f);
    if (kept && !holderOf(into)) change(kept, run);
    const holder = holderOf(into);
    if (!holder || holder === id) return;
    const other = find(holder)!;
    const receipts = receiptsOf(party).filter((receipt) => !has(other, receipt.id));
    put(holder, {
      ...other,
      ...(receipts.length > 0 && { openingPayments: [...receiptsOf(other), ...receipts] }),
      ...(party.openingBalance !== undefined && { openingBalance: roundPaise(balanceOf(other) + balanceOf(party)) }),
    });
    put(id, undefined);
    noteMerge(id, party, into);
  }

  /** Notes of a change that is in the books already what the others will note of it. */
  function settle({ id = "", d, f, v }: JournalOp, into?: string) {
    if (d && into) noteMerge(id, v as Fields, into);
    else if (d) noteDeletion(id, v as Fields);
    else if (!f) note(id);
    else if (f.includes("openingBalance") && id !== into) typeOver(id);
  }

  return {
    /** To be called before the first change. */
    begin() {
      if (isCrossed && !isOwnOnly) takeBack();
    },

    /** To be called before the changes of each run. */
    start(run: Run) {
      isAhead = run.ahead === true;
      isInBooks = isOurs(run) && !isCrossed;
      isTooLate = !isInBooks && run.mode !== "abs" && isLateMerge(merges.get(run.ops)!);
      if (!isInBooks && !run.settled && run.mode !== "abs") takeOff(run);
    },

    /** Does a change of a party; false for any other. */
    take(op: JournalOp, run: Run): boolean {
      if (!isPartyOp(op) || run.mode === "abs" || (op.d && !op.v)) return false;
      const { id, i, v } = op;
      if (run.settled || (isInBooks && isAhead)) return true;
      remember(id);
      const party = find(id, i);
      const { into } = merges.get(run.ops)!;
      if (isInBooks) settle(op, into);
      else if (op.d) {
        if (party && into) merge(id, party, into, run);
        else if (party) remove(id, party, v as Fields);
      } else if (op.f) {
        if (!isTooLate || id !== into) change(op, run);
      } else if (!party) insert(id, v as Fields, i);
      else writeOp(draft, { ...op, f: gapsIn(party, v as Fields) }, { mode: "new" }, new Set());
      return true;
    },

    /** The change of a bill: a merge of parties that came too late leaves it with the one that it had. */
    ofBill: (op: JournalOp) => (isTooLate ? withFormerBuyer(op) : op),
  };
}
