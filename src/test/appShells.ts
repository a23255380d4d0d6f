import { createHash } from "node:crypto";
import type { FilePlugin, LiveUpdatePlugin, UpdateLauncher } from "../settings/updates/phonePlugins";

/** Stand-ins for what the phone app and the desktop app do about updates. They really download, and really compare. */

const sha256 = (file: Buffer) => createHash("sha256").update(file).digest("hex");

/** The disk and the line of a device. `installed` has the checksum of each file that was run. */
function newMachine() {
  const machine = {
    asked: [] as string[],
    installed: [] as string[],
    /** Every download stands still at its first third until this settles. */
    slowLine: Promise.resolve() as Promise<unknown>,
    async download(url: string, report: (received: number, total: number) => void) {
      machine.asked.push(url);
      // The local update host speaks no TLS.
      // eslint-disable-next-line no-restricted-globals -- this is the device itself, outside the program
      const response = await fetch(url.replace("https://localhost:", "http://localhost:"));
      if (!response.ok) throw new Error(`The server answered ${response.status}.`);
      const file = Buffer.from(await response.arrayBuffer());
      report(Math.floor(file.length / 3), file.length);
      await machine.slowLine;
      report(file.length, file.length);
      return file;
    },
  };
  return machine;
}

function newEvent<T>() {
  const listeners = new Set<(event: T) => void>();
  return {
    send: (event: T) => listeners.forEach((listener) => listener(event)),
    async addListener(_: string, listener: (event: T) => void) {
      listeners.add(listener);
      return { remove: async () => void listeners.delete(listener) };
    },
  };
}

/** The Android app with build number 12: `createTestPlatform({ phone: testPhoneApp() })`. */
export function testPhoneApp() {
  const cache = new Map<string, Buffer>();
  const machine = Object.assign(newMachine(), { cache, mayInstall: true, starts: 0 });
  const progress = newEvent<{ bytes: number; contentLength: number }>();
  const percentage = newEvent<{ percent: number }>();
  const cached = (name: string) => cache.get(name) ?? Promise.reject(new Error("There is no such file."));

  const Filesystem: FilePlugin = {
    addListener: progress.addListener,
    async downloadFile({ url, path }) {
      cache.delete(path);
      cache.set(path, await machine.download(url, (bytes, contentLength) => progress.send({ bytes, contentLength })));
    },
  };
  const UpdateLauncher: UpdateLauncher = {
    async sha256({ name }) {
      const file = await cached(name);
      return { sha256: sha256(file).toUpperCase(), bytes: file.length };
    },
    discard: async ({ name }) => void cache.delete(name),
    canInstall: async () => ({ allowed: machine.mayInstall }),
    async install({ name }) {
      if (!machine.mayInstall) throw new Error("java.lang.SecurityException");
      machine.installed.push(sha256(await cached(name)));
    },
  };
  const CapacitorUpdater: LiveUpdatePlugin = {
    addListener: percentage.addListener,
    async download({ url, version, checksum }) {
      const bundle = await machine.download(url, (got, all) =>
        percentage.send({ percent: Math.floor((got / all) * 100) }),
      );
      if (sha256(bundle) !== checksum) throw new Error("Checksum failed.");
      cache.set(`bundle-${version}`, bundle);
      return { id: `bundle-${version}` };
    },
    set: async ({ id }) => void machine.installed.push(sha256(await cached(id))),
    notifyAppReady: async () => machine.starts++,
  };
  const App = { getInfo: async () => ({ build: "12" }) };
  return { system: "android", plugins: { Filesystem, UpdateLauncher, CapacitorUpdater, App }, machine };
}

/** The Windows app: `createTestPlatform({ desktop: testDesktopApp().invoke })`. It checks no signature itself. */
export function testDesktopApp() {
  const machine = newMachine();
  let installer: Buffer | null = null;

  async function invoke(command: string, values: Record<string, unknown> = {}): Promise<unknown> {
    if (command === "upd_download") {
      const channel = values.channel as (progress: object) => void;
      installer = null;
      const file = await machine.download(values.url as string, (received, total) => channel({ received, total }));
      // Its commands fail with a bare text.
      if (sha256(file) !== values.sha256) return Promise.reject("Checksum failed.");
      installer = file;
    } else if (!installer) return Promise.reject("Nothing was downloaded.");
    else if (command === "upd_path") return "C:\\Temp\\setup.exe";
    else if (command === "upd_apply") machine.installed.push(sha256(installer));
    else return Promise.reject(`There is no command ${command}.`);
  }
  return { invoke, machine };
}
