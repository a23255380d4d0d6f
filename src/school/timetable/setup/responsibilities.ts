import type { TextKey } from "@/language/texts";
import type { Staff } from "@/store/records/staff";

/** What a teacher can be in charge of: the stored English text, and the key by which it is shown. */
export const RESPONSIBILITIES = new Map<string, TextKey>([
  ["Subject Teacher", "tt_disp_subject_teacher"],
  ["Class Teacher", "tt_disp_class_teacher"],
  ["Coordinator", "tt_disp_coordinator"],
  ["Department Head", "tt_disp_head"],
  ["Other", "tt_disp_other"],
]);

/** What a teacher does: teaching a subject, unless something else is stored. */
export const responsibilitiesOf = (teacher?: Staff): string[] =>
  teacher?.responsibilities?.length ? teacher.responsibilities : ["Subject Teacher"];
