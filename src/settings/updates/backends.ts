import type { DesktopShell, PhoneShell } from "@/platform/device";
import { type FilePlugin, otaPlugin, type UpdateLauncher, whileListening } from "./phonePlugins";
import type { createReleases } from "./updateManifest";
import type { Translate } from "./updateTexts";

interface Download {
  url: string;
  /** Empty when the release was published without a checksum; the runner refuses it afterwards. */
  sha: string;
  version: string;
  translate: Translate;
  report(received: number, total: number): void;
}

/** The file is not the one that the publisher has named or signed. */
export class RefusedFile extends Error {}

/** One way to get an update onto a device. */
export interface Backend {
  name: "Windows" | "Android" | "AndroidWeb";
  /** Installing asks the user nothing more. */
  silent: boolean;
  available(): boolean;
  /** Downloads and checks the file, and gives what `install` needs to find it. */
  download(download: Download): Promise<string>;
  install(staged: string): Promise<void>;
  /** What an earlier download of this checksum left behind; empty when there is nothing. */
  kept?(sha: string): Promise<string>;
  mayInstall?(): Promise<boolean>;
}

const PACKAGE = { name: "ravelkit-update.apk" };

const isAndroidApp = (phone: PhoneShell) => phone.isNativeApp && phone.onAndroid();

function needed<T>(plugin: T | null, otherwise = "This app version cannot install updates."): T {
  if (!plugin) throw new Error(otherwise);
  return plugin;
}

/** The installer of the Windows app. The desktop app is told of none that the publisher has not signed. */
export const windowsBackend = (
  desktop: DesktopShell,
  build: { isDesktop: boolean },
  { exeSigFor, isExeSigned }: ReturnType<typeof createReleases>,
): Backend => ({
  name: "Windows",
  silent: true,
  available: () => build.isDesktop && desktop.available,
  async download({ url, sha, version, report }) {
    if (!sha) return "";
    if (!(await isExeSigned(version, url, sha))) {
      throw new RefusedFile("This installer does not carry the publisher's signature.");
    }
    const channel = desktop.channel<{ received?: number; total?: number }>(({ received, total }) =>
      report(received ?? 0, total ?? 0),
    );
    await desktop.invoke("upd_download", { url, sha256: sha, channel, version, sig: exeSigFor(sha) });
    return desktop.invoke<string>("upd_path");
  },
  install: () => desktop.invoke("upd_apply"),
});

/** The package of the Android app. The phone's own installer checks who made it, and asks the user. */
export function androidBackend(phone: PhoneShell): Backend {
  const launcher = () => needed(phone.plugin<UpdateLauncher>("UpdateLauncher"));
  const cacheHolds = async (sha: string) =>
    (await launcher().sha256(PACKAGE)).sha256.toLowerCase() === sha.toLowerCase();

  return {
    name: "Android",
    silent: false,
    available: () => isAndroidApp(phone),
    async download({ url, sha, translate, report }) {
      const files = needed(phone.plugin<FilePlugin>("Filesystem"));
      await whileListening(
        files.addListener("progress", ({ bytes, contentLength }) => report(bytes, contentLength)),
        () => files.downloadFile({ url, path: PACKAGE.name, directory: "CACHE", progress: true }),
      );
      if (sha && !(await cacheHolds(sha))) {
        await Promise.allSettled([launcher().discard(PACKAGE)]);
        throw new RefusedFile(translate("upd_hash_mismatch"));
      }
      report(1, 1);
      return PACKAGE.name;
    },
    install: async (name) => launcher().install({ name }),
    kept: async (sha) => ((await cacheHolds(sha)) ? PACKAGE.name : ""),
    mayInstall: async () => (await launcher().canInstall()).allowed,
  };
}

/** A web release for the Android app. Its progress comes in percent, not in bytes. */
export const webBackend = (phone: PhoneShell): Backend => ({
  name: "AndroidWeb",
  silent: true,
  available: () => isAndroidApp(phone),
  async download({ url, sha, version, report }) {
    const live = needed(otaPlugin(phone), "This app version cannot take live updates. Install the latest app once.");
    const { id } = await whileListening(
      live.addListener("download", ({ percent }) => report(percent, 100)),
      () => live.download({ url, version, checksum: sha }),
    );
    report(100, 100);
    return id;
  },
  install: async (id) => needed(otaPlugin(phone), "Live update is not available.").set({ id }),
});
