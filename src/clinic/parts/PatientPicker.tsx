import { useMemo, useState } from "react";
import { inOneLine } from "@/base/dotted";
import { SuggestField } from "@/kit/Suggestions";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { hasAllergies, meantPatients } from "./findPatients";
import type { PatientDesk } from "./usePatientDesk";
import { ageIn } from "./wording";

interface PatientPickerProps {
  label: string;
  /** What the entry for no patient says. */
  nobody: string;
  /** How the chosen patient reads in the field. */
  describe: (patient: Patient) => string;
  /** Whose patient is chosen: whatever is prepared there goes with him. */
  desk: Pick<PatientDesk<object>, "picker">;
  className?: string;
}

const MOST_OFFERED = 30;

/**
 * Chooses a registered patient by name, phone or id. The field never shows one patient while another is chosen. Enter takes
 * nobody whom the typed text may not mean: of several, one must be pointed at.
 */
export function PatientPicker({ label, nobody, describe, desk, className }: PatientPickerProps) {
  const { value, onChange } = desk.picker;
  const patients = useBiz((state) => state.clinicPatients);
  const [typed, setTyped] = useState<string>();
  const chosen = useMemo(() => patients.find(({ id }) => id === value), [patients, value]);
  const text = typed?.trim().toLowerCase() ?? "";
  const { found, isSure } = useMemo(() => meantPatients(patients, text), [patients, text]);
  // Without a search, Enter takes the first entry: the choice as it stands.
  const first = text ? [] : chosen ? [chosen, undefined] : [undefined];
  const entries = [...first, ...found.slice(0, MOST_OFFERED).filter((each) => !first.includes(each))];
  const choose = (patient: Patient | undefined, isTyped?: boolean) =>
    (patient?.id ?? "") !== value && onChange(patient, isTyped);

  return (
    <SuggestField
      label={label}
      className={className}
      placeholder={nobody}
      hint={patients.length > MOST_OFFERED && "Type a name, phone or UHID to find any patient."}
      value={typed ?? (chosen ? describe(chosen) : "")}
      onChange={(next) => {
        setTyped(next);
        choose(undefined, true);
      }}
      onFocus={({ target }) => target.select()}
      // A mouse that presses selected text ends the selection, and that after the click.
      onMouseDown={({ button, shiftKey, ctrlKey, currentTarget: field }) =>
        button === 0 && !shiftKey && !ctrlKey && typed === undefined && field.setSelectionRange(0, 0)
      }
      onClick={({ currentTarget: field }) =>
        typed === undefined && field.selectionStart === field.selectionEnd && field.select()
      }
      onBlur={() => setTyped(undefined)}
      // Or a search that finds nobody would send the form.
      onKeyDownCapture={(event) => event.key === "Enter" && typed !== undefined && event.preventDefault()}
      entries={entries}
      startAt={text && !isSure ? -1 : 0}
      keyOf={(patient) => patient?.id ?? ""}
      none="No patient matches."
      onChoose={(patient) => {
        setTyped(undefined);
        choose(patient);
      }}
    >
      {(patient) => (patient ? <PatientLine patient={patient} /> : <span className="muted">{nobody}</span>)}
    </SuggestField>
  );
}

/** What tells a patient from a namesake. */
function PatientLine({ patient }: { patient: Patient }) {
  const { name, id, age, gender, phone, allergies } = patient;
  return (
    <span className="wrap-anywhere">
      <b>{name}</b> ({id})<span className="small block">{inOneLine(ageIn(age, "y"), gender, phone)}</span>
      {hasAllergies(patient) && <span className="warn block text-xs font-semibold">Allergy: {allergies}</span>}
    </span>
  );
}
