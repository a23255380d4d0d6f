import { editedFields } from "@/base/edited";
import { sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { phoneFinder } from "@/base/phones";
import { searchFor } from "@/base/typed";
import { analyzeVitals } from "@/store/clinic/vitals";
import type { OpdToken, Patient, Vitals } from "@/store/records/clinic";
import { patientFields } from "../papers/paperFields";

/** The command centre's queue and desk, or the fuller ones of the OPD page. */
export type Variant = "centre" | "opd";

export const QUEUE_TABS = { all: "All", waiting: "Waiting", "in-consultation": "In Chamber", completed: "Completed" };
export type QueueTab = keyof typeof QUEUE_TABS;
export type TodaysQueue = Record<QueueTab, OpdToken[]>;

/**
 * The tokens of a day and those without a date, under each tab, in the order of their issue. A name or age that was put
 * right in the patient's record since then is right here too.
 */
export function todaysQueue(
  queue: readonly OpdToken[],
  today: string,
  patients: ReadonlyMap<string, Patient>,
): TodaysQueue {
  function asRecorded(token: OpdToken): OpdToken {
    const patient = patients.get(token.patientId ?? "");
    if (!patient) return token;
    const corrected = editedFields<Partial<OpdToken>>(token, { ...token, ...patientFields(patient) });
    // A token that was right stays the same record, and its row is not drawn anew.
    return Object.keys(corrected).length > 0 ? { ...token, ...corrected } : token;
  }
  const all = queue.filter(({ date }) => !date || date === today).map(asRecorded);
  const that = (status: string) => all.filter((token) => token.status === status);
  return { all, waiting: that("waiting"), "in-consultation": that("in-consultation"), completed: that("completed") };
}

/** The rows that a search by name, phone or number leaves. */
export function queueRows(tokens: readonly OpdToken[], search: string, variant: Variant): OpdToken[] {
  const isFound = searchFor(search.trim());
  const hasPhone = phoneFinder(search);
  const rows = tokens.filter(
    ({ patientName, patientPhone, tokenNo }) => isFound(patientName, String(tokenNo ?? "")) || hasPhone(patientPhone),
  );
  return variant === "opd" ? rows.toSorted((a, b) => (a.tokenNo ?? 0) - (b.tokenNo ?? 0)) : rows;
}

/** The fees of these tokens, paid or pending. */
export const collections = (tokens: readonly OpdToken[], defaultFee: number): number =>
  roundPaise(sumOf(tokens, ({ fee }) => fee ?? defaultFee));

/** What was measured, in words; one that alarms flags its token. */
export function vitalsChips(vitals: Vitals = {}, variant: Variant): { text: string; alarms: boolean }[] {
  const { bp, pulse, spo2, temp, rbs, weight } = vitals;
  const { bpAlert, spo2Alert, tempAlert } = analyzeVitals(vitals);
  const chip = (value: unknown, text: string, alarms = false) => (value ? [{ text, alarms }] : []);
  const oxygen = chip(spo2, `SpO2: ${spo2}%`, spo2Alert === "critical");
  const fever = chip(temp, `${temp}°F`, tempAlert === "high-fever");
  return [
    chip(bp, `BP: ${bp}`, bpAlert === "high"),
    chip(pulse, `HR: ${pulse} bpm`),
    ...(variant === "opd" ? [fever, oxygen, chip(rbs, `RBS: ${rbs} mg/dL`)] : [oxygen, fever]),
    chip(weight, `Weight: ${weight} kg`),
  ].flat();
}
