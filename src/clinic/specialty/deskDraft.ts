import type { Typed } from "@/base/figures";
import type { ToothFinding } from "@/store/records/clinic";
import { UNEXAMINED } from "./eyes";

/** What the five desks hold of one patient. */
export const EMPTY_DESKS = {
  findings: [] as ToothFinding[],
  /** The tooth in the editor. */
  tooth: undefined as ToothFinding | undefined,
  eyes: UNEXAMINED,
  phototype: "Type IV",
  lesion: "",
  skinPlan: "",
  session: 1 as Typed,
  pain: 6 as Typed,
  joint: "",
  muscleGrade: "Grade 4",
  motion: "",
  births: "G1 P0 A0 L0",
  lastPeriod: "",
};

export type DeskDraft = typeof EMPTY_DESKS;

/** The third of a pregnancy that these completed weeks fall in. */
export const trimesterOf = (weeks: number): string =>
  `${weeks < 13 ? "First" : weeks < 27 ? "Second" : "Third"} Trimester`;
