import type { Session } from "@/store/session/sessionFields";

/** Marks what only the owner may use. */
export const OWNER_ONLY = "__owner__";

const STAFF_MODULES = ["staff", "attendance", "salary", "leave"];

/**
 * Whether the person at work may use what needs this permission; the empty one is for everybody. The staff pages are
 * also open to every member, who finds the own record there.
 */
export function isPermitted(session: Session | null, permission: string): boolean {
  if (session?.kind !== "staff" || permission === "") return true;
  const has = (module: string) => module !== OWNER_ONLY && session.perms.includes(module);
  return permission === "staff" ? Boolean(session.staffId) || STAFF_MODULES.some(has) : has(permission);
}
