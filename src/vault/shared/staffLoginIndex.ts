import type { KeyValues } from "@/platform/platform";
import type { Staff } from "@/store/records/staff";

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

export function readStaffLoginIndex(storage: KeyValues): StaffLoginEntry[] {
  try {
    const index: unknown = JSON.parse(storage.get(LOGIN_INDEX_KEY) ?? "[]");
    return Array.isArray(index) ? index : [];
  } catch {
    return [];
  }
}

/** Lists the staff of a business who can log in, in place of what was listed of it. */
export function rebuildStaffLoginIndex(storage: KeyValues, bizId: string, staff: Staff[]): void {
  const logins = staff
    .filter((member) => member.loginEmail && member.status === "active")
    .map(({ id, name, loginEmail = "", perms, status }) => ({
      bizId,
      staffId: id,
      name,
      loginEmail: loginEmail.toLowerCase(),
      perms: perms ?? [],
      status,
    }));
  const others = readStaffLoginIndex(storage).filter((entry) => entry.bizId !== bizId);
  storage.set(LOGIN_INDEX_KEY, JSON.stringify([...logins, ...others]));
}
