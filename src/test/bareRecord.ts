import { KINDS, NEEDED } from "../vault/backup/file/fieldKinds";

const VALUES: Record<string, unknown> = { text: "2026-07-17", number: 1, record: {}, records: [] };

/** The least that an import takes as a record of this list. */
export const aBareRecord = (list: string) => ({
  id: list,
  ...Object.fromEntries((NEEDED[list] ?? []).map((name) => [name, VALUES[KINDS.get(name) ?? "text"]])),
});
