import { todayISO } from "@/base/dates";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { useBiz } from "@/store/useBiz";
import { StarChoice } from "./Stars";

/** Notes what a customer said at the counter. */
export function AddFeedback({ onClose }: { onClose: () => void }) {
  const t = useT();
  const { draft, field } = useDraft({ customer: "", rating: 5, note: "" });
  const { customer, rating, note } = draft;
  const canSave = customer.trim() !== "";

  function save() {
    if (!canSave) return;
    useBiz.getState().crmAdd("feedbacks", { customer: customer.trim(), rating, note: note.trim(), date: todayISO() });
    onClose();
  }
  useShortcut("form.save", save);

  return (
    <Modal open title="Add feedback" onClose={onClose}>
      <Unsaved draft={draft} question="Discard this feedback?" />
      <Form onSave={save}>
        <FormGrid>
          <TextField
            label={t("customer")}
            placeholder="Who gave feedback?"
            className="span-all"
            {...field("customer")}
          />
          <StarChoice rating={rating} onChange={field("rating").onChange} />
          <TextField label={t("note")} placeholder="What did they say?" className="span-all" {...field("note")} />
        </FormGrid>
        <FormFoot label={t("save")} disabled={!canSave} />
      </Form>
    </Modal>
  );
}
