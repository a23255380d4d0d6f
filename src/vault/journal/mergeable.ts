import { type Fields, isFields } from "./journalOps";

const COUNTERS = ["invoiceSeq", "invoiceSeqBy"];

/** Settings of many parts: a recipe, a shortcut or a holiday that one device sets leaves alone those of another. */
const COLLECTIONS = ["linkInboxDone", "leadCustom", "recipes", "shortcuts", "attendanceRule"];

/** Settings in which the changes of two devices add up: a change of them carries the former value. */
export const MERGED_SETTINGS = [...COUNTERS, ...COLLECTIONS];

/** Settings of which a change names its fields, so that it leaves the others alone. */
export const BY_FIELD = ["business", "invoicePrefs", "receiptPrefs"];

/** Record fields in which the changes of two devices add up, as "field" or "field@list". */
const MERGEABLE = new Set([
  "stock",
  "stockAt",
  "batches",
  "stockLog",
  "voided@products",
  "cost@products",
  "costHistory",
  "prices@products",
  "payments",
  "cheque@supplierPayments",
  "openingPayments",
  "openingBalance@contacts",
  "returned",
  "refunded",
  "qty@clinicInventory",
  "allergies@clinicPatients",
  "tasks@projects",
  "milestones@deals",
  "supplies@salesOrders",
  "takenBack@salesOrders",
  "paidPeriods@recurring",
  "bankAccounts@business",
  "branches@business",
  "jewellery@business",
]);

/** Quantities and counters, as "field" or "field@surrounding field": what both devices added counts. */
const ADDITIVE = new Set([
  "stock",
  "qty@batches",
  "qty@clinicInventory",
  "*@stockAt",
  "returned",
  "refunded",
  "invoiceSeq",
  "*@invoiceSeqBy",
]);

const isAmong = (names: Set<string>, field: string, parent: string) =>
  names.has(field) || names.has(`${field}@${parent}`) || names.has(`*@${parent}`);

/** Fields of a record that have a meaning only together, such as the pay and whether that is for a month or a day. */
const TOGETHER: Record<string, string[][] | undefined> = {
  staff: [["salary", "salaryType", "formerPay"]],
  advances: [["adjusted", "settledByHand"]],
  leaveRequests: [["status", "remark", "decidedBy", "decidedOn"]],
};

/** The groups of fields of such records that come from one device, whole. */
export const fieldGroups = (list: string) => TOGETHER[list] ?? [];

/** Whether the changes of two devices add up in this field of such records. */
export const isMergeable = (field: string, list: string) => isAmong(MERGEABLE, field, list);

/** The fields that tell whose a record is. A device notes them by itself when parties change. */
const BUYER: Record<string, string[] | undefined> = {
  sales: ["custId", "beforeInvoice"],
  invoices: ["custId"],
  salesOrders: ["custId"],
  creditNotes: ["custId"],
  jewellerySales: ["custId"],
};

/** The fields that tell whose a bill or an order is. */
export const buyerFields = (list: string) => BUYER[list] ?? [];

/** Where a sale or a return has what its goods cost, for staff in its box: an owner's device fills that in by itself. */
const FILLED_IN: Record<string, string[] | undefined> = {
  sales: ["cost", "costLater", "lines", "_o"],
  creditNotes: ["cost", "_o"],
};

/**
 * Whether a change is too small to bring back a deleted record: a godown's new name, those of a bill's party, or what the
 * goods of a sale cost.
 */
export const leavesDeleted = (list: string, fields: string[]) =>
  list === "godowns" || fields.every((field) => buyerFields(list).includes(field) || FILLED_IN[list]?.includes(field));

/** Whether a change of this field of such records carries the former value. */
export const tellsFormer = (field: string, list: string) =>
  isMergeable(field, list) || list === "contacts" || buyerFields(list).includes(field);

/** Whether what two devices added to this number both counts. */
export const isAdditive = (field: string, parent: string) => isAmong(ADDITIVE, field, parent);

/** Lists in which equal lines are all meant. */
export const isLog = (field: string) => field === "stockLog" || field === "costHistory";

const isBounced = (field: string, value: unknown) =>
  field === "cheque" && isFields(value) && value.status === "bounced";

/** Whether a change would have a bounced cheque cleared again: its author did not know of the bounce. */
export const unbounces = (field: string, { was, v, now }: { was: unknown; v: unknown; now: unknown }) =>
  isBounced(field, now) && isFields(v) && !isBounced(field, v) && !isBounced(field, was);

/** What an additive value is before it is first written: invoices count from 1. */
export const firstNumber = (field: string, parent: string) =>
  field === "invoiceSeq" || parent === "invoiceSeqBy" ? 1 : 0;

/** A quantity with what another device added since `base`, to three decimals. */
export const addUp = (base: number, local: number, remote: number) =>
  Math.round((local + remote - base) * 1000) / 1000 + 0;

/** What tells a record from the others of its list. */
export type IdOf = (record: Fields) => unknown;

/** The lines of a recipe are told by their ingredient. */
const byId: IdOf = ({ id, ingredientId }) => id ?? ingredientId;
export const byNumber: IdOf = ({ no }) => no;

const WITHOUT_ID = new Map<string, IdOf>([
  ["rates", ({ metal, purity = "" }) => `${metal as string} ${purity as string}`],
  ["leadCustom", ({ key }) => key],
]);

/** Stock batches are known by their number; the coaching groups of the same name have ids like most else. */
export const idIn = (key: string, ...lists: unknown[][]): IdOf =>
  key === "batches" && !lists.some((list) => isFields(list[0]) && "id" in list[0])
    ? byNumber
    : (WITHOUT_ID.get(key) ?? byId);

/** Whether the list holds only records that can be told apart so. */
export const isKeyed = (list: unknown[], idOf: IdOf): list is Fields[] =>
  list.every((element) => {
    const id = isFields(element) && idOf(element);
    return typeof id === "string" && id !== "";
  });
