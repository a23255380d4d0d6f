import { badInput } from "./refusal.ts";

// Each reader returns the value with its type, or refuses the request with 400 and the name of the field.

export type Fields = Record<string, unknown>;

/** A JSON object. */
export function record(value: unknown, name: string): Fields {
  if (typeof value !== "object" || value === null || Array.isArray(value)) throw badInput(`${name} must be an object.`);
  return value as Fields;
}

/** A list of at most `most` values. */
export function list(value: unknown, name: string, most: number): unknown[] {
  if (!Array.isArray(value) || value.length > most) throw badInput(`${name} must be a list of at most ${most}.`);
  return value;
}

/** A text that a column can hold as it is; it may be empty. */
export function text(value: unknown, name: string, most = 200): string {
  if (typeof value !== "string" || value.length > most || value.includes("\0") || /\p{Cs}/u.test(value))
    throw badInput(`${name} must be a text of at most ${most} characters.`);
  return value;
}

/** A text that is not empty. */
export function filled(value: unknown, name: string, most = 200): string {
  if (value === undefined || value === null || value === "") throw badInput(`${name} is missing.`);
  return text(value, name, most);
}

/** 0, 1, 2, … */
export function whole(value: unknown, name: string): number {
  if (!Number.isSafeInteger(value) || (value as number) < 0) throw badInput(`${name} must be a whole number.`);
  return value as number;
}

/** 0, 1, 2, … written in an address. */
export function digits(value: string | undefined, name: string): number {
  return whole(/^\d+$/.test(value ?? "") ? Number(value) : undefined, name);
}

/** One e-mail address, trimmed and in lower case. */
export function email(value: unknown, name: string): string {
  const address = filled(value, name, 254).trim().toLowerCase();
  if (!/^[^\s@<>,;"]+@[^\s@<>,;"]+$/.test(address)) throw badInput(`${name} must be an e-mail address.`);
  return address;
}
