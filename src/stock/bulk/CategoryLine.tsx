import { FolderTree, X } from "lucide-react";
import { counted } from "@/base/counted";
import { asOptions } from "@/kit/asOptions";
import { Btn } from "@/kit/Btn";
import { Form } from "@/kit/Form";
import { RowActions } from "@/kit/RecordRow";
import { Select } from "@/kit/Select";
import { TextInput } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useT } from "@/language/useT";

interface CategoryLineProps {
  name: string;
  count: number;
  canMerge: boolean;
  onRename: () => void;
  onMerge: () => void;
  onRemove: () => void;
}

/** A category, and what can be done with it. */
export function CategoryLine({ name, count, canMerge, onRename, onMerge, onRemove }: CategoryLineProps) {
  const t = useT();
  return (
    <>
      <p className="mb-2 flex items-center gap-2">
        <FolderTree className="text-muted" />
        <b className="cut flex-1 font-semibold">{name}</b>
        <span className="small">{counted(count, "item")}</span>
      </p>
      <RowActions>
        <Btn tone="quiet" onClick={onRename}>
          Rename
        </Btn>
        <Btn tone="quiet" disabled={!canMerge} onClick={onMerge}>
          Merge
        </Btn>
        <Btn tone="quiet" className="ms-auto text-neg" onClick={onRemove}>
          {t("st_remove")}
        </Btn>
      </RowActions>
    </>
  );
}

interface LineFormProps {
  onSave: () => void;
  onCancel: () => void;
}

/** The button that opened a form is gone with the line, so its first field takes the focus. */
const takeFocus = (form: HTMLFormElement | null) => form?.querySelector<HTMLElement>("input, select")?.focus();

/** Stands in place of a category while it gets a new name. */
export function RenameForm({
  from,
  to,
  onType,
  onSave,
  onCancel,
}: LineFormProps & { from: string; to: string; onType: (name: string) => void }) {
  const t = useT();
  return (
    <Form ref={takeFocus} className="flex-row gap-2" onSave={onSave}>
      <Unsaved draft={{ to }} saved={{ to: from }} question="Discard your changes?" />
      <TextInput
        data-autofocus
        aria-label={t("bk_new_name")}
        placeholder={t("bk_new_name")}
        value={to}
        onChange={onType}
      />
      <Btn type="submit">{t("save")}</Btn>
      <Btn tone="icon" className="flex-none" aria-label={t("bk_cancel_rename")} onClick={onCancel}>
        <X />
      </Btn>
    </Form>
  );
}

interface MergeFormProps extends LineFormProps {
  count: number;
  others: readonly string[];
  target: string;
  onChoose: (target: string) => void;
}

/** Stands in place of a category while the one is chosen that takes its items. */
export function MergeForm({ count, others, target, onChoose, onSave, onCancel }: MergeFormProps) {
  const t = useT();
  const options = [{ value: "", label: t("bk_choose_cat") }, ...asOptions(others)];
  return (
    <Form ref={takeFocus} className="gap-2" onSave={onSave}>
      <p>Move {counted(count, "item")} into another category. The old one disappears once it is empty.</p>
      <Select aria-label={t("bk_choose_cat")} value={target} onChange={onChoose} options={options} />
      <div className="actions">
        <Btn type="submit" className="min-w-0 flex-1" disabled={!target}>
          <span className="cut">Merge into {target || "…"}</span>
        </Btn>
        <Btn tone="ghost" onClick={onCancel}>
          {t("cancel")}
        </Btn>
      </div>
    </Form>
  );
}
