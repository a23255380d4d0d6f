import { restBizVersion } from "../../account/api";
import { belongsTo } from "../../account/remembered";
import type { Safe } from "../../safe";
import { isLive } from "../../shared/syncMarks";
import { type Copies, KEPT_SAVING, OTHER_ACCOUNT, OTHER_PIN, type Pushed, documentOf } from "./copies";
import { type Push, isOpen } from "./push";
import { takeOver } from "./takeOver";

const ATTEMPTS = 3;

/** Sends a business that is not in live sync, after merging what another device has saved since the base. */
export async function threeWaySave(safe: Safe, copies: Copies, push: Push): Promise<Pushed> {
  for (let left = ATTEMPTS; left > 0; left--) {
    const pushed = await attempt(safe, copies, push);
    if (pushed !== "conflict") return pushed;
  }
  throw new Error(KEPT_SAVING);
}

async function attempt(safe: Safe, copies: Copies, push: Push): Promise<Pushed | "conflict"> {
  const { records, platform } = safe;
  const { uid, bizId, keys } = push;
  let version = await restBizVersion(platform, bizId);
  let base = await copies.readBase(push);
  if (base.arriving) return "stopped";

  // A copy from before our base comes from a server that was put back: merging would undo all that happened since.
  if (version === undefined || (version && version > base.at)) {
    if (version && copies.isShut(push, version)) throw new Error(OTHER_PIN);
    const copy = await copies.download(bizId, keys.salt);
    version = copy?.updatedAt;
    if (copy && copy.iv === base.pending?.sentAs) {
      base = { blob: base.pending, at: copy.updatedAt, syncedAt: base.syncedAt, uid };
      await copies.writeBase(push, base);
    } else if (copy && copy.updatedAt > base.at) {
      // This device's first upload there has failed, and another one's came first.
      if (isLive(platform.storage, bizId) && !belongsTo(platform.storage, bizId, uid)) throw new Error(OTHER_ACCOUNT);
      // Nobody can merge it now.
      if (!isOpen(safe, push)) return copies.isOwed(push) ? copies.moveToNewPin(push, copy) : "stopped";
      // Erased since our base: who filled the place again may lack bills of the base without having deleted them.
      if ((copy.since ?? "") > base.at) base = { at: "", syncedAt: base.syncedAt, uid };
      const own = await copies.own(push, true);
      if (!own?.document) return "stopped";
      const theirs = await copies.underPresentPin(push, copy);
      const difference = theirs && (await records.mergeCopy(own.copy, theirs, keys.secret, base));
      if (!difference) {
        copies.noteShut(push, copy.updatedAt);
        throw new Error(OTHER_PIN);
      }
      const arrival = { copy: theirs, local: own.document, difference, isMerge: true };
      if (!(await takeOver(safe, copies, push, base, arrival))) return "stopped";
      base = { blob: documentOf(theirs), at: copy.updatedAt, syncedAt: base.syncedAt, uid };
    }
  }
  // Whoever fills an empty place may never have seen our base.
  if (!version) base = { at: "", syncedAt: base.syncedAt, uid };

  const own = await copies.own(push);
  if (!own) return "stopped";
  const held = version === base.at && !copies.isOwed(push) && base.blob;
  if (held && (await records.areAlike(own.copy, held, keys.secret))) return "same";
  return copies.upload(push, base, own, version ?? undefined);
}
