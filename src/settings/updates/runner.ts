import { fill } from "@/language/fill";
import { type Backend, RefusedFile } from "./backends";
import { IDLE, isBusy, progressOf, type UpdaterState } from "./updaterState";
import { inEnglish, NOT_PERMITTED, reasonOf, WEB_READY } from "./updateTexts";

/** The screens hear of a download no more often than this, in milliseconds. */
const REPORT_PAUSE = 120;

/** Downloads, checks and installs one update at a time. Nothing here rejects: a failure is the phase "error". */
export function createRunner(backends: { native: Backend[]; web: Backend }) {
  const listeners = new Set<(state: UpdaterState) => void>();
  let state = IDLE;
  let staged = "";
  /** Whether the latest run was for a web release. It chooses the backend until the next run. */
  let isWeb = false;
  /** Counts the fresh starts. A run that began before the latest one is retired: nobody hears of it any more. */
  let turn = 0;
  /** The published checksums of files that turned out to be others. */
  const refused = new Set<string>();
  /** A download cannot be stopped, and the next one would write into the same file. */
  let lastDownload: Promise<unknown> = Promise.resolve();

  const backendNow = () => (isWeb ? [backends.web] : backends.native).find((backend) => backend.available());

  function tell(listener: (state: UpdaterState) => void) {
    try {
      listener(state);
    } catch {
      // A screen that fails must not stop the update.
    }
  }

  function change(changed: Partial<UpdaterState>) {
    state = { ...state, ...changed };
    listeners.forEach(tell);
  }

  function startAfresh(first: Partial<UpdaterState> = {}, item = "") {
    const mine = ++turn;
    staged = item;
    change({ ...IDLE, ...first });
    return () => turn === mine;
  }

  const fail = (message: string, error: string) => change({ phase: "error", pct: null, message, error });

  async function runUpdate(url: string, sha: string, version: string, t = inEnglish, web = false) {
    if (isBusy(state)) return state;
    isWeb = web;
    const backend = backendNow();
    if (!backend) {
      change({ phase: "error", message: t("upd_not_here"), error: t("upd_browser_note") });
      return state;
    }
    const message = fill(t("upd_dl_start"), { v: version });
    const counts = startAfresh({ phase: "downloading", version, silentInstall: backend.silent, message });

    let reportedAt = -Infinity;
    let isWhole = false;
    function report(received: number, total: number) {
      isWhole = total > 0 && received >= total;
      if (!counts() || state.phase !== "downloading" || performance.now() - reportedAt < REPORT_PAUSE) return;
      reportedAt = performance.now();
      change(progressOf(received, total, { version, web }, t));
    }

    const download = lastDownload.then(() =>
      counts() ? backend.download({ url, sha, version, translate: t, report }) : "",
    );
    lastDownload = download.catch(() => undefined);
    try {
      const item = await download;
      if (!counts()) return state;
      change({ phase: "verifying", pct: null, message: t("upd_checking") });
      if (sha) {
        staged = item;
        const ready = web ? WEB_READY : t(backend.silent ? "upd_ready_win" : "upd_ready_and");
        change({ phase: "ready", received: 0, pct: 100, message: ready });
      } else {
        refused.add(sha);
        fail(t("upd_cannot_verify"), t("upd_no_checksum"));
      }
    } catch (failure) {
      // The desktop app and the phone's plugin check for themselves: what came whole and still failed, they refused.
      if (isWhole || failure instanceof RefusedFile) refused.add(sha);
      if (counts()) fail(t("upd_download_failed"), fill(t("upd_unchanged_retry"), { e: reasonOf(failure) }));
    }
    return state;
  }

  return {
    /** Downloads and checks a release, unless another one is under way, and gives the state afterwards. */
    runUpdate,

    /** Makes ready an Android package that is still in the cache from before, when it has this checksum. */
    async checkStagedUpdate(version: string, sha: string, t = inEnglish): Promise<boolean> {
      const asked = turn;
      const item =
        sha &&
        (await backendNow()
          ?.kept?.(sha)
          .catch(() => ""));
      // A download that began meanwhile writes over the file that was checked.
      if (!item || (asked !== turn && isBusy(state))) return false;
      startAfresh({ phase: "ready", version, pct: 100, message: t("upd_ready_and") }, item);
      return true;
    },

    /** Installs what is ready. The phase stays "installing" until the app closes or starts anew. */
    async applyUpdate(t = inEnglish): Promise<void> {
      const backend = backendNow();
      if (!backend || !staged) return fail(t("upd_nothing_to_install"), t("upd_download_first"));
      const native = t(backend.silent ? "upd_installing_win" : "upd_opening_installer");
      change({ phase: "installing", pct: null, error: "", message: isWeb ? "Applying the update…" : native });
      try {
        await backend.install(staged);
      } catch (failure) {
        const e = reasonOf(failure);
        const isRefused = /Special access|Install unknown apps|SecurityException/i.test(e);
        fail(t("upd_install_failed"), isRefused ? NOT_PERMITTED : fill(t("upd_still_works"), { e }));
      }
    },

    /** Forgets what is staged, and retires a run that is under way. */
    reset: () => void startAfresh(),
    current: () => state,
    /** Whether the file with this published checksum came, and was not what it should be. */
    hasRefused: (sha: string) => refused.has(sha),
    busy: () => isBusy(state),

    /** Tells the state now and after every change, until the result is called. */
    subscribe(listener: (state: UpdaterState) => void) {
      listeners.add(listener);
      tell(listener);
      return () => void listeners.delete(listener);
    },

    /** With "none", nothing can be installed from here: open the download address instead. */
    updaterKind(): "windows" | "android" | "none" {
      const name = backendNow()?.name;
      return name === "Windows" ? "windows" : name ? "android" : "none";
    },

    /** Whether the device lets the app install an update. */
    async canInstallDirectly(): Promise<boolean> {
      const backend = backendNow();
      return backend?.mayInstall ? backend.mayInstall().catch(() => false) : Boolean(backend);
    },
  };
}
