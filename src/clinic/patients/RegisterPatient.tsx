import { useMemo, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { PatientRecord } from "../parts/EditPatient";
import { knownPatients } from "../parts/findPatients";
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
  const known = useMemo(() => knownPatients(patients, draft.name, draft.phone), [patients, draft.name, draft.phone]);
  // Under a corrected name, the patient is no longer the one that is typed here.
  const [edited, setEdited] = useState<Patient>();
  function reset() {
    setEdited(undefined);
    change(NO_PATIENT);
    onClose();
  }
  const save = () => book({ write: () => hasName && known.length === 0 && addPatient(registered(draft)), reset });

  return (
    <>
      <Unsaved draft={draft} busy={busy} question="Discard this patient?" />
      <Modal open={open} onClose={onClose} title="Register Healthcare Patient (EHR)" size="lg">
        <Form onSave={save}>
          <p className="muted">Create persistent clinical profile & allergy safety record</p>
          <PatientFields field={field} />
          <FormFoot
            label="Save Patient EHR"
            reason={
              known.length > 0 &&
              known.map((patient) => (
                <span key={patient.id} className="block">
                  Already registered as {patient.id}.{" "}
                  <Btn tone="quiet" onClick={() => setEdited(patient)}>
                    Edit
                  </Btn>
                </span>
              ))
            }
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
