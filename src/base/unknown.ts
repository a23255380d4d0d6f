/** Reading a value that may be anything: a member of a server's answer or of a file, or what was thrown. */

/** The members of an object; anything else has none. */
export const membersOf = (value: unknown) =>
  (value && typeof value === "object" ? value : {}) as Record<string, unknown>;

/** A text as it is; empty for anything else. */
export const textOf = (value: unknown): string => (typeof value === "string" ? value : "");

/** A text without the blanks around it; empty for anything else. */
export const trimmed = (value: unknown): string => textOf(value).trim();

/** A text, or a number written as one; empty for anything else. */
export const asText = (value: unknown): string => (typeof value === "number" ? String(value) : textOf(value));

/** What an error says; empty when something else was thrown. */
export const errorText = (failure: unknown): string => (failure instanceof Error ? failure.message : "");
