import type { KeyValues } from "@/platform/platform";
import type { Staff } from "@/store/records/staff";
import { readSmall, recordsWith } from "./smallTexts";

/** Tells the lock screen from an e-mail alone which businesses to try. */
interface StaffLoginEntry {
  bizId: string;
  staffId: string;
  name: string;
  loginEmail: string;
  perms: string[];
  status: string;
}

/** A business that a staff member's e-mail and PIN open. */
export interface StaffMatch {
  bizId: string;
  staffId: string;
  name: string;
  perms: string[];
}

export const LOGIN_INDEX_KEY = "ravelkit.authidx.v1";

export const readStaffLoginIndex = (storage: KeyValues): StaffLoginEntry[] =>
  recordsWith(readSmall(storage.get(LOGIN_INDEX_KEY)), "bizId", "staffId", "name", "loginEmail", "status");

/** Whether the owner lets a member log in. An empty status, which anybody could have written, takes that from nobody. */
export const mayLogIn = ({ loginEmail, status }: Pick<Staff, "loginEmail" | "status">): boolean =>
  Boolean(loginEmail) && (status || "active") === "active";

/** Lists the staff of a business who can log in, in place of what was listed of it. */
export function rebuildStaffLoginIndex(storage: KeyValues, bizId: string, staff: Staff[]): void {
  const logins = staff.filter(mayLogIn).map(({ id, name, loginEmail = "", perms }) => ({
    bizId,
    staffId: id,
    name,
    loginEmail: loginEmail.toLowerCase(),
    perms: perms ?? [],
    status: "active",
  }));
  const others = readStaffLoginIndex(storage).filter((entry) => entry.bizId !== bizId);
  storage.set(LOGIN_INDEX_KEY, JSON.stringify([...logins, ...others]));
}
