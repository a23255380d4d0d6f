import { nextTurn } from "@/platform/nextTurn";
import { findChanges } from "./changes";
import type { Fields, JournalOp } from "./journalOps";

/** The keys a business is journalled with. Staff have no owner-only key. */
export interface JournalKeys {
  businessKey: string;
  ownerOnlyKey: string | null;
}

/** Who changes which business. */
interface Author {
  biz: string;
  by: string;
  keys: JournalKeys;
}

/** An entry before it is encrypted. */
export interface Change extends Author {
  /** Below it one number is left free for each further change, in case the entry has to be cut. */
  seq: number;
  ops: JournalOp[];
}

interface OpenEntry {
  author: Author;
  before: Fields;
  after: Fields;
  settle: (change: Change | null) => void;
}

const isSame = (a: Author, b: Author) =>
  a.biz === b.biz &&
  a.by === b.by &&
  a.keys.businessKey === b.keys.businessKey &&
  a.keys.ownerOnlyKey === b.keys.ownerOnlyKey;

/**
 * Gathers all updates of one synchronous run into one entry: a bill is an invoice, a sale, stock and udhar, and a crash
 * must leave all of them or none. `write` hears of an entry as it begins; it turns out null when nothing changed.
 */
export function createOpenEntry(nextSeq: (count: number) => number, write: (entry: Promise<Change | null>) => void) {
  let open: OpenEntry | null = null;
  /** Runs that are over. Looking for what they changed goes through long lists, so the page shows the change first. */
  let closed: OpenEntry[] = [];

  function close() {
    if (open) closed.push(open);
    open = null;
  }

  function end() {
    close();
    const entries = closed;
    closed = [];
    for (const { author, before, after, settle } of entries) {
      const ops = findChanges(before, after);
      settle(ops.length > 0 ? { ...author, seq: nextSeq(ops.length), ops } : null);
    }
  }

  function add(author: Author, before: Fields, after: Fields) {
    if (open && isSame(open.author, author)) {
      open.after = after;
      return;
    }
    close();
    queueMicrotask(close);
    void nextTurn().then(end);
    write(new Promise((settle) => (open = { author, before, after, settle })));
  }

  return { add, end };
}
