import { useState } from "react";
import { SecretInput } from "@/access/shared/SecretInput";
import { Field } from "@/kit/Field";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";

interface SecretDialogProps {
  /** Why the last try failed. */
  error?: string;
  busy: boolean;
  onOpen: (secret: string) => void;
  onClose: () => void;
}

/** Asks for the secret of a folder backup or a cloud copy that the owner's present one does not open. */
export function SecretDialog({ error, busy, onOpen, onClose }: SecretDialogProps) {
  const [secret, setSecret] = useState("");
  return (
    <Modal open onClose={onClose} title="This backup is locked">
      <Form onSave={() => secret && onOpen(secret)}>
        <p>Enter the owner PIN or passphrase that was in use when it was made. Your present one stays as it is.</p>
        <Field label="PIN or passphrase of the backup">
          <SecretInput what="PIN" value={secret} onChange={setSecret} data-autofocus />
        </Field>
        <FormFoot
          label={busy ? "Opening…" : "Open backup"}
          error={busy ? undefined : error}
          disabled={!secret}
          busy={busy}
        />
      </Form>
    </Modal>
  );
}
