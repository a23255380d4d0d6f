/**
 * Gives the shapes of a clinic's records, from the patient and his token in the queue to
 * prescriptions, bills, documents, stock and beds. They hold data only. Records about a patient
 * carry his name themselves and, apart from bills, may point to him by an optional `patientId`, so
 * they can be read without a `Patient`. Vitals are shared by tokens and prescriptions, while tooth
 * findings and eye measurements sit inside a document. Dates and states are plain strings, so the
 * compiler checks neither their format nor their spelling.
 */
export interface Vitals {
  bp?: string;
  pulse?: number | string;
  temp?: number | string;
  spo2?: number | string;
  rbs?: number | string;
  weight?: number | string;
  recordedAt?: string;
}

export interface Patient {
  id: string;
  name: string;
  /**
   * May be text as well as a number: convert it before any sum, since "40" + 1 gives "401".
   */
  age?: number | string;
  gender?: string;
  phone?: string;
  email?: string;
  bloodGroup?: string;
  address?: string;
  allergies?: string;
  chronicConditions?: string;
  medicalHistory?: string;
  notes?: string;
  createdAt?: string;
  lastVisitAt?: string;
}

/**
 * The patient's details are held here beside the id, so a change to the `Patient` has to be
 * carried over if it is to show on the token.
 */
export interface OpdToken {
  id: string;
  patientId?: string;
  patientName: string;
  patientPhone?: string;
  patientAge?: number | string;
  patientGender?: string;
  tokenNo: number;
  date?: string;
  time?: string;
  department?: string;
  doctorName?: string;
  status: string;
  vitals?: Vitals;
  fee?: number;
  /**
   * Absent reads as false in a plain test, so compare with `undefined` where unknown and unpaid
   * must differ.
   */
  feePaid?: boolean;
  paymentMode?: string;
  notes?: string;
  createdAt?: string;
}

export interface RxMedicine {
  id: string;
  name: string;
  dosage?: string;
  form?: string;
  frequency?: string;
  duration?: string;
  instruction?: string;
}

export interface Prescription {
  id: string;
  patientId?: string;
  patientName: string;
  date: string;
  chiefComplaints?: string;
  diagnosis?: string;
  vitals?: Vitals;
  /**
   * Must be there even when nothing is prescribed, as an empty list; `labTests` may be absent
   * instead.
   */
  medicines: RxMedicine[];
  labTests?: string[];
  generalAdvice?: string;
  followUpDate?: string;
  createdAt?: string;
  patientAge?: number | string;
  patientGender?: string;
  patientPhone?: string;
  doctorId?: string;
  doctorName?: string;
  doctorDegree?: string;
  doctorRegNo?: string;
}

/**
 * Names the patient without an id, so two patients of one name cannot be told apart by their
 * bills.
 */
export interface ClinicBill {
  id: string;
  patientName: string;
  items: { name: string; qty: number; fee: number }[];
  total: number;
  /**
   * Kept apart from `total`, so a part payment can be told: 200 paid of 500 leaves 300.
   */
  paidAmount: number;
  paymentMode?: string;
  date: string;
  createdAt?: string;
}

export interface ToothFinding {
  /** The FDI number. */
  toothNumber: number;
  condition: string;
  notes?: string;
}

/** "od" is the right eye, "os" the left. What was not measured is absent. */
export interface EyeRefraction {
  /**
   * 0 is a real reading and differs from an absent one, so test these numbers against `undefined`,
   * not for truth.
   */
  odSph?: number;
  osSph?: number;
  odCyl?: number;
  osCyl?: number;
  odAxis?: number;
  osAxis?: number;
  odAdd?: number;
  osAdd?: number;
  /**
   * Text, since sharpness of sight is commonly written as a fraction such as 6/6.
   */
  odVn?: string;
  osVn?: string;
  odIop?: number;
  osIop?: number;
  fundusNotes?: string;
}

/**
 * One shape serves every `type`. As that is a plain string, testing it does not narrow the
 * optional fields: each still needs its own check.
 */
export interface ClinicDocument {
  id: string;
  type: string;
  title: string;
  date: string;
  status?: string;
  content?: string;
  createdAt?: string;
  patientId?: string;
  patientName?: string;
  patientAge?: number | string;
  patientGender?: string;
  doctorId?: string;
  doctorName?: string;
  doctorReg?: string;
  doctorDegrees?: string;
  clinicName?: string;
  diagnosis?: string;
  clinicalFindings?: string;
  recommendations?: string;
  certificateDaysRest?: number;
  referralToDoctorOrHospital?: string;
  referralReason?: string;
  dentalRecord?: ToothFinding[];
  eyeRefraction?: EyeRefraction;
  finalizedAt?: string;
}

export interface ClinicStockItem {
  id: string;
  name: string;
  genericName?: string;
  category?: string;
  strength?: string;
  batchNo?: string;
  expiryDate?: string;
  /**
   * The one amount that is sure to be there; cost, price and reorder level need a fallback before
   * they are reckoned with.
   */
  qty: number;
  unit?: string;
  reorderLevel?: number;
  purchaseCost?: number;
  dispensePrice?: number;
  notes?: string;
  updatedAt?: string;
  schedule?: string;
  supplier?: string;
  rackLocation?: string;
  /** Read where `rackLocation` is missing. */
  location?: string;
}

export interface Equipment {
  id: string;
  name: string;
  category?: string;
  location?: string;
  status?: string;
  notes?: string;
  modelSerial?: string;
  modelNo?: string;
  serialNo?: string;
  roomLocation?: string;
  purchaseDate?: string;
  warrantyExpiry?: string;
  lastServiceDate?: string;
  /**
   * Independent of `nextServiceDate`: either, both or neither may be set.
   */
  nextServiceDueDate?: string;
  nextServiceDate?: string;
  amcVendor?: string;
  amcContact?: string;
  serviceProvider?: string;
  servicePhone?: string;
}

export interface ClinicalTask {
  id: string;
  title: string;
  taskType: string;
  patientId?: string;
  patientName?: string;
  phone?: string;
  priority?: string;
  dueDate?: string;
  recallReason?: string;
  specialty?: string;
  /**
   * Nothing in the type ties this to `status`, so code that completes or reopens a task has to
   * keep the two in step.
   */
  completedAt?: string;
  status: string;
  notes?: string;
  createdAt?: string;
}

/**
 * Holds no link to a patient: of its use only `status` can tell.
 */
export interface HospitalBed {
  id: string;
  bedNumber: string;
  ward: string;
  status: string;
  dailyRate: number;
}
