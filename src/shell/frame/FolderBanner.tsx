import { useEffect, useState } from "react";
import { toast } from "@/kit/Toaster";
import { useT } from "@/language/useT";
import { backUpNow, lookAtFolder, useBackupFolder } from "@/settings/shared/backupFolder";
import { platform } from "@/store/useBiz";
import { folderNow } from "@/vault/shared/backupFolder";

/** Tells whoever has unlocked that no backups reach the owner's folder any more. One press mends it, where that can be. */
export function FolderBanner() {
  const t = useT();
  const { folder, auto } = useBackupFolder();
  const [isPutOff, setPutOff] = useState(false);
  const [isBusy, setBusy] = useState(false);
  useEffect(() => {
    void lookAtFolder();
    return () => setPutOff(false);
  }, []);
  // A browser also forgets its permission while the page stands hidden for most of a day.
  useEffect(() => {
    const look = async () => {
      if ((await folderNow(platform).catch(() => null))?.trouble === "permission") await lookAtFolder();
    };
    return platform.page.onVisibility(() => void look());
  }, []);
  if (!auto || !folder?.trouble || isPutOff) return null;

  async function backUp() {
    setBusy(true);
    const { tone, text } = await backUpNow();
    setBusy(false);
    toast(text, tone === "bad" ? "err" : "ok");
  }

  const needsPermission = folder.trouble === "permission";
  return (
    <output className="banner flex-wrap">
      <p className="basis-56 wrap-anywhere max-sm:basis-full">
        {needsPermission
          ? `Backups into the folder "${folder.name}" are paused: the browser needs your permission again.`
          : `The last backup into the folder "${folder.name}" could not be written.`}
      </p>
      <button type="button" disabled={isBusy} onClick={() => void backUp()}>
        {needsPermission ? t("ai_allow") : t("retry")}
      </button>
      <button type="button" disabled={isBusy} onClick={() => setPutOff(true)}>
        {t("shell_later")}
      </button>
    </output>
  );
}
