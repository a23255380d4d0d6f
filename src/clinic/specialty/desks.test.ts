import { expect, test } from "vitest";
import type { ToothFinding } from "@/store/records/clinic";
import { trimesterOf } from "./deskDraft";
import { eyeFindings, eyeReport, UNEXAMINED } from "./eyes";
import { dentalPlan, withFinding } from "./teeth";

test("a dental plan lists the teeth in the order of their last change, without the healthy ones", () => {
  const tagged = [
    { toothNumber: 46, condition: "caries" },
    { toothNumber: 11, condition: "crown" },
    { toothNumber: 18, condition: "missing", notes: "" },
    { toothNumber: 46, condition: "root_canal_needed", notes: "Tender" },
    { toothNumber: 11, condition: "healthy" },
  ].reduce<ToothFinding[]>(withFinding, []);
  expect(dentalPlan(tagged).content).toBe("Dental Odontogram Record:\n#18: MISSING\n#46: ROOT_CANAL_NEEDED (Tender)");
  expect(dentalPlan([]).content).toBe("Dental Odontogram Record:\nNo findings.");
});

test("an eye report says what was measured, as typed, and nothing else", () => {
  expect(eyeFindings(UNEXAMINED)).toBe("");
  const { content, eyeRefraction } = eyeReport({
    od: { sph: "-2.25", cyl: "0.00", axis: "90", add: "", vn: "6/9", iop: "soft" },
    os: { sph: "plano", cyl: "", axis: "0", add: "+1.50", vn: "", iop: "" },
    fundusNotes: " ",
  });
  expect(content.split("\n")).toEqual([
    "Right Eye (OD): Sph -2.25, Cyl 0.00, Axis 90, VA 6/9, IOP soft mmHg",
    "Left Eye (OS): Sph plano, Axis 0, Add +1.50",
  ]);
  expect(eyeRefraction).toEqual({ odSph: -2.25, odCyl: 0, odAxis: 90, odVn: "6/9", osAdd: 1.5 });
});

test.each([
  [12, "First"],
  [13, "Second"],
  [26, "Second"],
  [27, "Third"],
])("%i weeks are the %s trimester", (weeks, which) => {
  expect(trimesterOf(weeks)).toBe(`${which} Trimester`);
});
