import type { New } from "@/store/recordList";
import type { ClinicalTask } from "@/store/records/clinic";

const ROWS = [
  [
    "Harish Pillai",
    "3-month diabetes review (HbA1c)",
    "General Medicine",
    "2026-10-28",
    "High Risk",
    "Pending",
    "Bring the fasting sugar report.",
  ],
  [
    "Rekha Joshi",
    "Post-operative suture removal",
    "Minor Surgery",
    "2026-10-22",
    "Follow-up",
    "Reminder Sent",
    "Inspect the incision site.",
  ],
  [
    "Baby Ira Sen",
    "Immunisation: next DPT dose",
    "Paediatrics",
    "2026-10-25",
    "High Risk",
    "Pending",
    "Bring the vaccination card.",
  ],
  [
    "Joseph Mathew",
    "Review after tooth extraction",
    "Dental",
    "2026-11-02",
    "Follow-up",
    "Pending",
    "Check that the socket heals.",
  ],
  [
    "Savitri Rane",
    "Annual glaucoma check",
    "Eye / Ophthalmology",
    "2026-11-15",
    "Routine Preventive",
    "Completed",
    "Eye pressure and visual field.",
  ],
];

/** Five recalls to try the page with. No mobile number begins with 5, so their reminders reach nobody. */
export const SAMPLE_RECALLS: New<ClinicalTask>[] = ROWS.map(
  ([patientName, title, specialty, dueDate, priority, status, notes], at) => ({
    title,
    recallReason: title,
    taskType: "patient_recall",
    patientName,
    phone: `+91 55501 0030${at + 1}`,
    specialty,
    dueDate,
    priority,
    status,
    notes,
  }),
);
