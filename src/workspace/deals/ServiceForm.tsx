import { editedFields } from "@/base/edited";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { useBiz } from "@/store/useBiz";
import { newService, type ServiceDraft, serviceOf } from "./services";

/** The form for a new service, or for the one given. Place it only while it is open. */
export function ServiceForm({ service, onClose }: { service?: Product; onClose: () => void }) {
  const t = useT();
  const { draft, field } = useDraft<ServiceDraft>({
    name: service?.name ?? "",
    charge: service?.price,
    duration: service?.duration ?? "",
  });
  const { book, busy } = useBooking();

  function write() {
    const { products, addProduct, updateProduct } = useBiz.getState();
    if (service) updateProduct(service.id, editedFields(service, { ...service, ...serviceOf(draft) }));
    else addProduct(newService(draft, products));
    return true;
  }

  return (
    <Modal open title={t(service ? "dl_edit_service" : "dl_add_service")} onClose={onClose}>
      <Unsaved draft={draft} busy={busy} question={service ? "Discard your changes?" : "Discard this service?"} />
      <Form onSave={() => book({ write, close: onClose })}>
        <FormGrid>
          <TextField
            className="span-all"
            label={t("dl_service_name")}
            placeholder="e.g. Full Car Service"
            {...field("name")}
          />
          <NumberField label={t("dl_charge")} placeholder="0" {...field("charge")} />
          <TextField label="Duration" placeholder="e.g. 60 min" {...field("duration")} />
        </FormGrid>
        <FormFoot label={service ? t("save_changes") : t("dl_add_service")} disabled={!draft.name.trim()} busy={busy} />
      </Form>
    </Modal>
  );
}
