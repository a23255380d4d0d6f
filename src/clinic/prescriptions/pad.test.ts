import { afterEach, describe, expect, test, vi } from "vitest";
import type { ClinicStockItem, Prescription } from "@/store/records/clinic";
import { batchFrom, NO_BATCH } from "../dispensary/batches";
import { batchFor, dispenseAll } from "./dispensing";
import { findPrescriptions } from "./findPrescriptions";
import { EMPTY_PAD, fromBatch, lineOf, withForm } from "./padDraft";
import { quantityFor } from "./quantity";
import { sign } from "./signing";

const batch = (name: string, more?: Partial<ClinicStockItem>) => ({
  id: name,
  name,
  qty: 50,
  unit: "tablets",
  ...more,
});
const line = (name: string, more = {}) => lineOf({ ...EMPTY_PAD, name, ...more });
const twiceADay = (name: string) => line(name, { dosage: "1 Tab", frequency: "1-0-1", duration: "5 days" });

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
    ["2 Tab", "1-0-1", "5 days", 20],
    ["", "BD", "2 weeks", 28],
    ["1 Cap", "OD", "1 MONTH", 30],
    ["1", "TDS", "1Week", 21],
    ["1 Tab", "1-0-0", "10 days", 10],
    ["1 Tab", "0-0-1", "10 days", 10],
    ["1 Tab", "0-1-0", "10 days", 10],
    ["2 Tab", "1-1-1", "3 days", 18],
    ["1 Tab", "1-1-0", "3 days, again after 2 weeks", 6],
    ["1 Tab", "SOS", "1.5 months", 45],
    ["1/2 Tab", "1-0-1", "5 days", 5],
    ["½ tab", "OD", "5 days", 3],
    ["1 1/2 Tab", "BD", "10 days", 30],
    ["1½ Tab", "BD", "10 days", 30],
    ["1 Tab", "1/2-0-1", "10 days", 15],
    ["1/2-0-1 Tab", "1-0-1", "10 days", 15],
    ["1-2 Tab", "BD", "2-3 weeks", 28],
    ["500 mg", "BD", "5 days", 10],
    ["500 mg, 2 tab", "BD", "5 days", 20],
    ["2 x 500 mg", "BD", "5 days", 20],
    ["1 Cap weekly", "OD", "8 weeks", 8],
    ["1 Tab", "0-0-1", "4 weekly", 4],
    ["1 Tab on alternate days", "OD", "10 days", 5],
    ["२ गोली", "BD", "१० दिन", 40],
    ["1 गोली", "BD", "2 हफ़्ते", 28],
    [".5 Tab", "OD", "4 days", 2],
    ["¼ Tab", "BD", "10 days", 5],
    ["1 and half tab", "BD", "10 days", 30],
    ["650", "BD", "5 days", 10],
    ["1 Tab", "BD", "for a week", 14],
    ["1 Tab twice a week", "OD", "4 weeks", 8],
    ["1 Tab stat", "OD", "", 1],
    ["1 Tab", "OD", "1 year", 365],
    ["1 Tab", "1-1-1", "till better", 15],
    ["1 Tab", "TDS", "0 days", 1],
  ])("%s, %s, %s takes %i", (dosage, frequency, duration, quantity) => {
    expect(quantityFor(line("x", { dosage, frequency, duration }), "tablets")).toBe(quantity);
  });

  test.each([
    ["bottles", ""],
    ["tubes", ""],
    ["units", "inhaler"],
  ])("one of %s lasts for a whole course (%s)", (unit, form) => {
    expect(quantityFor(line("x", { dosage: "2 puffs", frequency: "BD", duration: "2 weeks", form }), unit)).toBe(1);
  });

  test("a vial of insulin lasts, and one of penicillin is one dose", () => {
    const course = { frequency: "BD", duration: "5 days", form: "injection" };
    const vials = ["10 units", "10,00,000 units"].map((dosage) =>
      quantityFor(line("x", { ...course, dosage }), "vials"),
    );
    expect(vials).toEqual([1, 10]);
  });

  test.each([
    ["syrup", "2.5 ml", "Calpol Syrup"],
    ["syrup", "250 mg", "Calpol Syrup"],
    ["tablet", "250 mg", "Calpol 250"],
    ["tablet", "1 Tab", "Calpol 650mg"],
    ["", "0.25 g", "Calpol 250"],
    ["", "2.5 ml", "Calpol Syrup"],
    ["tablet", "125 mg", undefined],
    ["injection", "1 amp", undefined],
  ])("of Calpol as %s, %s, hands out %s", (form, dosage, given) => {
    const stock = [
      batch("Calpol 650mg", { category: "tablet" }),
      batch("Calpol 250", { category: "tablet" }),
      batch("Calpol Syrup", { category: "tablet", unit: "bottles" }),
    ];
    const taken: string[] = [];
    const take = (id: string) => taken.push(id) > 0;
    dispenseAll([line("Calpol", { form, dosage, frequency: "OD", duration: "5 days" })], stock, take);
    expect(taken[0]).toBe(given);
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
    const lines = ["Empty", "Old", "Few", "Enough", "enough", "Other"].map(twiceADay);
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

test("a dose of tablets goes with them, and none is made up", () => {
  const entry = { ...EMPTY_PAD, dosage: "2 Tab" };
  expect(withForm(entry, "tablet").dosage).toBe("2 Tab");
  expect(withForm(entry, "syrup").dosage).toBe("");
  expect(withForm({ ...EMPTY_PAD, dosage: "5 ml" }, "drops").dosage).toBe("5 ml");
  expect(withForm({ ...EMPTY_PAD, form: "syrup", dosage: "5 ml" }, "drops").dosage).toBe("");
  expect(fromBatch(entry, batch("Gauze", { category: "consumable" }))).toEqual({ name: "Gauze" });
  const nothing = { dosage: "", form: "", frequency: "", duration: "", instruction: "" };
  expect(line(" x ", { dosage: " " })).toMatchObject({ name: "x", ...nothing });
});

test.each([
  ["tablets", "tablet"],
  ["capsules", "capsule"],
  ["bottles", "syrup"],
  ["tubes", "ointment"],
  ["vials", "injection"],
])("a batch that was entered by hand in %s is prescribed as %s", (unit, form) => {
  const entered = { ...batchFrom({ ...NO_BATCH, name: "Tulsi", unit }), id: "INV-1" };
  expect(fromBatch(EMPTY_PAD, entered)).toEqual({ name: "Tulsi", form, dosage: "" });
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
      ...sign(
        books,
        { ...EMPTY_PAD, dispenses: false, medicines: [twiceADay("Dolo")], ...fields },
        patient,
        signer,
        "2026-12-28",
      ),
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
      diagnosis: undefined,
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
    ["both switches off", { recalls: false, followUp: "After 7 days" }, undefined],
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
