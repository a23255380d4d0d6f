import type { Fields } from "../journal/journalOps";
import type { Safe } from "../safe";
import { readSmall } from "../shared/smallTexts";
import { OLD_META_KEY, OLD_VAULT_KEY } from "./vaultRecord";

const parsed = (text: string | null) => Object(readSmall(text)) as Fields;

/** The single business of the first releases, while this device has no other. */
export const readOldVault = ({ platform: { storage }, readMeta }: Safe) => {
  const { salt } = parsed(storage.get(OLD_META_KEY));
  const record = parsed(storage.get(OLD_VAULT_KEY));
  return !readMeta() && typeof salt === "string" && record.data ? { salt, record } : null;
};

/** Whether a business of the first releases still waits for room on this device. */
export const hasOldVault = (safe: Safe): boolean => readOldVault(safe) !== null;

/** Takes it over, where there is one. */
export async function migrateOldVault(safe: Safe): Promise<void> {
  const found = readOldVault(safe);
  if (found) await (await import("./takeOldVault")).takeOldVault(safe, found);
}
