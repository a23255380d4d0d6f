import type { BizState } from "@/store/bizState";
import type { Slice } from "@/store/slice";

export interface VaultActions {}

/** The part of a device that keeps its businesses safe: what it adds to the store, and what the store calls. */
export interface Vault {
  actions: VaultActions;
  /** Writes the open business. True when it was written. */
  saveNow(): Promise<boolean>;
  /** Hears every change of the store. */
  captureChanges(state: BizState, before: BizState): void;
}

export function createVault(_slice: Slice): Vault {
  return { actions: {}, saveNow: async () => false, captureChanges: () => undefined };
}
