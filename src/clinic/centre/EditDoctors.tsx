import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { isStaffSession } from "@/store/staff/staffLog";
import { useBiz } from "@/store/useBiz";
import { DoctorList } from "@/wizard/shared/DoctorList";
import { type DoctorEntry, doctorsFrom, newDoctor } from "@/wizard/shared/doctors";
import { usePractice } from "../parts/usePractice";

/** The button "Edit" for who practises here: a doctor who joins or leaves, or whose registration number was mistyped. */
export function EditDoctors() {
  const isStaff = useBiz(isStaffSession);
  const [isOpen, setOpen] = useState(false);
  if (isStaff) return null;
  return (
    <>
      <Btn tone="quiet" onClick={() => setOpen(true)}>
        Edit
      </Btn>
      {isOpen && <PracticeDoctors onClose={() => setOpen(false)} />}
    </>
  );
}

function PracticeDoctors({ onClose }: { onClose: () => void }) {
  const { config, degrees, regNumber, timing, fee } = usePractice();
  const [known] = useState((): { doctors: DoctorEntry[] } => {
    const name = config?.doctorName ?? "";
    const only = { ...newDoctor([]), name, degrees, regNumber, timings: timing, consultationFee: fee, isPrimary: true };
    return { doctors: config?.doctors?.length ? config.doctors : [only] };
  });
  const { draft, change } = useDraft(known);
  const { book, busy } = useBooking();
  const isNameless = draft.doctors.some(({ name }) => !name.trim());

  function write() {
    const doctors = doctorsFrom(draft.doctors);
    const [first] = doctors;
    return useBiz.getState().updateClinicConfig({
      doctors,
      doctorName: first.name,
      degrees: first.degrees,
      regNumber: first.regNumber,
      clinicTiming: first.timings,
      defaultConsultationFee: first.consultationFee || fee,
    });
  }

  return (
    <Modal open onClose={onClose} title="Doctors" size="lg">
      <Form onSave={() => !isNameless && book({ write, close: onClose })}>
        <Unsaved draft={draft} saved={known} busy={busy} question="Discard these changes?" />
        <DoctorList doctors={draft.doctors} onChange={(doctors) => change({ doctors })} saved={known.doctors} />
        <FormFoot label="Save" reason={isNameless && "Each doctor needs a name."} busy={busy} onCancel={onClose} />
      </Form>
    </Modal>
  );
}
