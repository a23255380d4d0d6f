import { emptyValue } from "@/store/records/document";
import type { KindsAlwaysThere } from "../backup/file/kindOf";
import { type Fields, isFields } from "./journalOps";

type Kind = "text" | "records" | "values";

/**
 * Without these fields a page crashes instead of showing the record, on every device and for good. So a record that lacks
 * one is left out wherever it comes in, and the next save removes it. Only fields that the first release had belong here:
 * see docs/two-releases.md. The compiler takes only what the records of that list always have, so that no bill is refused.
 */
const NEEDED: Record<string, Record<string, Kind>> = {
  business: { name: "text" },
  staff: { name: "text" },
  attendance: { date: "text" },
  sales: { date: "text" },
  "sales.lines": {},
  "sales.payments": { mode: "text" },
  "products.costHistory": {},
  invoices: { items: "records" },
  "invoices.items": {},
  creditNotes: { items: "records" },
  "creditNotes.items": {},
  salesOrders: { date: "text", items: "records" },
  "salesOrders.items": {},
  jewellerySales: { date: "text", lines: "records", payments: "records" },
  "jewellerySales.lines": {},
  "jewellerySales.payments": {},
  purchaseBills: { items: "records" },
  "purchaseBills.items": {},
  debitNotes: { items: "records" },
  "debitNotes.items": {},
  supplierPayments: { mode: "text" },
  "contacts.openingPayments": { mode: "text" },
  projects: { tasks: "records" },
  subjects: { teacherIds: "values", classIds: "values" },
  schoolTiming: { breaks: "records", days: "values" },
  clinicQueue: { patientName: "text" },
  clinicDocuments: { type: "text" },
  clinicPrescriptions: { medicines: "records" },
  "clinicPrescriptions.medicines": {},
} satisfies KindsAlwaysThere;

/** What is looked at in each record of a list: its needed fields, and its own lists of further records. */
interface Check {
  fields: [name: string, kind: Kind][];
  lists: [name: string, check: Check][];
}

function checkOf(path: string): Check {
  const inner = Object.keys(NEEDED).filter((other) => other.startsWith(`${path}.`));
  return {
    fields: Object.entries(NEEDED[path] ?? {}),
    lists: inner.map((other) => [other.slice(path.length + 1), checkOf(other)]),
  };
}

/** Put together once, since opening a business asks for each of its records. */
const CHECKS = new Map(
  Object.keys(NEEDED)
    .map((path) => path.split(".")[0])
    .map((list) => [list, checkOf(list)]),
);
const NOTHING_NEEDED: Check = { fields: [], lists: [] };

const hasKind = (value: unknown, kind: Kind) => (kind === "text" ? typeof value === "string" : Array.isArray(value));

function passes({ fields, lists }: Check, record: unknown): boolean {
  if (!isFields(record)) return false;
  for (const [name, kind] of fields) if (!hasKind(record[name], kind)) return false;
  for (const [name, check] of lists) {
    const records = record[name];
    if (records === undefined) continue;
    if (!Array.isArray(records)) return false;
    for (const each of records) if (!passes(check, each)) return false;
  }
  return true;
}

/** Whether a record of a list, or a setting, holds what its pages need. */
export const isWhole = (key: string, record: unknown) => passes(CHECKS.get(key) ?? NOTHING_NEEDED, record);

/** Whether this can stand under a key of the business: a list, a number or a setting, whichever it holds. */
export function isKindOf(key: string, value: unknown): boolean {
  const empty = emptyValue(key);
  if (Array.isArray(empty)) return Array.isArray(value);
  if (typeof empty === "number") return Number.isFinite(value);
  return isFields(value) || (value === null && !empty);
}

/**
 * What is stored under a key of the business, without records that are not whole; the very same value when all are. It is
 * empty where nothing is stored, or no such thing.
 */
export function wholeValue(key: string, value: unknown, otherwise = emptyValue(key)): unknown {
  const check = CHECKS.get(key) ?? NOTHING_NEEDED;
  const isRight = (record: unknown) => passes(check, record);
  const isSound = value !== null && isKindOf(key, value) && (!isFields(value) || isRight(value));
  if (!isSound) return otherwise;
  if (!Array.isArray(value) || key === "linkInboxDone" || value.every(isRight)) return value;
  return value.filter(isRight);
}

/** The same for everything in a document that somebody else has written. What is no such thing is as in the `own` one. */
export const wholeDocument = (document: Fields, own: Fields = {}): Fields =>
  Object.fromEntries(Object.entries(document).map(([key, value]) => [key, wholeValue(key, value, own[key])]));
