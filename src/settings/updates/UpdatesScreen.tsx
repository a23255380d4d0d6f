import { Download, RefreshCw, SlidersHorizontal } from "lucide-react";
import { useEffect, useState } from "react";
import { APP_NAME } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { Facts } from "@/kit/DetailSheet";
import { InfoNote, WarnNote } from "@/kit/Note";
import { SwitchRow } from "@/kit/Switch";
import { useT } from "@/language/useT";
import { SectionShell } from "../shared/SectionShell";
import { SettingCard } from "../shared/SettingCard";
import { isBusy, NO_UPDATE_SERVER, updater, useAutoUpdate, useUpdaterState } from "../shared/updater";
import { builtVersion } from "../shared/versions";
import { UpdatePanel } from "./UpdatePanel";
import { useUpdateCheck } from "./useUpdateCheck";

const PLATFORMS = { android: "Android App", windows: "Windows Desktop", none: "Web Client" };

/** The page /settings/updates: which version runs, and the way to a newer one. */
export function UpdatesScreen() {
  const t = useT();
  return (
    <SectionShell title={t("upd_title")} sub="Manage application versions and over-the-air updates.">
      <VersionCard />
      <PermissionCard />
      <PreferencesCard />
    </SectionShell>
  );
}

function VersionCard() {
  const state = useUpdaterState();
  const { offer, error, checking, check } = useUpdateCheck();
  const withoutOffer = state.phase === "ready" ? "Update ready to install" : `${APP_NAME} is up to date`;

  function startOver() {
    updater.reset();
    check();
  }

  return (
    <SettingCard
      icon={<Download />}
      title={<span aria-live="polite">{offer ? `Update available: v${offer.tag}` : withoutOffer}</span>}
      sub={`Running v${builtVersion()} · Platform: ${PLATFORMS[updater.updaterKind()]}`}
      action={
        <Btn
          tone="ghost"
          icon={<RefreshCw />}
          busy={checking}
          disabled={checking || isBusy(state) || !updater.hasUpdateServer}
          onClick={check}
        >
          <span className="max-sm:sr-only">Check now</span>
        </Btn>
      }
    >
      <UpdatePanel state={state} offer={offer} onStartOver={startOver} />
      {error && state.phase !== "error" && <WarnNote>Could not reach update server: {error}</WarnNote>}
      {!updater.hasUpdateServer && <InfoNote>{NO_UPDATE_SERVER}</InfoNote>}
    </SettingCard>
  );
}

function PermissionCard() {
  const [mayInstall, setMayInstall] = useState(true);
  useEffect(() => void updater.canInstallDirectly().then(setMayInstall), []);
  if (mayInstall || updater.updaterKind() !== "android") return null;
  return (
    <WarnNote>
      <b className="block">Android install permission needed</b>
      Android requires permission to install updates directly inside {APP_NAME}. If the installer does not open, please
      enable:
      <code className="mt-2 block rounded border p-2 text-xs">
        Settings → Apps → Special app access → Install unknown apps → {APP_NAME} → Allow
      </code>
    </WarnNote>
  );
}

function PreferencesCard() {
  const auto = useAutoUpdate();
  return (
    <SettingCard icon={<SlidersHorizontal />} title="Update preferences">
      <SwitchRow
        label="Automatic background download"
        name="Install updates automatically"
        sub="Automatically stage new verified updates in the background when connected."
        on={auto.on}
        onChange={auto.set}
      />
      <Facts
        lines={[
          ["Current Version", `v${updater.installedVer() || builtVersion()}`],
          ["Build Tag", `v${builtVersion()}`],
          ["Update Channel", updater.hasUpdateServer ? `${APP_NAME} update server` : "None"],
        ]}
      />
    </SettingCard>
  );
}
