import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { createTestPlatform } from "@/test/testPlatform";
import { createBiz } from "../createBiz";
import { DEFAULT_CLINIC_CONFIG } from "./config";
import { newClinicId } from "./ids";
import { DENTAL_TEETH_32 } from "./tables";
import { analyzeVitals, calculateGestationalAge } from "./vitals";

// In UTC it is still the 9th.
beforeEach(() => void vi.useFakeTimers({ now: new Date("2026-07-10T01:30+05:30") }));
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function aClinic() {
  const biz = createBiz(createTestPlatform());
  return {
    biz,
    state: biz.getState,
    logged: () =>
      biz
        .getState()
        .auditLogs.map((entry) => entry.summary)
        .toReversed(),
  };
}

it("finds the last free number of four digits, and then goes on with five", () => {
  const all = Array.from({ length: 9000 }, (_, at) => `Q-26-${1000 + at}`);
  expect(newClinicId("Q", all.toSpliced(17, 1))).toBe("Q-26-1017");
  expect(newClinicId("Q", all)).toMatch(/^Q-26-[1-9]\d{4}$/);
  expect(newClinicId("Q", all, "B")).toMatch(/^Q-26-B[1-9]\d{3}$/);
});

it("never gives a new patient the id under which a deleted one has a history", () => {
  const { state } = aClinic();
  vi.spyOn(Math, "random").mockReturnValue(0);
  const histories = [
    (patientId: string) => state().addOpdQueue({ patientId, patientName: "A" }),
    (patientId: string) => state().savePrescription({ patientId, patientName: "A", medicines: [] }),
    (patientId: string) => state().saveClinicDocument({ patientId, type: "procedure_note", title: "Note" }),
    (patientId: string) =>
      state().addClinicalTask({ patientId, title: "Review", taskType: "patient_recall", status: "Pending" }),
  ];
  for (const leaveHistory of histories) {
    const id = state().addPatient({ name: "A" });
    leaveHistory(id);
    state().deletePatient(id);
  }
  expect(state().addPatient({ name: "B" })).toBe("PT-26-1004");
});

it("registers patients, with one party to a phone, and tells a baby's age from none", () => {
  const { state, logged } = aClinic();
  const id = state().addPatient({ name: "Lata", phone: "98111", gender: "female", bloodGroup: "B+" });
  state().addPatient({ name: "Baby", phone: "98111", age: 0, gender: "male" });
  expect(state().contacts).toMatchObject([
    { name: "Lata", tags: "Patient", notes: `Patient ${id}. Blood: B+. Allergies: None` },
  ]);
  expect(state().clinicPatients).toMatchObject([
    { age: 0 },
    { id, createdAt: "2026-07-10", lastVisitAt: "2026-07-10" },
  ]);
  expect(logged()).toEqual([
    'Created contacts record for "Lata"',
    'Registered new patient "Lata" (Age: —, Gender: female)',
    'Registered new patient "Baby" (Age: 0, Gender: male)',
  ]);

  expect(state().updatePatient(id, { age: 41, address: "Pune" })).toBe(true);
  expect(state().auditLogs[0].diff).toEqual({ age: { old: null, new: 41 } });
  expect([state().updatePatient("none", {}), state().deletePatient("none")]).toEqual([false, false]);
  state().savePrescription({ patientId: id, patientName: "Lata", medicines: [], date: "2026-07-12" });
  expect(state().clinicPatients.map((patient) => patient.lastVisitAt)).toEqual(["2026-07-10", "2026-07-12"]);
});

it("reaches a patient by the corrected phone and name, but for a relative's number", () => {
  const { state } = aClinic();
  const patientId = state().addPatient({ name: "Lata", phone: "98111 11111" });
  const ofPatient = { patientId, patientName: "Lata", patientPhone: "9811111111" };
  state().addOpdQueue(ofPatient);
  state().savePrescription({ ...ofPatient, medicines: [] });
  for (const [ofId, phone] of [
    [patientId, "9811111111"],
    [patientId, "9822222222"],
    ["PT-26-1", "9811111111"],
  ])
    state().addClinicalTask({
      patientId: ofId,
      patientName: "Lata",
      phone,
      title: "",
      taskType: "",
      status: "Pending",
    });

  state().updatePatient(patientId, { name: "Lalita", phone: "9833333333" });
  // A signed paper keeps its name.
  const signed = { patientName: "Lata", patientPhone: "9833333333" };
  expect([state().clinicQueue, state().clinicPrescriptions]).toMatchObject([[signed], [signed]]);
  expect(state().clinicTasks).toMatchObject([
    { patientName: "Lata", phone: "9811111111" },
    { patientName: "Lalita", phone: "9822222222" },
    { patientName: "Lalita", phone: "9833333333" },
  ]);
});

it("numbers tokens by the day, and gives a number again only when it was the highest", () => {
  const { biz, state } = aClinic();
  const old = { patientName: "A", status: "completed" };
  biz.setState({
    clinicQueue: [
      { ...old, id: "a", tokenNo: 37, date: "2026-07-09" },
      { ...old, id: "b", tokenNo: 50 },
    ],
  });
  const issue = (date?: string) => state().addOpdQueue({ patientName: "A", date });
  const [, second] = [issue(), issue(), issue()];
  state().deleteOpdQueue(second);
  state().deleteOpdQueue(issue());
  issue();
  issue("2026-07-11");
  expect(state().clinicQueue.map((token) => token.tokenNo)).toEqual([37, 50, 1, 3, 4, 1]);
  expect(state().clinicQueue[2]).toMatchObject({ date: "2026-07-10", status: "waiting" });
});

it("dispenses down to nothing, and no further", () => {
  const { state, logged } = aClinic();
  const id = state().addHealthcareInventory({ name: "Dolo", qty: 10, unit: "tablets" });
  expect(state().dispenseMedicine(id, 11, "Lata")).toEqual({
    ok: false,
    error: "Insufficient stock. Available: 10 tablets",
  });
  expect(state().dispenseMedicine("none", 1, "Lata")).toEqual({ ok: false, error: "Medicine not found in inventory" });
  expect(state().dispenseMedicine(id, 10, "Lata")).toEqual({ ok: true });
  expect(state().clinicInventory).toMatchObject([{ qty: 0, updatedAt: "2026-07-09" }]);
  expect(logged()).toEqual([
    "Added healthcare stock: Dolo (10 tablets)",
    "Dispensed 10 tablets of Dolo to Lata. Remaining: 0",
  ]);
});

it("books what was paid on a bill as a sale, which outlives the bill", () => {
  const { state } = aClinic();
  const bill = { patientName: "Lata", items: [{ name: "ECG", qty: 2, fee: 350 }], total: 700, paymentMode: "UPI" };
  state().saveClinicBill({ ...bill, paidAmount: 0 });
  const id = state().saveClinicBill({ ...bill, paidAmount: 400 });
  state().deleteClinicBill(id);
  expect(state().clinicBills).toMatchObject([{ paidAmount: 0 }]);
  expect(state().sales).toMatchObject([
    { customer: "Lata", amount: 400, mode: "upi", date: "2026-07-10", time: "01:30", note: `Medical bill ${id}` },
  ]);
});

it("replaces a document in its place, with its first date", () => {
  const { state } = aClinic();
  const paper = { type: "procedure_note", patientName: "Lata" };
  const id = state().saveClinicDocument({ ...paper, title: "Draft" });
  state().saveClinicDocument({ ...paper, title: "Other" });
  vi.setSystemTime("2026-07-20T12:00Z");
  state().saveClinicDocument({ ...paper, id, title: "Final" });
  expect(state().clinicDocuments).toMatchObject([
    { title: "Other" },
    { id, title: "Final", date: "2026-07-20", createdAt: "2026-07-09" },
  ]);
});

it("keeps the profile's own doctor when the configuration is first changed", () => {
  const { biz, state } = aClinic();
  const clinic = { ...DEFAULT_CLINIC_CONFIG, doctorName: "Dr. Rao", regNumber: "" };
  biz.setState({ business: { ...state().business, clinic } });
  state().updateClinicConfig({ defaultConsultationFee: 800 });
  expect(state().clinicConfig).toEqual({ ...clinic, defaultConsultationFee: 800 });
  expect(state().business.clinic).toEqual(state().clinicConfig);
});

it.each([
  [
    { bp: "150/85", temp: 102, spo2: 89, rbs: 200 },
    { bpAlert: "high", tempAlert: "high-fever", spo2Alert: "critical", rbsAlert: "high" },
  ],
  [
    { bp: " 85 / 70 ", temp: 99.5, spo2: 90, rbs: 69 },
    { bpAlert: "low", tempAlert: "fever", spo2Alert: "low", rbsAlert: "low" },
  ],
  [{ bp: "130/90" }, { bpAlert: "high" }],
  [{ bp: "120/80", temp: 99.4, spo2: 95, rbs: 70, pulse: 190 }, {}],
  [{ bp: "150", temp: 0, spo2: 0, rbs: 0 }, {}],
  [{ bp: "120/" }, {}],
  [undefined, {}],
])("grades the vitals %j", (vitals, alerts) => expect(analyzeVitals(vitals)).toStrictEqual(alerts));

it.each([
  ["2026-01-01", "2026-10-08", 27],
  ["2026-01-02", "2026-10-09", 26],
  ["2026-08-01", "2027-05-08", 0],
  ["soon", "", 0],
])("dates a pregnancy from %s", (lastPeriod, eddDate, gestationalWeeks) =>
  expect(calculateGestationalAge(lastPeriod)).toEqual({ eddDate, gestationalWeeks }),
);

it("goes once around the mouth", () => {
  expect([0, 7, 8, 15, 16, 23, 24, 31].map((at) => DENTAL_TEETH_32[at].num)).toEqual([18, 11, 21, 28, 38, 31, 41, 48]);
  expect(DENTAL_TEETH_32[29]).toEqual({ num: 46, name: "Lower Right 1st Molar" });
});
