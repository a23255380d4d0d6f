import { numberOf, type Typed } from "@/base/figures";
import { isSpecialtyKey } from "@/store/clinic/specialties";
import type { ClinicCapabilities, ClinicConfig, ClinicDepartment, ClinicDoctor } from "@/store/records/clinicConfig";
import { type DoctorEntry, doctorsFrom, UNNAMED_DOCTOR, USUAL_FEE } from "../../shared/doctors";
import { type ClinicFields, type Entries, fullName, type OnboardingState } from "../state";
import { CLINIC_SETUP_SPECIALTIES } from "./clinicTables";

/** The lists that the set-up works on until a step saves them. */
export interface Practice {
  departments: ClinicDepartment[];
  /** The name of one more department, which is typed but not added yet. */
  typedDepartment: string;
  doctors: DoctorEntry[];
  capabilities: ClinicCapabilities;
}

/** What every step of the set-up reads and changes. */
export interface PracticeEntries extends Entries {
  practice: Practice;
  change: (lists: Partial<Practice>) => void;
}

const PROPOSED_DEPARTMENT = "dept_1";

const USUAL_STRUCTURES: Readonly<Record<string, string>> = {
  chamber: "solo_specialist",
  hospital: "multi_different_specialty",
  multi_specialty: "multi_different_specialty",
};

/** A doctor often gives the title with the first name. */
const titled = (name: string) => (/^(dr|डॉ)[.\s]/i.test(name) ? name : `Dr. ${name}`);

/** Whether patients can stay in such a facility. */
export const hasBeds = (facility: string) => facility === "hospital" || facility === "daycare";

/** The clinic as saved, with a default for whatever is not. Degrees, registration number and hours never get one. */
export function clinicFields(state: OnboardingState): ClinicFields {
  const facility = state.clinicFacilityType || "outpatient";
  const owner = fullName(state);
  const fee = Number(state.clinicConsultationFee) || USUAL_FEE;
  const doctor: ClinicDoctor = {
    id: "doc_1",
    name: state.clinicDoctorName?.trim() || (owner && owner !== "Owner" ? titled(owner) : UNNAMED_DOCTOR),
    degrees: state.clinicDegrees?.trim() ?? "",
    regNumber: state.clinicRegNumber?.trim() ?? "",
    specialization: "General Physician & Consultant",
    consultationFee: fee,
    timings: state.clinicTiming?.trim() ?? "",
    roomNumber: "Chamber 1",
    isPrimary: true,
  };
  const department: ClinicDepartment = {
    id: PROPOSED_DEPARTMENT,
    name: "General Outpatient (OPD)",
    specialty: "general_practice",
    defaultFee: fee,
    roomNumbers: ["Chamber 1"],
    isEnabled: true,
  };
  return {
    clinicFacilityType: facility,
    clinicPracticeStructure: state.clinicPracticeStructure || USUAL_STRUCTURES[facility] || "solo_gp",
    clinicDepartments: state.clinicDepartments?.length ? state.clinicDepartments : [department],
    clinicDoctors: state.clinicDoctors?.length ? state.clinicDoctors : [doctor],
    clinicCapabilities: state.clinicCapabilities ?? usualCapabilities(facility),
    clinicDoctorName: doctor.name,
    clinicDegrees: doctor.degrees,
    clinicRegNumber: doctor.regNumber,
    clinicTiming: doctor.timings,
    clinicConsultationFee: String(fee),
  };
}

const usualCapabilities = (facility: string): ClinicCapabilities => ({
  appointmentScheduling: true,
  walkInQueue: true,
  patientRecords: true,
  digitalRx: true,
  medicalReports: true,
  inHouseDispensing: true,
  pharmacyInventory: true,
  labDiagnostics: true,
  equipmentTracking: true,
  patientRecalls: true,
  consultationBilling: true,
  inpatientBeds: hasBeds(facility),
  staffManagement: true,
});

/** The lists with which the set-up opens. */
export function openPractice(state: OnboardingState): Practice {
  const saved = clinicFields(state);
  return {
    departments: saved.clinicDepartments,
    typedDepartment: "",
    doctors: saved.clinicDoctors,
    capabilities: saved.clinicCapabilities,
  };
}

/** What a step saves. The first doctor's name and fee stay as they were when they are emptied. */
export function savePractice(state: OnboardingState, { departments, doctors, capabilities }: Practice): ClinicFields {
  const saved = clinicFields(state);
  const clinicDoctors = doctorsFrom(doctors);
  const first = clinicDoctors[0]!;
  return {
    ...saved,
    clinicDepartments: departments,
    clinicDoctors,
    clinicCapabilities: capabilities,
    clinicDoctorName: first.name.trim() || saved.clinicDoctorName,
    clinicDegrees: first.degrees,
    clinicRegNumber: first.regNumber,
    clinicTiming: first.timings,
    clinicConsultationFee: String(first.consultationFee || saved.clinicConsultationFee),
  };
}

/** A department to stand after these. */
export function newDepartment(
  others: ClinicDepartment[],
  name: string,
  specialty: string,
  fee: Typed,
): ClinicDepartment {
  const number = others.length + 1;
  return {
    id: `dept_${Date.now()}`,
    name: name.trim() || `Department ${number}`,
    specialty,
    defaultFee: numberOf(fee) || USUAL_FEE,
    roomNumbers: [`Room ${number}`],
    isEnabled: true,
  };
}

/** The first choice of apps for a clinic that does these things. */
export function clinicAppHrefs(does: ClinicCapabilities): string[] {
  return [
    ["/", "/opd", "/patients", "/prescriptions", "/reports", "/expenses", "/audit"],
    does.medicalReports ? ["/medical-reports"] : [],
    does.inHouseDispensing || does.pharmacyInventory ? ["/dispensary"] : [],
    does.equipmentTracking ? ["/equipment"] : [],
    does.patientRecalls ? ["/recalls"] : [],
    does.consultationBilling ? ["/invoices"] : [],
    does.staffManagement ? ["/staff", "/attendance"] : [],
    ["/specialty", "/clinic"],
  ].flat();
}

/**
 * What the practice specialises in, by its departments. The proposed general one counts only where it stands alone, or
 * where doctors of several specialties work together.
 */
function specialtyOf({ clinicDepartments: all, clinicPracticeStructure: structure }: ClinicFields): string {
  const added = all.filter(({ id }) => id !== PROPOSED_DEPARTMENT);
  const isShared = ["multi_different_specialty", "multi_department"].includes(structure);
  const [first, ...others] = new Set((isShared || added.length === 0 ? all : added).map(({ specialty }) => specialty));
  if (others.length > 0) return "multi_speciality";
  // Two of them stand in no table of the clinic's own pages.
  return isSpecialtyKey(first) ? first : (CLINIC_SETUP_SPECIALTIES.find(({ id }) => id === first)?.name ?? first);
}

/** The clinic's part of the profile of a business with this name. */
export function clinicConfig(state: OnboardingState, facilityName: string): ClinicConfig {
  const saved = clinicFields(state);
  const specialty = specialtyOf(saved);
  return {
    facilityName,
    facilityType: saved.clinicFacilityType,
    practiceStructure: saved.clinicPracticeStructure,
    clinicType: specialty,
    primarySpecialty: specialty,
    doctors: saved.clinicDoctors,
    departmentsConfig: saved.clinicDepartments,
    doctorName: saved.clinicDoctorName,
    degrees: saved.clinicDegrees,
    regNumber: saved.clinicRegNumber,
    clinicTiming: saved.clinicTiming,
    defaultConsultationFee: Number(saved.clinicConsultationFee),
    rxHeader: `${facilityName} - Outpatient Department`,
    rxFooter: "In case of severe emergency, please visit the nearest hospital emergency room.",
    capabilities: saved.clinicCapabilities,
  };
}
