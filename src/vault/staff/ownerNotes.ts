import type { Safe } from "../safe";

/** Adds a line to the note on the screen, which then stays until it is read. */
export function addNote({ get, set }: Safe, line: string, shown = get().syncNote): void {
  const lines = shown && !shown.auto ? [shown.text, line] : [line];
  set({ syncNote: { text: lines.join("\n"), dupes: shown?.dupes ?? [] } });
}

/** Tells the owner of changes that his device could not apply. */
export function tellLeftOut(safe: Safe, bizId: string): void {
  const authors = safe.journal.takeLeftOut(bizId);
  if (authors.length === 0 || safe.keys?.kind !== "owner") return;
  const nameOf = (by: string) => safe.get().staff.find(({ id }) => id === by)?.name || "another device";
  const names = [...new Set(authors.map(nameOf))].join(", ");
  addNote(safe, `Left out here, because it could not be read: a change by ${names}. Please check the latest bills.`);
}
