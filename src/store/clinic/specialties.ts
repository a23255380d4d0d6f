export interface Specialty {
  label: string;
  description: string;
  defaultDepartments: readonly string[];
  defaultDoctorDegrees: string;
}

/** The kinds of practice. */
const CLINIC_SPECIALTY_MAP = {
  general_practice: {
    label: "General Physician / Family Practice",
    description: "Primary ambulatory care, seasonal infections, and chronic disease management.",
    defaultDepartments: ["General OPD", "Triage & Vitals", "Minor OT"],
    defaultDoctorDegrees: "MBBS, MD (Medicine)",
  },
  dental: {
    label: "Dental Clinic",
    description: "Endodontics, RCT, braces, scaling, crowns, and oral surgery.",
    defaultDepartments: ["Operatory 1", "Operatory 2", "Sterilization Bay", "Dental X-Ray"],
    defaultDoctorDegrees: "BDS, MDS (Conservative & Endodontics)",
  },
  ophthalmology: {
    label: "Eye Clinic & Ophthalmology",
    description: "Refraction, slit-lamp diagnostic exam, optical prescriptions, and retina care.",
    defaultDepartments: ["Refraction Suite", "Slit Lamp Room", "Laser / Procedure Bay"],
    defaultDoctorDegrees: "MBBS, MS (Ophthalmology)",
  },
  dermatology: {
    label: "Skin, Hair & Dermatology",
    description: "Clinical dermatology, psoriasis, acne, dermoscopy, and cosmetic procedures.",
    defaultDepartments: ["Consultation Suite", "Procedure Room", "Laser Suite"],
    defaultDoctorDegrees: "MBBS, MD (Dermatology & Venereology)",
  },
  paediatrics: {
    label: "Paediatrics & Child Health",
    description: "Newborn care, growth percentiles, vaccination passports, and childhood health.",
    defaultDepartments: ["Paediatric OPD", "Vaccination Bay", "Growth & Milestone Desk"],
    defaultDoctorDegrees: "MBBS, MD (Paediatrics), DCH",
  },
  orthopaedics: {
    label: "Orthopaedics & Spine",
    description: "Fractures, joint arthritis, range-of-motion assessments, and casting.",
    defaultDepartments: ["Ortho OPD", "Plaster / Cast Room", "X-Ray Viewing"],
    defaultDoctorDegrees: "MBBS, MS (Orthopaedics)",
  },
  ent: {
    label: "ENT (Ear, Nose, Throat)",
    description: "Otoscopy, nasal endoscopy, audiology tests, and allergy management.",
    defaultDepartments: ["ENT Consultation", "Endoscopy Bay", "Audiometry Room"],
    defaultDoctorDegrees: "MBBS, MS (ENT / Otorhinolaryngology)",
  },
  gynaecology: {
    label: "Gynaecology & Women's Health (ANC)",
    description: "Antenatal care (ANC), gestational tracking, ultrasound, and hormonal health.",
    defaultDepartments: ["Gynae OPD", "Antenatal Care (ANC)", "Ultrasound Bay"],
    defaultDoctorDegrees: "MBBS, MS (Obstetrics & Gynaecology)",
  },
  physiotherapy: {
    label: "Physiotherapy & Rehabilitation",
    description: "Pain management, electrotherapy, muscle power recovery, and exercise therapy.",
    defaultDepartments: ["Rehab Bay 1", "Rehab Bay 2", "Gymnasium"],
    defaultDoctorDegrees: "BPT, MPT (Musculoskeletal)",
  },
  cardiology: {
    label: "Cardiology Outpatient",
    description: "Hypertension monitoring, 12-lead ECG, cardiac risk triage, and lipid targets.",
    defaultDepartments: ["Cardiac OPD", "ECG / TMT Room", "Echocardiography Suite"],
    defaultDoctorDegrees: "MBBS, MD, DM (Cardiology)",
  },
  multi_speciality: {
    label: "Multi-Speciality Polyclinic",
    description: "Shared multi-doctor facility housing multiple specialist OPDs, triage, and pharmacy.",
    defaultDepartments: ["General Medicine", "Dental", "Eye Care", "Paediatrics", "Gynaecology", "Central Pharmacy"],
    defaultDoctorDegrees: "MBBS, MD / MS Specialists",
  },
  custom: {
    label: "Other Healthcare Center",
    description: "Tailored outpatient facility with custom specialties and clinical services.",
    defaultDepartments: ["Outpatient Consultation", "Nursing & Procedures"],
    defaultDoctorDegrees: "MBBS, Medical Practitioner",
  },
} satisfies Record<string, Specialty>;

export type SpecialtyKey = keyof typeof CLINIC_SPECIALTY_MAP;

/** Whether the clinic's pages have a specialty in their table. */
export const isSpecialtyKey = (key: string): key is SpecialtyKey => Object.hasOwn(CLINIC_SPECIALTY_MAP, key);

/** What a specialty is called; a text that is no key of the table stands for itself. */
export const specialtyLabel = (key: string): string => (isSpecialtyKey(key) ? CLINIC_SPECIALTY_MAP[key].label : key);
