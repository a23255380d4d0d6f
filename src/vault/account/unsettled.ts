import { uid } from "@/base/ids";
import type { KeyValues } from "@/platform/platform";
import type { Cipher, CipherText } from "../cipher/cipher";
import { readSmall, recordsWith } from "../shared/smallTexts";

// What this device still owes the server for a business. "Not settled yet" in docs/keys-and-encryption.md has the table.

/** What the server keeps of a business under its owner's PIN. */
export type Kept = "keys" | "copy";

/** The PIN was changed here. */
interface NewPin {
  /** What the server may still have under a former one. */
  owed: Kept[];
  /** Those former ones, each sealed with the owner-only key, which no new PIN changes. */
  former: CipherText[];
}

const NEW_PIN = "ravelkit.newPin.";
const loginsOf = (bizId: string) => `ravelkit.login.${bizId}.`;

function readNewPin(storage: KeyValues, bizId: string): NewPin {
  const noted = storage.get(NEW_PIN + bizId);
  const { owed, former } = Object(readSmall(noted)) as Partial<NewPin>;
  // Where it cannot be read, the former PINs are lost, but not that there is a new one.
  const all: Kept[] = noted === null ? [] : ["keys", "copy"];
  return { owed: Array.isArray(owed) ? owed : all, former: recordsWith(former, "iv", "data") };
}

/** Remembers that the server has keys and copy of a business under a former PIN, which is not known after a reset. */
export function noteNewPin(storage: KeyValues, bizId: string, formerPin?: CipherText): void {
  const { former } = readNewPin(storage, bizId);
  const isNew = formerPin && !former.some(({ iv }) => iv === formerPin.iv);
  const newPin: NewPin = { owed: ["keys", "copy"], former: isNew ? [...former, formerPin] : former };
  storage.set(NEW_PIN + bizId, JSON.stringify(newPin));
}

/** The businesses whose keys, or whose copy, must still go up under the new PIN. */
export const owedUnderNewPin = (storage: KeyValues, kept: Kept): string[] =>
  storage
    .keys()
    .flatMap((key) => (key.startsWith(NEW_PIN) ? [key.slice(NEW_PIN.length)] : []))
    .filter((bizId) => readNewPin(storage, bizId).owed.includes(kept));

/** The server has it under the new PIN. */
export function settle(storage: KeyValues, kept: Kept, bizId: string): void {
  const { owed, former } = readNewPin(storage, bizId);
  const left = owed.filter((other) => other !== kept);
  if (left.length === owed.length) return;
  if (left.length > 0) storage.set(NEW_PIN + bizId, JSON.stringify({ owed: left, former } satisfies NewPin));
  else storage.remove(NEW_PIN + bizId);
}

/** The former PINs under which the server may still have a business, the latest first. */
export async function formerPins(
  storage: KeyValues,
  { decryptWithKey }: Cipher,
  bizId: string,
  ownerOnlyKey: string | null,
): Promise<string[]> {
  const pins: string[] = [];
  for (const { iv, data } of ownerOnlyKey ? readNewPin(storage, bizId).former : [])
    await decryptWithKey(ownerOnlyKey!, iv, data).then(
      (pin) => pins.unshift(pin),
      () => undefined,
    );
  return pins;
}

/** Remembers a staff login that was set or revoked on this device, until the server has it. */
export function noteLogin(storage: KeyValues, bizId: string, staffId: string, isSet: boolean): void {
  storage.set(loginsOf(bizId) + staffId, uid(isSet ? "set" : "revoked"));
}

/** Those logins. `confirm` forgets one, unless it was changed again meanwhile. */
export const unsentLogins = (storage: KeyValues, bizId: string) =>
  storage
    .keys()
    .filter((key) => key.startsWith(loginsOf(bizId)))
    .map((key) => {
      const change = storage.get(key);
      return {
        staffId: key.slice(loginsOf(bizId).length),
        isSet: Boolean(change?.startsWith("set")),
        confirm: () => (storage.get(key) === change ? storage.remove(key) : undefined),
      };
    });
