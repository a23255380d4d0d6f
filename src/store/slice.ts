import type { Platform } from "@/platform/platform";
import type { BizState } from "./bizState";
import type { Books } from "./books/createBooks";

/** What every group of actions works with. */
export interface Slice {
  get(): BizState;
  /** Merges the fields into the state, in one update. */
  set(update: Partial<BizState> | ((state: BizState) => Partial<BizState>)): void;
  /** Saves 400 ms after the last call of a burst; a large business, once it is worth it. */
  scheduleSave(): void;
  /** Forgets the scheduled save. */
  cancelSave(): void;
  /** Saves now what is scheduled. */
  finishSave(): Promise<void>;
  /** Writes the open business; true when it was written. */
  saveNow(): Promise<boolean>;
  platform: Platform;
  /** Dues, accounts and goods without walking all bills. */
  books: Books;
}

/** Joins groups of actions. Two actions of one name would hide one another, so that stops the start. */
export function joinSlices<T extends object>(...parts: object[]): T {
  const joined: Record<string, unknown> = {};
  for (const part of parts)
    for (const [name, value] of Object.entries(part)) {
      if (name in joined) throw new Error(`Two slices define "${name}".`);
      joined[name] = value;
    }
  return joined as T;
}
