import type { KeyboardEvent } from "react";
import { inr } from "@/base/money";
import { digitsUpTo } from "@/base/typed";
import { Badge } from "@/kit/Badge";
import { Field, fieldCls } from "@/kit/Field";
import { Select } from "@/kit/Select";
import { Check } from "@/kit/Switch";
import { TextInput } from "@/kit/TextField";
import { useT } from "@/language/useT";
import type { LineTotals } from "@/store/gst/gst";
import type { InvoiceItem } from "@/store/records/sales";
import { BoughtBatch, SoldBatch } from "./BatchFields";
import { CataloguePicker } from "./CataloguePicker";
import { JewelleryFields } from "./JewelleryFields";
import type { LineActions, LineContext } from "./lineEditor";
import { withQty, discounted, expiring, givenFree, GST_RATES, inUnit, packed, priced } from "./lineEdits";
import { typedOver } from "./draftLine";
import { LineFigure } from "./LineFigure";
import { hasOwnUnits, movesNoStock, packingOf, taxTexts, unitOptions } from "./lineTexts";

interface LineDetailsProps {
  line: InvoiceItem;
  index: number;
  figures: LineTotals;
  /** The text searched for while the catalogue is open under this line. */
  catalogueText?: string;
  context: LineContext;
  actions: LineActions;
}

/** Every field of one line. Enter leads through the two that are typed on each: quantity and rate. */
export function LineDetails(props: LineDetailsProps) {
  const t = useT();
  const { line, index, figures, catalogueText, context, actions } = props;
  const item = context.byId.get(line.productId);
  const hsnDigits = (line.hsn ?? "").trim().length;
  const patch = (fields: Partial<InvoiceItem>) => actions.change(index, (current) => ({ ...current, ...fields }));
  const typeOver = (fields: Partial<InvoiceItem>) => actions.change(index, (current) => typedOver(current, fields));
  const figure = { line, onChange: (edit: (line: InvoiceItem) => InvoiceItem) => actions.change(index, edit) };
  const onEnter = (then: () => void) => (event: KeyboardEvent) => {
    if (event.key !== "Enter" || event.ctrlKey || event.metaKey) return;
    event.preventDefault();
    then();
  };

  return (
    <div className="line-more">
      <Field label={t("description")} className="line-wide">
        <input
          className={fieldCls}
          value={line.desc ?? ""}
          onChange={(event) => patch({ desc: event.target.value || undefined })}
          placeholder="Optional extra detail"
          data-codes="other"
        />
      </Field>
      <Field label="HSN / SAC">
        <TextInput
          value={line.hsn}
          clean={digitsUpTo(Infinity)}
          onChange={(hsn) => typeOver({ hsn })}
          placeholder="6+ digits"
          inputMode="numeric"
          autoComplete="off"
        />
        {hsnDigits > 0 && hsnDigits < 6 && (
          <span>
            <Badge tone="amber">under 6 digits</Badge>
          </span>
        )}
      </Field>
      {context.isJewellery && <JewelleryFields {...figure} />}
      <p className="linked">
        {line.productId && <span>linked to catalogue item</span>}
        {movesNoStock(line, context) && <span>moves no stock</span>}
        <button
          type="button"
          className="link"
          aria-expanded={catalogueText !== undefined}
          onClick={() => actions.toggleCatalogue(index)}
        >
          {line.productId ? "Change product" : "Pick from catalogue"}
        </button>
      </p>
      {catalogueText !== undefined && (
        <CataloguePicker
          products={context.products}
          text={catalogueText}
          onText={actions.searchCatalogue}
          onPick={(product) => actions.link(index, product)}
        />
      )}

      <LineFigure
        {...figure}
        label={t("qty")}
        field="qty"
        className="line-figure"
        edit={(current, qty) => withQty(current, qty, context)}
        onKeyDown={onEnter(() => actions.goTo(index, "rate"))}
        enterKeyHint="next"
      />
      <Field label="Unit">
        {hasOwnUnits(item) ? (
          <Select
            value={packingOf(item, line)}
            onChange={(unit) => actions.change(index, (current) => packed(current, unit === "pack", context))}
            options={unitOptions(item, line)}
          />
        ) : (
          <Select
            value={line.unit ?? ""}
            onChange={(unit) => actions.change(index, (current) => inUnit(current, unit))}
            options={unitOptions(undefined)}
          />
        )}
      </Field>
      <LineFigure
        {...figure}
        label={t("rate")}
        field="rate"
        className="line-figure"
        edit={(current, rate) => priced(current, rate, context)}
        onKeyDown={onEnter(() => actions.goToNext(index))}
        enterKeyHint="next"
      />
      <Field label={t("inv_gst")}>
        <Select
          value={String(line.gstRate)}
          onChange={(rate) => typeOver({ gstRate: Number(rate) })}
          options={gstOptions(line.gstRate)}
          disabled={context.noGst}
        />
      </Field>

      {item?.batchTrack && !context.rateOf && <SoldBatch line={line} item={item} onChange={patch} />}
      {item?.batchTrack && context.rateOf && (
        <>
          <BoughtBatch
            line={line}
            onChange={patch}
            onExpiry={(month) => actions.change(index, (current) => expiring(current, month))}
          />
          <LineFigure
            {...figure}
            label="MRP"
            field="mrp"
            edit={(current, mrp) => ({ ...current, mrp: mrp || undefined })}
            placeholder="—"
          />
        </>
      )}

      <LineFigure {...figure} label="Discount (₹)" field="discount" edit={discounted} placeholder="0" />
      <Check
        className="line-gift"
        on={Boolean(line.free)}
        onChange={(free) => actions.change(index, (current) => givenFree(current, free, context))}
      >
        Free (no charge)
      </Check>
      <p className="field">
        <span className="cap">{t("inv_taxable")}</span>
        <output className="line-out">{inr(figures.taxable)}</output>
      </p>
      <p className="field">
        <span className="cap">Tax on this line</span>
        <output className="line-out">
          {taxTexts(figures, context.taxType).map((text) => (
            <span key={text}>{text}</span>
          ))}
        </output>
      </p>
    </div>
  );
}

/** The usual rates, and the line's own when it is none of them. */
function gstOptions(own: number) {
  const rates = GST_RATES.includes(own) ? GST_RATES : [...GST_RATES, own].sort((a, b) => a - b);
  return rates.map((rate) => ({ value: String(rate), label: `${rate}%` }));
}
