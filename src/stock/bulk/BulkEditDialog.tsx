import { Archive, Layers, Trash2, Truck } from "lucide-react";
import { useState } from "react";
import { counted } from "@/base/counted";
import { firstPhone } from "@/base/phones";
import { asOptions } from "@/kit/asOptions";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { Form, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { InfoNote } from "@/kit/Note";
import { PhoneField } from "@/kit/PhoneInput";
import { Select } from "@/kit/Select";
import { TextField, TextInput } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";

interface ChangeProps {
  /** How many items are picked. */
  count: number;
  /** Gives them all these fields, and says so. */
  onApply: (patch: Partial<Product>, said: string) => void;
}

interface BulkEditDialogProps extends ChangeProps {
  categories: readonly string[];
  areArchived: boolean;
  /** Archives them, or restores them when all are archived. */
  onShelve: () => void;
  onDelete: () => void;
  onClose: () => void;
}

/** Changes all picked items at once. */
export function BulkEditDialog({
  categories,
  areArchived,
  onShelve,
  onDelete,
  onClose,
  ...change
}: BulkEditDialogProps) {
  const t = useT();
  return (
    <Modal open title={`${counted(change.count, "item")} selected`} onClose={onClose}>
      <div className="form gap-5">
        <InfoNote>
          Every change below applies to all {counted(change.count, "selected item")} at once. Each one is still a normal
          item afterwards — nothing is locked.
        </InfoNote>
        <SetCategory {...change} categories={categories} />
        <SetSupplier {...change} />
        <section className="border-t pt-4">
          <SectionHead title={t("bk_take_off")} />
          <FormGrid>
            <Btn tone="ghost" onClick={onShelve}>
              <Archive />
              {t(areArchived ? "bk_restore_all" : "bk_archive_all")}
            </Btn>
            <Btn tone="danger" onClick={onDelete}>
              <Trash2 />
              {t("bk_delete_all")}
            </Btn>
          </FormGrid>
          <p className="small mt-2">
            Archiving hides these from the working list but keeps every sale and report intact. Deleting is permanent —
            past sales keep the name and price they were rung up at.
          </p>
        </section>
      </div>
    </Modal>
  );
}

function SetCategory({ count, onApply, categories }: ChangeProps & { categories: readonly string[] }) {
  const t = useT();
  /** Empty for a new one: no category has that name. */
  const [chosen, setChosen] = useState("");
  const [typed, setTyped] = useState("");
  const options = [{ value: "", label: t("bk_need_cat_new") }, ...asOptions(categories)];

  function apply() {
    const category = chosen || typed.trim();
    if (category) onApply({ category }, `${counted(count, "item")} moved to ${category}`);
    else toast(t("bk_need_cat"), "err");
  }

  return (
    <section>
      <SectionHead title={t("bk_set_cat")} sub={t("bk_set_cat_sub")} />
      <Form className="gap-2" onSave={apply}>
        <Unsaved draft={{ chosen, typed }} question="Discard this change?" />
        <FormGrid onPhone={1} className="gap-y-2">
          <Select aria-label={t("bk_set_cat")} value={chosen} onChange={setChosen} options={options} />
          {!chosen && (
            <TextInput
              data-autofocus
              aria-label={t("bk_need_cat_new")}
              placeholder="Grocery"
              value={typed}
              onChange={setTyped}
            />
          )}
        </FormGrid>
        <Btn type="submit" tone="ghost">
          <Layers />
          {t("bk_apply_cat")}
        </Btn>
      </Form>
    </section>
  );
}

function SetSupplier({ count, onApply }: ChangeProps) {
  const t = useT();
  const [name, setName] = useState("");
  const [phone, setPhone] = useState("");

  function apply() {
    const patch = { supplier: name.trim(), supplierPhone: phone.trim() || undefined };
    if (patch.supplier) onApply(patch, `Supplier set on ${counted(count, "item")}`);
    else toast(t("bk_need_sup"), "err");
  }

  return (
    <section className="border-t pt-4">
      <SectionHead title={t("bk_set_sup")} sub={t("bk_set_sup_sub")} />
      <Form className="gap-2" onSave={apply}>
        <Unsaved draft={{ name, phone }} question="Discard this change?" />
        <FormGrid onPhone={1}>
          <TextField label={t("bk_supplier_name")} placeholder={t("bk_supplier_ph")} value={name} onChange={setName} />
          <PhoneField
            label={t("bk_supplier_phone")}
            hint={t("bk_supplier_phone_sub")}
            reads={firstPhone}
            placeholder="98765 43210"
            value={phone}
            onChange={setPhone}
          />
        </FormGrid>
        <Btn type="submit" tone="ghost">
          <Truck />
          {t("bk_apply_sup")}
        </Btn>
      </Form>
    </section>
  );
}
