import type { KeyValues } from "@/platform/platform";
import type { Slice } from "@/store/slice";
import { markMoved } from "../shared/syncMarks";

const keyOf = (bizId: string) => `ravelkit.account.${bizId}`;

/** The account under which a business was first uploaded, downloaded or claimed on this device. */
export const rememberedAccount = (storage: KeyValues, bizId: string): string | null => storage.get(keyOf(bizId));

/** False only when the business is known to be another account's. */
export const belongsTo = (storage: KeyValues, bizId: string, uid: string): boolean =>
  (rememberedAccount(storage, bizId) ?? uid) === uid;

/** The first account stays. */
export function rememberAccount(storage: KeyValues, bizId: string, uid: string): void {
  if (!rememberedAccount(storage, bizId)) moveToAccount(storage, bizId, uid);
}

/** To be called before a copy goes to another account: were its reply lost, the business would seem to be in live sync there. */
export function noteMove(storage: KeyValues, bizId: string, uid: string): void {
  if (!belongsTo(storage, bizId, uid)) markMoved(storage, bizId, uid);
}

/** The owner has asked for this account himself. */
export function moveToAccount(storage: KeyValues, bizId: string, uid: string): void {
  noteMove(storage, bizId, uid);
  storage.set(keyOf(bizId), uid);
}

export const forgetAccount = (storage: KeyValues, bizId: string): void => storage.remove(keyOf(bizId));

/** Whether what belongs to the owner's account may go out unasked: on a shared PC a staff member may be signed in. */
export function maySend({ get, platform }: Pick<Slice, "get" | "platform">, bizId: string): boolean {
  const { user, cloudOff } = get();
  return user !== null && !cloudOff && belongsTo(platform.storage, bizId, user.uid);
}
