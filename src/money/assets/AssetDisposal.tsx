import { todayISO } from "@/base/dates";
import { faultIn, numberOf, type Typed } from "@/base/figures";
import { inr } from "@/base/money";
import { dateFault } from "@/base/typed";
import { DateField } from "@/kit/DateField";
import { Facts } from "@/kit/DetailSheet";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { startOf } from "@/store/assets/depreciation";
import type { Asset } from "@/store/records/money";
import { useBiz } from "@/store/useBiz";
import { OLDEST_YEAR } from "./assetDraft";
import { gainLine } from "./assetTexts";
import { disposalOn } from "./register";

export type Disposal = "sold" | "scrapped";

/** Sells or scraps an asset, and says beforehand what the books gain or lose by it. */
export function AssetDisposal({ asset, how, onClose }: { asset: Asset; how: Disposal; onClose: () => void }) {
  const t = useT();
  const { draft, field } = useDraft<{ date: string; amount: Typed }>({ date: todayISO(), amount: undefined });
  const { book, busy } = useBooking();
  const isSale = how === "sold";
  const limits = { min: startOf(asset).day, max: todayISO(), fromYear: OLDEST_YEAR };
  const fault = faultIn(draft) || dateFault(draft.date, limits);
  const amount = numberOf(draft.amount);
  const { value, gain } = disposalOn(asset, draft.date || limits.min, amount);

  function write() {
    useBiz.getState().disposeAsset(asset.id, how, draft.date, amount);
    return true;
  }

  function save() {
    if (!fault) book({ write, close: onClose, stored: () => toast(t("as_saved")) });
  }
  useShortcut("form.save", save);

  return (
    <Modal open title={fill(t(isSale ? "as_sell_title" : "as_scrap_title"), { name: asset.name })} onClose={onClose}>
      <Unsaved draft={draft} busy={busy} question="Discard what you typed?" />
      <Form onSave={save}>
        <FormGrid>
          <DateField label={t("as_date")} {...limits} {...field("date")} />
          {isSale && <NumberField label={t("as_sale_amount")} placeholder="0" data-autofocus {...field("amount")} />}
        </FormGrid>
        <Facts lines={[[t("as_book_value"), inr(value)], gainLine(gain, t)]} />
        <FormFoot label={t(isSale ? "as_confirm_sell" : "as_confirm_scrap")} reason={fault} busy={busy} />
      </Form>
    </Modal>
  );
}
