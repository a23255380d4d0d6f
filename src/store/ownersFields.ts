import type { Business } from "./records/business";
import type { Staff } from "./records/staff";

/**
 * What of the profile only the owner sets: where customers pay, how the business stands with the tax office, and what
 * opens his mailbox or his vault.
 */
export const OWNERS_PROFILE = [
  "upiId",
  "upiName",
  "qrImage",
  "bankAccounts",
  "bankName",
  "bankAccount",
  "bankIfsc",
  "bankBranch",
  "gstin",
  "gstStatus",
  "smtpPass",
  "recoveryMethod",
  "securityQuestion",
  "recoveryEmail",
] as const satisfies (keyof Business)[];

/** What of a member only the owner sets: who may log in and see what, and what is paid where. */
export const OWNERS_LOGIN = ["loginEmail", "perms", "status"] as const satisfies (keyof Staff)[];
export const OWNERS_PAY = [
  "salary",
  "salaryType",
  "formerPay",
  "payMethod",
  "payHandle",
] as const satisfies (keyof Staff)[];

/** A change as staff may make it. */
export const withoutOwners = <T extends object>(patch: T, owners: readonly (keyof T)[]): T =>
  Object.fromEntries(Object.entries(patch).filter(([field]) => !owners.includes(field as keyof T))) as T;
