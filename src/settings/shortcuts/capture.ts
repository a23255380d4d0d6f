import { effectiveCombos, RESERVED, SHORTCUTS } from "@/navigation/shortcuts";

/** What comes of a key press while a shortcut waits for its new keys. */
export interface Captured {
  /** The combinations to store, by shortcut; an empty one switches it off. */
  changes: Record<string, string>;
  message?: string;
  isRefusal?: boolean;
}

const refused = (message: string): Captured => ({ changes: {}, message, isRefusal: true });

/** Gives a pressed combination to a shortcut, and takes it from the one that had it. `own` are the changed ones. */
export function capture(id: string, combo: string, own: Readonly<Record<string, string>>): Captured {
  if (/(^|\+)Escape$/.test(combo)) return { changes: {} };
  if (/(^|\+)(Backspace|Delete)$/.test(combo)) return { changes: { [id]: "" }, message: "Turned off." };
  if (RESERVED.includes(combo)) return refused(`${combo} is needed for typing or by the browser. Pick another.`);
  if (/^[A-Z\d]$/.test(combo)) return refused("A single letter or number would fire while typing. Add Ctrl or Alt.");
  const combos = effectiveCombos(own);
  const other = SHORTCUTS.find((shortcut) => shortcut.id !== id && combos[shortcut.id] === combo);
  if (!other) return { changes: { [id]: combo }, message: "Set." };
  return { changes: { [other.id]: "", [id]: combo }, message: `Set. Removed it from "${other.label}".` };
}
