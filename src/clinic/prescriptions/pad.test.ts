import { afterEach, describe, expect, test, vi } from "vitest";
import type { ClinicStockItem, Prescription } from "@/store/records/clinic";
import { batchFrom, NO_BATCH } from "../dispensary/batches";
import { choosing } from "../papers/nextPatient";
import { batchFor, dispenseAll, quantityFor } from "./dispensing";
import { findPrescriptions } from "./findPrescriptions";
import { EMPTY_PAD, FOR_NEXT_PATIENT, fromBatch, lineOf, withForm } from "./padDraft";
import { sign } from "./signing";

const batch = (name: string, more?: Partial<ClinicStockItem>) => ({
  id: name,
  name,
  qty: 50,
  unit: "tablets",
  ...more,
});
const line = (name: string, more = {}) => lineOf({ ...EMPTY_PAD, name, ...more });

afterEach(() => void vi.useRealTimers());

describe("dispensing", () => {
  test.each([
    ["paracetamol", "Paracetamol 500 mg", true],
    ["Paracetamol 500 mg Tab", "paracetamol 500 mg ", true],
    ["Paracetamol 500", "Paracetamol 500mg", true],
    ["Cetirizine", "Levocetirizine + Cetirizine", true],
    ["Vit B (1+2)", "Vit B (1+2) forte", true],
    ["Cetirizine", "Levocetirizine 5", false],
    ["Levocetirizine", "Cetirizine", false],
    ["Ramipril 2", "Ramipril 2.5", false],
    ["5 mg", "Ramipril 2.5 mg", false],
    ["Paracetamol 50", "Paracetamol 500", false],
    ["D3 60", "D3 60,000 IU", false],
    ["दव", "दवा", false],
    ["Paracetamol 500", " ", false],
  ])("%s and the batch %s match: %s", (medicine, stocked, matches) => {
    expect(batchFor(medicine, [batch(stocked)]) !== undefined).toBe(matches);
  });

  test.each([
    ["5 days", "1-0-1", "tablets", 10],
    ["2 weeks", "BD", "tablets", 28],
    ["1 MONTH", "OD", "capsules", 30],
    ["1Week", "TDS", "tablets", 21],
    ["1.5 months", "SOS", "tablets", 45],
    ["3 days, again after 2 weeks", "1-1-0", "tablets", 6],
    ["2-3 weeks", "BD", "tablets", 28],
    ["1 to 2 months", "OD", "tablets", 30],
    ["१० दिन", "BD", "tablets", 20],
    ["4 weekly", "0-0-1", "sachets", 4],
    ["till better", "1-1-1", "tablets", 15],
    ["0 days", "TDS", "tablets", 1],
    ["2 weeks", "TDS", "bottles", 1],
    ["2 weeks", "BD", "tubes", 1],
  ])("%s at %s in %s takes %i", (duration, frequency, unit, quantity) => {
    expect(quantityFor(line("x", { duration, frequency }), unit)).toBe(quantity);
  });

  test("tries the first match alone, and names every line that was not given in full", () => {
    vi.setSystemTime("2026-07-17T00:00:01Z");
    const stock = [
      batch("Empty", { qty: 0 }),
      batch("Empty forte"),
      batch("Old", { expiryDate: "2026-07-17" }),
      batch("Old forte"),
      batch("Few", { qty: 3 }),
      batch("Enough", { qty: 12, expiryDate: "2026-07-18" }),
    ];
    const take = vi.fn<() => boolean>().mockReturnValueOnce(true).mockReturnValueOnce(true).mockReturnValue(false);
    const lines = ["Empty", "Old", "Few", "Enough", "enough", "Other"].map((name) => line(name));
    expect(dispenseAll(lines, stock, take)).toEqual([
      "Empty: not dispensed (out of stock)",
      "Old: not dispensed (the batch has expired)",
      "Few: only 3 of 10 tablets dispensed",
      "enough: not dispensed (too little stock left)",
      "Other: not dispensed (not in the dispensary)",
    ]);
    expect(take.mock.calls).toEqual([
      ["Few", 3],
      ["Enough", 10],
      ["Enough", 10],
    ]);
  });
});

test("one tablet is the dose of tablets alone", () => {
  expect(withForm(EMPTY_PAD, "syrup").dosage).toBe("");
  expect(withForm({ ...EMPTY_PAD, dosage: "5 ml" }, "drops").dosage).toBe("5 ml");
  expect(fromBatch(EMPTY_PAD, batch("Gel", { category: "ointment" }))).toEqual({
    name: "Gel",
    form: "ointment",
    dosage: "",
  });
  expect(fromBatch(EMPTY_PAD, batch("Gauze", { category: "consumable" }))).toEqual({ name: "Gauze" });
  expect(line("x", { dosage: " ", form: "syrup" }).dosage).toBe("");
  expect(line(" x ", { dosage: " ", duration: "" })).toMatchObject({ name: "x", dosage: "1 Tab", duration: "5 days" });
});

test.each([
  ["tablets", "tablet", "1 Tab"],
  ["capsules", "capsule", ""],
  ["bottles", "syrup", ""],
  ["tubes", "ointment", ""],
  ["vials", "injection", ""],
])("a batch that was entered by hand in %s is prescribed as %s", (unit, form, dosage) => {
  const entered = { ...batchFrom({ ...NO_BATCH, name: "Tulsi", unit }), id: "INV-1" };
  expect(fromBatch(EMPTY_PAD, entered)).toEqual({ name: "Tulsi", form, dosage });
});

test.each([
  ["", "B", { patientId: "B" }],
  ["A", "A", { patientId: "A" }],
  ["A", "", { patientId: "" }],
  ["A", "B", { patientId: "B", savedFor: "", advice: "", followUp: "After 7 days" }],
])("after a save for '%s', choosing '%s' changes %o", (savedFor, chosen, changes) => {
  expect(choosing({ patientId: "", savedFor }, chosen, FOR_NEXT_PATIENT)).toEqual(changes);
});

describe("signing", () => {
  const patient = { id: "PT-26-1000", name: "Asha", age: 0, gender: "female", phone: "5550000001" };
  const signer = { name: "Clinic", doctor: "Dr. Rao", degrees: "", regNumber: "", specialty: "Dental Clinic" };

  function signed(fields: object, clinicInventory = [batch("Dolo")]) {
    const calls: unknown[][] = [];
    const noting =
      <T>(name: string, answer: T) =>
      (...given: unknown[]) => (calls.push([name, ...given]), answer);
    const books = {
      clinicInventory,
      savePrescription: noting("save", "RX-26-2000"),
      dispenseMedicine: noting("dispense", { ok: true } as const),
      addClinicalTask: noting("recall", "TSK-26-3000"),
    };
    return {
      calls,
      ...sign(books, { ...EMPTY_PAD, medicines: [line("Dolo")], ...fields }, patient, signer, "2026-12-28"),
    };
  }

  test("saves, dispenses and recalls in this order, with the words for what was left blank", () => {
    const { calls, rx } = signed({ dispenses: true, followUp: " After 15 days " });
    expect(rx).toMatchObject({
      id: "RX-26-2000",
      patientAge: 0,
      doctorDegree: "",
      doctorRegNo: "",
      chiefComplaints: "Clinical Consultation",
      diagnosis: "Provisional Assessment",
      generalAdvice: undefined,
      followUpDate: "After 15 days",
    });
    expect(calls).toEqual([
      ["save", { ...rx, id: undefined }],
      ["dispense", "Dolo", 10, "Asha", "Prescription RX-26-2000"],
      [
        "recall",
        {
          title: "Follow-up: Review for Asha",
          taskType: "patient_recall",
          patientId: "PT-26-1000",
          patientName: "Asha",
          phone: "5550000001",
          recallReason: "Follow-up: Clinical review (After 15 days)",
          specialty: "Dental Clinic",
          dueDate: "2027-01-04",
          priority: "Follow-up",
          status: "Pending",
          notes: "Prescribed medication review. Complaints: General. Advice: Routine follow-up.",
        },
      ],
    ]);
  });

  test.each([
    ["both switches off", { recalls: false }, undefined],
    ["no follow-up and an empty dispensary", { followUp: " ", dispenses: true }, []],
  ])("only saves with %s", (_, fields, stock) => {
    const { calls, shortfalls } = signed(fields, stock);
    expect([calls.map(([name]) => name), shortfalls]).toEqual([["save"], []]);
  });
});

test.each([
  ["  ", ["1", "2"]],
  [" DOLO ", ["2"]],
  ["fever", ["1"]],
  ["ravi", ["2"]],
])("the history finds for '%s' %o", (text, ids) => {
  const all: Prescription[] = [
    { id: "1", date: "", patientName: "Asha", diagnosis: "Viral Fever", medicines: [] },
    { id: "2", date: "", patientName: "Ravi", medicines: [line("Zinc"), line("Dolo 650")] },
  ];
  expect(findPrescriptions(all, text).map(({ id }) => id)).toEqual(ids);
});
