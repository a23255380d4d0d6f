import type { AuditDiff } from "../records/activity";

const HIDDEN = "[REDACTED]";
const SENSITIVE = /pin|password|secret|token|auth|recovery|answer|key|credential|cookie|smtp/i;

/** The kind of a picture that stands in a field as text. */
const PICTURE = /^(data:\w+\/[\w.+-]+);base64,/;

const isRecord = (value: unknown): value is object => typeof value === "object" && value !== null;

/**
 * A value for the activity log: whatever could be a secret, by the name of its field, is left out, and of a picture
 * only its kind stays, since a thousand entries with photos would outweigh the books themselves.
 */
export function sanitizeAuditData<T>(value: T): T {
  if (Array.isArray(value)) return value.map(sanitizeAuditData) as T;
  if (typeof value === "string") return (PICTURE.exec(value)?.[1] ?? value) as T;
  if (!isRecord(value)) return value;
  return Object.fromEntries(
    Object.entries(value).map(([name, part]) => [name, SENSITIVE.test(name) ? HIDDEN : sanitizeAuditData(part)]),
  ) as T;
}

/** What an edit changed, field by field; nothing when every field kept its value. */
export function computeAuditDiff(
  before: object | null | undefined,
  changes: object | null | undefined,
  ignore: readonly string[] = ["updatedAt", "updatedDate", "id", "_compressed"],
): AuditDiff | undefined {
  const old = (before ?? {}) as Record<string, unknown>;
  const diff: AuditDiff = {};
  for (const [field, value] of Object.entries(changes ?? {})) {
    if (ignore.includes(field) || JSON.stringify(old[field]) === JSON.stringify(value)) continue;
    diff[field] = SENSITIVE.test(field)
      ? { old: HIDDEN, new: HIDDEN }
      : { old: sanitizeAuditData(old[field]) ?? null, new: sanitizeAuditData(value) ?? null };
  }
  return Object.keys(diff).length ? diff : undefined;
}
