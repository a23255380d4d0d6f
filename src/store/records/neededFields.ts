import type { AlwaysThere, Kind } from "./kindOf";

const ITEM = { name: "text", qty: "number", rate: "number" } as const;
const PAYMENT = { date: "text", amount: "number", mode: "text" } as const;

/**
 * Beside its id, what no page can show a record without. Whatever lacks it is left out where it comes in, so only a field
 * that the records of a list always have may stand here: the compiler sees to that.
 */
export const NEEDED: Partial<Record<string, Partial<Record<string, Kind>>>> = {
  staff: { name: "text" },
  attendance: { staffId: "text", date: "text" },
  advances: { staffId: "text", date: "text", amount: "number" },
  salaries: { staffId: "text", month: "text", net: "number" },
  leaveRequests: { staffId: "text", startDate: "text", endDate: "text" },
  sales: PAYMENT,
  "sales.lines": { name: "text", qty: "number", price: "number" },
  "sales.payments": PAYMENT,
  invoices: { no: "text", date: "text", items: "records" },
  "invoices.items": ITEM,
  creditNotes: { no: "text", date: "text", items: "records", total: "number" },
  "creditNotes.items": ITEM,
  salesOrders: { no: "text", date: "text", items: "records" },
  "salesOrders.items": ITEM,
  jewellerySales: { date: "text", lines: "records", payments: "records" },
  purchaseBills: { date: "text", items: "records", total: "number" },
  "purchaseBills.items": ITEM,
  debitNotes: { no: "text", date: "text", items: "records", total: "number" },
  "debitNotes.items": ITEM,
  supplierPayments: PAYMENT,
  expenses: { date: "text", amount: "number", category: "text" },
  recurring: { label: "text", amount: "number" },
  products: { name: "text", price: "number", stock: "number" },
  "products.batches": { no: "text", qty: "number" },
  contacts: { name: "text" },
  "contacts.openingPayments": PAYMENT,
  suppliers: { name: "text" },
  godowns: { name: "text" },
  assets: { name: "text", cost: "number", boughtOn: "text" },
  auditLogs: { action: "text", timestamp: "text" },
  invoicePrefs: { prefix: "text", pad: "number" },
  invoiceTemplates: { name: "text", design: "record", updatedAt: "text" },
  aiChats: { msgs: "records" },
  deals: { milestones: "records" },
  projects: { name: "text", tasks: "records" },
  schoolTiming: { breaks: "records", days: "values" },
  subjects: { teacherIds: "values", classIds: "values" },
  clinicPatients: { name: "text" },
  clinicPrescriptions: { date: "text", medicines: "records" },
  clinicQueue: { patientName: "text", status: "text" },
  clinicDocuments: { type: "text", title: "text", date: "text" },
  clinicTasks: { title: "text", taskType: "text", status: "text" },
  clinicEquipment: { name: "text" },
  clinicInventory: { name: "text", qty: "number" },
} satisfies AlwaysThere;

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

const HAS_KIND: Record<Kind, (value: unknown) => boolean> = {
  text: (value) => typeof value === "string",
  // One that could not be worked out is stored as null, and counts as 0.
  number: (value) => typeof value === "number" || value === null,
  record: isObject,
  numbers: isObject,
  records: Array.isArray,
  values: Array.isArray,
  any: (value) => value !== undefined,
};

/** What is looked at in each record of a list: its needed fields, and its own lists of further records. */
interface Check {
  fields: [name: string, hasKind: (value: unknown) => boolean][];
  lists: [name: string, check: Check][];
}

function checkOf(path: string): Check {
  const inner = Object.keys(NEEDED).filter((other) => other.startsWith(`${path}.`));
  return {
    fields: Object.entries(NEEDED[path] ?? {}).map(([name, kind]) => [name, HAS_KIND[kind!]]),
    lists: inner.map((other) => [other.slice(path.length + 1), checkOf(other)]),
  };
}

/** Put together once, since opening a business asks for each of its records. */
const CHECKS = new Map(Object.keys(NEEDED).map((path) => [path, checkOf(path)]));
const NOTHING_NEEDED: Check = { fields: [], lists: [] };

function passes({ fields, lists }: Check, record: unknown): boolean {
  if (!isObject(record)) return false;
  for (const [name, hasKind] of fields) if (!hasKind(record[name])) return false;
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

/** What is stored under a key of the business, without records that are not whole; the very same value when all are. */
export function wholeValue(key: string, value: unknown): unknown {
  if (!Array.isArray(value) || key === "linkInboxDone") return value;
  const check = CHECKS.get(key) ?? NOTHING_NEEDED;
  const isRight = (record: unknown) => passes(check, record);
  return value.every(isRight) ? value : value.filter(isRight);
}
