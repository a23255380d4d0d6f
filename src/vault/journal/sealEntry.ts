import { nextTurn } from "@/platform/nextTurn";
import type { Bytes } from "../cipher/base64";
import type { Cipher, CipherText } from "../cipher/cipher";
import type { Boxing } from "../staff/boxing";
import { isFields, type JournalOp } from "./journalOps";
import type { Change } from "./openEntry";

/** Changes that are written out in one go. */
const PORTION = 100;

/**
 * Encrypts the changes of one entry as a JSON list, the owner's parts sealed within. A change to thousands of items is
 * written out in portions, between which the page goes on; a bill does not wait.
 */
export async function sealEntry({ ops, keys }: Change, cipher: Cipher, boxing: Boxing): Promise<CipherText> {
  const isLarge = ops.length > PORTION;
  const giveWay = () => (isLarge ? nextTurn() : undefined);
  const utf8 = new TextEncoder();
  const portions = [utf8.encode("[")];
  for (let from = 0; from < ops.length; from += PORTION) {
    await giveWay();
    const some = ops.slice(from, from + PORTION);
    const boxed = await boxing.boxJournalOps(isLarge ? some.map(withoutIdleLog) : some, keys.ownerOnlyKey);
    if (from > 0) portions.push(utf8.encode(","));
    portions.push(utf8.encode(JSON.stringify(boxed)).subarray(1, -1));
  }
  const list = joined([...portions, utf8.encode("]")]);
  await giveWay();
  const sealed = await cipher.encryptWithKey(keys.businessKey, list);
  await giveWay();
  return sealed;
}

/** Nine tenths of an item are its stock log, which a new price or category does not touch. */
function withoutIdleLog(op: JournalOp): JournalOp {
  if (!op.f || op.f.includes("stockLog") || !isFields(op.v)) return op;
  const { stockLog, ...v } = op.v;
  return stockLog ? { ...op, v, u: "stockLog" } : op;
}

function joined(parts: Uint8Array[]): Bytes {
  const whole = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}
