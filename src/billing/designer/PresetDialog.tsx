import { useState } from "react";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";

/** Asks for the name under which the working design is kept. */
export function PresetDialog({ onSave, onClose }: { onSave: (name: string) => void; onClose: () => void }) {
  const [name, setName] = useState("");
  const save = () => {
    onSave(name.trim());
    onClose();
  };
  return (
    <Modal open title="Save As Template" onClose={onClose}>
      <Unsaved draft={{ name }} question="Discard this template?" />
      <Form onSave={save}>
        <TextField
          label="Template Preset Name"
          placeholder="e.g. Luxury Retail 2026, Wholesale Bill"
          value={name}
          onChange={setName}
          data-autofocus
        />
        <FormFoot onCancel={onClose} label="Save Template" disabled={!name.trim()} />
      </Form>
    </Modal>
  );
}
