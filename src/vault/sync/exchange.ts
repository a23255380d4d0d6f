import { flag, listOf, mapOf, maybe, number, object, text } from "@/base/reply";
import { createPauses } from "@/platform/inSlices";
import type { CipherText } from "../cipher/cipher";
import type { JournalOp } from "../journal/journalOps";
import type { RemoteEntry } from "../journal/journalSync";
import type { KeyedLink } from "./link";
import { accepted, codeOf } from "./syncRequest";

const BATCHES = 10;
/** Entries that are decrypted at the same time. */
const AT_ONCE = 10;

/** The name of the empty entry with which a device founds a business. */
const FIRST = "first";

const pushed = object({ seqs: maybe(mapOf((seq) => seq)) });
const page = object({
  entries: listOf(object({ seq: number, opId: text, deviceId: text, author: text, iv: text, data: text })),
  more: maybe(flag),
  hasSnapshot: maybe(flag),
});

/** The number that a device gave to its entry. */
const runningNumber = (opId: string) => Number(opId.slice(opId.lastIndexOf(":") + 1));

/** One pulled entry. It is our own only as long as the journal holds it. */
export interface PulledEntry extends RemoteEntry {
  ops: JournalOp[];
  isOwn: boolean;
}

export interface PulledPage {
  /** Without the damaged ones. */
  entries: PulledEntry[];
  /** The server's number up to which everything is pulled now. */
  last: number;
  more: boolean;
  hasSnapshot: boolean;
}

/** Sends what the server does not have, the oldest first. False when it stopped at its limit of batches. */
export async function push({ bizId, deviceId, journal, keys, kid, request }: KeyedLink): Promise<boolean> {
  const opId = (seq: number) => `${deviceId}:${seq}`;
  for (let batch = 0; ; batch++) {
    const pending = await journal.pendingEntries(bizId, keys);
    if (pending.length === 0 || batch === BATCHES) return pending.length === 0;
    const entries = pending.map(({ seq, by, iv, data }) => ({ opId: opId(seq), deviceId, author: by, iv, data }));
    const { seqs } = await request("push", pushed, {
      method: "POST",
      body: { kid, entries },
    });
    const numbers = new Map<number, number>();
    for (const { seq } of pending) {
      const srv = seqs?.[opId(seq)];
      if (typeof srv === "number") numbers.set(seq, srv);
    }
    await journal.markPushed(bizId, numbers);
    if (numbers.size < pending.length) return true;
  }
}

type Pulled = CipherText & { isOwn: boolean };

async function openAll({ safe, keys }: KeyedLink, entries: Pulled[]): Promise<(JournalOp[] | null)[]> {
  const opened = [];
  const pauseWhenDue = createPauses();
  for (let from = 0; from < entries.length; from += AT_ONCE) {
    const some = entries.slice(from, from + AT_ONCE);
    const open = (entry: Pulled) => safe.journal.decrypt({ ...entry, remote: entry.isOwn ? undefined : 1 }, keys);
    opened.push(...(await Promise.all(some.map(open))));
    await pauseWhenDue();
  }
  return opened;
}

/** The entries that follow a number, opened. Ours among them count as sent, also when the reply to their push was lost. */
export async function pullPage(link: KeyedLink, after: number): Promise<PulledPage> {
  const { bizId, deviceId, journal } = link;
  const reply = await link.request(`pull?after=${after}`, page);
  const pulled = reply.entries.map((entry) => ({ ...entry, srv: entry.seq, seq: runningNumber(entry.opId) }));
  const underOurName = pulled.filter((entry) => entry.deviceId === deviceId);
  const own = underOurName.length > 0 ? await journal.ownAmong(bizId, underOurName) : new Set();
  const owned = pulled.map((entry) => ({ ...entry, isOwn: own.has(entry.srv) }));
  const opened = await openAll(link, owned);
  // The server takes one key only, so an entry that does not open is damaged, and will stay so.
  const entries = owned.flatMap(({ author: by, iv, data, srv, isOwn }, at) => {
    const ops = opened[at];
    return ops ? { by, iv, data, srv, ops, isOwn } : [];
  });
  await journal.markPushed(bizId, new Map(owned.flatMap(({ isOwn, seq, srv }) => (isOwn ? [[seq, srv]] : []))));
  const last = pulled.at(-1)?.srv ?? after;
  const more = last > after && reply.more === true;
  await journal.sendLostAgain(bizId, after, more ? last : Infinity, new Set(pulled.map(({ srv }) => srv)));
  return { entries, last, more, hasSnapshot: reply.hasSnapshot !== false };
}

/** Finds those of our entries that the server has though the reply to their push was lost. */
export async function findArrived(link: KeyedLink): Promise<void> {
  let page = { last: link.safe.journal.currentWatermark(link.bizId).srv, more: true };
  while (page.more) page = await pullPage(link, page.last);
}

/** The lowest number from which on the server still has all entries. It has them from `kept` on, and not from `gone`. */
export async function firstKept(link: KeyedLink, gone: number, kept: number): Promise<number> {
  if (kept - gone < 2) return kept;
  const middle = Math.floor((gone + kept) / 2);
  const isKept = await link.request(`pull?after=${middle}&looks=1`, page).then(
    () => true,
    (error: unknown) => {
      if (codeOf(error) !== "RESYNC") throw error;
      return false;
    },
  );
  return isKept ? firstKept(link, gone, middle) : firstKept(link, middle, kept);
}

/**
 * Whether this device may found the business: no other has ever sent something. Each that finds none sends an empty entry
 * named so, and goes on only if no other's came before, so that of two at the same moment only one does.
 */
export async function isFirstDevice({ safe, deviceId, keys, kid, request }: KeyedLink): Promise<boolean> {
  async function isAlone() {
    const { entries } = await request("pull?after=0", page);
    return entries.every((entry, at) => entry.deviceId === deviceId || (at > 0 && entry.opId === FIRST));
  }
  if (!(await isAlone())) return false;
  const entry = { opId: FIRST, deviceId, author: "", ...(await safe.cipher.encryptWithKey(keys.businessKey, "[]")) };
  await request("push", accepted, { method: "POST", body: { kid, entries: [entry] } });
  return isAlone();
}
