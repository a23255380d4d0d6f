import type { WithId } from "@/base/lists";

/**
 * Two devices can each mark a member's day before they hear of each other, and then both marks are in the books. The one
 * made last holds. Its id tells: the order of a list differs from device to device.
 */
export function latestOfEach<T extends WithId>(records: readonly T[], keyOf: (record: T) => string): T[] {
  const latest = new Map<string, T>();
  for (const record of records) {
    const other = latest.get(keyOf(record));
    if (!other || other.id < record.id) latest.set(keyOf(record), record);
  }
  return latest.size === records.length ? records.slice() : records.filter((one) => latest.get(keyOf(one)) === one);
}

/** Of the marks of one day, the one of each member that holds. */
export const onePerMember = <T extends WithId & { staffId: string }>(records: readonly T[]): T[] =>
  latestOfEach(records, ({ staffId }) => staffId);
