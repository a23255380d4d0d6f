import { createPauses } from "@/platform/inSlices";
import type { CipherText } from "../cipher/cipher";
import type { JournalOp } from "../journal/journalOps";
import type { RemoteEntry } from "../journal/journalSync";
import type { KeyedLink } from "./link";
import { SyncError } from "./syncRequest";

const BATCHES = 10;
/** Entries that are decrypted at the same time. */
const AT_ONCE = 10;

/** An entry as the server hands it out. */
interface ServerEntry extends CipherText {
  seq: number;
  opId: string;
  deviceId: string;
  author: string;
}

/** One pulled entry. It is our own only as long as the journal holds it. */
export interface PulledEntry extends RemoteEntry {
  ops: JournalOp[];
  isOwn: boolean;
}

export interface Page {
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
    const { seqs } = await request<{ seqs?: Record<string, unknown> }>("push", {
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

async function openAll({ safe, keys, deviceId }: KeyedLink, entries: ServerEntry[]): Promise<(JournalOp[] | null)[]> {
  const opened = [];
  const pauseWhenDue = createPauses();
  for (let from = 0; from < entries.length; from += AT_ONCE) {
    const some = entries.slice(from, from + AT_ONCE);
    const open = (entry: ServerEntry) =>
      safe.journal.decrypt({ ...entry, remote: entry.deviceId === deviceId ? undefined : 1 }, keys);
    opened.push(...(await Promise.all(some.map(open))));
    await pauseWhenDue();
  }
  return opened;
}

/** The entries that follow a number, opened. Ours among them count as sent, also when the reply to their push was lost. */
export async function pullPage(link: KeyedLink, after: number): Promise<Page> {
  const { bizId, deviceId, journal } = link;
  const reply = await link.request<{ entries?: ServerEntry[]; more?: boolean; hasSnapshot?: boolean }>(
    `pull?after=${after}`,
  );
  if (!Array.isArray(reply.entries)) throw new SyncError("OFFLINE");
  const held = reply.entries.length > 0 ? await journal.ownNumbers(bizId) : null;
  const numbers = new Map<number, number>();
  const entries: PulledEntry[] = [];
  const opened = await openAll(link, reply.entries);
  for (const [at, { seq: srv, opId, author: by, iv, data, ...from }] of reply.entries.entries()) {
    const seq = Number(opId.slice(opId.lastIndexOf(":") + 1));
    const isOwn = from.deviceId === deviceId && Boolean(held?.has(seq));
    if (isOwn) numbers.set(seq, srv);
    // The server takes one key only, so an entry that does not open is damaged, and will stay so.
    const ops = opened[at];
    if (ops) entries.push({ by, iv, data, srv, ops, isOwn });
  }
  await journal.markPushed(bizId, numbers);
  const last = reply.entries.at(-1)?.seq ?? after;
  return { entries, last, more: last > after && reply.more === true, hasSnapshot: reply.hasSnapshot !== false };
}

/**
 * Whether this device may found the business: no other has ever sent something. Each that finds none sends an empty entry
 * under the same name, and the server keeps the first, so that of two at the same moment only one goes on.
 */
export async function isFirstDevice({ safe, deviceId, keys, kid, request }: KeyedLink): Promise<boolean> {
  async function isAlone() {
    const { entries } = await request<{ entries?: ServerEntry[] }>("pull?after=0");
    if (!Array.isArray(entries)) throw new SyncError("OFFLINE");
    return entries.every((entry) => entry.deviceId === deviceId);
  }
  if (!(await isAlone())) return false;
  const entry = { opId: "first", deviceId, author: "", ...(await safe.cipher.encryptWithKey(keys.businessKey, "[]")) };
  await request("push", { method: "POST", body: { kid, entries: [entry] } });
  return isAlone();
}
