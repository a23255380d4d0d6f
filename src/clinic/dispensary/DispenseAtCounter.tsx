import { useState } from "react";
import { numberOf, type Typed } from "@/base/figures";
import { inr } from "@/base/money";
import { Facts } from "@/kit/DetailSheet";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { ErrorNote } from "@/kit/Note";
import { NumberField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import type { ClinicStockItem } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { PatientPicker } from "../parts/PatientPicker";
import { batchNoOf, dispenseFault, priceOf, batchUnit } from "./batches";

/** Who gets the medicine. Only a registered patient has an id. */
const NOBODY = { id: "", name: "" };
const PATIENT = "Select or Enter Patient Name *";

/** Hands out of a batch, shown as it was at the press. The patient stays in the field until something is handed out. */
export function DispenseAtCounter({ batch, onClose }: { batch: ClinicStockItem | undefined; onClose: () => void }) {
  const [patient, setPatient] = useState(NOBODY);
  return (
    <Modal open={Boolean(batch)} onClose={onClose} title="Dispense Medicine at Counter" closesBy="escape">
      {batch && <DispenseForm batch={batch} patient={patient} setPatient={setPatient} onClose={onClose} />}
    </Modal>
  );
}

interface DispenseFormProps {
  batch: ClinicStockItem;
  patient: typeof NOBODY;
  setPatient: (patient: typeof NOBODY) => void;
  onClose: () => void;
}

function DispenseForm({ batch, patient, setPatient, onClose }: DispenseFormProps) {
  const patients = useBiz((state) => state.clinicPatients);
  const [quantity, setQuantity] = useState<Typed>(1);
  const [error, setError] = useState("");
  const { book, busy } = useBooking();

  function dispense(): boolean {
    // Another device may have changed the register: only the name that the field shows counts.
    const name = patients.length > 0 ? (patients.find(({ id }) => id === patient.id)?.name ?? "") : patient.name;
    const fault = dispenseFault(batch, numberOf(quantity), name);
    const result = fault
      ? { ok: false, error: fault }
      : useBiz.getState().dispenseMedicine(batch.id, numberOf(quantity), name.trim());
    setError(result.ok ? "" : result.error);
    // Not only at the end: closed by hand during the wait, the form would offer this patient again.
    if (result.ok) setPatient(NOBODY);
    return result.ok;
  }

  return (
    <Form onSave={() => book({ write: dispense, close: onClose })}>
      <Unsaved draft={{ patient, quantity }} busy={busy} question="Discard what you typed?" />
      <p className="muted">Record prescription issue & decrement stock</p>
      {error && <ErrorNote>{error}</ErrorNote>}
      <Facts
        lines={[
          ["Drug:", batch.name],
          ["Batch / Exp:", `${batchNoOf(batch)} · ${batch.expiryDate || "—"}`],
          ["In Stock:", `${batch.qty} ${batchUnit(batch)}`],
          ["Dispense Rate:", inr(priceOf(batch, 1))],
        ]}
      />
      {patients.length > 0 ? (
        <PatientPicker
          label={PATIENT}
          // Short, and under the foot: or a press on "Cancel" would choose a patient.
          className="[&_.suggestions]:z-2 [&_.suggestions]:max-h-36"
          nobody="-- Choose Patient --"
          describe={({ name, phone, id }) => `${name} (${phone || id})`}
          value={patient.id}
          onChange={(chosen) => setPatient(chosen ?? NOBODY)}
        />
      ) : (
        <TextField
          label={PATIENT}
          placeholder="e.g. Ramesh Verma"
          data-autofocus
          value={patient.name}
          onChange={(name) => setPatient({ id: "", name })}
        />
      )}
      <NumberField
        label={`Quantity to Dispense (${batchUnit(batch)}) *`}
        whole
        value={quantity}
        onChange={setQuantity}
      />
      <Facts lines={[["Total Amount:", inr(priceOf(batch, numberOf(quantity))), "money-lg"]]} />
      <FormFoot label="Confirm Dispense" busy={busy} onCancel={onClose} />
    </Form>
  );
}
