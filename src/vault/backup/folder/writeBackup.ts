import { APP_SLUG } from "@/base/config";
import type { Platform } from "@/platform/platform";
import { chosenFolder, mayWrite, noteFolderBackup } from "../../shared/backupFolder";
import { backupName, businessFolder, outdated } from "./folderNames";

/** Asks only after a press for a backup: the browser's question would take the keys of somebody who is billing. */
const isAllowed = (folder: FileSystemDirectoryHandle, isAsked = false) =>
  mayWrite(folder)
    .then((may) => may || (isAsked && mayWrite(folder, "requestPermission")))
    .catch(() => false);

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
  business: { id: string; name: string; isAsked?: boolean },
  record: () => Promise<Blob | null>,
): Promise<string | null> {
  const chosen = await chosenFolder(platform);
  // A page that is halted before it writes must not give old books the newest name.
  const name = backupName(new Date());
  const content = chosen && (await isAllowed(chosen, business.isAsked)) && (await record());
  if (!content) return null;
  const place = businessFolder(platform.storage, business.id, business.name);
  try {
    const programs = await chosen.getDirectoryHandle(APP_SLUG, { create: true });
    const folder = await programs.getDirectoryHandle(place, { create: true });
    await writeFile(folder, name, content);
    await removeOutdated(folder, name).catch(() => undefined);
  } catch (error) {
    noteFolderBackup(platform.storage, false);
    throw error;
  }
  noteFolderBackup(platform.storage, true);
  return `${APP_SLUG}/${place}/${name}`;
}
