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

export interface OpdToken {
  id: string;
  patientId?: string;
  patientName: string;
  patientPhone?: string;
  patientAge?: number | string;
  patientGender?: string;
  tokenNo: number;
  date: string;
  time?: string;
  department?: string;
  doctorName?: string;
  status: string;
  vitals?: Vitals;
  fee?: number;
  feePaid?: boolean;
  paymentMode?: string;
  notes?: string;
  createdAt?: string;
}

export interface RxMedicine {
  id: string;
  name: string;
  [field: string]: unknown;
}

export interface Prescription {
  id: string;
  patientId?: string;
  patientName: string;
  date: string;
  chiefComplaints?: string;
  diagnosis?: string;
  vitals?: Vitals;
  medicines: RxMedicine[];
  labTests?: string[];
  generalAdvice?: string;
  followUpDate?: string;
  createdAt?: string;
  [field: string]: unknown;
}

export interface ClinicBill {
  id: string;
  patientName: string;
  items: { name: string; qty: number; fee: number }[];
  total: number;
  paidAmount: number;
  paymentMode?: string;
  date: string;
  createdAt?: string;
}

export interface ClinicDocument {
  id: string;
  type: string;
  title: string;
  date: string;
  status?: string;
  content?: string;
  createdAt?: string;
  [field: string]: unknown;
}

export interface ClinicStockItem {
  id: string;
  name: string;
  genericName?: string;
  category?: string;
  strength?: string;
  batchNo?: string;
  expiryDate?: string;
  qty: number;
  unit?: string;
  reorderLevel?: number;
  purchaseCost?: number;
  dispensePrice?: number;
  notes?: string;
  updatedAt?: string;
  [field: string]: unknown;
}

export interface Equipment {
  id: string;
  name: string;
  category?: string;
  location?: string;
  status?: string;
  notes?: string;
  [field: string]: unknown;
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
  status: string;
  notes?: string;
  createdAt?: string;
}

export interface HospitalBed {
  id: string;
  bedNumber: string;
  ward: string;
  status: string;
  dailyRate: number;
}

export interface ClinicService {
  id: string;
  name: string;
  category: string;
  fee: number;
}

export interface ClinicConfig {
  doctorName: string;
  degrees: string;
  regNumber: string;
  specialization: string;
  clinicTiming: string;
  defaultConsultationFee: number;
  rxHeader: string;
  rxFooter: string;
  services: ClinicService[];
  [field: string]: unknown;
}
