import { deviceSeries } from "@/store/sales/numbering";
import { restBizVersion } from "../../account/api";
import { belongsTo } from "../../account/remembered";
import { SYNC_NOTE_LABELS } from "../../journal/merge3";
import type { Safe } from "../../safe";
import { type Copies, KEPT_SAVING, OTHER_ACCOUNT, OTHER_PIN, type Pushed, documentOf } from "./copies";
import { type Push, isOpen } from "./push";
import { agreementOf } from "./syncBase";

const OLD_APP =
  "A device on the old app version still saves this business: its bills don't reach here. Update the app on that device.";

const MB = 1_000_000;
const DAY = 86_400_000;

/** How long after the last one an automatic copy of this size waits: five minutes for each MB. */
const pauseFor = (bytes: number) => (bytes > 2 * MB ? Math.min(DAY, (bytes / MB) * 300_000) : 0);

/** Sends a business whose changes travel by live sync. Its copy is a plain backup, and is never merged. */
export async function livePush(safe: Safe, copies: Copies, push: Push): Promise<Pushed> {
  const { records, platform } = safe;
  const { bizId, keys, isAsked } = push;
  const version = (await restBizVersion(platform, bizId)) ?? undefined;
  // A copy that this account has already is from a device which the owner took there first.
  if (version && !belongsTo(platform.storage, bizId, push.uid)) throw new Error(OTHER_ACCOUNT);
  const mustGo = !version || copies.isOwed(push);
  if (!mustGo && deviceSeries(platform.storage, bizId)) return "held";
  let base = await copies.readBase(push);
  if (!mustGo && !isAsked && Date.now() < agreementOf(base) + pauseFor(base.blob?.data.size ?? 0)) return "held";
  const own = await copies.own(push);
  if (!own) return "stopped";

  if (!mustGo && version > base.at) {
    if (copies.isShut(push, version)) throw new Error(OTHER_PIN);
    const copy = await copies.download(bizId, keys.salt);
    const isOurs = copy?.iv === base.pending?.sentAs;
    if (!copy || (!isOurs && !isOpen(safe, push))) return "stopped";
    const difference = isOurs ? { brings: [] } : await records.compareCopy(own.copy, copy, keys.secret);
    if (!difference) {
      copies.noteShut(push, copy.updatedAt);
      throw new Error(OTHER_PIN);
    }
    base = { blob: documentOf(copy), at: copy.updatedAt, syncedAt: base.syncedAt, uid: base.uid };
    await copies.writeBase(push, base);
    // Devices in live sync save too, the first copy or one under a new PIN; but their bills are here already.
    if (difference.brings.some(([list]) => list in SYNC_NOTE_LABELS)) {
      if (isOpen(safe, push)) safe.set({ syncNote: { text: OLD_APP, dupes: [] } });
      throw new Error(OLD_APP);
    }
  }
  const held = !mustGo && version === base.at && base.blob;
  if (held && (await records.areAlike(own.copy, held, keys.secret))) return "same";
  const pushed = await copies.upload(push, base, own, version);
  if (pushed === "conflict") throw new Error(KEPT_SAVING);
  return pushed;
}
