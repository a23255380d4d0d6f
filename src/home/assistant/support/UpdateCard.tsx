import { useState, useSyncExternalStore } from "react";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { ErrorNote } from "@/kit/Note";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { DownloadProgress } from "@/settings/shared/DownloadProgress";
import { isBusy, NO_UPDATE_SERVER, updater as ownUpdater, type Updater } from "@/settings/shared/updater";
import { cmpVer } from "@/settings/shared/versions";

type Found = Awaited<ReturnType<typeof lookForRelease>>;

/** Only a new installer counts here. A plain browser has no installed version, so nothing is newer. */
async function lookForRelease(updater: Updater) {
  const installed = updater.installedVer();
  const latest = await updater.fetchLatest();
  const { tag, url } = latest;
  return { installed, tag, url, sha: updater.shaFor(latest), isNewer: installed !== "" && cmpVer(installed, tag) < 0 };
}

/** Looks for a new version on demand, downloads and installs it. */
export function UpdateCard({ updater = ownUpdater }: { updater?: Updater }) {
  const t = useT();
  const state = useSyncExternalStore(updater.subscribe, updater.current);
  const [check, setCheck] = useState<Found | "busy" | "failed">();
  const found = typeof check === "object" ? check : undefined;
  const working = isBusy(state);

  async function look() {
    setCheck("busy");
    setCheck(await lookForRelease(updater).catch(() => "failed" as const));
  }

  function install({ url, sha, tag }: Found) {
    if (updater.updaterKind() === "none") void updater.openUpdateUrl(url);
    else void updater.takeUpdate({ url, sha, tag, web: false }, t);
  }

  return (
    <Card as="section" className="grid gap-3">
      <div>
        <h2>{t("upd_title")}</h2>
        <p className="small">{updater.hasUpdateServer ? t("upd_help_sub_new") : NO_UPDATE_SERVER}</p>
      </div>
      {updater.hasUpdateServer && (
        <div className="flex flex-wrap items-center gap-3">
          <Btn tone="ghost" disabled={check === "busy" || working} onClick={() => void look()}>
            {t(check === "busy" ? "upd_checking_now" : "upd_check")}
          </Btn>
          {found?.isNewer && state.phase !== "ready" && (
            <Btn disabled={working} onClick={() => install(found)}>
              {fill(t("upd_install_cta"), { v: found.tag })} · {t("upd_installed")} {found.installed}
            </Btn>
          )}
          {found && !found.isNewer && (
            <output className="text-pos">
              ✓ {t("upd_installed")} {found.installed} · {t("upd_uptodate")}
            </output>
          )}
        </div>
      )}
      {state.phase !== "idle" && (
        <div className="grid gap-2 border-t pt-3">
          {state.phase === "downloading" && state.pct !== null ? (
            <DownloadProgress state={state} />
          ) : (
            <p>{state.message || t("upd_working")}</p>
          )}
          {state.error && <ErrorNote>{state.error}</ErrorNote>}
          {state.phase === "ready" && (
            <Btn className="justify-self-start" onClick={() => void updater.applyUpdate(t)}>
              {t(state.silentInstall ? "upd_install_restart" : "upd_open_installer")}
            </Btn>
          )}
          {state.phase === "error" && (
            // A run that another screen began has no result here yet.
            <Btn tone="ghost" className="justify-self-start" onClick={() => (found ? install(found) : void look())}>
              {t("upd_retry")}
            </Btn>
          )}
        </div>
      )}
      {check === "failed" && <ErrorNote>{t("upd_check_failed")}</ErrorNote>}
    </Card>
  );
}
