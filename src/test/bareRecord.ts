import { NEEDED } from "../store/records/neededFields";

const VALUES: Record<string, unknown> = { number: 1, record: {}, records: [], values: [] };

/** The least that an import takes as a record of this list. */
export const aBareRecord = (list: string) => ({
  id: list,
  ...Object.fromEntries(
    Object.entries(NEEDED[list] ?? {}).map(([name, kind]) => [name, VALUES[kind!] ?? "2026-07-17"]),
  ),
});
