import type { Staff } from "../records/staff";
import { STAFF_COLORS } from "../staff/colors";

/** What a sample member at this place in the list gets besides: a colour, and no way to log in. */
export const withoutLogin = (place: number): Partial<Staff> => ({
  color: STAFF_COLORS[place % STAFF_COLORS.length],
  loginEmail: "",
  pinHash: "",
  perms: [],
});
