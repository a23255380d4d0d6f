import type { ReactNode } from "react";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { type Drafting, useDraft } from "@/kit/useDraft";

export interface Opening {
  open: boolean;
  onClose: () => void;
}

interface AddDialogProps<Draft, Added> extends Opening {
  title: string;
  saveLabel: string;
  blank: Draft;
  /** The record that a draft describes; nothing while something is missing. */
  recordOf: (draft: Draft) => Added | undefined;
  onAdd: (record: Added) => void;
  children: (form: Drafting<Draft>) => ReactNode;
}

/** The form for one more record. Closed, it keeps what was typed; it empties itself once the record is on the disk. */
export function AddDialog<Draft extends object, Added extends object>(props: AddDialogProps<Draft, Added>) {
  const { open, onClose, title, saveLabel, blank, recordOf, onAdd, children } = props;
  const form = useDraft(blank);
  const { book, busy } = useBooking();

  const save = () =>
    book({
      write() {
        const record = recordOf(form.draft);
        if (record) onAdd(record);
        return record;
      },
      reset() {
        form.change(blank);
        onClose();
      },
    });

  return (
    <>
      <Unsaved draft={form.draft} busy={busy} question="Discard this entry?" />
      <Modal open={open} onClose={onClose} title={title}>
        {open && (
          <Form onSave={save}>
            <FormGrid>{children(form)}</FormGrid>
            <FormFoot label={saveLabel} disabled={!recordOf(form.draft)} busy={busy} />
          </Form>
        )}
      </Modal>
    </>
  );
}
