import { nextTurn } from "@/platform/nextTurn";
import type { Cipher, CipherText } from "../cipher/cipher";
import { createTextBuffer } from "../keeper/textBuffer";
import type { Boxing } from "../staff/boxing";
import { LOG } from "../staff/ownerOnly";
import { type Fields, isFields, type JournalOp } from "./journalOps";
import type { JournalEntry } from "./journalStore";
import type { Change } from "./openEntry";
import { shallowOps } from "./soundOps";

/** Changes that are written out in one go. */
const PORTION = 100;

/** Lines of a stock log that are written out whole with each move. */
const SHORT_LOG = 5;

/** Bytes of changes in one entry: neither the database nor the server takes one of any size. */
const LARGEST = 4 * 1024 * 1024;

/** Bytes in the further entries of an action that is cut anyway: a browser seals and stores those three times as fast. */
const FURTHER = 640 * 1024;

/** Bytes of what undoes an import: sealed twice, more in one line of the log is refused by the server. */
const LARGEST_UNDO = 15 * 1024 * 1024;

/** An encrypted list of changes, and how many they are. */
interface Piece {
  text: CipherText & Pick<JournalEntry, "srv">;
  count: number;
}

/**
 * Encrypts the changes of one action as a JSON list, the owner's parts sealed within; as several lists, in order, when
 * one would be too large. A change to thousands of items is written out in portions, between which the page goes on; a
 * bill does not wait.
 */
export async function sealEntry({ ops, keys }: Change, cipher: Cipher, boxing: Boxing): Promise<Piece[]> {
  const isLarge = ops.length > PORTION;
  const giveWay = () => (isLarge ? nextTurn() : undefined);
  const sealed: Piece[] = [];
  const list = createTextBuffer();
  const undos: JournalOp[] = [];
  let count = 0;

  async function seal() {
    list.add(count === 0 ? "[]" : "]");
    await giveWay();
    sealed.push({ text: await cipher.encryptWithKey(keys.businessKey, list.written()), count });
    list.begin();
    count = 0;
    await giveWay();
  }

  for (let from = 0; from < ops.length; from += PORTION) {
    await giveWay();
    const some = shallowOps(ops.slice(from, from + PORTION)).map((op) => {
      if (!hasLargeUndo(op)) return withoutPictures(isLarge || movesLongLog(op) ? withShortLog(op) : op);
      undos.push({ ...op, f: ["undo"] });
      return withoutUndo(op);
    });
    for (const op of await boxing.boxJournalOps(some, keys.ownerOnlyKey)) {
      const before = list.length();
      list.add(`${count === 0 ? "[" : ","}${JSON.stringify(op)}`);
      // With its end it may be as long as that, and no longer.
      if (count > 0 && list.length() >= (sealed.length === 0 ? LARGEST : FURTHER)) {
        const last = list.cut(before);
        await seal();
        list.add("[");
        list.add(last.subarray(1));
      }
      count++;
    }
  }
  await seal();
  for (const op of await boxing.boxJournalOps(undos, keys.ownerOnlyKey)) {
    list.add(`[${JSON.stringify(op)}`);
    count = 1;
    await seal();
    sealed.at(-1)!.text.srv = 0;
  }
  return sealed;
}

/** Each bill writes a line of the log, so that is weighed only where it undoes an import. */
function hasLargeUndo({ k, v }: JournalOp): boolean {
  const undo = k === LOG && isFields(v) && isFields(v.undo) && v.undo.importData;
  return Boolean(undo) && new TextEncoder().encode(JSON.stringify(undo)).length > LARGEST_UNDO;
}

/** Once it is back from the server, this change must not take the undo away here. */
const withoutUndo = (op: JournalOp): JournalOp => ({
  ...op,
  v: { ...(op.v as Fields), undo: undefined },
  ...(op.f && { f: op.f.filter((field) => field !== "undo") }),
});

const movesLongLog = ({ was }: JournalOp) =>
  isFields(was) && Array.isArray(was.stockLog) && was.stockLog.length > SHORT_LOG;

/** Nine tenths of an item are its stock log, of which a change touches a line or none. */
function withShortLog(op: JournalOp): JournalOp {
  if (!op.f || !isFields(op.v)) return op;
  const { stockLog, ...v } = op.v;
  if (!Array.isArray(stockLog)) return op;
  if (!op.f.includes("stockLog")) return { ...op, v, u: "stockLog" };
  if (!isFields(op.was) || !Array.isArray(op.was.stockLog)) return op;
  const former: unknown[] = op.was.stockLog;
  const start = former.indexOf(stockLog[0]);
  if (start < 0) return op;
  let kept = 0;
  while (kept < stockLog.length && former[start + kept] === stockLog[kept]) kept++;
  const went = former.toSpliced(start, kept);
  return { ...op, v: { ...v, stockLog: stockLog.slice(kept) }, was: { ...op.was, stockLog: went }, u: "stockLog" };
}

/** Pictures are many times as large as the rest. Whoever has the record keeps those that a change leaves alone. */
const PICTURES: Record<string, string[] | undefined> = {
  products: ["image"],
  business: ["logo", "signatureImage", "qrImage"],
};

function withoutPictures(op: JournalOp): JournalOp {
  const { k, f, v } = op;
  const kept = f && PICTURES[k]?.filter((field) => !f.includes(field));
  if (!kept || !isFields(v)) return op;
  return { ...op, v: { ...v, ...Object.fromEntries(kept.map((field) => [field, undefined])) } };
}
