import { KINDS } from "../vault/backup/file/fieldKinds";
import { NEEDED } from "../vault/backup/file/neededFields";

const VALUES: Record<string, unknown> = { number: 1, record: {}, records: [], values: [] };

/** The least that an import takes as a record of this list. */
export const aBareRecord = (list: string) => ({
  id: list,
  ...Object.fromEntries((NEEDED[list] ?? []).map((name) => [name, VALUES[KINDS.get(name)!] ?? "2026-07-17"])),
});
