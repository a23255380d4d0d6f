import { persistedDocument } from "@/store/records/document";
import { splitKeys } from "../../cipher/keys";
import type { Fields } from "../../journal/journalOps";
import type { CopyKey } from "../../keeper/sealedCopy";
import type { RecordHead } from "../../record/vaultRecord";
import { type Safe, openedDocument } from "../../safe";
import { readStaffCopy } from "../../lock/staffCopy";
import type { BackupParts } from "./backupParts";
import { DAMAGED, Refusal } from "./refusals";

/** Whether the file is a business as the device stores it, which is what folder backups hold. */
export const isVaultRecord = (parts: BackupParts): boolean =>
  parts.fields.v === 2 && typeof parts.fields.salt === "string" && parts.file("owner") !== null;

/** Staff have worked since the owner last saved. */
function isStaffNewer(jw: RecordHead["jw"]): boolean {
  if (!jw?.staff) return false;
  const { seq, srv } = jw.owner ?? { seq: 0, srv: 0 };
  return jw.staff.seq > seq || jw.staff.srv > srv;
}

/** The business in a vault record, from its newer copy. Null when this is not the secret that it was made under. */
export async function openRecord(safe: Safe, parts: BackupParts, secret: string): Promise<Fields | null> {
  const { records, cipher } = safe;
  const { salt, ownerWrap, jw } = parts.fields as unknown as RecordHead;

  async function open(whose: "owner" | "staff", key: CopyKey): Promise<Fields | null> {
    try {
      const { fields, data } = await records.readSealed(parts.file(whose)!);
      return await records.openSealed({ iv: fields.iv as string, data: data! }, key);
    } catch {
      return null;
    }
  }

  const keyPair =
    ownerWrap && (await cipher.decryptVault(secret, salt, ownerWrap.iv, ownerWrap.data).catch(() => null));
  const owners = await open("owner", { secret, salt });
  if (keyPair && isStaffNewer(jw)) {
    const { sk, ok } = splitKeys(keyPair);
    const stored = await open("staff", { businessKey: sk });
    if (!stored) throw new Refusal(DAMAGED);
    return readStaffCopy(safe, stored, ok, owners);
  }
  // Either part proves the secret right. The older copy must not pass for the whole business.
  if (owners ? isStaffNewer(jw) : keyPair) throw new Refusal(DAMAGED);
  return owners && (persistedDocument(openedDocument(owners)) as Fields);
}
