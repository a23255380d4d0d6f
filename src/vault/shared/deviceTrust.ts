import type { KeyValues } from "@/platform/platform";

const trustKey = (uid: string) => `rvl_2fa_ok:${uid}`;
const FRESH_KEY = "rvl_fresh_signup";

/** This device has passed the account's check by a mailed code. */
export const deviceTrusted = (storage: KeyValues, uid: string): boolean => storage.get(trustKey(uid)) === "1";

export const markDeviceTrusted = (storage: KeyValues, uid: string): void => void storage.set(trustKey(uid), "1");

/** The server asks this device for a code again. */
export const forgetDeviceTrust = (storage: KeyValues, uid: string): void => storage.remove(trustKey(uid));

/** The account was made in this window, and has not passed that check yet. */
export const isFreshSignup = (session: KeyValues, uid: string): boolean => session.get(FRESH_KEY) === uid;

export function setFreshSignup(session: KeyValues, uid: string | null): void {
  if (uid) session.set(FRESH_KEY, uid);
  else session.remove(FRESH_KEY);
}
