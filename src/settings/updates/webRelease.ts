import { asText } from "@/base/unknown";
import type { PhoneShell } from "@/platform/device";
import { isSignedBy } from "@/vault/shared/signature";
import { cmpVer, withoutV } from "../shared/versions";
import { nativeBuild, otaPlugin } from "./phonePlugins";
import { reasonOf } from "./updateTexts";

/** A newer program for the Android app that is installed: no installer is needed. */
export interface WebRelease {
  version: string;
  url: string;
  sha256: string;
  /** The lowest build number of the phone app that can run it. */
  minNative: number;
  notes?: string;
  sig: string;
}

/** A published SHA-256 in lower case; empty when it is none. */
export const checksumOf = (value: unknown) => (/^[\da-f]{64}$/i.test(asText(value)) ? asText(value).toLowerCase() : "");

/** The "web" entry of the manifest; null unless all of it is in order. */
export function parseWeb(raw: unknown): WebRelease | null {
  if (!raw || typeof raw !== "object") return null;
  const entry = raw as Record<string, unknown>;
  const release = {
    version: withoutV(asText(entry.version)),
    url: asText(entry.url),
    sha256: checksumOf(entry.sha256),
    minNative: entry.minNative && typeof entry.minNative === "object" ? NaN : Number(entry.minNative),
    notes: asText(entry.notes) || undefined,
    sig: asText(entry.sig),
  };
  const { version, url, sha256, minNative, sig } = release;
  const isSound = /^\d+(\.\d+)*$/.test(version) && url.startsWith("https://") && sha256 && Number.isInteger(minNative);
  return isSound && sig ? release : null;
}

/** What the publisher signs of a web release. */
const otaPayload = ({ version, url, sha256, minNative }: WebRelease) => [version, url, sha256, minNative].join("\n");

/** Whether the publisher with this public key signed the release. */
const verifyWeb = (release: WebRelease, key: string) => isSignedBy(key, otaPayload(release), release.sig);

/** The release when this phone may take it: it is newer, the app can run it, and the publisher signed it. */
export async function usableWeb(phone: PhoneShell, release: WebRelease | null, installed: string, key: string) {
  if (!release || cmpVer(installed, release.version) >= 0 || !otaPlugin(phone)) return null;
  if ((await nativeBuild(phone)) < release.minNative) return null;
  if (await verifyWeb(release, key)) return release;
  console.warn("[ota] web release signature did not verify; ignoring it");
  return null;
}

/** Tells the phone app that the program has started. Without that, it goes back to the bundle before. */
export async function otaReady(phone: PhoneShell): Promise<void> {
  try {
    await otaPlugin(phone)?.notifyAppReady();
  } catch (failure) {
    console.warn("[ota] notifyAppReady failed:", reasonOf(failure));
  }
}
