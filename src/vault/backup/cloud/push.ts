import type { HeldKeys, Safe } from "../../safe";
import { isPlaceholder } from "../../shared/placeholder";

/** One errand to the cloud. It stays with the account, the business and the owner's session that it began with. */
export interface Push {
  uid: string;
  bizId: string;
  keys: HeldKeys;
  /** The untouched business of a new device never goes up. */
  isEmpty: boolean;
  /** The owner himself pressed the button. */
  isAsked?: boolean;
}

/** An errand for the open business; null unless its owner is at work. */
export function pushOf({ get, keys }: Safe, uid: string): Push | null {
  const bizId = get().activeBizId;
  return bizId && keys?.kind === "owner" ? { uid, bizId, keys, isEmpty: isPlaceholder(get()) } : null;
}

/** Whether the store still shows that business to that session. */
export const isOpen = (safe: Safe, { bizId, keys }: Push): boolean =>
  safe.keys === keys && safe.get().activeBizId === bizId && safe.mayWrite(bizId);
