import { joined } from "@/base/dotted";
import type { EyeRefraction } from "@/store/records/clinic";

/** One eye as it is typed: a spectacle value may also be a word, such as "plano". */
export type Eye = Record<"sph" | "cyl" | "axis" | "add" | "vn" | "iop", string>;

/** "od" is the right eye, "os" the left. */
interface Eyes {
  od: Eye;
  os: Eye;
  fundusNotes: string;
}

export const EYE_NAMES = { od: "Right Eye (OD)", os: "Left Eye (OS)" };

const EYE: Eye = { sph: "", cyl: "", axis: "", add: "", vn: "", iop: "" };
export const UNEXAMINED: Eyes = { od: EYE, os: EYE, fundusNotes: "" };

const figure = (text: string) => (text.trim() && Number.isFinite(Number(text)) ? Number(text) : undefined);

/** What was measured of an eye, as typed; nothing of one that was not examined. */
function eyeLine(name: string, { sph, cyl, axis, add, vn, iop }: Eye): string {
  const value = (label: string, text: string, unit = "") => text.trim() && `${label} ${text.trim()}${unit}`;
  const values = [value("Sph", sph), value("Cyl", cyl), value("Axis", axis), value("Add", add), value("VA", vn)];
  const measured = joined(", ", ...values, value("IOP", iop, " mmHg"));
  return measured && `${name}: ${measured}`;
}

/** The text of a refraction; empty while nothing is entered. */
export const eyeFindings = ({ od, os, fundusNotes }: Eyes): string =>
  joined(
    "\n",
    eyeLine(EYE_NAMES.od, od),
    eyeLine(EYE_NAMES.os, os),
    fundusNotes.trim() && `Fundus Findings: ${fundusNotes.trim()}`,
  );

/** The report that a refraction makes. */
export function eyeReport(eyes: Eyes) {
  const { od, os, fundusNotes } = eyes;
  const eyeRefraction: EyeRefraction = {
    odSph: figure(od.sph),
    osSph: figure(os.sph),
    odCyl: figure(od.cyl),
    osCyl: figure(os.cyl),
    odAxis: figure(od.axis) || undefined,
    osAxis: figure(os.axis) || undefined,
    odAdd: figure(od.add) || undefined,
    osAdd: figure(os.add) || undefined,
    odVn: od.vn || undefined,
    osVn: os.vn || undefined,
    odIop: figure(od.iop) || undefined,
    osIop: figure(os.iop) || undefined,
    fundusNotes: fundusNotes.trim() || undefined,
  };
  return {
    type: "consultation_summary",
    title: "Ophthalmic Examination & Spectacle Refraction Report",
    content: eyeFindings(eyes),
    eyeRefraction,
  };
}
