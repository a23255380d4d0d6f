import type { Prescription } from "@/store/records/clinic";

/** The prescriptions whose patient, diagnosis or one of whose medicines holds the text. */
export function findPrescriptions(all: readonly Prescription[], typed: string): readonly Prescription[] {
  const text = typed.trim().toLowerCase();
  if (!text) return all;
  const holds = (field?: string) => field?.toLowerCase().includes(text);
  return all.filter(
    (rx) => holds(rx.patientName) || holds(rx.diagnosis) || rx.medicines.some(({ name }) => holds(name)),
  );
}
