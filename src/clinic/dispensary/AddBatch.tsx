import { asOptions } from "@/kit/asOptions";
import { DateField } from "@/kit/DateField";
import { ListField } from "@/kit/fields";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { ProposedField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useBiz } from "@/store/useBiz";
import { useRegisterForm } from "../parts/useRegisterForm";
import { batchFrom, DISPENSING_UNITS, DRUG_SCHEDULES, NO_BATCH } from "./batches";

/** The form for a new batch. */
export function AddBatch({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { draft, field, needed, save, busy } = useRegisterForm({
    first: () => NO_BATCH,
    required: {
      name: "Enter the brand name.",
      batchNo: "Enter the batch number.",
      expiryDate: "Enter the expiry date.",
    },
    add: (draft) => useBiz.getState().addHealthcareInventory(batchFrom(draft)),
    onClose,
  });

  return (
    <>
      <Unsaved draft={draft} busy={busy} question="Discard this batch?" />
      <Modal open={open} onClose={onClose} title="Add Formulary Drug / Batch" size="lg" closesBy="escape">
        <Form onSave={save}>
          <p className="muted">Register pharmaceutical stock with regulatory schedule</p>
          <FormGrid onPhone={1}>
            <TextField label="Brand Name *" placeholder="e.g. Augmentin 625 Duo" data-autofocus {...needed("name")} />
            <TextField
              label="Generic Salt Composition"
              placeholder="e.g. Amoxicillin + Clavulanate"
              {...field("genericName")}
            />
          </FormGrid>
          <FormGrid columns={3}>
            <TextField
              label="Batch No. *"
              placeholder="e.g. AG7741"
              autoCapitalize="characters"
              {...needed("batchNo")}
            />
            {/* "optional", so that a fresh form does not begin with a complaint. */}
            <DateField label="Expiry Date *" optional {...needed("expiryDate")} />
            <ListField
              label="Regulatory Schedule"
              className="span-long"
              options={asOptions(DRUG_SCHEDULES)}
              {...field("schedule")}
            />
            <ProposedField label="Stock Quantity" whole {...field("qty")} />
            <ProposedField label="Reorder Point" whole {...field("reorderLevel")} />
            <ListField
              label="Unit Type"
              className="span-long"
              options={asOptions(DISPENSING_UNITS)}
              {...field("unit")}
            />
            <ProposedField label="Purchase Cost (₹)" {...field("purchaseCost")} />
            <ProposedField label="Dispense MRP (₹)" {...field("dispensePrice")} />
            <TextField
              label="Rack Location"
              placeholder="e.g. Rack A-1"
              className="span-long"
              {...field("rackLocation")}
            />
          </FormGrid>
          <FormFoot label="Save Batch to Formulary" busy={busy} onCancel={onClose} />
        </Form>
      </Modal>
    </>
  );
}
