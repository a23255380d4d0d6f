import { todayISO } from "@/base/dates";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { TextField } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { partyFault } from "@/store/parties/matching";
import { salesmanScope } from "@/store/parties/salesmanScope";
import { useBiz } from "@/store/useBiz";
import { OptionalPhone } from "../OptionalPhone";

/** Saves a party by hand, before its first bill. */
export function AddCustomer({ onClose }: { onClose: () => void }) {
  const t = useT();
  const { draft, field } = useDraft({ name: "", phone: "", tags: "", notes: "" });

  function save() {
    const [name, tags, notes] = [draft.name.trim(), draft.tags.trim(), draft.notes.trim()];
    if (!name) return;
    const { session, contacts, crmAdd } = useBiz.getState();
    const fault = partyFault(contacts, draft);
    if (fault) return toast(fault, "err");
    const party = { name, phone: draft.phone, email: "", tags, notes, createdDate: todayISO() };
    // A salesman would not see a party that is not his, and add it again.
    const salesmanId = salesmanScope(session, contacts);
    crmAdd("contacts", salesmanId ? { ...party, salesmanId } : party);
    onClose();
  }
  useShortcut("form.save", save);

  return (
    <Modal open title="Add customer" closesBy="escape" onClose={onClose}>
      <Unsaved draft={draft} question="Discard this customer?" />
      <Form onSave={save}>
        <FormGrid>
          <TextField label={t("name")} placeholder={t("pos_customer_name")} className="span-all" {...field("name")} />
          <OptionalPhone {...field("phone")} />
          <TextField label="Tag" placeholder="e.g. VIP, Regular" {...field("tags")} />
          <TextField label="Notes" placeholder={t("optional")} className="span-all" {...field("notes")} />
        </FormGrid>
        <FormFoot label={t("save")} disabled={!draft.name.trim()} />
      </Form>
    </Modal>
  );
}
