import { addDays, todayISO } from "@/base/dates";
import { createDemoClinicState, DEMO_CLINIC } from "@/store/demo/demoClinic";
import { EMPTY_BUSINESS } from "@/store/records/business";
import type { Patient } from "@/store/records/clinic";
import { type BusinessDocument, EMPTY_STATE } from "@/store/records/document";

const FIRST = ["Asha", "Ravi", "Meena", "Imran", "Sunita", "Joseph", "Kavya", "Harpreet", "Lata", "Dinesh", "Noor"];
const LAST = [
  "Pawar",
  "Sharma",
  "Iyer",
  "Khan",
  "Das",
  "Reddy",
  "Gill",
  "Patel",
  "Nair",
  "Joshi",
  "Bose",
  "Rane",
  "Rao",
];
const GROUPS = ["A+", "B+", "O+", "AB+", "O-", undefined];
const STATUSES = ["completed", "in-consultation", "waiting", "waiting"];
const TOKENS_A_DAY = 60;

const turn = <T>(list: readonly T[], at: number): T => list[at % list.length];
const many = <T>(count: number, make: (at: number) => T): T[] =>
  Array.from({ length: Math.round(count) }, (_, at) => make(at));

/** A clinic of many years. To 20,000 patients come 50,000 tokens, 30,000 prescriptions and 2,000 batches. */
export function busyClinic({ patients = 20_000, today = todayISO() } = {}): BusinessDocument {
  const name = "Shanti Polyclinic";
  const demo = createDemoClinicState(name, DEMO_CLINIC.owner);
  // All in the number range of this year, where a free id is hardest to find.
  const id = (prefix: string, at: number) => `${prefix}-${today.slice(2, 4)}-${1000 + at}`;
  const dayOf = (at: number) => addDays(today, -Math.floor(at / TOKENS_A_DAY));
  const clinicPatients = many<Patient>(patients, (at) => ({
    id: id("PT", at),
    name: `${turn(FIRST, at)} ${turn(LAST, at)}`,
    age: at % 90,
    gender: turn(["female", "male"], at),
    phone: String(5_550_000_000 + at),
    bloodGroup: turn(GROUPS, at),
    allergies: at % 9 === 0 ? "Penicillin" : undefined,
  }));
  const whose = (at: number) => {
    const patient = turn(clinicPatients, at * 7);
    return { patientId: patient.id, patientName: patient.name, patientAge: patient.age, patientGender: patient.gender };
  };
  const visit = (at: number) => ({ ...whose(at), patientPhone: turn(clinicPatients, at * 7).phone, date: dayOf(at) });

  return {
    ...EMPTY_STATE,
    ...demo,
    business: { ...EMPTY_BUSINESS, ...DEMO_CLINIC, name },
    contacts: clinicPatients.map((patient) => ({
      id: `con_${patient.id}`,
      name: patient.name,
      phone: patient.phone,
      tags: "Patient",
    })),
    clinicPatients,
    clinicQueue: many(patients * 2.5, (at) => ({
      ...turn(demo.clinicQueue, at),
      ...visit(at),
      id: id("Q", at),
      tokenNo: TOKENS_A_DAY - (at % TOKENS_A_DAY),
      status: at < TOKENS_A_DAY ? turn(STATUSES, at) : "completed",
    })).toReversed(),
    clinicPrescriptions: many(patients * 1.5, (at) => ({
      ...demo.clinicPrescriptions[0],
      ...visit(at),
      id: id("RX", at),
    })),
    clinicDocuments: many(patients / 4, (at) => ({
      ...turn(demo.clinicDocuments, at),
      ...whose(at),
      id: id("DOC", at),
      date: dayOf(at),
    })),
    clinicInventory: many(patients / 10, (at) => ({
      ...turn(demo.clinicInventory, at),
      id: id("INV", at),
      batchNo: `B${7000 + at}`,
    })),
    clinicEquipment: demo.clinicEquipment.map((machine, at) => ({
      ...machine,
      status: turn(["Operational", "Calibration Due"], at),
    })),
    clinicTasks: many(patients / 2, (at) => {
      const { patientId, patientName, patientPhone: phone, date } = visit(at);
      const status = turn(["Pending", "Reminder Sent", "Completed"], at);
      const priority = turn(["Follow-up", "High Risk"], at);
      return {
        id: id("TSK", at),
        title: "Follow-up review",
        taskType: "patient_recall",
        patientId,
        patientName,
        phone,
        dueDate: addDays(date, 7),
        priority,
        status,
      };
    }),
  };
}
