import type { AuditInput } from "../activity/activityActions";
import type { BizState } from "../bizState";

/** How the log names a member: the name, else the id, between quotes. */
export function memberInLog({ staff }: Pick<BizState, "staff">, staffId: string): string {
  return `"${staff.find((member) => member.id === staffId)?.name || staffId}"`;
}

/** An entry of the activity log about staff. */
export function staffEntry(
  action: string,
  entityType: string,
  entityId: string,
  summary: string,
  more: Partial<AuditInput> = {},
): AuditInput {
  return { action, module: "staff", entityType, entityId, summary, ...more };
}

/** Whether a staff member is working, to whom pay and the settings of the staff are closed. */
export function isStaffSession({ session }: Pick<BizState, "session">): boolean {
  return session?.kind === "staff";
}

/** Whether whoever is working may use a module: the owner always, staff when permitted. */
export function mayUse({ session }: Pick<BizState, "session">, module: string): boolean {
  return session?.kind !== "staff" || session.perms.includes(module);
}
