import type { ToothFinding } from "@/store/records/clinic";

export const TOOTH_CONDITIONS = [
  { value: "healthy", label: "Healthy (No Active Caries)" },
  { value: "caries", label: "Active Caries / Decay" },
  { value: "missing", label: "Missing / Extracted" },
  { value: "filled", label: "Filled / Restored" },
  { value: "crown", label: "Crown / Prosthesis" },
  { value: "root_canal_needed", label: "Root Canal Treatment (RCT) Needed" },
  { value: "extraction_needed", label: "Extraction Indicated" },
];

/** The findings with this one last, in place of the tooth's earlier one. A healthy tooth has none. */
export const withFinding = (findings: readonly ToothFinding[], finding: ToothFinding): ToothFinding[] => [
  ...findings.filter(({ toothNumber }) => toothNumber !== finding.toothNumber),
  ...(finding.condition === "healthy" ? [] : [finding]),
];

const findingLine = ({ toothNumber, condition, notes }: ToothFinding) =>
  `#${toothNumber}: ${condition.toUpperCase()}${notes ? ` (${notes})` : ""}`;

/** The treatment plan that a dental examination makes. */
export const dentalPlan = (findings: ToothFinding[]) => ({
  type: "treatment_plan",
  title: "Comprehensive Dental Examination & Odontogram Plan",
  content: `Dental Odontogram Record:\n${findings.map(findingLine).join("\n") || "No findings."}`,
  dentalRecord: findings,
});
