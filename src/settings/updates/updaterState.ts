import { fill } from "@/language/fill";
import { megabytes, type Translate } from "./updateTexts";

/** Where the one update of the program stands. */
export interface UpdaterState {
  phase: "idle" | "downloading" | "verifying" | "ready" | "installing" | "error";
  /** Bytes; for a web release, percent. */
  received: number;
  /** 0 when it is not known. */
  total: number;
  /** At most 99 while downloading, so that 100 means ready. Null when it is not known. */
  pct: number | null;
  version: string;
  message: string;
  error: string;
  /** Installing asks the user nothing more. */
  silentInstall: boolean;
}

export const IDLE: UpdaterState = {
  phase: "idle",
  received: 0,
  total: 0,
  pct: null,
  version: "",
  message: "",
  error: "",
  silentInstall: false,
};

/** Whether an update is being downloaded, checked or installed. */
export const isBusy = ({ phase }: UpdaterState) => ["downloading", "verifying", "installing"].includes(phase);

/** How far a download has come, in figures and in words. */
export function progressOf(received: number, total: number, run: { version: string; web: boolean }, t: Translate) {
  const [v, a, b] = [run.version, `${megabytes(received)} MB`, `${megabytes(total)} MB`];
  const inBytes = total > 0 ? fill(t("upd_dl_of"), { v, a, b }) : `Downloading ${v} — ${a}`;
  return {
    received,
    total,
    pct: total > 0 ? Math.min(99, Math.floor((received / total) * 100)) : null,
    message: run.web ? fill(t("upd_dl_start"), { v }) : inBytes,
  };
}
