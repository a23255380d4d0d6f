import { useState } from "react";
import { numberOf, type Typed } from "@/base/figures";
import { inr } from "@/base/money";
import { Facts } from "@/kit/DetailSheet";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { ErrorNote } from "@/kit/Note";
import { ProposedField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { useBooking } from "@/kit/useBooking";
import type { ClinicStockItem } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { AllergyBadge } from "../parts/AllergyBadge";
import { PatientPicker } from "../parts/PatientPicker";
import { usePatientDesk } from "../parts/usePatientDesk";
import { batchNoOf, dispenseFault, priceOf, batchUnit } from "./batches";

const NOTHING_ASKED = { patientName: "", quantity: 1 as Typed };
const PATIENT = "Select or Enter Patient Name *";

/** Hands out of a batch, shown as it was at the press. It asks anew each time for whom. */
export function DispenseAtCounter({ batch, onClose }: { batch: ClinicStockItem | undefined; onClose: () => void }) {
  return (
    <Modal open={Boolean(batch)} onClose={onClose} title="Dispense Medicine at Counter" closesBy="escape">
      {batch && <DispenseForm batch={batch} onClose={onClose} />}
    </Modal>
  );
}

function DispenseForm({ batch, onClose }: { batch: ClinicStockItem; onClose: () => void }) {
  const desk = usePatientDesk(NOTHING_ASKED, { question: "Discard what you typed?" });
  const hasPatients = useBiz((state) => state.clinicPatients.length > 0);
  const { quantity, patientName } = desk.draft;
  const { genericName = batch.name } = batch;
  const [error, setError] = useState("");
  const { book, busy } = useBooking();

  function dispense(): boolean {
    const name = hasPatients ? (desk.patient?.name ?? "") : patientName;
    const fault = dispenseFault(batch, numberOf(quantity), name);
    const result = fault
      ? { ok: false, error: fault }
      : useBiz.getState().dispenseMedicine(batch.id, numberOf(quantity), name.trim());
    setError(result.ok ? "" : result.error);
    return result.ok;
  }

  return (
    <Form onSave={() => book({ write: dispense, close: onClose })}>
      {desk.guard}
      <p className="muted">Record prescription issue & decrement stock</p>
      {error && <ErrorNote>{error}</ErrorNote>}
      <Facts
        lines={[
          ["Drug:", batch.name],
          // One brand may lie here in several strengths.
          ...(genericName === batch.name ? [] : [["Salt:", genericName] as const]),
          ["Batch / Exp:", `${batchNoOf(batch)} · ${batch.expiryDate || "—"}`],
          ["In Stock:", `${batch.qty} ${batchUnit(batch)}`],
          ["Dispense Rate:", inr(priceOf(batch, 1))],
        ]}
      />
      {hasPatients ? (
        <PatientPicker
          label={PATIENT}
          // Short, and under the foot: or a press on "Cancel" would choose a patient.
          className="[&_.suggestions]:z-2 [&_.suggestions]:max-h-36"
          nobody="-- Choose Patient --"
          describe={({ name, phone, id }) => `${name} (${phone || id})`}
          desk={desk}
        />
      ) : (
        <TextField label={PATIENT} placeholder="e.g. Ramesh Verma" data-autofocus {...desk.name} />
      )}
      <AllergyBadge patient={desk.patient} />
      <ProposedField label={`Quantity to Dispense (${batchUnit(batch)}) *`} whole {...desk.field("quantity")} />
      <Facts lines={[["Total Amount:", inr(priceOf(batch, numberOf(quantity))), "money-lg"]]} />
      <FormFoot label="Confirm Dispense" busy={busy} onCancel={onClose} />
    </Form>
  );
}
