import type { KeyValues } from "@/platform/platform";

/** What a customer meets after scanning: the website's own form, or the shop's page on Google. */
export interface QrSettings {
  mode: "form" | "google";
  message: string;
  googleUrl: string;
}

/** The feedback QR of a business. Only this device knows it. */
export interface FeedbackQrConfig extends QrSettings {
  code: string;
}

export const USUAL_MESSAGE = "Your feedback will help us improve.";

const configKey = (bizId: string) => `fbInbox_${bizId}`;

/** The saved QR; a damaged one is none. */
export function readQr(storage: KeyValues, bizId: string): FeedbackQrConfig | undefined {
  try {
    const { code, mode, message, googleUrl } = JSON.parse(storage.get(configKey(bizId)) ?? "") as FeedbackQrConfig;
    if (!code) return undefined;
    return { code, mode: mode === "google" ? mode : "form", message: message || "", googleUrl: googleUrl || "" };
  } catch {
    return undefined;
  }
}

export function saveQr(storage: KeyValues, bizId: string, config: FeedbackQrConfig): void {
  storage.set(configKey(bizId), JSON.stringify(config));
}

/** What proves to the website that an inbox is this device's, without an account. Empty when it cannot be kept. */
export function ownerSecret(storage: KeyValues, bizId: string): string {
  const key = `fbSecret_${bizId}`;
  const known = storage.get(key) ?? "";
  if (/^[0-9a-f]{32,}$/i.test(known)) return known;
  const bytes = crypto.getRandomValues(new Uint8Array(32));
  const secret = Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("");
  return storage.set(key, secret) === "ok" ? secret : "";
}
