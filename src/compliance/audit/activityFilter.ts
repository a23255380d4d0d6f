/*
 * Defines the choices by which the log can be narrowed and applies them to its entries. The lists
 * of options feed the controls and also give the filter its types, so a new option needs adding in
 * one place only. An entry must pass the trace, the chosen fields, the date range and the search
 * together; "all" or an empty trace leaves its part open.
 */
import { searchFor } from "@/base/typed";
import type { AuditEntry } from "@/store/records/activity";

/**
 * Apart from "all", each value is compared as it stands with the module of an entry, so it must
 * match what the log writes.
 */
export const LOGGED_MODULES = [
  { value: "all", label: "All Activity" },
  { value: "sales", label: "Sales & Billing" },
  { value: "staff", label: "Staff & HR" },
  { value: "inventory", label: "Inventory" },
  { value: "finance", label: "Finance & Cash" },
  { value: "security", label: "Security & Auth" },
  { value: "settings", label: "Configuration" },
] as const;

export const ACTOR_TYPES = [
  { value: "all", label: "All Actors" },
  { value: "owner", label: "Owner" },
  { value: "staff", label: "Staff Member" },
  { value: "system", label: "System Service" },
  { value: "integration", label: "Third-party Integration" },
] as const;

export const OUTCOMES = [
  { value: "all", label: "All Statuses" },
  { value: "success", label: "Success" },
  { value: "failure", label: "Failed" },
  { value: "denied", label: "Access Denied" },
] as const;

export const DATE_RANGES = [
  { value: "all", label: "All Time" },
  { value: "today", label: "Today" },
  { value: "yesterday", label: "Yesterday" },
  { value: "7days", label: "Last 7 Days" },
  { value: "30days", label: "Last 30 Days" },
] as const;

export interface ActivityFilter {
  search: string;
  module: (typeof LOGGED_MODULES)[number]["value"];
  actorType: (typeof ACTOR_TYPES)[number]["value"];
  outcome: (typeof OUTCOMES)[number]["value"];
  dateRange: (typeof DATE_RANGES)[number]["value"];
  /** The correlation id of the one operation that is followed; empty for all. */
  trace: string;
}

/**
 * The starting state, and also what the reset buttons send. It must name every field, since it is
 * merged over the current filter and a missing one would survive the reset.
 */
export const NO_FILTER: ActivityFilter = {
  search: "",
  module: "all",
  actorType: "all",
  outcome: "all",
  dateRange: "all",
  trace: "",
};

/**
 * One day in milliseconds.
 */
const DAY = 86_400_000;
/**
 * A hit in any one of these fields is enough for the search.
 */
const SEARCHED = ["summary", "actorName", "action", "entityId", "entityType", "correlationId"] as const;

/** The entries that pass every part of the filter. */
export function filterEntries(entries: readonly AuditEntry[], filter: ActivityFilter, now = new Date()): AuditEntry[] {
  // Only the fields that are really chosen are compared, since no entry need carry the value
  // "all".
  const chosen = (["module", "actorType", "outcome"] as const).filter((field) => filter[field] !== "all");
  // Built once per call, so that all entries are measured against the same moment.
  const isInRange = rangeTest(filter.dateRange, now);
  const hasText = searchFor(filter.search.trim());
  return entries.filter(
    (entry) =>
      (!filter.trace || entry.correlationId === filter.trace) &&
      chosen.every((field) => entry[field] === filter[field]) &&
      isInRange(Date.parse(entry.timestamp)) &&
      SEARCHED.some((field) => hasText(entry[field])),
  );
}

function rangeTest(range: ActivityFilter["dateRange"], now: Date): (time: number) => boolean {
  // The start of the day in the device's own time zone, in milliseconds. It is set on a copy,
  // because setHours would change the caller's date.
  const midnight = new Date(now).setHours(0, 0, 0, 0);
  // Today and yesterday follow the calendar, while the longer ranges run back from this moment: at
  // 15:00 on a Monday, "7days" reaches to 15:00 on the Monday before. A timestamp that cannot be
  // parsed gives NaN, which fails every comparison, so such an entry shows only under "all".
  const tests = {
    all: () => true,
    today: (time: number) => time >= midnight,
    // Midnight itself belongs to the day it begins, so no entry falls under both today and
    // yesterday.
    yesterday: (time: number) => time >= midnight - DAY && time < midnight,
    "7days": (time: number) => now.getTime() - time <= 7 * DAY,
    "30days": (time: number) => now.getTime() - time <= 30 * DAY,
  };
  return tests[range];
}

/** How many of the three choices behind the button "Filters" are made. */
export const panelChoices = ({ actorType, outcome, dateRange }: ActivityFilter) =>
  [actorType, outcome, dateRange].filter((choice) => choice !== "all").length;

/** Whether more narrows the list than the chip of a module, which shows by itself. */
export const narrowsBeyondModule = (filter: ActivityFilter) =>
  Boolean(filter.trace || filter.search || panelChoices(filter));
