import { afterEach, describe, expect, test, vi } from "vitest";
import type { ClinicStockItem, Prescription } from "@/store/records/clinic";
import { dispenseAll, medicinesNamed, quantityFor } from "./dispensing";
import { findPrescriptions } from "./findPrescriptions";
import { EMPTY_PAD, lineOf } from "./padDraft";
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
  const SHELF = [
    batch("Pan D"),
    batch("Pan"),
    batch("Telma 40 H"),
    batch("Telma 40"),
    batch("Ramipril 25"),
    batch("Ramipril 2.5"),
    batch("Paracetamol Drops", { unit: "bottles", category: "tablet" }),
    batch("Paracetamol", { unit: "bottles", category: "tablet" }),
    batch("Azithral", { id: "Azithral tablets" }),
    batch("Azithral", { id: "Azithral syrup", unit: "bottles" }),
    batch("Genticyn", { unit: "vials" }),
    batch("Syringe", { unit: "boxes" }),
  ];
  const NO_SUCH = "not dispensed (the dispensary has nothing in date by this name)";
  const UNCLEAR = 'not dispensed (form or amount is not clear: use "Dispense" in the dispensary)';

  /** What each line takes out of the shelf, and what the paper says of it. */
  function dispensed(lines: readonly ReturnType<typeof line>[], shelf: ClinicStockItem[] = SHELF) {
    let stock = shelf;
    const taken: [id: string, quantity: number][] = [];
    const said = dispenseAll(
      lines,
      () => stock,
      (id, quantity) => {
        taken.push([id, quantity]);
        stock = stock.map((each) => (each.id === id ? { ...each, qty: each.qty - quantity } : each));
        return true;
      },
    );
    return { taken, said };
  }

  test.each([
    ["Pan", "1 Tab", "", "Pan"],
    ["pan  d", "1 Tab", "", "Pan D"],
    ["Telma40", "", "", "Telma 40"],
    ["Telma 40", "", "tablet", "Telma 40"],
    ["Telma", "1 Tab", "", NO_SUCH],
    ["Ramipril 2 5", "1 Tab", "", NO_SUCH],
    ["Paracetamol", "5 ml", "syrup", "Paracetamol"],
    ["Paracetamol", "1 Tab", "", UNCLEAR],
    ["Paracetamol", "250 mg", "", UNCLEAR],
    ["Azithral", "1 Tab", "", "Azithral tablets"],
    ["Azithral", "5 ml", "", "Azithral syrup"],
    ["Azithral", "5 ml", "syrup", "Azithral syrup"],
    ["Azithral", "", "", UNCLEAR],
    ["Azithral", "250 mg", "", UNCLEAR],
    ["Azithral", "1 Tab", "syrup", UNCLEAR],
    ["Genticyn", "10 units", "injection", UNCLEAR],
    ["Syringe", "", "", UNCLEAR],
  ])("of %s, %s %s, hands out %s", (name, dosage, form, expected) => {
    const { taken, said } = dispensed([line(name, { dosage, form, frequency: "OD", duration: "5 days" })]);
    expect(taken.map(([id]) => id).concat(said)).toEqual(
      expected.startsWith("not ") ? [`${name}: ${expected}`] : [expected],
    );
  });

  test.each([
    ["two strengths", ["Levothyroxine 50 mcg", "Levothyroxine 100 mcg"], undefined],
    ["two strengths without a blank", ["Levothyroxine50mcg", "Levothyroxine100mcg"], undefined],
    ["a point before the figure", ["Alprazolam .5 mg", "Alprazolam 5 mg"], undefined],
    ["two units", ["Levothyroxine 50 mcg", "Levothyroxine 50 mg"], undefined],
    ["two units in Hindi", ["लेवो ५० मिग्रा", "लेवो ५० माइक्रोग्राम"], undefined],
    ["a syrup and its drops", ["Paracetamol 100 mg/ml", "Paracetamol 100 mg/5 ml"], undefined],
    ["one strength in two spellings", ["Amoxycillin 500MG+Clavulanate 125 mg", "Amoxicillin 500 mg, 125 mg"], 20],
    ["the brand's name", ["eltroxin  7", "Levothyroxine 50 mcg"], 20],
    ["no strength", ["Levothyroxine", "Levothyroxine 50 mcg"], 20],
  ])("of a brand whose salt compositions tell %s (%j), takes %s", (_, salts, taken) => {
    const shelf = salts.map((genericName, at) => batch("Eltroxin 7", { id: salts[at], genericName, qty: at * 20 }));
    const medicine = line("Eltroxin 7", { dosage: "2 Tab", frequency: "1-0-1", duration: "5 days" });
    expect(dispensed([medicine], shelf)).toEqual(
      taken
        ? { taken: [[salts[1], taken]], said: [] }
        : { taken: [], said: [`Eltroxin 7: ${UNCLEAR.replace("form or amount", "strength")}`] },
    );
  });

  test("takes the tablets though a syrup has another strength", () => {
    const shelf = [
      batch("Azithral", { id: "tablets", genericName: "Azithromycin 500 mg" }),
      batch("Azithral", { id: "syrup", genericName: "Azithromycin 200 mg/5 ml", unit: "bottles" }),
    ];
    expect(dispensed([twiceADay("Azithral")], shelf)).toEqual({ taken: [["tablets", 10]], said: [] });
    expect(medicinesNamed(shelf, "azi")).toEqual([
      { name: "Azithral", left: "50 tablets of 500mg, 50 bottles of 200mg/5ml" },
    ]);
  });

  test.each([
    ["2 Tab", "1-0-1", "5 days", 20],
    ["", "1-1-0", "5", 10],
    ["1 tablet", "TDS", "2 weeks", 42],
    ["1/2 Tab", "OD", "5 days", 3],
    ["1.5 tabs", "BD", "1 Month", 90],
    ["1 Tab", "SOS", "3 days", 3],
    ["1 Tab weekly", "OD", "8 weeks", undefined],
    ["500 mg", "BD", "5 days", undefined],
    ["650", "BD", "5 days", undefined],
    ["1 Tab", "BD", "2-3 weeks", undefined],
    ["1 Tab", "BD", "ten days", undefined],
    ["1 Tab", "BD", "", undefined],
    ["1 Tab", "BD", "0 days", undefined],
    ["1 Tab", "", "5 days", undefined],
  ])("%s, %s, %s takes %s", (dosage, frequency, duration, quantity) => {
    expect(quantityFor(line("x", { dosage, frequency, duration }), "tablets")).toBe(quantity);
  });

  test("takes from the batch that expires first, none that has expired, and leaves the rest to the next line", () => {
    vi.setSystemTime("2026-07-17T00:00:01Z");
    const shelf = [
      batch("Dolo", { id: "for ever", qty: 2 }),
      batch("Dolo", { id: "late", qty: 12, expiryDate: "2027-01-31" }),
      batch("Dolo", { id: "expired", expiryDate: "2026-07-17" }),
      batch("Dolo", { id: "soon", qty: 3, expiryDate: "2026-07-18" }),
    ];
    expect(dispensed([twiceADay("Dolo"), twiceADay("DOLO"), twiceADay("Dolo")], shelf)).toEqual({
      taken: [
        ["soon", 3],
        ["late", 7],
        ["late", 5],
        ["for ever", 2],
      ],
      said: ["DOLO: only 7 of 10 tablets dispensed", `Dolo: ${NO_SUCH}`],
    });
  });

  test("offers each medicine once whose name holds what is typed", () => {
    const shelf = [
      ...SHELF,
      batch("pan d", { id: "2", qty: 5 }),
      batch("Pan D", { id: "3", expiryDate: "2020-01-01" }),
    ];
    expect(medicinesNamed(shelf, " PAN")).toEqual([
      { name: "Pan", left: "50" },
      { name: "Pan D", left: "55" },
    ]);
    expect(medicinesNamed(shelf, "azi")).toEqual([{ name: "Azithral", left: "50 tablets, 50 bottles" }]);
    const strengths = { "Levothyroxine 100 mcg": 20, "Levothyroxine 50 mcg": 2, Levothyroxine: 5 };
    const eltroxin = Object.entries(strengths).map(([genericName, qty]) => batch("Eltroxin", { genericName, qty }));
    expect(medicinesNamed(eltroxin, "elt")).toEqual([{ name: "Eltroxin", left: "20 of 100mcg, 2 of 50mcg, 5" }]);
  });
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
        () => books,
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
