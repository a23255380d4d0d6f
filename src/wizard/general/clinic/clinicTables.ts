import type { ClinicCapabilities } from "@/store/records/clinicConfig";

export const CLINIC_FACILITY_TYPES = [
  {
    id: "chamber",
    title: "Individual Doctor's Chamber",
    tagline: "Solo Consulting Room",
    description: "Single practitioner chamber with scheduled appointments and private consultations.",
  },
  {
    id: "outpatient",
    title: "General Outpatient Clinic",
    tagline: "Walk-in OPD & Community Practice",
    description: "Walk-in patient queue, routine family health consultations, and instant digital prescriptions.",
  },
  {
    id: "single_specialty",
    title: "Single-Speciality Clinic",
    tagline: "Dedicated Specialty Practice",
    description: "Specialized practice focusing on a single medical field (e.g. Dental, Eye, Derm, Paediatrics).",
  },
  {
    id: "multi_specialty",
    title: "Multi-Speciality Polyclinic",
    tagline: "Group Practice with Multiple Desks",
    description: "Multi-doctor practice housing various departments with shared OPD tokens and diagnostics.",
  },
  {
    id: "daycare",
    title: "Daycare & Procedure Centre",
    tagline: "Minor Surgeries & Short-Stay Care",
    description: "Minor procedures, endoscopy, dialysis, or day-surgery beds with post-procedure recovery.",
  },
  {
    id: "hospital",
    title: "Hospital / Nursing Home",
    tagline: "24/7 Inpatient & Multi-Ward Operations",
    description: "Inpatient bed admissions, multi-department OPD, nursing rosters, and round-the-clock emergency care.",
  },
  {
    id: "other",
    title: "Other Healthcare Facility",
    tagline: "Therapy, Diagnostics & Wellness",
    description: "Diagnostic laboratory, physiotherapy rehab centre, or specialized medical facility.",
  },
];

export const CLINIC_PRACTICE_STRUCTURES = [
  {
    id: "solo_gp",
    title: "One General Physician",
    description: "Single doctor providing primary healthcare, routine OPD check-ups, and family medicine.",
  },
  {
    id: "solo_specialist",
    title: "One Specialist Doctor",
    description: "Single consultant focused exclusively on one clinical speciality.",
  },
  {
    id: "multi_same_specialty",
    title: "Multiple Doctors · Same Speciality",
    description: "Group of doctors practising in the same field (e.g. 3 dentists or 2 paediatricians).",
  },
  {
    id: "multi_different_specialty",
    title: "Multiple Doctors · Different Specialities",
    description: "Cross-functional team of consultant specialists working together.",
  },
  {
    id: "multi_department",
    title: "Multiple Structured Departments",
    description: "Formal departments (Cardiology, Ortho, ENT, Lab, Pharmacy) with dedicated staff and rooms.",
  },
];

/** What a department can specialise in. The clinic's own pages have another list. */
export const CLINIC_SETUP_SPECIALTIES = [
  { id: "general_practice", name: "General Medicine & Family Practice" },
  { id: "dental", name: "Dentistry & Orthodontics" },
  { id: "ophthalmology", name: "Ophthalmology & Eye Refraction" },
  { id: "dermatology", name: "Dermatology & Cosmetology" },
  { id: "paediatrics", name: "Paediatrics & Child Health" },
  { id: "orthopaedics", name: "Orthopaedics & Joint Care" },
  { id: "ent", name: "ENT (Ear, Nose & Throat)" },
  { id: "gynaecology", name: "Gynaecology & Obstetrics (ANC)" },
  { id: "physiotherapy", name: "Physiotherapy & Rehabilitation" },
  { id: "cardiology", name: "Cardiology & Heart Health" },
  { id: "diagnostics", name: "Diagnostics, Pathology & Lab" },
  { id: "general_surgery", name: "General & Minor Surgery" },
];

/** The capabilities that have a switch. */
export const CLINIC_CAPABILITIES: readonly { key: keyof ClinicCapabilities; title: string; description: string }[] = [
  {
    key: "appointmentScheduling",
    title: "Appointment Booking & Scheduling",
    description: "Slot-based appointments with patient phone confirmation & calendar view.",
  },
  {
    key: "walkInQueue",
    title: "Walk-in Tokens & Live OPD Queue",
    description: "Reception token generation, waiting room radar, and chamber calling.",
  },
  {
    key: "patientRecords",
    title: "Patient Electronic Health Records (EHR)",
    description: "Longitudinal patient visit history, chronic conditions, and allergy safety alerts.",
  },
  {
    key: "digitalRx",
    title: "Digital Prescription Pad (Rx)",
    description: "Structured dosages (1-0-1), medicine duration, lab orders, and printable prescription format.",
  },
  {
    key: "medicalReports",
    title: "Medical Reports & Fitness Certificates",
    description: "Clinical consultation summaries, sickness leaves, rest certificates, and referral letters.",
  },
  {
    key: "inHouseDispensing",
    title: "In-House Medicine Dispensing",
    description: "Point-of-care medicine counter with batch-level deduction and stock movement logs.",
  },
  {
    key: "pharmacyInventory",
    title: "Dispensary Stock & Expiry Tracking",
    description: "Reorder thresholds, Schedule H/H1 compliance, and 60-day expiry radar.",
  },
  {
    key: "equipmentTracking",
    title: "Medical Equipment & Asset Tracking",
    description: "Autoclaves, ECG machines, calibration due dates, AMC vendors, and maintenance logs.",
  },
  {
    key: "patientRecalls",
    title: "Patient Recalls & Follow-up Tasks",
    description: "Automated recalls for chronic diabetes reviews, suture removals, and clinical follow-ups.",
  },
  {
    key: "consultationBilling",
    title: "Consultation Billing & Receipts",
    description: "Fee collection, printed payment slips, GST thermal receipts, and daily revenue stats.",
  },
  {
    key: "inpatientBeds",
    title: "Inpatient Beds, Wards & Admissions",
    description: "Bed ward allocation, bed occupancy radar, and day-care admission tracking.",
  },
  {
    key: "staffManagement",
    title: "Clinical Staff & Shift Punch-in",
    description: "Receptionists, nursing staff, pharmacists, and duty attendance tracking.",
  },
];
