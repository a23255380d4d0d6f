import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { TextField } from "@/kit/TextField";
import { ScanBarcode } from "lucide-react";
import { type KeyboardEvent, useRef, useState } from "react";
import { editedFields } from "@/base/edited";
import { firstPhone } from "@/base/phones";
import { BarcodeScanner } from "@/billing/shared/BarcodeScanner";
import { Btn } from "@/kit/Btn";
import { Modal } from "@/kit/Modal";
import { InfoNote } from "@/kit/Note";
import { NumberField } from "@/kit/NumberInput";
import { PhoneField } from "@/kit/PhoneInput";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import { isKnownCode, useScans } from "@/kit/useScans";
import { Unsaved } from "@/kit/Unsaved";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import type { Product } from "@/store/records/stock";
import type { NewProduct } from "@/store/stock/productActions";
import { editProduct } from "@/store/stock/productRecords";
import { marginOf } from "@/store/stock/inventory";
import { fmtQty, UNIT_BY_ID } from "@/store/stock/units";
import { useBiz } from "@/store/useBiz";
import { CategoryField } from "./CategoryField";
import { FindProduct } from "./FindProduct";
import { ContentsField, contentsText, recountBy, useUnitQuestion } from "./ContentsField";
import { fromCatalogue } from "./itemChoices";
import { isComplete, type ItemDraft, itemFault, itemFields, startDraft } from "./itemDraft";
import { ItemExtras } from "./ItemExtras";
import { PhotoField } from "./PhotoField";
import { PriceFields } from "./PriceFields";
import { SaleMode } from "./SaleMode";
import { UnitField } from "./UnitField";
import { useFindProduct } from "./useFindProduct";
import "./item.css";

interface ItemEditorProps {
  /** The item that is changed; absent for a new one. */
  edit?: Product;
  categories: readonly string[];
  onClose: () => void;
  onAdd: (item: NewProduct) => void;
  /** `recount` is how much one of the former unit is in a new one, where that was asked. */
  onEdit: (changed: Partial<Product>, recount?: number) => void;
}

/** The dialog in which an item is added or changed. */
export function ItemEditor({ edit, categories, onClose, onAdd, onEdit }: ItemEditorProps) {
  const t = useT();
  // The item as it was when the editor opened: what is sold meanwhile must not look like an edit.
  const [before] = useState(edit);
  const [first] = useState(() => startDraft(before));
  const [draft, setDraft] = useState(first);
  const [problem, setProblem] = useState("");
  const [isScanning, setIsScanning] = useState(false);
  const [isReadingPhoto, setReadingPhoto] = useState(false);
  const { book, busy } = useBooking();
  const form = useRef<HTMLFormElement>(null);
  const find = useFindProduct(t("ed_scanned"));
  const change = (fields: Partial<ItemDraft>) => setDraft((current) => ({ ...current, ...fields }));

  const changed = before ? editedFields(itemFields(first, before), itemFields(draft, before)) : {};
  const question = useUnitQuestion(before, changed);
  const recount = recountBy(question, draft);
  const unanswered = question && !recount ? contentsText(question) : "";

  // In a new unit, a purchase price that was left alone is counted anew.
  const saved = before ? editProduct(before, changed, recount) : itemFields(draft);
  // So is a quantity, whose field still shows how much it was of the former unit.
  const countedAnew = (field: "stock" | "lowAt") =>
    before && !(field in changed) && saved[field] !== before[field] && `Will be ${fmtQty(saved[field] ?? 0, saved)}`;

  const fault = itemFault(draft);
  const write = () => {
    if (fault || isReadingPhoto) return false;
    const refusal = !draft.name.trim()
      ? t("ed_name_required")
      : isComplete(draft)
        ? unanswered
        : t("ed_price_required");
    setProblem(refusal);
    if (refusal) return false;
    if (before) onEdit(changed, recount);
    else onAdd(itemFields(draft));
    return true;
  };
  const save = () => book({ write, close: onClose, stored: () => toast(t(before ? "inv_updated" : "inv_added")) });
  useShortcut("form.save", save);

  // Without a camera, or with nothing to scan, a second press gives the room back.
  const toggleScanner = () => setIsScanning((isOpen) => !isOpen);
  const takeCode = (code: string) => {
    change({ barcode: code.trim() });
    find.scan(code);
  };
  // The field of the barcode lies out of sight: another item's pack must not take the place of a good code there.
  const takeScan = (code: string) => {
    const isFree = draft.barcode.trim() === "" && !isKnownCode(code);
    setProblem(isFree ? "" : "To change the barcode, scan into its field.");
    if (isFree) takeCode(code);
  };
  useScans(form, { onCode: takeScan });
  const goToPrice = () => {
    const price = form.current?.querySelector<HTMLInputElement>("[name=price]");
    price?.focus();
    // A price may just have been proposed; typing replaces it.
    requestAnimationFrame(() => price?.select());
  };

  return (
    <Modal open size="lg" onClose={onClose} title={before ? `Edit ${before.name}` : t("ed_add_item")}>
      <Unsaved draft={draft} busy={busy} question={before ? "Discard your changes?" : "Discard this item?"} />
      <Form ref={form} onSave={save}>
        <FormGrid columns={4}>
          <FindProduct
            find={find}
            isFirst={!before}
            onScan={toggleScanner}
            onPick={(hit) => {
              const others = useBiz.getState().products.filter((product) => product.id !== before?.id);
              setDraft((current) => ({ ...current, ...fromCatalogue(hit, current, others) }));
              find.clear();
              goToPrice();
            }}
            onCode={before ? takeScan : takeCode}
            onUnknown={(name) => {
              if (draft.name.trim()) return;
              change({ name });
              find.clear();
              goToPrice();
            }}
          />
          <SaleMode draft={draft} change={change} />
          <TextField
            label="Item name"
            className="span-half"
            value={draft.name}
            onChange={(name) => change({ name })}
            placeholder={draft.loose ? "Rice (loose)" : "Parle-G 1kg"}
            data-autofocus={before ? true : undefined}
          />
          <PhotoField
            image={draft.image}
            onChange={(image) => {
              change({ image });
              setProblem("");
            }}
            onFail={() => setProblem(t("ed_image_failed"))}
            onReading={setReadingPhoto}
          />
          {draft.loose && (
            <InfoNote className="span-all">
              Sell this in any amount — 1 KG, 2.5 KG, 7 KG — from one item. Stock reduces by exactly what the customer
              takes.
            </InfoNote>
          )}
          <PriceFields draft={draft} change={change} margin={marginOf(saved)} />
          <ItemExtras draft={draft} change={change} ownGstRate={before?.gstRate} />
          <NumberField
            label={before ? "Stock now" : t("dt_opening")}
            hint={countedAnew("stock") || (draft.loose && `in ${UNIT_BY_ID[draft.unit]?.short ?? "kg"}`)}
            value={draft.stock}
            onChange={(stock) => change({ stock })}
            placeholder="0"
            signed
          />
          <NumberField
            label={t("dt_warn_below")}
            hint={countedAnew("lowAt") || "0 = never warn"}
            value={draft.lowAt}
            onChange={(lowAt) => change({ lowAt })}
            placeholder="0"
          />
          <UnitField draft={draft} change={change} />
          {question && <ContentsField question={question} draft={draft} change={change} />}
          <CategoryField draft={draft} change={change} categories={categories} />
          <TextField
            label="SKU / code"
            className="span-long"
            data-codes="any"
            value={draft.sku}
            onChange={(sku) => change({ sku })}
          />
          <TextField
            label={t("pos_barcode")}
            className="span-long"
            data-codes="any"
            value={draft.barcode}
            onChange={(barcode) => change({ barcode })}
            inputMode="numeric"
            onKeyDown={keepEnter}
            action={
              <Btn tone="ghost" className="px-3" aria-label={t("ed_scan_barcode")} onClick={toggleScanner}>
                <ScanBarcode />
              </Btn>
            }
          />
          <TextField
            label={t("dt_supplier")}
            value={draft.supplier}
            onChange={(supplier) => change({ supplier })}
            placeholder="Sharma Traders"
          />
          <PhoneField
            label={t("bk_supplier_phone")}
            hint="Tap to call from the item"
            reads={firstPhone}
            value={draft.supplierPhone}
            onChange={(supplierPhone) => change({ supplierPhone })}
            placeholder="98765 43210"
          />
        </FormGrid>
        <FormFoot
          label={t(before ? "save_changes" : "ed_add_item")}
          title="Save (Ctrl+S)"
          error={fault || problem}
          reason={isReadingPhoto ? "Reading the photo…" : unanswered}
          busy={busy}
          disabled={!isComplete(draft) || fault !== ""}
        >
          {isScanning && (
            <BarcodeScanner
              active
              className="span-all order-1 h-52"
              onDetected={(code) => {
                setIsScanning(false);
                takeCode(code);
                // What the code finds shows at the top.
                form.current?.closest(".dialog")?.scrollTo({ top: 0 });
              }}
            />
          )}
        </FormFoot>
      </Form>
    </Modal>
  );
}

/** A scanner gun ends each code with Enter, which would save a half-filled form. */
function keepEnter(event: KeyboardEvent) {
  if (event.key === "Enter" && !event.ctrlKey && !event.metaKey) event.preventDefault();
}
