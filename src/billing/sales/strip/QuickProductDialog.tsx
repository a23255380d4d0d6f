import { useState } from "react";
import { editedFields } from "@/base/edited";
import { faultIn } from "@/base/figures";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { HelpTip } from "@/kit/HelpTip";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { websiteErrand } from "@/settings/shared/websiteErrand";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { useBiz } from "@/store/useBiz";
import { CameraButton } from "../CameraButton";
import { addedProduct, BLANK_PRODUCT, draftOf, type ProductDraft, draftPatch } from "./productDraft";
import { PRODUCT_TIPS } from "./productTips";

interface QuickProductDialogProps {
  start: ProductDraft;
  /** Gets what is typed and not saved. */
  onClose: (kept: ProductDraft) => void;
}

/** The short form that adds a product or changes one. */
export function QuickProductDialog({ start, onClose }: QuickProductDialogProps) {
  const t = useT();
  const seesCosts = useSeesCosts();
  const { draft, field } = useDraft(start);
  const [first] = useState(() => {
    const before = useBiz.getState().products.find(({ id }) => id === start.id);
    return before ? draftPatch(draftOf(before), seesCosts) : {};
  });
  const { book, busy } = useBooking();
  const fault = faultIn(draft);
  const isNamed = draft.name.trim() !== "";

  const write = () => {
    if (fault || !isNamed) return false;
    const { products, addProduct, updateProduct } = useBiz.getState();
    if (draft.id) updateProduct(draft.id, editedFields(first, draftPatch(draft, seesCosts)));
    else addProduct(addedProduct(draft, products.length));
    websiteErrand((errands) => errands.republish());
    return true;
  };

  const caption = (key: keyof typeof PRODUCT_TIPS, label: string) => (
    <>
      {label} <HelpTip {...PRODUCT_TIPS[key]} />
    </>
  );
  const figure = (key: "lowAt" | "price" | "cost" | "stock" | "offerPrice", label: string, placeholder?: string) => (
    <NumberField {...field(key)} label={label} caption={caption(key, label)} placeholder={placeholder} />
  );

  return (
    <Modal
      open
      title={draft.id ? `${t("edit")} ${t("items")}` : t("add_item")}
      onClose={() => onClose(busy ? BLANK_PRODUCT : draft)}
    >
      <Unsaved draft={draft} busy={busy} question={draft.id ? "Discard your changes?" : "Discard this item?"} />
      <Form onSave={() => book({ write, close: () => onClose(BLANK_PRODUCT) })}>
        <FormGrid className="items-end">
          <TextField
            {...field("name")}
            className="span-all"
            label={caption("name", t("product_name"))}
            placeholder="e.g. Tata Tea 1kg"
          />
          <TextField {...field("sku")} label={caption("sku", t("sku"))} placeholder="Auto" />
          {figure("lowAt", t("low_stock_at"))}
          <TextField
            {...field("barcode")}
            className="span-all"
            label={caption("barcode", "Barcode")}
            inputMode="numeric"
            autoComplete="off"
            placeholder="8901234567890"
            // A barcode reader ends each code with Enter, and the prices are still to be typed.
            onKeyDown={(event) => event.key === "Enter" && event.preventDefault()}
            action={<CameraButton label="Scan barcode with camera" onCode={field("barcode").onChange} />}
          />
          {figure("price", t("sell_price"), "0")}
          {seesCosts ? (
            figure("cost", t("cost_price"), "0")
          ) : (
            <TextField label={caption("cost", t("cost_price"))} value="—" onChange={() => {}} disabled />
          )}
          {!draft.id && figure("stock", t("opening_stock"), "0")}
          {figure("offerPrice", "Website offer (₹)", "Same as sell price")}
        </FormGrid>
        <FormFoot label={t(draft.id ? "save_changes" : "add_item")} reason={fault} disabled={!isNamed} busy={busy} />
      </Form>
    </Modal>
  );
}
