import { APP_SLUG } from "@/base/config";
import type { Platform } from "@/platform/platform";
import { LAST_FOLDER_BACKUP_KEY, chosenFolder } from "../../shared/backupFolder";
import { backupName, businessFolder, outdated } from "./folderNames";

type Asking = (options: { mode: "readwrite" }) => Promise<PermissionState>;

async function isAllowed(folder: FileSystemDirectoryHandle): Promise<boolean> {
  const guarded = folder as unknown as Record<"queryPermission" | "requestPermission", Asking>;
  const wanted = { mode: "readwrite" } as const;
  try {
    return (
      (await guarded.queryPermission(wanted)) === "granted" || (await guarded.requestPermission(wanted)) === "granted"
    );
  } catch {
    // Asking throws unless the user has just tapped.
    return false;
  }
}

async function writeFile(folder: FileSystemDirectoryHandle, name: string, content: Blob) {
  const file = await folder.getFileHandle(name, { create: true });
  try {
    // What the file held before stays until this is closed.
    const writing = await file.createWritable();
    await writing.write(content);
    await writing.close();
  } catch (error) {
    // An empty file would look like a backup, and push a real one out.
    if ((await file.getFile()).size === 0) await folder.removeEntry(name);
    throw error;
  }
}

async function removeOutdated(folder: FileSystemDirectoryHandle, written: string) {
  const names: string[] = [];
  for await (const name of folder.keys()) names.push(name);
  for (const name of outdated(names, written)) await folder.removeEntry(name).catch(() => undefined);
}

/**
 * Writes a business into the chosen folder and answers the path; null when there is no folder, no permission or no
 * record. The record is asked for after the permission, which must follow the tap at once.
 */
export async function writeBackup(
  platform: Platform,
  business: { id: string; name: string },
  record: () => Promise<Blob | null>,
): Promise<string | null> {
  const chosen = await chosenFolder(platform);
  const content = chosen && (await isAllowed(chosen)) && (await record());
  if (!content) return null;
  const place = businessFolder(platform.storage, business.id, business.name);
  const programs = await chosen.getDirectoryHandle(APP_SLUG, { create: true });
  const folder = await programs.getDirectoryHandle(place, { create: true });
  const name = backupName(new Date());
  await writeFile(folder, name, content);
  await removeOutdated(folder, name).catch(() => undefined);
  platform.storage.set(LAST_FOLDER_BACKUP_KEY, new Date().toISOString());
  return `${APP_SLUG}/${place}/${name}`;
}
