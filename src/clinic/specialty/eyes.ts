import { joined } from "@/base/dotted";
import { VISUAL_ACUITY_OPTIONS } from "@/store/clinic/tables";
import type { EyeRefraction } from "@/store/records/clinic";

/** One eye as it is typed: a spectacle value may also be a word, such as "plano". */
export type Eye = Record<"sph" | "cyl" | "axis" | "add" | "vn" | "iop", string>;

/** "od" is the right eye, "os" the left. */
export interface Eyes {
  od: Eye;
  os: Eye;
  fundusNotes: string;
}

export const EYE_NAMES = { od: "Right Eye (OD)", os: "Left Eye (OS)" };

const EYE: Eye = { sph: "0.00", cyl: "0.00", axis: "", add: "", vn: VISUAL_ACUITY_OPTIONS[0], iop: "14" };
export const UNEXAMINED: Eyes = { od: EYE, os: EYE, fundusNotes: "" };

const figure = (text: string) => (Number.isFinite(Number(text)) && Number(text)) || undefined;

const eyeLine = (name: string, { sph, cyl, axis, vn, iop }: Eye) =>
  `${name}: Sph ${sph}, Cyl ${cyl}, Axis ${axis || "-"}, VA ${vn}, IOP ${iop} mmHg`;

/** The report that a refraction makes. Its text shows the values as typed. */
export function eyeReport({ od, os, fundusNotes }: Eyes) {
  const [fundus, odAdd, osAdd] = [fundusNotes, od.add, os.add].map((text) => text.trim());
  const eyeRefraction: EyeRefraction = {
    odSph: figure(od.sph) ?? 0,
    osSph: figure(os.sph) ?? 0,
    odCyl: figure(od.cyl) ?? 0,
    osCyl: figure(os.cyl) ?? 0,
    odAxis: figure(od.axis),
    osAxis: figure(os.axis),
    odAdd: figure(odAdd),
    osAdd: figure(osAdd),
    odVn: od.vn,
    osVn: os.vn,
    odIop: figure(od.iop),
    osIop: figure(os.iop),
    fundusNotes: fundus || undefined,
  };
  return {
    type: "consultation_summary",
    title: "Ophthalmic Examination & Spectacle Refraction Report",
    diagnosis: "Refraction Findings",
    content: joined(
      "\n",
      eyeLine(EYE_NAMES.od, od),
      eyeLine(EYE_NAMES.os, os),
      `Fundus Findings: ${fundus || "Not recorded"}`,
      (odAdd || osAdd) && `Near Addition: OD ${odAdd || "-"}, OS ${osAdd || "-"}`,
    ),
    recommendations: "Wear prescribed corrective lenses constantly. Annual refraction review advised.",
    eyeRefraction,
  };
}
