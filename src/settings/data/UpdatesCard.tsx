import { RefreshCw } from "lucide-react";
import { useState } from "react";
import { APP_NAME } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { Facts } from "@/kit/DetailSheet";
import { ErrorNote } from "@/kit/Note";
import { useT } from "@/language/useT";
import { DownloadProgress } from "../shared/DownloadProgress";
import type { Said } from "../shared/OutcomeNote";
import { SettingCard } from "../shared/SettingCard";
import { NO_UPDATE_SERVER, type UpdaterState, isBusy, megabytes, updater, useUpdaterState } from "../shared/updater";
import { builtVersion } from "../shared/versions";
import { type NativeOffer, checkVersion } from "./versionCheck";

const HINT =
  "Updates are checked when the app opens. If a new build is published and nothing appears, tap Check now and it will say why.";

const HOW = {
  none: "This build cannot install updates from inside the app. Use the Download button above to get the file.",
  windows: `It downloads here, checks the file, then closes ${APP_NAME}, installs, and opens it again. Your records are not touched.`,
  android:
    "It downloads here and checks the file, then opens Android's own installer, which asks you to confirm. Your records are not touched.",
};

/** Which build runs, and the way to a newer one. */
export function UpdatesCard() {
  const t = useT();
  const state = useUpdaterState();
  const [offer, setOffer] = useState<NativeOffer | null>(null);
  const [said, setSaid] = useState<Said | null>(null);
  const [isChecking, setChecking] = useState(false);
  const running = updater.installedVer() || "(not reported)";
  const kind = updater.updaterKind();

  async function check() {
    setChecking(true);
    setSaid(null);
    const checked = await checkVersion(updater);
    if ("offer" in checked) setOffer(checked.offer);
    else {
      if (checked.tone !== "bad") setOffer(null);
      setSaid(checked);
    }
    setChecking(false);
  }

  function download(wanted: NativeOffer) {
    setSaid(null);
    void updater.takeUpdate({ ...wanted, web: false }, t);
  }

  function startOver() {
    updater.reset();
    setOffer(null);
  }

  return (
    <SettingCard
      icon={<RefreshCw className={isChecking ? "spin" : undefined} />}
      title={t("upd_title")}
      said={said}
      action={
        <Btn
          tone="ghost"
          disabled={isChecking || isBusy(state) || !updater.hasUpdateServer}
          onClick={() => void check()}
        >
          Check now
        </Btn>
      }
    >
      <Facts
        lines={[
          ["Running", running],
          ["Built as", builtVersion() || "(none)"],
        ]}
      />
      {offer && state.phase === "idle" && (
        <>
          <b>
            {offer.tag} is available. You have {running}.
          </b>
          <p className="small">{HOW[kind]}</p>
          <Btn disabled={kind === "none"} onClick={() => download(offer)}>
            {kind === "none" ? t("upd_not_here") : `Download and install ${offer.tag}`}
          </Btn>
        </>
      )}
      <Progress state={state} onApply={() => void updater.applyUpdate(t)} onStartOver={startOver} />
      {!offer && !said && (state.phase === "idle" || state.phase === "verifying") && (
        <p className="small">{updater.hasUpdateServer ? HINT : NO_UPDATE_SERVER}</p>
      )}
    </SettingCard>
  );
}

function Progress({
  state,
  onApply,
  onStartOver,
}: {
  state: UpdaterState;
  onApply: () => void;
  onStartOver: () => void;
}) {
  const t = useT();
  const { phase, message, received, total } = state;
  if (phase === "idle") return null;
  if (phase === "downloading")
    return (
      <>
        <DownloadProgress state={state} />
        <p className="small">
          {megabytes(received)}
          {total > 0 && ` of ${megabytes(total)}`} MB received
        </p>
      </>
    );
  if (phase === "error")
    return (
      <>
        <ErrorNote>{state.error}</ErrorNote>
        <Btn tone="ghost" onClick={onStartOver}>
          Start over
        </Btn>
      </>
    );
  return (
    <>
      <output className="flex items-center gap-2">
        {phase !== "ready" && <RefreshCw className="spin" />}
        {message}
      </output>
      {phase === "ready" && (
        <Btn onClick={onApply}>{t(state.silentInstall ? "upd_install_restart" : "upd_open_installer")}</Btn>
      )}
    </>
  );
}
