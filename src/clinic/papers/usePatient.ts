import { useMemo } from "react";
import { useBiz } from "@/store/useBiz";

/** The patient of an id, for as long as there is one. */
export function usePatient(patientId: string) {
  const patients = useBiz((state) => state.clinicPatients);
  return useMemo(() => patients.find(({ id }) => id === patientId), [patients, patientId]);
}
