import { APP_ID } from "@/base/config";
import type { Platform } from "@/platform/platform";

/** What the phone's own prompt says. */
export interface FingerPrompt {
  title: string;
  cancel: string;
}

interface Prompted {
  server: string;
  title: string;
  negativeButtonText: string;
}

/** The phone's store for secrets that only a finger or a face releases. */
export interface CredentialStore {
  isAvailable(): Promise<{ isAvailable: boolean }>;
  setCredentials(credential: Prompted & { username: string; password: string; accessControl: number }): Promise<void>;
  getSecureCredentials(request: Prompted): Promise<{ password?: string }>;
  deleteCredentials(request: { server: string }): Promise<void>;
}

const ON = `${APP_ID}.bio.on`;
const ASKED = `${APP_ID}.bio.asked`;
const server = `${APP_ID}.owner-pin`;
/** The phone forgets the secret as soon as a finger is added or removed. */
const ENROLLED_NOW = 1;

function isForgotten(error: unknown): boolean {
  const { code, message = "" } = (error ?? {}) as { code?: string | number; message?: string };
  return String(code) === "21" || /invalidat|not found|no protected/i.test(message);
}

export type Fingerprint = ReturnType<typeof createFingerprint>;

/** Opening with a fingerprint: the phone app keeps the owner's PIN behind its sensor. Nothing here throws. */
export function createFingerprint({ phone, storage }: Pick<Platform, "phone" | "storage">) {
  let isOfferDue = false;
  const bioOn = () => phone.isNativeAppNow() && storage.get(ON) === "1";
  const markAsked = () => void storage.set(ASKED, "1");
  const prompted = ({ title, cancel }: FingerPrompt) => ({ server, title, negativeButtonText: cancel });
  /** Rejects where the plugin is missing, as for any other failure. */
  const ask = async <T>(call: (store: CredentialStore) => Promise<T>) =>
    call(phone.plugin<CredentialStore>("NativeBiometric")!);

  async function bioDisable() {
    storage.remove(ON);
    await ask((store) => store.deleteCredentials({ server })).catch(() => undefined);
  }

  /** Off, and to be offered again. */
  async function reset() {
    await bioDisable();
    storage.remove(ASKED);
  }

  return {
    bioOn,
    bioDisable,
    markAsked,
    bioAvailable: () => ask(async (store) => (await store.isAvailable()).isAvailable).catch(() => false),

    bioEnable: (password: string, prompt: FingerPrompt) =>
      ask(async (store) => {
        await store.setCredentials({ ...prompted(prompt), username: "owner", password, accessControl: ENROLLED_NOW });
        storage.set(ON, "1");
        markAsked();
        return true;
      }).catch(() => false),

    /** Asks for the finger; null when that was cancelled or failed. */
    async bioGetPin(prompt: FingerPrompt): Promise<string | null> {
      try {
        return (await ask((store) => store.getSecureCredentials(prompted(prompt)))).password || null;
      } catch (error) {
        if (isForgotten(error)) await reset();
        return null;
      }
    },

    /** The sensor still holds a PIN that was changed, or erased with the vault. */
    async bioResetForNewPin() {
      if (storage.get(ON) === "1") await reset();
    },

    /** Lets the program offer it once, after the unlock that follows. */
    markOfferAfterPin() {
      if (!bioOn() && storage.get(ASKED) !== "1") isOfferDue = true;
    },

    /** Takes that offer, and answers whether there was one. */
    takeOffer(): boolean {
      const wasDue = isOfferDue;
      isOfferDue = false;
      return wasDue;
    },
  };
}
