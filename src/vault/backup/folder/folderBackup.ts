import type { Safe } from "../../safe";
import type { VaultServices } from "../../services";
import { folderPrefs, folderSupported } from "../../shared/backupFolder";

const AFTER_A_SAVE = 60_000;

/** Writes each business into the owner's folder a minute after its first unwritten save. Failures tell nobody. */
export function folderBackup(safe: Safe): VaultServices["folderBackup"] {
  const { platform } = safe;
  /** Names by business id. */
  const pending = new Map<string, string>();
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function write(id: string, name: string) {
    const { writeBackup } = await import("./writeBackup");
    const record = async () => {
      await safe.finishSave();
      // In its turn, so after the save with which locking ends.
      return safe.inTurn(() => {
        pending.delete(id);
        return safe.records.text(id);
      });
    };
    await writeBackup(platform, { id, name }, record);
  }

  function writePending() {
    clearTimeout(timer);
    timer = undefined;
    const due = folderPrefs(platform.storage).auto ? [...pending] : [];
    pending.clear();
    for (const [id, name] of due) write(id, name).catch(() => undefined);
  }

  return {
    schedule(bizId, businessName, immediately) {
      if (!folderSupported(platform)) return;
      pending.set(bizId, businessName);
      if (immediately) writePending();
      else timer ??= setTimeout(writePending, AFTER_A_SAVE);
    },
  };
}
