import { create } from "zustand";
import { APP_SLUG } from "@/base/config";
import { t } from "@/language/dictionary";
import { platform, useBiz } from "@/store/useBiz";
import {
  type BackupFolder,
  folderNow,
  folderPrefs,
  lastFolderBackup,
  pickFolder,
  setFolderPrefs,
} from "@/vault/shared/backupFolder";
import type { Said } from "./OutcomeNote";

const readSettings = () => ({
  auto: folderPrefs(platform.storage).auto,
  last: lastFolderBackup(platform.storage),
});

/** The folder for backups, as every screen shows it. */
export const useBackupFolder = create(() => ({ folder: null as BackupFolder | null, ...readSettings() }));

/** Looks again at the folder, which the browser or the owner may have closed. */
export async function lookAtFolder(): Promise<void> {
  const folder = await folderNow(platform).catch(() => null);
  useBackupFolder.setState({ folder, ...readSettings() });
}

/** Writes backups there by themselves, or no more. */
export function setAutoBackup(auto: boolean) {
  setFolderPrefs(platform.storage, { auto });
  useBackupFolder.setState({ auto });
}

/** Lets the owner choose the folder. */
export async function chooseFolder(): Promise<Said> {
  const name = await pickFolder(platform).catch(() => null);
  if (name === null) return { tone: "plain", text: "No folder was chosen." };
  await lookAtFolder();
  return { tone: "ok", text: `Folder set: ${name}/${APP_SLUG}` };
}

/** Writes a backup now. Where the browser has forgotten that it may, it asks: so only right after a tap. */
export async function backUpNow(): Promise<Said> {
  const { lang, backUpToFolder } = useBiz.getState();
  const done = await backUpToFolder().catch(() => null);
  await lookAtFolder();
  if (!done) return { tone: "bad", text: "Backup failed." };
  if (done.ok) return { tone: "ok", text: `Saved: ${done.path}` };
  const isLocked = done.reason === "locked";
  return { tone: "bad", text: isLocked ? t(lang, "st_open_first") : "Permission denied — choose the folder again." };
}
