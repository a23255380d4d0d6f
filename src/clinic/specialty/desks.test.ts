import { expect, test } from "vitest";
import type { ToothFinding } from "@/store/records/clinic";
import { trimesterOf } from "./deskDraft";
import { eyeReport, UNEXAMINED } from "./eyes";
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
  expect(dentalPlan([]).content).toBe(
    "Dental Odontogram Record:\nAll 32 teeth examined. No active restoration required.",
  );
});

test("an untouched eye chart claims no illness and no healthy fundus", () => {
  const { diagnosis, content } = eyeReport(UNEXAMINED);
  expect([diagnosis, ...content.split("\n")]).toEqual([
    "Refraction Findings",
    "Right Eye (OD): Sph 0.00, Cyl 0.00, Axis -, VA 6/6 (Normal), IOP 14 mmHg",
    "Left Eye (OS): Sph 0.00, Cyl 0.00, Axis -, VA 6/6 (Normal), IOP 14 mmHg",
    "Fundus Findings: Not recorded",
  ]);
});

test("an eye report keeps signs, and shows as typed what is no figure", () => {
  const { content, eyeRefraction } = eyeReport({
    od: { sph: "-2.25", cyl: "-0.50", axis: "90", add: "", vn: "6/9", iop: "soft" },
    os: { sph: "plano", cyl: "", axis: "0", add: "+1.50", vn: "6/12", iop: "16" },
    fundusNotes: "CDR 0.3",
  });
  expect(content.split("\n")).toEqual([
    "Right Eye (OD): Sph -2.25, Cyl -0.50, Axis 90, VA 6/9, IOP soft mmHg",
    "Left Eye (OS): Sph plano, Cyl , Axis 0, VA 6/12, IOP 16 mmHg",
    "Fundus Findings: CDR 0.3",
    "Near Addition: OD -, OS +1.50",
  ]);
  const right = { odSph: -2.25, odCyl: -0.5, odAxis: 90, odVn: "6/9" };
  const left = { osSph: 0, osCyl: 0, osAdd: 1.5, osVn: "6/12", osIop: 16 };
  expect(eyeRefraction).toEqual({ ...right, ...left, fundusNotes: "CDR 0.3" });
});

test.each([
  [12, "First"],
  [13, "Second"],
  [26, "Second"],
  [27, "Third"],
])("%i weeks are the %s trimester", (weeks, which) => {
  expect(trimesterOf(weeks)).toBe(`${which} Trimester`);
});
