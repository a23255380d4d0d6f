import { IS_DESKTOP, IS_HATU, OTA_PUBLIC_KEY, UPDATE_HOST, UPDATE_MANIFEST } from "@/base/config";
import { asText } from "@/base/unknown";
import type { Platform } from "@/platform/platform";
import { isSignedBy } from "@/vault/shared/signature";
import { builtVersion, cmpVer, withoutV } from "../shared/versions";
import { checksumOf, parseWeb, usableWeb, type WebRelease } from "./webRelease";

/** What a build knows of its updates. */
export const THIS_BUILD = {
  host: UPDATE_HOST,
  manifest: UPDATE_MANIFEST,
  publicKey: OTA_PUBLIC_KEY,
  isDesktop: IS_DESKTOP,
};
type UpdateSettings = typeof THIS_BUILD;

/** The manifest as it was read. A checksum that was not published is empty. */
export interface Latest {
  tag: string;
  notes?: string;
  /** The installer for this device. */
  url: string;
  apkUrl: string;
  exeUrl: string;
  apkSha256: string;
  exeSha256: string;
  web: WebRelease | null;
}

/** The one update that a device is offered. */
export interface UpdateOffer {
  tag: string;
  url: string;
  sha: string;
  note?: string;
  /** A web release, not an installer. */
  web: boolean;
  /** A Windows installer that the publisher has not signed: no screen may lead to its address. */
  isUnsigned?: boolean;
}

const AUTO_UPDATE = "ravelkit.autoUpdate";
const USUAL_FILES = IS_HATU
  ? { apk: "hatuvesk/hatuvesk-latest.apk", exe: "hatuvesk/HatuVesk-Setup-latest.exe" }
  : { apk: "ravelkit-latest.apk", exe: "Ravelkit-Setup-latest.exe" };

/** What the publisher signs of a Windows installer. */
const exePayload = (tag: string, url: string, sha: string) => [tag, url, sha.toLowerCase()].join("\n");

/** What is published, and which of it suits this device. */
export function createReleases({ network, phone, storage, page }: Platform, build: UpdateSettings) {
  const exeSignatures = new Map<string, string>();
  const exeSigFor = (sha: string) => exeSignatures.get(sha.toLowerCase()) ?? "";
  const isApk = () => phone.onAndroid();
  const shaFor = (latest: Latest, android = isApk()) => (android ? latest.apkSha256 : latest.exeSha256);

  async function readManifest(): Promise<Record<string, unknown> | null> {
    const response = await network.request(build.manifest, { cache: "no-store" });
    return response.ok ? ((await response.json()) as Record<string, unknown> | null) : null;
  }

  return {
    /** False in a build that names no manifest: it never asks anybody. */
    hasUpdateServer: Boolean(build.manifest),
    isApk,
    /** The published checksum of this device's installer. */
    shaFor,

    /** The version of the installed app; empty in a plain browser, which always runs the newest one. */
    installedVer: () => (phone.isNativeAppNow() || build.isDesktop ? builtVersion() : ""),

    /** The newest published version. Rejects with "no net" when it cannot be had. */
    async fetchLatest(android = isApk()): Promise<Latest> {
      const published = build.manifest ? await readManifest().catch(() => null) : null;
      const tag = withoutV(asText(published?.latest));
      if (!published || !tag) throw new Error("no net");
      const [apkUrl, exeUrl] = (["apk", "exe"] as const).map(
        (kind) => asText(published[kind]) || (build.host && `${build.host}/${USUAL_FILES[kind]}`),
      );
      const exeSha256 = checksumOf(published.exeSha256);
      if (exeSha256 && typeof published.exeSig === "string") exeSignatures.set(exeSha256, published.exeSig);
      return {
        tag,
        notes: asText(published.notes) || undefined,
        url: android ? apkUrl : exeUrl,
        apkUrl,
        exeUrl,
        apkSha256: checksumOf(published.apkSha256),
        exeSha256,
        web: parseWeb(published.web),
      };
    },

    /** A usable web release, else a newer installer, else nothing. */
    async pickUpdate(installed: string, latest: Latest, android = isApk()): Promise<UpdateOffer | null> {
      const web = android && (await usableWeb(phone, latest.web, installed, build.publicKey));
      if (web) return { tag: web.version, url: web.url, sha: web.sha256, note: web.notes, web: true };
      if (cmpVer(installed, latest.tag) >= 0) return null;
      return { tag: latest.tag, url: latest.url, sha: shaFor(latest, android), note: latest.notes, web: false };
    },

    /** The signature that was published with the Windows installer of this checksum. */
    exeSigFor,
    /** Whether the publisher has signed this version, address and checksum of a Windows installer. */
    isExeSigned: (tag: string, url: string, sha: string) =>
      isSignedBy(build.publicKey, exePayload(tag, url, sha), exeSigFor(sha)),
    /** Opens an address of the manifest outside the app. */
    openUpdateUrl: (url: string) => page.openUrl(url),

    /** Whether an update is downloaded at the start without a question. Installing always waits for the user. */
    autoUpdateAllowed: () => storage.get(AUTO_UPDATE) === "1",
    setAutoUpdateAllowed: (on: boolean) => void storage.set(AUTO_UPDATE, on ? "1" : "0"),
  };
}
