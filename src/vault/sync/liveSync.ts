import type { LiveSyncStatus, Session } from "@/store/session/sessionFields";
import { type JournalSync, createJournalSync } from "../journal/journalSync";
import type { Saving } from "../record/saving";
import { type HeldKeys, type Safe, journalKeys } from "../safe";
import type { Synced } from "../services";
import { isPlaceholder } from "../shared/placeholder";
import { type Joined, exchange, join, keyed } from "./cycle";
import { createLink } from "./link";
import { createUploads } from "./snapshotUpload";
import { createNudges } from "./socket";
import { signOutRefused } from "./staffSession";
import { isLive } from "../shared/syncMarks";
import { SyncError, codeOf } from "./syncRequest";

const POLL = 20_000;
/** With an open socket, a cycle is due only after this long. */
const QUIET = 120_000;
/** A database that the browser has just closed does not open at once. */
const OPEN_AGAIN = 200;
/** Cycles in a row for somebody who waits for the result. */
const TRIES = 10;

/** One business, from its opening until it is locked or left. */
interface OpenBusiness {
  bizId: string;
  held: HeldKeys;
  session: Session;
  journal: JournalSync;
  joined?: Joined;
}

/** What the user asked for; it goes on while cloud sync is stopped. */
interface Asked {
  restore?: boolean;
}

/** Keeps the open business in step with its other devices: decides when a cycle runs, and says how it went. */
export function createLiveSync(safe: Safe, saving: Saving) {
  const { get, platform } = safe;
  const { page, network, storage } = platform;
  const uploads = createUploads(saving, (bizId, error) => {
    const of = current();
    if (of?.bizId === bizId && !get().cloudOff && codeOf(error) !== "BUSY") showFailure(error, of);
  });
  const nudges = createNudges(platform, socketWanted, () => scheduleSync(100));
  let opened: OpenBusiness | null = null;
  /** Ends what cycles wait for when the vault is locked. */
  let untilLocked = new AbortController();
  let running: Promise<Synced> | null = null;
  let runAgain = false;
  /** Above 0 while the browser has closed the journal, which may lack what is unsent from then on. */
  let mending = 0;
  let syncedAt = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let poll: ReturnType<typeof setInterval> | undefined;

  /** The same object for as long as business and session stay. */
  function current(): OpenBusiness | null {
    const { activeBizId: bizId, locked, session } = get();
    const held = safe.keys;
    if (!bizId || locked || !session || !held || !safe.mayWrite(bizId)) return (opened = null);
    if (opened?.bizId !== bizId || opened.held !== held || opened.session !== session)
      opened = { bizId, held, session, journal: createJournalSync(safe.journal, safe.cipher, safe.boxing) };
    return opened;
  }

  function socketWanted() {
    const of = current();
    return of?.joined && !get().cloudOff && page.visible() ? of.bizId : null;
  }

  function show(patch: Partial<LiveSyncStatus>) {
    const { liveSync } = get();
    const next: LiveSyncStatus = { ...liveSync, ...(patch.state && { error: undefined }), ...patch };
    if (Object.keys(next).some((name) => next[name] !== liveSync[name])) safe.set({ liveSync: next });
  }

  /** Counts and shows the changes that the server does not have. */
  async function countPending(of = current()): Promise<number> {
    const keys = of && isLive(storage, of.bizId) && journalKeys(of.held, of.bizId);
    const pending = keys ? await of.journal.pendingCount(of.bizId, keys) : 0;
    if (current() === of) show({ pending });
    return pending;
  }

  function showFailure(error: unknown, of: OpenBusiness) {
    const code = codeOf(error);
    const isServerDown = error instanceof SyncError && error.status >= 500;
    if (code === "SIGNED_OUT") return show({ state: "off" });
    if (code === "OFFLINE" || isServerDown) return show({ state: "offline" });
    of.joined = undefined;
    show({ state: "error", error: code });
  }

  async function cycle(of: OpenBusiness, asked?: Asked): Promise<Synced> {
    const { bizId, held, journal } = of;
    const isOver = () => current() !== of || (get().cloudOff && !asked);
    const check = () => {
      if (isOver()) throw new SyncError("BUSY");
      if (mending > 0) throw new SyncError("ERROR");
    };
    const wasUploading = uploads.isBusy();
    const account = platform.signIn.currentUser()?.uid;
    try {
      if (!network.online()) throw new SyncError("OFFLINE");
      const plain = createLink(safe, bizId, journal, check, untilLocked.signal);
      const joined = (of.joined = await join(plain, held, of.joined));
      const link = await keyed(plain, held);
      show({ state: "syncing" });
      const { isDone, hasSnapshot } = await exchange(link, held, saving, joined, asked?.restore);
      const pending = await countPending(of);
      check();
      runAgain ||= !isDone;
      if (!isDone) return { ok: false, code: "BUSY" };
      // What the server said of its snapshot may be older than the end of an upload.
      if (held.kind === "owner" && pending === 0 && !wasUploading) uploads.begin(link, held, hasSnapshot);
      show({ state: "synced" });
      syncedAt = Date.now();
      nudges.ensureSocket();
      return pending === 0 ? { ok: true } : { ok: false, code: "BUSY" };
    } catch (error) {
      if (isOver()) {
        show({ state: "off" });
        runAgain = true;
        return { ok: false, code: "BUSY" };
      }
      showFailure(error, of);
      // An open socket tells only of others' changes, so the next poll tries again.
      syncedAt = 0;
      await countPending(of).catch(() => undefined);
      // Who has signed in since is not the one that was refused.
      const isSameAccount = !account || account === platform.signIn.currentUser()?.uid;
      if (codeOf(error) === "FORBIDDEN" && isSameAccount && !isOver())
        await signOutRefused(safe, bizId).catch(() => undefined);
      return { ok: false, code: codeOf(error) };
    } finally {
      // New keys that no snapshot followed: the staff copy and the recovery keys still wait for them.
      const hasNewKeys = held.renewed.has(bizId) && isLive(storage, bizId);
      const isJustRestored = safe.records.readHead(bizId)?.staff === false;
      if ((hasNewKeys || isJustRestored) && current() === of) safe.scheduleSave();
    }
  }

  /** One cycle at a time: those that are asked for meanwhile become one more. */
  async function runSync(asked?: Asked): Promise<Synced> {
    const of = current();
    if (running) runAgain = true;
    // The empty business of a new device is nobody's yet.
    const isEmpty = of && !isLive(storage, of.bizId) && isPlaceholder(get());
    const isStopped = get().cloudOff && !asked;
    if (!running && (isEmpty || isStopped)) show({ state: "off" });
    if (running || !of || isEmpty || isStopped) return { ok: false, code: "BUSY" };
    runAgain = false;
    running = cycle(of, asked).finally(() => {
      running = null;
      if (runAgain) scheduleSync(300);
    });
    return running;
  }

  function scheduleSync(delay: number) {
    clearTimeout(timer);
    timer = setTimeout(() => {
      // A cycle may take minutes on a bad line.
      if (running) countPending().catch(() => undefined);
      void runSync();
    }, delay);
  }

  function onPoll() {
    nudges.ensureSocket();
    if (page.visible() && !(nudges.isOpen() && Date.now() - syncedAt < QUIET)) void runSync();
  }

  /** A journal that the browser closes is mostly deleted, too. Nothing is synced until it opens again and has what is unsent. */
  async function mendJournal(of: OpenBusiness) {
    mending++;
    let isDone = false;
    for (let pause = OPEN_AGAIN; !isDone; pause = Math.min(2 * pause, POLL)) {
      await new Promise((resolve) => setTimeout(resolve, pause));
      isDone = await of.journal.writeUnsentAgain(of.bizId).then(
        () => true,
        () => current() !== of,
      );
    }
    mending--;
    // A cycle may have failed for it.
    if (get().liveSync.state !== "synced") scheduleSync(0);
  }

  safe.journal.whenClosed(() => {
    const of = current();
    if (of && isLive(storage, of.bizId)) void mendJournal(of);
  });
  safe.journal.setOnAppend((bizId, written) => {
    if (isLive(storage, bizId)) opened?.journal.noteWritten(bizId, written);
    scheduleSync(800);
  });
  page.onOnline(() => scheduleSync(300));
  page.onVisibility((visible) => {
    nudges.ensureSocket();
    if (visible) scheduleSync(300);
  });

  return {
    startLiveSync() {
      poll ??= setInterval(onPoll, POLL);
      scheduleSync(500);
    },

    /** The vault is being locked or erased. */
    closeSocket() {
      nudges.closeSocket();
      // What was decrypted goes with the keys. A cycle would hold on to both until the server answers.
      opened = null;
      untilLocked.abort();
      untilLocked = new AbortController();
      safe.set({ liveSync: { state: "off", pending: 0 } });
    },

    /** Runs cycles until nothing is left, or one fails. */
    async syncNow(asked: Asked = {}): Promise<Synced> {
      const { activeBizId } = get();
      const held = safe.keys;
      for (let tries = 1; ; tries++) {
        while (running) await running;
        if (safe.keys !== held || get().activeBizId !== activeBizId) return { ok: false, code: "BUSY" };
        const synced = await runSync(tries === 1 ? asked : {});
        if (synced.ok || synced.code !== "BUSY" || tries === TRIES) return synced;
      }
    },

    async idle() {
      while (running) await running;
      await uploads.end();
      await nudges.connected();
    },
  };
}
