import { latinDigits } from "./typed";

/** A text that stands in a number field and is no number. It stays in the draft, so it outlives a field out of sight. */
export interface Unreadable {
  readonly unreadable: string;
  /** The field's caption. */
  readonly label: string;
  readonly why: string;
}

/** What a draft holds of a number field: the figure, nothing for an empty field, or the text that is no number. */
export type Typed = number | undefined | Unreadable;

export interface NumberRule {
  /** Names the field in the sentence that says why a form does not save. */
  label: string;
  /** A minus is allowed. */
  signed?: boolean;
  /** A fraction is not. */
  whole?: boolean;
  /** Beyond this, the figure can only be a slip. */
  most?: number;
}

/** From here on, sums of paise are no longer exact. */
export const TOO_LARGE = 1e12;

/** Reads Latin digits and those of Indian scripts with one point, and skips commas before it. It guesses at nothing. */
export function readNumber(text: string, { label, signed, whole, most = Infinity }: NumberRule): Typed {
  if (text.trim() === "") return undefined;
  const refused = (why: string) => ({ unreadable: text, label, why });
  // "1.50,000" is a slip for 1,50,000, not one and a half.
  const plain = latinDigits(text)
    .trim()
    .replace(/^[^.]+/, (rupees) => rupees.replaceAll(",", ""));
  if (!/^-?(?:\d+\.?\d*|\.\d+)$/.test(plain)) return refused(`“${text.trim()}” is not a number.`);
  if (plain.startsWith("-") && !signed) return refused("A minus is not allowed here.");
  // "-0" is 0.
  const figure = Number(plain) || 0;
  if (Math.abs(figure) >= TOO_LARGE) return refused("This number is too large.");
  if (figure > most) return refused(`This can be ${most} at most.`);
  return whole && !Number.isInteger(figure) ? refused("Type a whole number.") : figure;
}

/** Whether a field holds a text that is no number. */
export const isUnreadable = (value: unknown): value is Unreadable =>
  typeof value === "object" && value !== null && "unreadable" in value;

/** The figure of a field, for a sum; 0 while it is empty or unreadable. Before saving, ask `faultIn`. */
export const numberOf = (typed: Typed): number => (typeof typed === "number" ? typed : 0);

/** The same where an empty field is not 0. */
export const numberOrNone = (typed: Typed): number | undefined => (typeof typed === "number" ? typed : undefined);

/** Why a draft cannot be saved: its first unreadable field, however deep in records, lists and maps. Else empty. */
export function faultIn(draft: unknown): string {
  if (typeof draft !== "object" || draft === null) return "";
  if (isUnreadable(draft)) return `${draft.label}: ${draft.why}`;
  for (const part of draft instanceof Map ? draft.values() : Object.values(draft)) {
    const fault = faultIn(part);
    if (fault) return fault;
  }
  return "";
}
