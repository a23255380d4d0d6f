import type { KeyValues } from "@/platform/platform";

/** Followed by the name of a folder in small letters, as Windows tells them apart: the business that writes there. */
const OWNER_OF = "ravelkit.foldbak_dir.";
const KEPT = 10;

/** The folder of a business. One that another business of this device has ever had stays that one's. */
export function businessFolder(storage: KeyValues, bizId: string, businessName: string): string {
  const fitting = businessName.replaceAll(/[\\/:*?"<>|]/g, "_").slice(0, 60);
  // Windows allows no dot or blank at the end.
  const plain = fitting.replace(/[.\s]+$/, "") || "Business";
  for (let count = 1; ; count++) {
    const name = count === 1 ? plain : `${plain} (${count})`;
    const key = OWNER_OF + name.toLowerCase();
    if ((storage.get(key) ?? bizId) !== bizId) continue;
    storage.set(key, bizId);
    return name;
  }
}

/** "backup-2026-07-15-0905.json", by the clock of the device. */
export function backupName(now: Date): string {
  const parts = [now.getMonth() + 1, now.getDate(), now.getHours(), now.getMinutes()];
  const [month, day, hour, minute] = parts.map((part) => String(part).padStart(2, "0"));
  return `backup-${now.getFullYear()}-${month}-${day}-${hour}${minute}.json`;
}

/** The backups that make room for the one just written, which stays even when a wrong clock has dated the others later. */
export const outdated = (names: string[], written: string): string[] =>
  names
    .filter((name) => name !== written && name.startsWith("backup-") && name.endsWith(".json"))
    .sort()
    .slice(0, 1 - KEPT);
