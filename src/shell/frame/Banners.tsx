import { useEffect } from "react";
import { cn } from "@/base/classNames";
import { useLeave } from "@/kit/Unsaved";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { enableCloudSync } from "@/settings/shared/restart";
import { platform, useBiz } from "@/store/useBiz";
import { accountGate } from "../gates/useAccount";
import { UpdateBanner } from "../updates/UpdateBanner";
import { CloudBackupBanner } from "./CloudBackupBanner";
import { FolderBanner } from "./FolderBanner";
import { KeepDataBanner } from "./KeepDataBanner";

const NOTE_MS = 6000;
const NUMBERS_SHOWN = 4;

/** What must be read on every page, above everything else. */
export function Banners() {
  const storageFull = useBiz((state) => state.storageFull);
  return (
    <>
      {storageFull && <StorageFullBanner />}
      <CloudBackupBanner />
      <FolderBanner />
      <KeepDataBanner />
      <UpdateBanner />
      <SyncNoteBanner />
      <CloudOffBanner />
      <NewDeviceBanner />
    </>
  );
}

function StorageFullBanner() {
  const t = useT();
  return (
    <div className="banner banner-bad" role="alert">
      <p>{t("shell_store_full")}</p>
      <PermittedLink to="/settings">{t("settings")}</PermittedLink>
    </div>
  );
}

/** Reminds the owner that he stopped the sync; loading the page again starts it. */
function CloudOffBanner() {
  const cloudOff = useBiz((state) => state.cloudOff);
  if (!cloudOff || !platform.signIn.configured) return null;

  return (
    <button type="button" className="banner w-full text-start" onClick={() => void enableCloudSync()}>
      <span className="grow">Offline mode — cloud sync is off. Tap to enable.</span>
      <b className="underline">Enable</b>
    </button>
  );
}

/** Our server serves this device only after a code. The work goes on without it. */
function NewDeviceBanner() {
  const isRefused = useBiz((state) => !state.cloudOff && state.liveSync.error === "NEW_DEVICE");
  const [leave, question] = useLeave();
  if (!isRefused) return null;

  return (
    <>
      <button type="button" className="banner w-full text-start" onClick={() => leave(accountGate.askForCode)}>
        <span className="grow">Cloud sync needs a code from your email. Tap to enter it.</span>
        <b className="underline">Enter code</b>
      </button>
      {question}
    </>
  );
}

/**
 * Tells what came in from other devices or from the staff copy. A note with nothing to check is a passing one: it goes by
 * itself, and stands beside the sync sign, where the page doesn't move under a finger for it.
 */
export function SyncNoteBanner({ passing = false }) {
  const t = useT();
  const note = useBiz(({ syncNote }) => (Boolean(syncNote?.auto) === passing ? syncNote : null));
  const dismiss = useBiz((state) => state.dismissSyncNote);

  useEffect(() => {
    if (!note?.auto) return;
    const timer = setTimeout(dismiss, NOTE_MS);
    return () => clearTimeout(timer);
  }, [note, dismiss]);

  if (!note) return null;
  const [news, ...toCheck] = note.text.split("\n");
  const numbers = note.dupes.slice(0, NUMBERS_SHOWN).join(", ") + (note.dupes.length > NUMBERS_SHOWN ? "…" : "");
  return (
    <output className={cn("banner", passing && "banner-passing")}>
      <p className={passing ? "line-clamp-3 pt-0.5 lg:line-clamp-2" : "max-h-[80dvh] overflow-y-auto"}>
        <b>{news}</b>
        {numbers &&
          ` Both devices used the number ${numbers}. Bill from one device at a time, or cancel one copy with a credit note.`}
        {toCheck.map((line) => (
          <span key={line} className="mt-1 block">
            {line}
          </span>
        ))}
      </p>
      <button type="button" onClick={dismiss}>
        {t("lv_ok")}
      </button>
    </output>
  );
}
