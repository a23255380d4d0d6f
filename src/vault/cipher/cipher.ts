import { type Bytes, fromBase64, toBase64 } from "./base64";
import { randomBytes } from "./keys";

/** An encrypted text or key, both parts in base64. */
export interface CipherText {
  iv: string;
  data: string;
}

/** The same for whole documents, whose base64 would be too long for one text. */
export interface CipherBytes {
  iv: string;
  bytes: Bytes;
}

/** Who a key is made for. Part of what the key is made of, so changing one locks everybody out. */
const APP = "hatuvesk:";
const STAFF = "staff:";
const RECOVERY = "rec:";

const asRecovery = (answer: string) => RECOVERY + answer.trim().toLowerCase();

export type Cipher = ReturnType<typeof createCipher>;

/**
 * Everything that encrypts and decrypts, with its two key caches. `rounds` make a guess at a PIN slow; `olderRounds`
 * are for reading only. Tests hand in fewer; a vault opens only with the rounds it was made with.
 */
export function createCipher({ rounds = 600_000, olderRounds = 150_000 } = {}) {
  const derived = new Map<string, Promise<CryptoKey>>();
  const imported = new Map<string, Promise<CryptoKey>>();

  /** Callers who ask at the same time share one key in the making. One that fails is forgotten, to be tried again. */
  function cached(cache: typeof derived, limit: number, name: string, make: () => Promise<CryptoKey>) {
    const known = cache.get(name);
    if (known) return known;
    if (cache.size >= limit) cache.clear();
    const key = make();
    cache.set(name, key);
    key.catch(() => cache.get(name) === key && cache.delete(name));
    return key;
  }

  async function derive(secret: string, salt: string, iterations: number) {
    const text = new TextEncoder().encode(APP + secret);
    const material = await crypto.subtle.importKey("raw", text, "PBKDF2", false, ["deriveKey"]);
    const by = { name: "PBKDF2", hash: "SHA-256", salt: fromBase64(salt), iterations };
    return crypto.subtle.deriveKey(by, material, { name: "AES-GCM", length: 256 }, false, ["encrypt", "decrypt"]);
  }

  /** An answer is typed while nobody is at work, and maybe given up: its key is not kept, whose name would tell it. */
  const keyOf: typeof derive = (secret, salt, iterations) =>
    secret.startsWith(RECOVERY)
      ? derive(secret, salt, iterations)
      : cached(derived, 32, JSON.stringify([iterations, salt, secret]), () => derive(secret, salt, iterations));

  const rawKey = (key: string) =>
    cached(imported, 8, key, async () =>
      crypto.subtle.importKey("raw", fromBase64(key), "AES-GCM", false, ["encrypt", "decrypt"]),
    );

  async function seal(key: Promise<CryptoKey>, plain: Bytes): Promise<CipherBytes> {
    const iv = randomBytes(12);
    const sealed = await crypto.subtle.encrypt({ name: "AES-GCM", iv }, await key, plain);
    return { iv: toBase64(iv), bytes: new Uint8Array(sealed) };
  }

  async function open(key: Promise<CryptoKey>, iv: Bytes, sealed: Bytes): Promise<Bytes> {
    return new Uint8Array(await crypto.subtle.decrypt({ name: "AES-GCM", iv }, await key, sealed));
  }

  async function openWithSecret(
    secret: string,
    salt: string,
    sealed: CipherBytes | Promise<CipherBytes>,
  ): Promise<Bytes> {
    // The key is made while a long text is still being read.
    const key = keyOf(secret, salt, rounds);
    key.catch(() => undefined);
    const { iv, bytes } = await sealed;
    try {
      return await open(key, fromBase64(iv), bytes);
    } catch {
      return open(keyOf(secret, salt, olderRounds), fromBase64(iv), bytes);
    }
  }

  const short = ({ iv, bytes }: CipherBytes): CipherText => ({ iv, data: toBase64(bytes) });
  const long = (iv: string, data: string): CipherBytes => ({ iv, bytes: fromBase64(data) });
  const utf8 = (text: string) => new TextEncoder().encode(text);
  const text = (bytes: Bytes) => new TextDecoder().decode(bytes);

  return {
    /** Encrypts a document under the owner's PIN or passphrase. */
    sealOwnerCopy: (secret: string, salt: string, plain: Bytes) => seal(keyOf(secret, salt, rounds), plain),
    openOwnerCopy: openWithSecret,
    /** Encrypts a document under a business key. */
    sealStaffCopy: (key: string, plain: Bytes) => seal(rawKey(key), plain),
    openStaffCopy: async (key: string, { iv, bytes }: CipherBytes) => open(rawKey(key), fromBase64(iv), bytes),

    /** A text under the owner's PIN or passphrase. */
    encryptVault: async (secret: string, salt: string, plain: string) =>
      short(await seal(keyOf(secret, salt, rounds), utf8(plain))),
    decryptVault: async (secret: string, salt: string, iv: string, data: string) =>
      text(await openWithSecret(secret, salt, long(iv, data))),

    /** A text, or its UTF-8, under a random key. */
    encryptWithKey: async (key: string, plain: string | Bytes) =>
      short(await seal(rawKey(key), typeof plain === "string" ? utf8(plain) : plain)),
    decryptWithKey: async (key: string, iv: string, data: string) =>
      text(await open(rawKey(key), fromBase64(iv), fromBase64(data))),

    /** A key under a staff PIN. */
    wrapStaffKey: async (pin: string, salt: string, key: string) =>
      short(await seal(keyOf(STAFF + pin, salt, rounds), fromBase64(key))),
    unwrapStaffKey: async (pin: string, salt: string, iv: string, data: string) =>
      toBase64(await openWithSecret(STAFF + pin, salt, long(iv, data))),
    /** Whether a key that this PIN opens is from the time of fewer rounds. */
    isOldStaffKey: (pin: string, salt: string, iv: string, data: string) =>
      open(keyOf(STAFF + pin, salt, rounds), fromBase64(iv), fromBase64(data)).then(
        () => false,
        () => true,
      ),

    /** A key under the answer to the security question; capitals and outer blanks do not matter. */
    wrapRecoveryKey: async (answer: string, salt: string, key: string) =>
      short(await seal(keyOf(asRecovery(answer.normalize()), salt, rounds), fromBase64(key))),
    async unwrapRecoveryKey(answer: string, salt: string, iv: string, data: string) {
      // An older one opens by the answer as it was typed.
      const answers = [...new Set([answer.normalize(), answer])];
      const opened = answers.map((each) => openWithSecret(asRecovery(each), salt, long(iv, data)));
      return toBase64(await Promise.any(opened));
    },

    /** Forgets every key; the names in the cache hold the secrets themselves. */
    clearKeyCache() {
      derived.clear();
      imported.clear();
    },
  };
}
