import { inOneLine } from "@/base/dotted";
import { ageText } from "@/store/clinic/patients";
import type { Patient } from "@/store/records/clinic";
import type { Measure } from "./tokenDraft";
import type { Variant } from "./todaysQueue";

const measures = (...list: [key: Measure, label: string, example: string][]) => list;

/** What the queue and the token desk say on each of their two pages. */
export const VARIANTS = {
  centre: {
    listTitle: "Today's Patient Queue",
    listSub: "Real-time triage radar, vitals alerts, and chamber consultation calling",
    search: "Search name / token...",
    empty: "No patients in this queue view",
    emptySub: "Issue an OPD token for incoming walk-in patients or switch filter tabs above.",
    heading: "Issue Walk-in OPD Token",
    sub: "Generate immediate queue token & record triage vitals",
    picker: "Select Existing Patient (Optional)",
    nobody: "-- Or register new walk-in patient below --",
    describe: ({ name, phone, id, age }: Patient) => `${name} (${phone || id}) · Age: ${ageText(age)}`,
    name: "Patient Name *",
    phone: "Mobile Number",
    vitals: "Triage Vitals Check (Optional)",
    measures: measures(["pulse", "Pulse (bpm)", "72"], ["temp", "Temp (°F)", "98.6"], ["spo2", "SpO2 (%)", "98"]),
    fee: "OPD Fee (₹):",
    feePaid: "Fee Collected",
    submit: "Generate OPD Token #",
  },
  opd: {
    listTitle: "Active OPD Roster",
    listSub: "Token sequence, triage indicators, chamber status, and direct prescribing",
    search: "Search patient, phone, or token #...",
    empty: "No patients found in this queue status",
    emptySub: "Issue an OPD token for incoming walk-in patients or switch filter categories.",
    heading: "Issue Walk-in OPD Queue Token",
    sub: "Assign next token number & record nurse triage",
    picker: "Select Registered Patient",
    nobody: "-- Or enter new walk-in patient below --",
    describe: ({ name, phone, id, age }: Patient) => inOneLine(`${name} (${id})`, phone, `Age: ${ageText(age)}`),
    name: "Full Name *",
    phone: "Phone Number",
    vitals: "Triage Vitals Check",
    measures: measures(
      ["pulse", "Pulse (bpm)", "72"],
      ["temp", "Temperature (°F)", "98.4"],
      ["spo2", "SpO2 (%)", "98"],
      ["rbs", "RBS (mg/dL)", "110"],
      ["weight", "Weight (kg)", "65"],
    ),
    fee: "Consultation Fee (₹)",
    feePaid: "Consultation fee collected at desk",
    submit: "Generate Token #",
  },
} satisfies Record<Variant, object>;
