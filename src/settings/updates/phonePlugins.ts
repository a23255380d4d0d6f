import type { PhoneShell } from "@/platform/device";

interface Listening {
  remove(): Promise<void>;
}

/** "Filesystem": downloads into the app's cache. */
export interface FilePlugin {
  downloadFile(wish: { url: string; path: string; directory: "CACHE"; progress: boolean }): Promise<unknown>;
  addListener(event: "progress", listener: (at: { bytes: number; contentLength: number }) => void): Promise<Listening>;
}

/** The phone app's own plugin. Each name is that of a file in the cache. */
export interface UpdateLauncher {
  sha256(file: { name: string }): Promise<{ sha256: string; bytes: number }>;
  discard(file: { name: string }): Promise<void>;
  /** Hands the package to the phone's installer. */
  install(file: { name: string }): Promise<void>;
  canInstall(): Promise<{ allowed: boolean }>;
}

/** "CapacitorUpdater": exchanges the program inside the phone app. */
export interface LiveUpdatePlugin {
  /** Rejects when the bundle does not have this checksum. */
  download(bundle: { url: string; version: string; checksum: string }): Promise<{ id: string }>;
  /** Starts the program anew on this bundle. */
  set(bundle: { id: string }): Promise<void>;
  notifyAppReady(): Promise<unknown>;
  addListener(event: "download", listener: (at: { percent: number }) => void): Promise<Listening>;
}

/** The live-update plugin, which only the Android app has. */
export const otaPlugin = (phone: PhoneShell) =>
  phone.system() === "android" ? phone.plugin<LiveUpdatePlugin>("CapacitorUpdater") : null;

/** The build number of the installed phone app; 0 when it cannot be read. */
export async function nativeBuild(phone: PhoneShell): Promise<number> {
  try {
    return Number((await phone.plugin<{ getInfo(): Promise<{ build: string }> }>("App")?.getInfo())?.build) || 0;
  } catch {
    return 0;
  }
}

/** Does some work while a listener hears a plugin, and takes the listener away whatever comes of it. */
export async function whileListening<T>(added: Promise<Listening>, work: () => Promise<T>): Promise<T> {
  const listening = await added;
  try {
    return await work();
  } finally {
    await Promise.allSettled([listening.remove()]);
  }
}
