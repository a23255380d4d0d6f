import { useState } from "react";
import { firstPhone } from "@/base/phones";
import { dateFault } from "@/base/typed";
import { asOptions } from "@/kit/asOptions";
import { DateField } from "@/kit/DateField";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { TextField } from "@/kit/TextField";
import { useBooking } from "@/kit/useBooking";
import { useBiz } from "@/store/useBiz";
import { ListField, NotesField } from "@/kit/fields";
import { PhoneField } from "@/kit/PhoneInput";
import { knownPatients } from "../parts/findPatients";
import { PatientPicker } from "../parts/PatientPicker";
import { usePatientDesk } from "../parts/usePatientDesk";
import { usePractice } from "../parts/usePractice";
import { noRecall, PRIORITIES, scheduled } from "./recalls";

const PRIORITY_OPTIONS = asOptions(PRIORITIES);

/** The form for a new recall. It stays on the page while closed, and keeps what was typed. */
export function ScheduleRecall({ open, onClose: close }: { open: boolean; onClose: () => void }) {
  const hasPatients = useBiz((state) => state.clinicPatients.length > 0);
  const desk = usePatientDesk(noRecall(usePractice().specialty), {
    question: "Discard this recall?",
    open,
    brings: ({ name, phone = "" }) => ({ patientName: name, phone }),
  });
  const { draft, field } = desk;
  const [wasTried, setTried] = useState(false);
  const { book, busy } = useBooking();
  const noName = !desk.name.value.trim();
  const noReason = !draft.reason.trim();

  function onClose() {
    // Or the next recall would begin with a complaint.
    setTried(false);
    close();
  }

  function save() {
    if (noName || noReason || dateFault(draft.dueDate)) return setTried(true);
    const { addClinicalTask, clinicTasks, clinicPatients } = useBiz.getState();
    const known = knownPatients(clinicPatients, draft.patientName, draft.phone);
    const patient = desk.patient ?? (known.length === 1 ? known[0] : undefined);
    book({
      write() {
        desk.settle(draft);
        return addClinicalTask(scheduled(draft, patient?.id, clinicTasks.length));
      },
      reset() {
        desk.clear();
        onClose();
      },
    });
  }

  return (
    <>
      {desk.guard}
      <Modal open={open} onClose={onClose} title="Schedule Clinical Follow-up Recall" size="lg">
        <Form onSave={save}>
          <p className="muted">Set automated reminder for clinical care plan</p>
          {hasPatients && (
            <PatientPicker
              label="Select Registered Patient (or enter below)"
              nobody="-- Choose Patient --"
              describe={({ name, phone, id }) => `${name} (${phone || id})`}
              desk={desk}
            />
          )}
          <FormGrid>
            <TextField
              label="Patient Name *"
              placeholder="e.g. Ramesh Verma"
              className="span-all"
              data-autofocus
              error={wasTried && noName && "Enter the patient's name."}
              {...desk.name}
            />
            <PhoneField label="WhatsApp Phone" placeholder="+91 98000 00000" reads={firstPhone} {...field("phone")} />
            <DateField label="Due Date *" {...field("dueDate")} />
            <TextField
              label="Recall Reason / Clinical Purpose *"
              placeholder="e.g. Suture removal / 3-month HbA1c review"
              className="span-all"
              error={wasTried && noReason && "Enter the reason for the recall."}
              {...field("reason")}
            />
            <ListField label="Risk Priority" options={PRIORITY_OPTIONS} {...field("priority")} />
            <TextField label="Specialty" {...field("specialty")} />
          </FormGrid>
          <NotesField
            label="Clinical Notes"
            placeholder="e.g. Check fasting sugar lab report, inspect incision site"
            {...field("notes")}
          />
          <FormFoot label="Schedule Recall" busy={busy} onCancel={onClose} />
        </Form>
      </Modal>
    </>
  );
}
