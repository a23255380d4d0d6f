import type { Business } from "@/store/records/business";

/** Whom the home greets: the owner by his first name, else the business by its first word. */
export const greetedName = ({ owner, name }: Pick<Business, "owner" | "name">): string =>
  (owner?.trim() || name.trim()).split(/\s+/)[0];
