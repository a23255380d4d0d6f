import { businessName } from "../record/saving";
import type { Safe } from "../safe";
import type { ImportOptions, Imported } from "./file/importBackup";

/** Backups that the owner asks for. Their code loads when he does; they reject when it cannot be had. */
export interface BackupActions {
  /** Replaces the open business by an exported file or a folder backup, after asking. */
  importBackup(file: Blob, options?: ImportOptions): Promise<Imported>;
  /** Saves the open business and writes it into the chosen folder. Rejects when writing fails. */
  backUpToFolder(): Promise<{ ok: true; path: string } | { ok: false; reason: "locked" | "denied" }>;
}

export const backupActions = (safe: Safe): BackupActions => ({
  importBackup: async (file, options) => (await import("./file/importBackup")).importBackup(safe, file, options),

  async backUpToFolder() {
    const { activeBizId: id, business, flushSave } = safe.get();
    if (!id || !safe.keys || !safe.records.readHead(id)) return { ok: false, reason: "locked" };
    const { writeBackup } = await import("./folder/writeBackup");
    const asked = { id, name: businessName(business.name), isAsked: true };
    const path = await writeBackup(safe.platform, asked, async () => {
      // On a full disk the save fails, yet the record in memory is the new one: that is when a backup is needed most.
      await flushSave();
      return safe.inTurn(() => safe.records.text(id));
    });
    return path ? { ok: true, path } : { ok: false, reason: "denied" };
  },
});
