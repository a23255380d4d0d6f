import { useMemo, useState } from "react";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { PatientRecord } from "../parts/EditPatient";
import { knownPatients, namesakes } from "../parts/findPatients";
import { Namesakes } from "../parts/Namesakes";
import { PatientFields } from "../parts/PatientFields";
import { NO_PATIENT, registered } from "../parts/patientForm";

/** The form for a new patient. It stays on the page while closed, and keeps what was typed. */
export function RegisterPatient({ open, onClose }: { open: boolean; onClose: () => void }) {
  const addPatient = useBiz((state) => state.addPatient);
  const { draft, change, field } = useDraft(NO_PATIENT);
  const { book, busy } = useBooking();
  const hasName = draft.name.trim() !== "";
  const patients = useHeld(
    useBiz((state) => state.clinicPatients),
    busy,
  );
  /** The typed name of which somebody said that it is none of its registered namesakes. */
  const [newcomer, setNewcomer] = useState("");
  const known = useMemo(() => knownPatients(patients, draft.name, draft.phone), [patients, draft.name, draft.phone]);
  const named = useMemo(() => namesakes(patients, draft.name), [patients, draft.name]);
  const alike = known.length > 0 ? known : newcomer === draft.name ? [] : named;
  // Under a corrected name, the patient is no longer the one that is typed here.
  const [edited, setEdited] = useState<Patient>();
  function clear() {
    setEdited(undefined);
    setNewcomer("");
    change(NO_PATIENT);
  }
  function reset() {
    clear();
    onClose();
  }
  const save = () => book({ write: () => hasName && alike.length === 0 && addPatient(registered(draft)), reset });

  return (
    <>
      <Unsaved draft={draft} busy={busy} question="Discard this patient?" open={open} onDiscard={clear} />
      <Modal open={open} onClose={onClose} title="Register Healthcare Patient (EHR)" size="lg">
        <Form onSave={save}>
          <p className="muted">Create persistent clinical profile & allergy safety record</p>
          <PatientFields field={field}>
            {alike.length > 0 && (
              <Namesakes
                patients={alike}
                onPick={setEdited}
                onNewcomer={known.length > 0 ? undefined : () => setNewcomer(draft.name)}
              />
            )}
          </PatientFields>
          <FormFoot
            label="Save Patient EHR"
            reason={alike.length > 0 && "Say above who it is."}
            disabled={!hasName}
            busy={busy}
            onCancel={onClose}
          />
        </Form>
        {edited && (
          <PatientRecord patient={edited} typed={draft} onClose={() => setEdited(undefined)} onSaved={reset} />
        )}
      </Modal>
    </>
  );
}
