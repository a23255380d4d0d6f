import { useMemo } from "react";
import { firstPhone } from "@/base/phones";
import { Field } from "@/kit/Field";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useBiz } from "@/store/useBiz";
import { NotesField } from "@/kit/fields";
import { PhoneField } from "@/kit/PhoneInput";
import { knownPatient } from "../parts/findPatients";
import { GENDERS, OLDEST } from "../parts/wording";
import { NO_PATIENT, registered } from "./roster";

const BLOOD_GROUPS = ["", "A+", "A-", "B+", "B-", "AB+", "AB-", "O+", "O-"].map((value) => ({
  value,
  label: value || "Unknown",
}));

/** The form for a new patient. It stays on the page while closed, and keeps what was typed. */
export function RegisterPatient({ open, onClose }: { open: boolean; onClose: () => void }) {
  const addPatient = useBiz((state) => state.addPatient);
  const { draft, change, field } = useDraft(NO_PATIENT);
  const { book, busy } = useBooking();
  const hasName = draft.name.trim() !== "";
  const patients = useBiz((state) => state.clinicPatients);
  const known = useHeld(
    useMemo(() => knownPatient(patients, draft.name, draft.phone), [patients, draft.name, draft.phone]),
    busy,
  );
  const save = () =>
    book({
      write: () => hasName && !known && addPatient(registered(draft)),
      reset() {
        change(NO_PATIENT);
        onClose();
      },
    });

  return (
    <>
      <Unsaved draft={draft} busy={busy} question="Discard this patient?" />
      <Modal open={open} onClose={onClose} title="Register Healthcare Patient (EHR)" size="lg">
        <Form onSave={save}>
          <p className="muted">Create persistent clinical profile & allergy safety record</p>
          <FormGrid columns={3}>
            <TextField
              label="Full Patient Name *"
              placeholder="e.g. Sunita Rao"
              className="span-most"
              {...field("name")}
            />
            <PhoneField label="Phone Number *" placeholder="e.g. 9800000000" reads={firstPhone} {...field("phone")} />
            <NumberField label="Age" most={OLDEST} {...field("age")} />
            <Field label="Gender">
              <Select options={GENDERS} {...field("gender")} />
            </Field>
            <Field label="Blood Group">
              <Select options={BLOOD_GROUPS} {...field("bloodGroup")} />
            </Field>
          </FormGrid>
          <FormGrid onPhone={1}>
            <TextField label="Email Address" placeholder="e.g. sunita@example.com" type="email" {...field("email")} />
            <TextField label="Residential Address / City" placeholder="e.g. Kothrud, Pune" {...field("address")} />
          </FormGrid>
          <TextField
            label="Known Drug / Food Allergies"
            placeholder="e.g. Penicillin, Sulfa drugs, NSAIDs"
            {...field("allergies")}
          />
          <NotesField
            label="Past Medical & Surgical History"
            placeholder="e.g. Type-2 Diabetes (5 yrs), Hypertension"
            {...field("medicalHistory")}
          />
          <FormFoot
            label="Save Patient EHR"
            reason={known && `Already registered as ${known.id}.`}
            disabled={!hasName}
            busy={busy}
            onCancel={onClose}
          />
        </Form>
      </Modal>
    </>
  );
}
