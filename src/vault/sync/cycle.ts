import type { Staff } from "@/store/records/staff";
import { deviceLetter, endStopgapSeries } from "@/store/sales/numbering";
import { isFields } from "../journal/journalOps";
import type { JournalMeta } from "../journal/journalStore";
import type { Saving } from "../record/saving";
import { type HeldKeys, journalKeys } from "../safe";
import { type Forced, adoptSnapshot } from "./adoption";
import { type PulledEntry, pullPage, push } from "./exchange";
import { type KeyedLink, type Link, registerSyncDevice, withKeys } from "./link";
import { readMemberKeys, reconcileMemberKeys, sendLogins } from "./memberKeys";
import { mergePage } from "./merge";
import { createNews } from "./news";
import { claimKeys, depositUnderNewPin } from "./ownerKey";
import { followStaffList, takeNewPin } from "./staffSession";
import { markLive } from "../shared/syncMarks";
import { owedUnderNewPin, unsentLogins } from "../account/unsettled";
import { SyncError, codeOf } from "./syncRequest";

const PAGES = 20;
/** A new PIN can reach the server later than its entry, since it waits for a save. */
const PIN_ON_ITS_WAY = 600_000;

/** A business that has joined since it was opened. */
export interface Joined {
  /** Under which account. */
  uid: string;
  /** The letter that the server knows it by. */
  letter: string;
  /** The staff list as it was when the member keys last agreed with it. */
  staff?: Staff[];
  /** When it last heard that another device has set a login. */
  loginHeardAt?: number;
  /** The owner's other devices had the chance to give it a snapshot that it could do with. */
  hasSought?: true;
  /** A member has heard of his latest PIN. */
  isPinHeard?: true;
}

const mustAdopt = ({ joined, adopt }: JournalMeta, isOwner: boolean) =>
  !joined || adopt === "anybody" || (adopt === "owner" && isOwner);

/** Another device has set a login. A new PIN changes nothing in the staff list: only the log tells of it. */
const setsLogin = ({ isOwn, ops }: PulledEntry) =>
  !isOwn && ops.some(({ k, v }) => k === "auditLogs" && isFields(v) && v.action === "staff.login_configured");

/** Claims the owner's keys and registers the device, unless that is done and nobody has typed another letter since. */
export async function join(link: Link, held: HeldKeys, before: Joined | undefined): Promise<Joined> {
  const { storage, signIn } = link.safe.platform;
  const uid = (await signIn.idToken().catch(() => null)) && signIn.currentUser()?.uid;
  if (!uid) throw new SyncError("SIGNED_OUT", 401);
  const byOwner = held.kind === "owner";
  if (byOwner) await depositUnderNewPin(link, held, uid);
  const mustClaim =
    byOwner && (!before || owedUnderNewPin(storage, "keys").includes(link.bizId) || held.unsaved.has(link.bizId));
  // Erased or restored since it joined, the business has other keys.
  const isNew = mustAdopt(await link.journal.journalMeta(link.bizId), byOwner);
  const isKnown = before?.uid === uid && before.letter === deviceLetter(storage, link.bizId);
  if (isKnown && !mustClaim && !isNew) return before;
  if (byOwner) await claimKeys(link, held, uid);
  await registerSyncDevice(link);
  markLive(storage, link.bizId);
  return { uid, letter: deviceLetter(storage, link.bizId) };
}

/** The link with the keys of the session. */
export function keyed(link: Link, held: HeldKeys): Promise<KeyedLink> {
  const keys = journalKeys(held, link.bizId);
  if (!keys) throw new SyncError("NO_KEY");
  return withKeys(link, keys);
}

/** Pushes, pulls and merges. `isDone` is false when it stopped at a limit, and has to go on at once. */
export async function exchange(link: KeyedLink, held: HeldKeys, saving: Saving, joined: Joined, restore = false) {
  const { safe, bizId } = link;
  const isOwner = held.kind === "owner";
  const pulledTo = () => safe.journal.currentWatermark(bizId).srv;

  async function adopt(forced?: Forced) {
    joined.hasSought = true;
    await adoptSnapshot(link, held, saving, forced);
    link.check();
    followStaffList(safe);
  }

  async function pull() {
    const news = createNews(safe.get().syncNote);
    let hasChanged = false;
    try {
      for (let pages = 1; ; pages++) {
        const after = pulledTo();
        const page = await pullPage(link, after);
        // The server says only once that it has lost something, and the upload may fail.
        if (!page.hasSnapshot) await link.journal.setJournalMeta(bizId, { snapNo: undefined });
        if (page.last > after) {
          if (await mergePage(link, page, news)) hasChanged = true;
          if (page.entries.some(setsLogin)) Object.assign(joined, { staff: undefined, loginHeardAt: Date.now() });
          followStaffList(safe);
        }
        if (!page.more || pages === PAGES) return page;
      }
    } finally {
      // One save for all pages, which the journal holds meanwhile.
      if (hasChanged) safe.scheduleSave();
    }
  }

  // Noted before the push, which then has their entries.
  const logins = isOwner ? unsentLogins(safe.platform.storage, bizId) : [];
  if (!(await safe.journal.retryFailed(bizId))) throw new SyncError("SAVE_FAILED");
  const meta = await link.journal.journalMeta(bizId);
  if (restore) await adopt({ atLeast: 0, isAsked: true });
  else if (mustAdopt(meta, isOwner) || (isOwner && (meta.seeks || meta.unproven) && !joined.hasSought)) await adopt();
  // The letter is confirmed, and the counters are up to date.
  endStopgapSeries(safe.platform.storage, bizId);

  const isPushed = await push(link);
  if (isPushed) await sendLogins(link, logins);
  const { staff } = safe.get();
  const isSettled = staff === joined.staff && Date.now() - (joined.loginHeardAt ?? 0) > PIN_ON_ITS_WAY;
  const memberKeys = isOwner && isPushed && !isSettled && (await readMemberKeys(link, link.kid));
  const { more, hasSnapshot } = await pull().catch(async (error: unknown) => {
    if (codeOf(error) !== "RESYNC") throw error;
    await adopt({ atLeast: pulledTo() });
    return pull();
  });
  // A restored backup file has crossed the work of others.
  if (mustAdopt(await link.journal.journalMeta(bizId), isOwner)) await adopt();
  // A list that changed meanwhile is newer than the keys that were read.
  if (memberKeys && !more && staff === safe.get().staff) {
    await reconcileMemberKeys(link, staff, memberKeys);
    joined.staff = staff;
  }
  if (!isOwner && !joined.isPinHeard) {
    await takeNewPin(link);
    joined.isPinHeard = true;
  }
  return { isDone: isPushed && !more && (!isOwner || joined.staff === safe.get().staff), hasSnapshot };
}
