export interface ClinicService {
  id: string;
  name: string;
  category: string;
  fee: number;
}

export interface ClinicDoctor {
  id: string;
  name: string;
  /** Degrees and registration number are empty until the doctor gives them. */
  degrees: string;
  regNumber: string;
  specialization: string;
  consultationFee: number;
  timings: string;
  roomNumber: string;
  isPrimary: boolean;
}

export interface ClinicDepartment {
  id: string;
  name: string;
  specialty: string;
  defaultFee: number;
  roomNumbers: string[];
  isEnabled: boolean;
}

/** What a practice said at its set-up that it does. */
export type ClinicCapabilities = Record<
  | "appointmentScheduling"
  | "walkInQueue"
  | "patientRecords"
  | "digitalRx"
  | "medicalReports"
  | "inHouseDispensing"
  | "pharmacyInventory"
  | "labDiagnostics"
  | "equipmentTracking"
  | "patientRecalls"
  | "consultationBilling"
  | "inpatientBeds"
  | "staffManagement",
  boolean
>;

export interface ClinicConfig {
  doctorName: string;
  degrees: string;
  regNumber: string;
  specialization?: string;
  clinicTiming: string;
  defaultConsultationFee: number;
  rxHeader: string;
  rxFooter: string;
  services?: ClinicService[];
  facilityName?: string;
  facilityType?: string;
  practiceStructure?: string;
  /** A key of `CLINIC_SPECIALTY_MAP`. */
  primarySpecialty?: string;
  /** Another such key: the specialty desk that opens first. */
  clinicType?: string;
  doctors?: ClinicDoctor[];
  departmentsConfig?: ClinicDepartment[];
  capabilities?: ClinicCapabilities;
}
