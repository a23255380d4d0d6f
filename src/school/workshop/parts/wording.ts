import type { WithId } from "@/base/lists";

/** Records by name, below the entry that stands for none of them. */
export const byName = (none: string, records: readonly { id: string; name: string }[]) => [
  { value: "", label: none },
  ...records.map(({ id, name }) => ({ value: id, label: name })),
];

/** A form keeps its choice while it is closed. What is no longer on offer by then counts as not chosen. */
export const stillOffered = (id: string, records: readonly WithId[]) =>
  records.some((record) => record.id === id) ? id : "";
