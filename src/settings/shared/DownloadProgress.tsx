import { Meter } from "@/kit/Ledger";
import { useT } from "@/language/useT";
import { megabytes, type UpdaterState } from "./updater";

/** A download under way: its line, its percentage and its bar; `inMegabytes` adds how much has arrived. */
export function DownloadProgress({ state, inMegabytes }: { state: UpdaterState; inMegabytes?: boolean }) {
  const t = useT();
  const { message, pct, received, total } = state;
  return (
    <div className="grid gap-2">
      <p className="flex justify-between gap-3">
        <span>{message || "Downloading update…"}</span>
        <b className="flex-none tabular-nums">{pct === null ? "…" : `${pct}%`}</b>
      </p>
      <Meter share={(pct ?? 0) / 100} label={t("download")} />
      {inMegabytes && (
        <p className="small">
          {megabytes(received)}
          {total > 0 && ` of ${megabytes(total)}`} MB downloaded
        </p>
      )}
    </div>
  );
}
