import type { BizState } from "@/store/bizState";

/** Whom the home greets by his first name: the member at work, or the owner; else the business by its first word. */
export function greetedName({ session, business: { owner, name } }: Pick<BizState, "session" | "business">): string {
  const person = session?.kind === "staff" ? session.name : owner;
  return (person?.trim() || name.trim()).split(/\s+/)[0];
}
