import { type Business, EMPTY_BUSINESS } from "@/store/records/business";
import { type BusinessDocument, EMPTY_STATE, PERSISTED_KEYS } from "@/store/records/document";
import { type Fields, isFields } from "../../journal/journalOps";
import { deepEqual } from "../../journal/merge3";
import { openedDocument } from "../../safe";

const isText = (value: unknown) => typeof value === "string";

function hasItsKind(key: keyof BusinessDocument, value: unknown): boolean {
  const empty = EMPTY_STATE[key];
  if (Array.isArray(empty)) return Array.isArray(value) && value.every(key === "linkInboxDone" ? isText : isFields);
  return typeof empty === "number" ? Number.isFinite(value) : isFields(value);
}

/** Whether each part of a file's business is of the kind that the program counts on. A missing one is. */
export function isDocument(data: Fields): boolean {
  if (!PERSISTED_KEYS.every((key) => (data[key] ?? null) === null || hasItsKind(key, data[key]))) return false;
  const profile = (data.business ?? {}) as Fields;
  return Object.keys(EMPTY_BUSINESS).every((field) => !(field in profile) || isText(profile[field]));
}

/** The file holds no answer to the security question, so how a PIN is recovered stays as it is. */
function importedProfile(profile: Partial<Business>, open: Business): Business {
  const { recoveryMethod: _method, securityQuestion: _question, recoveryEmail: _email, ...others } = profile;
  const { recoveryMethod, securityQuestion, recoveryEmail } = open;
  return {
    ...EMPTY_BUSINESS,
    ...others,
    name: profile.name?.trim() ? profile.name : open.name,
    ...(recoveryMethod && { recoveryMethod }),
    ...(securityQuestion && { securityQuestion }),
    ...(recoveryEmail && { recoveryEmail }),
  };
}

/** What is in the file as it is here stays the very same record, and so need not travel to other devices. */
function keepingAlike(value: unknown, open: unknown): unknown {
  if (deepEqual(value, open)) return open;
  if (!Array.isArray(value) || !Array.isArray(open)) return value;
  const known = new Map((open as Fields[]).map((record) => [record.id, record]));
  return (value as Fields[]).map((record) => (deepEqual(record, known.get(record.id)) ? known.get(record.id) : record));
}

/** The whole business after an import: all of the file's, and empty where that has nothing. */
export function importedDocument(data: Fields, open: BusinessDocument): BusinessDocument {
  const business = importedProfile(data.business ?? {}, open.business);
  const document = openedDocument({ ...data, business });
  return {
    ...document,
    ...Object.fromEntries(PERSISTED_KEYS.map((key) => [key, keepingAlike(document[key], open[key])])),
  };
}
