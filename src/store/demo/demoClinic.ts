/*
 * Holds the fixed profile and patients of a sample clinic, and builds the records of its day
 * around them. createDemoClinicState reads the clock once for all its dates, then spreads small
 * shared pieces into the queue, prescription, documents and tasks, so that these agree on patient,
 * doctor and day. Stock and equipment come from demoClinicStock, counted from the same day.
 * Nothing here touches the store: the caller gets a plain partial document and merges it. The
 * clinic and doctor names are parameters, because the records may also go into a clinic that the
 * user already has.
 */
import { addDays, todayISO } from "@/base/dates";
import { DEFAULT_CLINIC_CONFIG } from "../clinic/config";
import { COMMON_INSTRUCTIONS, COMMON_LAB_TESTS } from "../clinic/tables";
import type { Business } from "../records/business";
import type { Patient } from "../records/clinic";
import type { BusinessDocument } from "../records/document";
import { demoEquipment, demoMedicines } from "./demoClinicStock";

/** The profile of the sample clinic, which is found again by its name. */
export const DEMO_CLINIC = {
  name: "Neem Tree Family Clinic (Demo)",
  owner: DEFAULT_CLINIC_CONFIG.doctorName,
  type: "Clinic / Hospital",
  workshop: "clinic",
  sells: "services",
  mode: "both",
  dialCode: "+91",
  phone: "5550100100",
  email: "desk@neemtree.example",
  address: "12 Neem Marg, New Delhi, Delhi 110017",
  city: "New Delhi",
  state: "Delhi",
  country: "India",
  pin: "110017",
  currency: "INR",
  clinic: DEFAULT_CLINIC_CONFIG,
} satisfies Partial<Business>;

// No Indian mobile number begins with 5, so a reminder sent in play reaches nobody.
const PATIENTS: Patient[] = [
  {
    id: "PT-26-101",
    name: "Mohan Bhatia",
    age: 54,
    gender: "male",
    phone: "5550100101",
    bloodGroup: "B+",
    address: "Malviya Nagar, New Delhi",
    allergies: "Penicillin",
    chronicConditions: "Type 2 diabetes, hypertension",
    notes: "Sugar to be checked at every visit.",
  },
  {
    id: "PT-26-102",
    name: "Farah Siddiqui",
    age: 28,
    gender: "female",
    phone: "5550100102",
    bloodGroup: "O+",
    address: "Saket, New Delhi",
    allergies: "",
    chronicConditions: "Pregnancy, second trimester",
    notes: "Anomaly scan is due.",
  },
  {
    id: "PT-26-103",
    name: "Kamla Negi",
    age: 71,
    gender: "female",
    phone: "5550100103",
    bloodGroup: "A+",
    address: "Hauz Khas, New Delhi",
    allergies: "Sulfa drugs",
    chronicConditions: "Osteoarthritis of both knees",
    notes: "Walks with a stick.",
  },
  {
    id: "PT-26-104",
    name: "Tenzin Dorje",
    age: 35,
    gender: "male",
    phone: "5550100104",
    bloodGroup: "AB+",
    address: "Lajpat Nagar, New Delhi",
    allergies: "",
    chronicConditions: "Dental caries",
    notes: "Root canal under way.",
  },
];

/**
 * Copies the patient's details under the names that queue entries, prescriptions and documents
 * use. These are values beside patientId, so a change to an entry in PATIENTS reaches all of them
 * through this one place.
 */
const whose = ({ id, name, age, gender }: Patient) => ({
  patientId: id,
  patientName: name,
  patientAge: age,
  patientGender: gender,
});
/**
 * Tasks keep the number as phone, while visits keep it as patientPhone, hence a second helper. A
 * task about a machine spreads neither and so has no patient.
 */
const reach = ({ id, name, phone }: Patient) => ({ patientId: id, patientName: name, phone });

/** A morning in a small clinic. Its papers name no degrees and no registration number, which may be a real doctor's to fill in. */
export function createDemoClinicState(clinicName: string, doctorName: string) {
  // Read once and handed on to the stock and equipment too, so that no record can fall on another
  // day if midnight passes while the state is built.
  const today = todayISO();
  // Thirty days, not a calendar month: from 2026-12-27 it gives 2027-01-26.
  const inAMonth = addDays(today, 30);
  // An instant in UTC, whose date part can be a day behind today: at 02:00 on 27 December at
  // +05:30 it begins with 2026-12-26. Use today, not a slice of this, wherever a record needs the
  // day.
  const now = new Date().toISOString();
  // Taken by position, so the order of PATIENTS matters: a patient put in front would shift every
  // name here to the wrong person.
  const [mohan, farah, kamla, tenzin] = PATIENTS;
  // One object serves both the queue entry and the prescription of the first patient. The findings
  // in DOC-26-001 repeat 148/96 and 215 as text, so change them together.
  const vitals = { bp: "148/96", pulse: 84, temp: 98.6, spo2: 97, rbs: 215, weight: 82, recordedAt: now };
  // The common part of a queue entry and a prescription. It leaves out the doctor, since the queue
  // sends patients to different doctors.
  const visit = (patient: Patient) => ({ ...whose(patient), patientPhone: patient.phone, date: today, createdAt: now });
  // Makes a document finished and signed on the day it was written. The doctor and clinic are
  // those passed in, so papers in a user's own clinic carry its name and owner. Only the day is
  // stored in finalizedAt and createdAt, not the instant.
  const signed = {
    doctorId: "DOC-01",
    doctorName,
    clinicName,
    status: "finalized",
    date: today,
    finalizedAt: today,
    createdAt: today,
  };
  // What both medicines of the prescription share. Each adds its own id, name and frequency, such
  // as 1-0-1.
  const tablet = { dosage: "1 Tab", form: "tablet", duration: "30 days", instruction: COMMON_INSTRUCTIONS[0] };
  // Defaults for a task, which must be spread before the task's own fields. TSK-26-003 depends on
  // that order: its later status and dueDate turn pending in a month into in_progress today.
  const pending = { status: "pending", dueDate: inAMonth, createdAt: today };

  // Merging this into the store replaces each list named here as a whole and leaves other fields
  // alone. That is why clinicBills is absent: bills already in the clinic survive the load.
  // Patients are copied with their dates added, so the shared PATIENTS entries stay unchanged
  // between calls.
  return {
    clinicPatients: PATIENTS.map((patient) => ({ ...patient, createdAt: today, lastVisitAt: today })),
    clinicQueue: [
      {
        ...visit(mohan),
        id: "Q-26-001",
        tokenNo: 1,
        time: "10:05 am",
        status: "in-consultation",
        department: "General Medicine",
        doctorName,
        vitals,
        fee: 500,
        feePaid: true,
      },
      {
        ...visit(farah),
        id: "Q-26-002",
        tokenNo: 2,
        time: "10:20 am",
        status: "waiting",
        department: "Gynaecology",
        doctorName: "Dr. Leela Menon",
        vitals: { bp: "112/74", pulse: 78, spo2: 99, weight: 61, recordedAt: now },
        fee: 600,
        feePaid: true,
      },
      {
        ...visit(kamla),
        id: "Q-26-003",
        tokenNo: 3,
        time: "10:35 am",
        status: "waiting",
        department: "Orthopaedics",
        doctorName: "Dr. Imran Qazi",
        vitals: { bp: "132/84", pulse: 72, spo2: 96, weight: 68, recordedAt: now },
        fee: 400,
        feePaid: false,
      },
    ],
    clinicPrescriptions: [
      {
        ...visit(mohan),
        id: "RX-26-001",
        doctorId: "DOC-01",
        doctorName,
        chiefComplaints: "Headache, tiredness, thirst",
        diagnosis: "Type 2 diabetes with hypertension",
        vitals,
        medicines: [
          { ...tablet, id: "med_demo1", name: "Telmisartan 40mg", frequency: "1-0-0" },
          { ...tablet, id: "med_demo2", name: "Metformin 500mg", frequency: "1-0-1" },
        ],
        labTests: COMMON_LAB_TESTS.slice(2, 5),
        generalAdvice: "Less salt and sugar. Walk for half an hour a day.",
        followUpDate: "After 15 days",
      },
    ],
    clinicDocuments: [
      {
        ...whose(mohan),
        ...signed,
        id: "DOC-26-001",
        type: "consultation_summary",
        title: "Clinical Consultation Summary",
        diagnosis: "Type 2 diabetes with hypertension",
        clinicalFindings: "BP 148/96, random sugar 215 mg/dL.",
        content: "Sugar and pressure are above target. Treatment was adjusted.",
        recommendations: "Review with reports after 15 days.",
      },
      {
        ...whose(kamla),
        ...signed,
        id: "DOC-26-002",
        type: "medical_certificate",
        title: "Medical Sickness & Fitness Certificate",
        diagnosis: "Flare of osteoarthritis, right knee",
        content: "Examined today for pain and swelling of the right knee.",
        certificateDaysRest: 7,
      },
      {
        ...whose(tenzin),
        ...signed,
        id: "DOC-26-003",
        type: "treatment_plan",
        title: "Dental Treatment Plan",
        diagnosis: "Pulpitis of tooth 46",
        content: "Root canal of 46 in two sittings, then a crown.",
        dentalRecord: [
          { toothNumber: 46, condition: "rct", notes: "First sitting done" },
          { toothNumber: 36, condition: "filled", notes: "Composite" },
          { toothNumber: 18, condition: "missing", notes: "" },
        ],
      },
    ],
    clinicInventory: demoMedicines(today),
    clinicEquipment: demoEquipment(today),
    clinicTasks: [
      {
        ...pending,
        ...reach(mohan),
        id: "TSK-26-001",
        title: "HbA1c and blood pressure review",
        taskType: "patient_recall",
        priority: "high",
      },
      {
        ...pending,
        id: "TSK-26-002",
        title: "Spore test of the autoclave",
        taskType: "equipment_maintenance",
        priority: "medium",
      },
      {
        ...pending,
        id: "TSK-26-003",
        title: "Calibrate the slit lamp",
        taskType: "equipment_maintenance",
        priority: "urgent",
        status: "in_progress",
        dueDate: today,
      },
      {
        ...pending,
        ...reach(tenzin),
        id: "TSK-26-004",
        title: "Crown after root canal",
        taskType: "patient_followup",
        priority: "medium",
      },
    ],
    clinicBeds: [
      { id: "BED-01", bedNumber: "01", ward: "Daycare", status: "available", dailyRate: 1200 },
      { id: "BED-02", bedNumber: "02", ward: "Daycare", status: "available", dailyRate: 1200 },
      { id: "BED-03", bedNumber: "03", ward: "Emergency", status: "available", dailyRate: 1500 },
    ],
  } satisfies Partial<BusinessDocument>;
}
