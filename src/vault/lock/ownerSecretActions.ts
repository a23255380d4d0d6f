import { newSalt, splitKeys } from "../cipher/keys";
import { type HeldKeys, type Safe, openKeyPair } from "../safe";
import { PIN_RULE, PIN_RULE_MSG, isNewSecret, setUsesPass } from "../shared/ownerSecret";
import { noteNewPin } from "../account/unsettled";
import type { FingerPrompt, Fingerprint } from "./fingerprint";

export type Done = { ok: true } | { ok: false; error: string };

/** Nothing was done, for this reason. */
export const refused = (error: string): Done => ({ ok: false, error });

/** The owner's PIN or passphrase. */
export interface OwnerSecretActions {
  /** Whether this is the owner's secret; takes a moment either way, against guessing. */
  verifyOwnerPin(secret: string): Promise<boolean>;
  /** Seals every business of the owner's under a new secret: all of them, or none. */
  changeOwnerPin(secret: string): Promise<boolean>;
  changeOwnerPinWithCurrent(current: string, secret: string): Promise<Done>;
  /** Puts the secret behind the phone's sensor; false for staff, and when the prompt was cancelled. */
  enableFingerprint(prompt: FingerPrompt): Promise<boolean>;
}

export function ownerSecretActions(safe: Safe, fingerprint: Fingerprint): OwnerSecretActions {
  const { get, services, records } = safe;

  /** Seals the present PIN, and answers how to note that the server still has these businesses under it. */
  async function formerPin(bizIds: string[], secret: string): Promise<() => void> {
    const sealed: (() => void)[] = [];
    for (const bizId of bizIds) {
      const { ok } = splitKeys((await openKeyPair(safe, records.readHead(bizId), secret)) ?? "");
      const pin = ok && (await safe.cipher.encryptWithKey(ok, secret));
      if (pin) sealed.push(() => noteNewPin(safe.platform.storage, bizId, pin));
    }
    return () => sealed.forEach((note) => note());
  }

  async function change(keys: HeldKeys | null, secret: string): Promise<boolean> {
    const meta = safe.readMeta();
    if (keys?.kind !== "owner" || !meta || !safe.window.isHeld()) return false;
    const to = { secret, salt: newSalt() };
    const stored = meta.businesses.map(({ id }) => id).filter((id) => records.readHead(id)?.owner);
    const from = keys.secret;
    const note = await formerPin(stored, from);
    // Before the change, for a power cut in it; and after it, for an upload that ended meanwhile.
    note();
    await safe.marks.stored();
    const outcome = await records.changeSecret(stored, from, to).catch(() => "refused");
    if (outcome !== "ok") {
      await records.load(meta.salt, true);
      return false;
    }
    // From here on the new secret opens every record, with the salt that the record itself carries.
    Object.assign(keys, to);
    const sealed = stored.filter((id) => records.readHead(id)?.salt === to.salt);
    note();
    safe.writeMeta({ ...meta, salt: to.salt });
    setUsesPass(safe.platform.storage, !PIN_RULE.test(secret));
    safe.set({ secretChanges: get().secretChanges + 1 });
    await services.objectBackup.sealSettings(secret, from);
    await safe.marks.stored();
    for (const id of sealed) await safe.bases.reseal(id, (copy) => records.resealCopy(copy, from, to));
    return true;
  }

  return {
    async verifyOwnerPin(secret) {
      await new Promise((resolve) => setTimeout(resolve, 300));
      return get().session?.kind === "owner" && safe.keys?.kind === "owner" && secret === safe.keys.secret;
    },

    async changeOwnerPin(secret) {
      if (get().session?.kind !== "owner" || !isNewSecret(secret)) return false;
      // Whoever locks right after the press gets the new secret too, also when a save was under way before it.
      const { keys } = safe;
      const changed = await safe.inTurn(() => change(keys, secret)).catch(() => false);
      if (!changed) return false;
      services.liveSync.start();
      services.cloudVault.schedulePush(true);
      await fingerprint.bioResetForNewPin();
      return true;
    },

    async changeOwnerPinWithCurrent(current, secret) {
      if (get().session?.kind !== "owner") return refused("Owner session required.");
      if (!(await get().verifyOwnerPin(current))) return refused("Current PIN is incorrect.");
      if (!isNewSecret(secret)) return refused(PIN_RULE_MSG);
      if (secret === current) return refused("New PIN must be different from current PIN.");
      return (await get().changeOwnerPin(secret)) ? { ok: true } : refused("Failed to re-encrypt vault.");
    },

    async enableFingerprint(prompt) {
      if (get().session?.kind !== "owner" || safe.keys?.kind !== "owner") return false;
      return fingerprint.bioEnable(safe.keys.secret, prompt);
    },
  };
}
