import type { KeyValues, Platform } from "@/platform/platform";

const HANDLE_KEY = "ravelkit.backupDir";
const PREFS_KEY = "ravelkit.foldbak";
const LAST_KEY = "ravelkit.foldbak_last";
/** There while the latest backup could not be written. */
const FAILED_KEY = "ravelkit.foldbak_failed";
const STORE = "keyval";

type Device = Pick<Platform, "databases" | "files" | "storage">;

const openHandles = ({ databases }: Device) => databases.open("keyval-store", 1, [{ name: STORE }]);

/** Whether the owner can choose a folder for backups on this device. */
export const folderSupported = ({ files }: Pick<Platform, "files">): boolean => files.canPickFolder;

/** Lets the owner choose the folder, and answers its name. Rejects when he cancels. */
export async function pickFolder(device: Device): Promise<string> {
  const folder = await device.files.pickFolder();
  const handles = await openHandles(device);
  await handles.write([{ store: STORE, key: HANDLE_KEY, put: folder }]).finally(() => handles.close());
  device.storage.remove(FAILED_KEY);
  return folder.name;
}

/** The folder that was chosen. */
export async function chosenFolder(device: Device): Promise<FileSystemDirectoryHandle | null> {
  const handles = await openHandles(device);
  const folder = await handles.get<FileSystemDirectoryHandle>(STORE, HANDLE_KEY).finally(() => handles.close());
  return folder?.kind === "directory" ? folder : null;
}

type Asking = (options: { mode: "readwrite" }) => Promise<PermissionState>;

/** Whether the browser lets the program write into a folder; with "requestPermission" it asks the owner, after a tap. */
export const mayWrite = async (
  folder: FileSystemDirectoryHandle,
  how: "queryPermission" | "requestPermission" = "queryPermission",
): Promise<boolean> =>
  (await (folder as unknown as Record<typeof how, Asking>)[how]({ mode: "readwrite" })) === "granted";

export interface BackupFolder {
  name: string;
  /** Why nothing is written there: a closed browser forgets its permission, and a disk may be full or gone. */
  trouble: "permission" | "failure" | null;
}

/** The chosen folder as it is now. */
export async function folderNow(device: Device): Promise<BackupFolder | null> {
  const folder = folderSupported(device) ? await chosenFolder(device) : null;
  if (!folder) return null;
  const isOpen = await mayWrite(folder).catch(() => false);
  return { name: folder.name, trouble: isOpen ? (device.storage.get(FAILED_KEY) && "failure") || null : "permission" };
}

/** Backups are automatic until the owner switches that off. */
export function folderPrefs(storage: KeyValues): { auto: boolean } {
  try {
    return { auto: (JSON.parse(storage.get(PREFS_KEY) ?? "") as { auto?: unknown }).auto !== false };
  } catch {
    return { auto: true };
  }
}

export const setFolderPrefs = (storage: KeyValues, prefs: { auto: boolean }): void =>
  void storage.set(PREFS_KEY, JSON.stringify(prefs));

/** When a backup was last written, as an ISO time. */
export const lastFolderBackup = (storage: KeyValues): string | null => storage.get(LAST_KEY);

/** Notes how the writing of a backup has ended. */
export function noteFolderBackup(storage: KeyValues, isWritten: boolean): void {
  if (!isWritten) return void storage.set(FAILED_KEY, "1");
  storage.remove(FAILED_KEY);
  storage.set(LAST_KEY, new Date().toISOString());
}
