import type { KeyValues } from "@/platform/platform";

/** What the server keeps under the owner's PIN: the keys of a business, and its copy. */
type Kept = "key" | "copy";

const prefix = (kept: Kept) => `ravelkit.newPin.${kept}.`;

/** Remembers that the server still has these businesses under the old PIN. */
export function noteNewPin(storage: KeyValues, bizIds: string[]): void {
  for (const bizId of bizIds) for (const kept of ["key", "copy"] as const) storage.set(prefix(kept) + bizId, "1");
}

/** The businesses whose keys, or whose copy, must still go up under the new PIN. */
export const owed = (storage: KeyValues, kept: Kept): string[] =>
  storage.keys().flatMap((key) => (key.startsWith(prefix(kept)) ? [key.slice(prefix(kept).length)] : []));

/** The server has it under the new PIN. */
export const settle = (storage: KeyValues, kept: Kept, bizId: string): void => storage.remove(prefix(kept) + bizId);
