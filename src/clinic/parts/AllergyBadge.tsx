import { Badge } from "@/kit/Badge";
import type { Patient } from "@/store/records/clinic";
import { hasAllergies } from "./findPatients";

/** Stands in sight wherever the chosen patient is treated or given a medicine. Nothing when no allergy is known. */
export function AllergyBadge({ patient }: { patient: Patient | undefined }) {
  if (!patient || !hasAllergies(patient)) return null;
  return (
    <Badge tone="red" className="h-auto max-w-full justify-self-start whitespace-normal">
      Allergy: {patient.allergies}
    </Badge>
  );
}
