import { useState } from "react";
import { todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { useBooking } from "@/kit/useBooking";
import type { ClinicDocument, Patient } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { ListField, NotesField } from "@/kit/fields";
import { signedDocument } from "../papers/paperFields";
import { useSigner } from "../papers/useSigner";
import { PatientPicker } from "../parts/PatientPicker";
import { usePatientDesk } from "../parts/usePatientDesk";
import { AFTER_SAVING, CLINIC_DOCUMENT_TYPES, documentFields, EMPTY_DOCUMENT, ofType } from "./documentDraft";

interface DocumentFormProps {
  open: boolean;
  onClose: () => void;
  onSaved: (document: ClinicDocument) => void;
}

const describe = ({ name, id, phone }: Patient) => inOneLine(`${name} (${id})`, phone);

/** Writes a certificate, a referral or a note. Closed, it keeps what was typed. */
export function DocumentForm({ open, onClose, onSaved }: DocumentFormProps) {
  const desk = usePatientDesk(EMPTY_DOCUMENT, { question: "Discard this document?", open });
  const { draft, change, field, patient, picker, settle } = desk;
  const { signer, doctors, signAs, askWho } = useSigner();
  const [refused, setRefused] = useState<typeof draft>();
  const { book, busy } = useBooking();

  function save() {
    if (!patient || !draft.title.trim()) return setRefused(draft);
    if (!signer.doctor) return askWho();
    book({
      write() {
        settle(draft);
        const fields = { ...signedDocument(patient, signer, todayISO()), ...documentFields(draft) };
        return { ...fields, id: useBiz.getState().saveClinicDocument(fields) };
      },
      reset(saved) {
        onSaved(saved);
        settle(AFTER_SAVING);
      },
    });
  }

  return (
    <>
      {desk.guard}
      <Modal open={open} size="lg" title="Create Medical Document / Certificate" onClose={onClose}>
        <Form onSave={save}>
          <p className="muted">Issue officially attested documentation on clinic letterhead</p>
          <FormGrid onPhone={1}>
            <PatientPicker
              label="Select Patient *"
              nobody="-- Choose Registered Patient --"
              describe={describe}
              desk={desk}
            />
            <ListField
              label="Document Category"
              options={CLINIC_DOCUMENT_TYPES}
              value={draft.type}
              onChange={(type) => change(ofType(type))}
            />
            <TextField label="Document Title *" {...field("title")} />
            <TextField
              label="Provisional / Final Diagnosis"
              placeholder="e.g. Acute Viral Bronchitis / Lumbar Spondylosis"
              {...field("diagnosis")}
            />
            {draft.type === "medical_certificate" && (
              <NumberField label="Days of Medical Rest Prescribed" placeholder="e.g. 7" {...field("daysOfRest")} />
            )}
            {draft.type === "referral_letter" && (
              <>
                <TextField
                  label="Referred To (Doctor / Hospital)"
                  placeholder="e.g. Dr. Rao (Cardiologist), City Hospital"
                  {...field("referredTo")}
                />
                <TextField
                  label="Reason for Referral"
                  placeholder="e.g. Angiography evaluation"
                  {...field("referralReason")}
                />
              </>
            )}
          </FormGrid>
          <TextField
            label="Clinical Findings & Examination Notes"
            placeholder="e.g. Chest clear, afebrile, pulse 76 regular"
            {...field("findings")}
          />
          <NotesField
            label="Clinical Narrative & Content Body"
            rows={4}
            placeholder="Detailed clinical evaluation, surgical notes, or certificate reason..."
            {...field("content")}
          />
          <TextField
            label="Recommendations & Advice"
            placeholder="e.g. Bed rest, follow up after 7 days, review SOS"
            {...field("recommendations")}
          />
          {doctors}
          <FormFoot
            label={signAs("Save & Finalize Document")}
            disabled={!picker.value || !draft.title.trim()}
            error={refused === draft ? "Please select a registered patient and provide a document title." : ""}
            busy={busy}
            onCancel={onClose}
          />
        </Form>
      </Modal>
    </>
  );
}
