import type { KeyValues, Platform } from "@/platform/platform";

const HANDLE_KEY = "ravelkit.backupDir";
const PREFS_KEY = "ravelkit.foldbak";
export const LAST_FOLDER_BACKUP_KEY = "ravelkit.foldbak_last";
const STORE = "keyval";

type Device = Pick<Platform, "databases" | "files">;

const openHandles = ({ databases }: Device) => databases.open("keyval-store", 1, [{ name: STORE }]);

/** Whether the owner can choose a folder for backups on this device. */
export const folderSupported = ({ files }: Pick<Platform, "files">): boolean => files.canPickFolder;

/** Lets the owner choose the folder, and answers its name. Rejects when he cancels. */
export async function pickFolder(device: Device): Promise<string> {
  const folder = await device.files.pickFolder();
  const handles = await openHandles(device);
  await handles.write([{ store: STORE, key: HANDLE_KEY, put: folder }]).finally(() => handles.close());
  return folder.name;
}

/** The folder that was chosen. */
export async function chosenFolder(device: Device): Promise<FileSystemDirectoryHandle | null> {
  const handles = await openHandles(device);
  const folder = await handles.get<FileSystemDirectoryHandle>(STORE, HANDLE_KEY).finally(() => handles.close());
  return folder?.kind === "directory" ? folder : null;
}

export const folderName = async (device: Device): Promise<string | null> => (await chosenFolder(device))?.name ?? null;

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
export const lastFolderBackup = (storage: KeyValues): string | null => storage.get(LAST_FOLDER_BACKUP_KEY);
