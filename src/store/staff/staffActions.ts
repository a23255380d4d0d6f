import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { dropById, patchById } from "@/base/lists";
import { computeAuditDiff } from "../activity/redaction";
import { OWNERS_LOGIN, OWNERS_PAY, withoutOwners } from "../ownersFields";
import type { New } from "../recordList";
import type { Staff } from "../records/staff";
import type { Slice } from "../slice";
import { staffColor } from "./colors";
import { takeOverTeachers } from "./legacyTeachers";
import { isStaffSession, staffEntry } from "./staffLog";

export interface StaffActions {
  addStaff(profile: New<Staff, "status" | "color" | "loginEmail" | "pinHash" | "perms">): void;
  /** Changes a member's profile. Pay, permissions and login are left to the owner. */
  updateStaff(id: string, patch: Partial<Staff>): void;
  /** Removes a member; attendance and salaries of the past stay. Only the owner does so, since it ends pay and login too. */
  deleteStaff(id: string): void;
  /** Moves the teachers of older documents among the staff. */
  migrateLegacyTeachers(): void;
}

export const staffActions = ({ get, set, scheduleSave }: Slice): StaffActions => ({
  addStaff(profile) {
    const member: Staff = {
      ...profile,
      ...(isStaffSession(get()) && { salary: 0 }),
      id: uid("st"),
      status: "active",
      color: staffColor(get().staff.length),
      loginEmail: "",
      pinHash: "",
      perms: [],
    };
    set((state) => ({ staff: [...state.staff, member] }));
    const post = member.post || member.role || "Staff";
    get().addAuditLog(
      staffEntry("staff.create", "staff", member.id, `Added staff member "${member.name || member.id}" (${post})`),
    );
    scheduleSave();
  },

  updateStaff(id, wanted) {
    const patch = isStaffSession(get()) ? withoutOwners(wanted, [...OWNERS_LOGIN, ...OWNERS_PAY]) : wanted;
    const before = get().staff.find((member) => member.id === id);
    set((state) => ({ staff: patchById(state.staff, id, patch) }));
    if (before) {
      const summary = `Updated staff profile for "${patch.name || before.name || id}"`;
      get().addAuditLog(staffEntry("staff.update", "staff", id, summary, { diff: computeAuditDiff(before, patch) }));
    }
    scheduleSave();
  },

  deleteStaff(id) {
    if (isStaffSession(get())) return;
    const gone = get().staff.find((member) => member.id === id);
    set((state) => ({ staff: dropById(state.staff, id) }));
    get().addAuditLog(staffEntry("staff.delete", "staff", id, `Deleted staff member "${gone?.name || id}"`));
    scheduleSave();
  },

  migrateLegacyTeachers() {
    if (get().teachers.length === 0) return;
    set((state) => takeOverTeachers(state, todayISO()));
    scheduleSave();
  },
});
