import { useDeferredValue, useMemo, useState } from "react";
import { numberOf } from "@/base/figures";
import { firstPhone } from "@/base/phones";
import { latinDigits } from "@/base/typed";
import { ListField } from "@/kit/fields";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { InfoNote } from "@/kit/Note";
import { NumberField, ProposedField } from "@/kit/NumberInput";
import { PhoneField } from "@/kit/PhoneInput";
import { Check } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useToday } from "@/kit/useToday";
import { nextTokenNo } from "@/store/clinic/patients";
import { useBiz } from "@/store/useBiz";
import { knownPatients, namesakes } from "../parts/findPatients";
import { Namesakes } from "../parts/Namesakes";
import { PatientPicker } from "../parts/PatientPicker";
import { usePatientDesk } from "../parts/usePatientDesk";
import { usePractice } from "../parts/usePractice";
import { GENDERS, knownAs, OLDEST } from "../parts/wording";
import type { Variant } from "./todaysQueue";
import { habitsOf, MOST, NO_VISITOR, tokenFor, walkIn } from "./tokenDraft";
import { VARIANTS } from "./variants";

interface DeskProps {
  variant: Variant;
  /** Written into every token; without it, the desk asks. */
  department?: string;
  /** It stays on the page while closed, and keeps what was typed. */
  open: boolean;
  onClose: () => void;
}

/** Issues the next token, to a registered patient or to one who is registered with it. */
export function WalkInTokenDesk({ variant, department, open, onClose }: DeskProps) {
  const words = VARIANTS[variant];
  const practice = usePractice();
  const { book, busy } = useBooking();
  const patients = useHeld(
    useBiz((state) => state.clinicPatients),
    busy,
  );
  // Calling a patient in does not wait for the next number.
  const queue = useHeld(useDeferredValue(useBiz((state) => state.clinicQueue)), busy);
  const today = useToday();
  const desk = usePatientDesk(NO_VISITOR, { question: "Discard this token?", open });
  const { draft, change, field, patient: chosen } = desk;
  const habits = useDraft(habitsOf(practice));
  // The desk stays on its page, where the owner may change the usual fee.
  const [usualFee, setUsualFee] = useState(practice.fee);
  if (usualFee !== practice.fee) {
    setUsualFee(practice.fee);
    habits.change({ fee: practice.fee });
  }
  const nextNo = useMemo(() => nextTokenNo(queue, today), [queue, today]);
  const { patientName, phone: typedPhone } = draft;
  // Registered before, the patient keeps the allergies and the history that were taken down then.
  const alike = useMemo(() => knownPatients(patients, patientName, typedPhone), [patients, patientName, typedPhone]);
  const areSeveral = alike.length > 1;
  const known = areSeveral ? undefined : alike.at(0);
  const named = useMemo(() => namesakes(patients, patientName), [patients, patientName]);
  const offered = areSeveral ? alike : named;
  const isAsked = !chosen && !known && offered.length > 0 && (areSeveral || draft.newcomer !== patientName);
  const isReady = Boolean(chosen || desk.name.value.trim()) && !isAsked;

  function write() {
    const { addPatient, updatePatient, addOpdQueue } = useBiz.getState();
    desk.settle(draft);
    const patient = chosen ?? known ?? { ...walkIn(draft), id: addPatient(walkIn(draft)) };
    // Typed before the patient was chosen, who may have another one.
    const phone = draft.phone.trim() || patient.phone;
    if (!patient.phone && phone) updatePatient(patient.id, { phone });
    const given = { ...draft, ...habits.draft, ...(department !== undefined && { department }) };
    return addOpdQueue(tokenFor({ ...patient, phone }, given, practice));
  }
  function reset() {
    desk.clear();
    // Or after one free visit, nobody would pay.
    if (!numberOf(habits.draft.fee)) habits.change({ fee: practice.fee });
    onClose();
  }

  return (
    <>
      {desk.guard}
      <Modal open={open} onClose={onClose} title={words.heading} size="lg">
        <Form onSave={() => isReady && book({ write, reset })}>
          <p className="muted">{words.sub}</p>
          {patients.length > 0 && (
            <PatientPicker label={words.picker} nobody={words.nobody} describe={words.describe} desk={desk} />
          )}
          {!chosen && (
            <FormGrid columns={3}>
              <TextField
                label={words.name}
                placeholder="e.g. Ramesh Verma"
                className="span-most"
                data-autofocus
                {...desk.name}
              />
              <PhoneField label={words.phone} placeholder="e.g. 98XXXXXX10" reads={firstPhone} {...field("phone")} />
              {alike.length === 0 && (
                <>
                  <NumberField label="Age" most={OLDEST} {...field("age")} />
                  <ListField label="Gender" options={GENDERS} {...field("gender")} />
                  <TextField
                    label="Blood Group"
                    placeholder="e.g. O+"
                    autoCapitalize="characters"
                    {...field("bloodGroup")}
                  />
                </>
              )}
            </FormGrid>
          )}
          {!chosen && known && <InfoNote>Already registered: {knownAs(known)}</InfoNote>}
          {isAsked && (
            <Namesakes
              patients={offered}
              onPick={({ id }) => desk.choose(id)}
              onNewcomer={areSeveral ? undefined : () => change({ newcomer: patientName })}
            />
          )}
          <h3 className="font-bold">{words.vitals}</h3>
          <FormGrid columns={variant === "opd" ? 3 : 4}>
            <TextField label="Blood Pressure" placeholder="120/80" clean={latinDigits} {...field("bp")} />
            {words.measures.map(([key, label, example]) => (
              <NumberField key={key} label={label} most={MOST[key]} placeholder={example} {...field(key)} />
            ))}
          </FormGrid>
          <FormGrid>
            {department === undefined && <TextField label="Department" {...habits.field("department")} />}
            <ProposedField label={words.fee} {...habits.field("fee")} />
          </FormGrid>
          <Check on={habits.draft.feePaid} onChange={(feePaid) => habits.change({ feePaid })}>
            {words.feePaid}
          </Check>
          <FormFoot
            label={words.submit + nextNo}
            reason={isAsked && "Say above who it is."}
            disabled={!isReady}
            busy={busy}
            onCancel={onClose}
          />
        </Form>
      </Modal>
    </>
  );
}
