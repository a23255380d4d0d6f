/**
 * One change of a business document. The field names are part of what is stored and sent to other devices.
 *
 * - setting removed `{k, d}`, setting changed `{k, v}`, for those that are merged also `was`, for profile and preferences `f`, and `was` of the profile's lists
 * - record removed `{k, id, d}`, where it can hold payments or goods also `i` and `v` as it was; added `{k, id, i, v}`, changed `{k, id, i, v, f}` and `was`, with a long log also `u`
 * - list reordered `{k, o}`
 */
export interface JournalOp {
  /** The list or setting. */
  k: string;
  id?: string;
  /** Removed. */
  d?: 1;
  /** Place in the list. */
  i?: number;
  /** The whole new value, but for `u`. */
  v?: unknown;
  /** A long log of which `v` holds only the lines that came, and `was` only those that went. */
  u?: string;
  /** Fields that changed. */
  f?: string[];
  /** Former values, where two devices' changes add up. */
  was?: unknown;
  /** The new order, as ids. */
  o?: string[];
}

/** A record or a document of whatever kind. */
export type Fields = Record<string, unknown>;

export const isFields = (value: unknown): value is Fields =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** The records of a list, whatever stands in its place. */
export const recordsIn = (list: unknown): Fields[] => (Array.isArray(list) ? list.filter(isFields) : []);
