import type { ClinicDocument } from "@/store/records/clinic";

/** The documents of a kind whose patient, title, kind or diagnosis holds the text. */
export function findDocuments(all: readonly ClinicDocument[], typed: string, ofType?: string): ClinicDocument[] {
  const text = typed.trim().toLowerCase();
  const holds = (field?: string) => field?.toLowerCase().includes(text);
  return all.filter(
    ({ patientName, title, type, diagnosis }) =>
      (!ofType || type === ofType) && (!text || holds(patientName) || holds(title) || holds(type) || holds(diagnosis)),
  );
}
