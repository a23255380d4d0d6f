import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import type { Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { PatientFields } from "./PatientFields";
import { draftOf, edits, NO_PATIENT, withTyped } from "./patientForm";

/** The button "Edit" for whatever the clinic learns of a patient after the first visit. */
export function EditPatient({ patient }: { patient: Patient }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Btn tone="quiet" onClick={() => setOpen(true)}>
        Edit
      </Btn>
      {isOpen && <PatientRecord patient={patient} onClose={() => setOpen(false)} />}
    </>
  );
}

interface PatientRecordProps {
  patient: Patient;
  /** What was typed of the patient as if new. */
  typed?: typeof NO_PATIENT;
  onClose: () => void;
  onSaved?: () => void;
}

/** The record of a patient, to be put right. Signed papers stay as they are. */
export function PatientRecord({ patient, typed = NO_PATIENT, onClose, onSaved = onClose }: PatientRecordProps) {
  const [known] = useState(() => draftOf(patient));
  const { draft, field } = useDraft(withTyped(known, typed));
  const { book, busy } = useBooking();
  const hasName = draft.name.trim() !== "";

  function write() {
    const { clinicPatients, updatePatient } = useBiz.getState();
    const record = clinicPatients.find(({ id }) => id === patient.id);
    const patch = edits(known, draft, record);
    return hasName && (Object.keys(patch).length === 0 || updatePatient(patient.id, patch));
  }

  return (
    <Modal open onClose={onClose} title={`Edit ${known.name}`} size="lg">
      <Form onSave={() => book({ write, close: onSaved })}>
        <Unsaved draft={draft} saved={known} busy={busy} question="Discard these changes?" />
        <PatientFields field={field} />
        <FormFoot label="Save" disabled={!hasName} busy={busy} onCancel={onClose} />
      </Form>
    </Modal>
  );
}
