import { useState } from "react";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Check } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { type BankDraft, bankFault, cleanIfsc, noBlanks } from "./bankList";

interface BankDialogProps {
  start: BankDraft;
  onSave: (draft: BankDraft) => void;
  onClose: () => void;
}

/** Adds a bank account or changes one. */
export function BankDialog({ start, onSave, onClose }: BankDialogProps) {
  const t = useT();
  const { draft, change, field } = useDraft(start);
  const { book, busy } = useBooking();
  const [error, setError] = useState("");

  function write() {
    const fault = bankFault(draft);
    setError(fault);
    if (!fault) onSave(draft);
    return !fault;
  }

  return (
    <Modal open title={draft.id ? "Edit bank account" : "Add bank account"} onClose={onClose}>
      <Unsaved draft={draft} busy={busy} question={draft.id ? "Discard your changes?" : "Discard this account?"} />
      <Form onSave={() => book({ write, close: onClose })}>
        <FormGrid onPhone={1}>
          <TextField
            {...field("bankName")}
            label="Bank name"
            className="span-all"
            placeholder="e.g. HDFC Bank, State Bank of India"
            data-autofocus
          />
          <TextField
            {...field("accountNumber")}
            label="Account number"
            inputMode="numeric"
            clean={noBlanks}
            placeholder="e.g. 50100123456789"
          />
          <TextField
            {...field("ifsc")}
            label="IFSC code"
            autoCapitalize="characters"
            clean={cleanIfsc}
            placeholder="e.g. HDFC0001234"
          />
          <TextField
            {...field("branch")}
            label="Branch name (optional)"
            className="span-all"
            placeholder="e.g. Connaught Place"
          />
          <TextField
            {...field("accountHolder")}
            label="Beneficiary / Account holder"
            className="span-all"
            placeholder="As registered with bank"
          />
          <TextField
            {...field("upiId")}
            label="UPI ID linked to this account (optional)"
            className="span-all"
            autoCapitalize="none"
            clean={(text) => text.trim()}
            placeholder="e.g. yourshop@okhdfcbank"
          />
        </FormGrid>
        <Check on={draft.isDefault} onChange={(isDefault) => change({ isDefault })}>
          Set as default account for bills
        </Check>
        <FormFoot onCancel={onClose} label={draft.id ? t("save_changes") : "Add account"} error={error} busy={busy} />
      </Form>
    </Modal>
  );
}
