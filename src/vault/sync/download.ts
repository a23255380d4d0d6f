import type { Fields } from "../journal/journalOps";
import type { SealedCopy } from "../keeper/sealedCopy";
import type { JournalMeta } from "../journal/journalStore";
import { cameByCopy } from "./cameByCopy";
import { type PulledEntry, pullPage, push } from "./exchange";
import type { KeyedLink } from "./link";
import { SyncError } from "./syncRequest";

/** The whole business as of one of the server's numbers. `size` is its length as it is sent. */
export interface Snapshot {
  seq: number;
  state: Fields;
  size: number;
}

/** All that the server has of a business: the snapshot, and the entries after it up to `last`. */
export interface Download extends Snapshot {
  entries: PulledEntry[];
  last: number;
}

/** A snapshot that is not opened yet. */
interface FoundSnapshot extends Pick<Snapshot, "seq"> {
  copy: SealedCopy;
  /** The owner has made it, as far as this device can tell. */
  isOwners: boolean;
}

/** The server's snapshot; null when it has none. */
export async function fetchSnapshot({ safe, keys, kid, request }: KeyedLink): Promise<FoundSnapshot | null> {
  const reply = await request("snapshot", { file: async (sealed) => sealed }).catch((error: unknown) => {
    if (error instanceof SyncError && error.status === 404) return null;
    throw error;
  });
  if (!reply) return null;
  const { fields, data } = await safe.records.readSealed(reply);
  if (fields.kid !== kid) throw new SyncError("KEY_MISMATCH");
  const { seq, iv, proof } = fields;
  if (!data || typeof seq !== "number" || typeof iv !== "string") throw new SyncError("ERROR");
  const copy = { iv, data };
  const isProven = (key: string) => typeof proof === "string" && safe.records.isOwners(seq, copy, proof, key);
  const isOwners = keys.ownerOnlyKey === null || (await isProven(keys.ownerOnlyKey));
  return { seq, copy, isOwners };
}

/** Opens it beside the page. */
export const openSnapshot = async ({ safe, keys }: KeyedLink, { seq, copy }: FoundSnapshot): Promise<Snapshot> => ({
  seq,
  size: copy.data.size,
  state: await safe.records.openSealed(copy, { businessKey: keys.businessKey }),
});

/** Adds what came after a snapshot, so that no bill and no counter goes back even for a moment. */
export async function catchUp(link: KeyedLink, snapshot: Snapshot): Promise<Download> {
  // An entry whose reply was lost may be in the snapshot: its number tells.
  const { joined } = await link.journal.journalMeta(link.bizId);
  if (joined) while (!(await push(link)));
  const download: Download = { ...snapshot, entries: [], last: snapshot.seq };
  for (let more = true; more;) {
    const page = await pullPage(link, download.last);
    download.entries.push(...page.entries);
    download.last = page.last;
    more = page.more;
  }
  if (!joined) await dropWhatCameByCopy(link, download);
  return download;
}

async function dropWhatCameByCopy({ safe, bizId, journal, keys }: KeyedLink, { state, entries }: Download) {
  await journal.dropPending(bizId, keys, cameByCopy(state, entries, await safe.bases.agreedAt(bizId)));
}

/**
 * Lets `write` put a downloaded business in place of the stored one, and makes the journal fit. Until both are done the
 * business is noted as one to be downloaded again, whatever a power cut leaves. See "Starting from a snapshot" in
 * docs/sync.md.
 */
export async function storeDownload(link: KeyedLink, download: Download, write: () => Promise<boolean>) {
  const { safe, bizId, journal, keys } = link;
  const before = await journal.journalMeta(bizId);
  const head = safe.records.readHead(bizId);
  const text = await safe.records.text(bizId);
  link.check();
  if (text) await safe.journal.store.keepSafetyCopy(bizId, text).catch(() => undefined);
  await journal.setJournalMeta(bizId, { adopt: "anybody" });
  if (!(await write())) throw new SyncError("SAVE_FAILED");

  const { seq, size, entries, last } = download;
  const meta: JournalMeta = { lastSeq: last, joined: 1, snapNo: seq, snapAt: Date.now(), snapSize: size };
  if (keys.ownerOnlyKey) return journal.resetRemoteEntries(bizId, [], meta);
  // Staff cannot write the owner's copy. It goes on by the journal, unless it is too far behind.
  const owners = head?.owner ? (head.jw?.owner?.srv ?? -1) : null;
  const goesOn = owners !== null && owners >= seq && before.joined && !before.adopt;
  const kept = owners === null ? [] : entries.filter(({ isOwn, srv }) => !isOwn && srv > owners);
  await journal.resetRemoteEntries(bizId, kept, {
    ...meta,
    staffSnap: seq,
    ...(!goesOn && { adopt: "owner" }),
    unproven: before.unproven,
    seeks: before.seeks,
  });
}
