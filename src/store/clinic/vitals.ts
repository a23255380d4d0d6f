import { addDays, daysBetween, todayUTC } from "@/base/dates";
import type { Vitals } from "../records/clinic";

/** A key is absent where its value is normal. */
export interface VitalsAlerts {
  bpAlert?: "high" | "low";
  tempAlert?: "high-fever" | "fever";
  spo2Alert?: "critical" | "low";
  rbsAlert?: "high" | "low";
}

const PRESSURE = /^\s*(\d+(?:\.\d+)?)\s*\/\s*(\d+(?:\.\d+)?)\s*$/;
/** What was not measured is no number, and so passes no limit. */
const reading = (value: number | string | undefined) => Number(value) || NaN;

/** Grades blood pressure, temperature, oxygen and sugar. */
export function analyzeVitals(vitals: Vitals | null | undefined): VitalsAlerts {
  const [, upper, lower] = PRESSURE.exec(vitals?.bp ?? "") ?? [];
  const [systolic, diastolic] = [upper, lower].map(reading);
  const [temp, spo2, rbs] = [vitals?.temp, vitals?.spo2, vitals?.rbs].map(reading);
  const alerts: VitalsAlerts = {};
  if (systolic >= 140 || diastolic >= 90) alerts.bpAlert = "high";
  else if (systolic < 90 || diastolic < 60) alerts.bpAlert = "low";
  if (temp >= 99.5) alerts.tempAlert = temp >= 102 ? "high-fever" : "fever";
  if (spo2 < 95) alerts.spo2Alert = spo2 < 90 ? "critical" : "low";
  if (rbs >= 200) alerts.rbsAlert = "high";
  else if (rbs < 70) alerts.rbsAlert = "low";
  return alerts;
}

/** When a child is due, and the whole weeks since the last period. */
export function calculateGestationalAge(lastPeriodDate: string): { eddDate: string; gestationalWeeks: number } {
  if (!/^\d{4}-\d\d-\d\d/.test(lastPeriodDate) || Number.isNaN(Date.parse(lastPeriodDate)))
    return { eddDate: "", gestationalWeeks: 0 };
  const days = Math.max(0, daysBetween(lastPeriodDate, todayUTC()));
  return { eddDate: addDays(lastPeriodDate, 280), gestationalWeeks: Math.floor(days / 7) };
}
