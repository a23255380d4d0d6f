import { numberOf, type Typed } from "@/base/figures";
import type { ClinicDoctor } from "@/store/records/clinicConfig";

/** A doctor whose fee is still as typed. */
export type DoctorEntry = Omit<ClinicDoctor, "consultationFee"> & { consultationFee: Typed };

export const USUAL_FEE = 500;
export const UNNAMED_DOCTOR = "Dr. Consultant";

/** A doctor to stand after these. */
export function newDoctor(others: readonly DoctorEntry[]): ClinicDoctor {
  return {
    id: `doc_${Date.now()}`,
    name: UNNAMED_DOCTOR,
    degrees: "",
    regNumber: "",
    specialization: "Specialist Consultant",
    consultationFee: USUAL_FEE,
    timings: "",
    roomNumber: `Chamber ${others.length + 1}`,
    isPrimary: false,
  };
}

/** The doctors as the practice keeps them. */
export const doctorsFrom = (entries: readonly DoctorEntry[]): ClinicDoctor[] =>
  entries.map((doctor) => ({ ...doctor, consultationFee: numberOf(doctor.consultationFee) }));
