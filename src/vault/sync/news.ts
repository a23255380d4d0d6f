import type { Staff } from "@/store/records/staff";
import { duplicateNumbers } from "@/store/sales/numbering";
import type { SyncNote } from "@/store/session/sessionFields";
import { changedPart } from "../journal/changes";
import { CROSSINGS } from "../journal/crossings";
import type { Fields } from "../journal/journalOps";
import { SYNC_NOTE_LABELS, newRecordCounts } from "../journal/merge3";

const NUMBERED = ["invoices", "creditNotes", "debitNotes", "salesOrders"];

const listOf = (document: Fields, key: string) => (document[key] ?? []) as Fields[];

interface Found {
  counts: Record<string, number>;
  dupes: string[];
  warnings: string[];
}

export type News = ReturnType<typeof createNews>;

/**
 * Gathers, page by page, what one cycle has brought from other devices. What the note on the screen still has to have
 * checked stays in the next one.
 */
export function createNews(shown: SyncNote | null) {
  const unread = shown?.auto ? null : shown;
  const counts: Record<string, number> = {};
  const dupes = new Set<string>();
  const warnings = new Set<string>();
  const authors = new Set<string>();

  return {
    /** The records that a merge added, and what it made collide, one list at a time. */
    *find(before: Fields, after: Fields): Generator<void, Found> {
      const found: Found = { counts: {}, dupes: [], warnings: [] };
      for (const find of CROSSINGS) {
        found.warnings.push(...find(before, after));
        yield;
      }
      const changed = (key: string) => before[key] !== after[key];
      const partOf = (key: string) => changedPart(listOf(before, key), listOf(after, key));
      for (const key of Object.keys(SYNC_NOTE_LABELS).filter(changed)) {
        const { former, current } = partOf(key);
        Object.assign(found.counts, newRecordCounts({ [key]: former }, { [key]: current }, [key]));
        yield;
      }
      for (const key of NUMBERED.filter(changed)) {
        // Only a paper that came or changed can make its number collide.
        const numbers = new Set(partOf(key).current.map(({ no }) => no));
        const twiceIn = (document: Fields) =>
          duplicateNumbers({ [key]: listOf(document, key).filter(({ no }) => numbers.has(no)) });
        yield;
        const twice = twiceIn(after);
        yield;
        const known = new Set(twice.length > 0 ? twiceIn(before) : []);
        found.dupes.push(...twice.filter((no) => !known.has(no)));
      }
      return found;
    },

    /** Adds a page, and answers the note for all pages so far; null to leave the one that is shown. */
    add(found: Found, entries: { by: string }[], staff: Staff[]): SyncNote | null {
      for (const [key, count] of Object.entries(found.counts)) counts[key] = (counts[key] ?? 0) + count;
      for (const no of found.dupes) dupes.add(no);
      for (const warning of found.warnings) warnings.add(warning);
      for (const { by } of entries)
        if (by) authors.add(by === "owner" ? "Owner" : staff.find(({ id }) => id === by)?.name || "Staff");
      const parts = Object.entries(SYNC_NOTE_LABELS).flatMap(([key, label]) =>
        counts[key] ? [`${counts[key]} ${label}`] : [],
      );
      const isCalm = dupes.size === 0 && warnings.size === 0;
      if (isCalm && (parts.length === 0 || unread)) return null;
      const text =
        parts.length > 0 ? `${[...authors].join(", ") || "Another device"}: ${parts.join(", ")}.` : "Synced.";
      const toCheck = new Set([...(unread?.text.split("\n") ?? []), ...warnings]);
      return {
        text: [text, ...toCheck].join("\n"),
        dupes: [...new Set([...(unread?.dupes ?? []), ...dupes])],
        auto: isCalm,
      };
    },
  };
}
