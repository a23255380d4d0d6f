import { Fold } from "@/kit/Fold";
import { FormGrid } from "@/kit/Form";
import { TextField } from "@/kit/TextField";
import { numberOf } from "@/base/figures";
import { digitsUpTo } from "@/base/typed";
import { useRef, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Field, FormField } from "@/kit/Field";
import { NumberField } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { Check } from "@/kit/Switch";
import { onFirstClick } from "@/kit/onFirstClick";
import { useT } from "@/language/useT";
import { showGstOnDocs } from "@/store/gst/gst";
import { UNIT_BY_ID } from "@/store/stock/units";
import { useBiz } from "@/store/useBiz";
import { gstOptions, PACK_UNITS } from "./itemChoices";
import { hasExtras, type ItemDraft, MOST_BREAKS } from "./itemDraft";

interface ItemPartProps {
  draft: ItemDraft;
  change: (fields: Partial<ItemDraft>) => void;
}

/** What only some items need: packs, batches, free goods, other rates, tax. Folded until one of them has it. */
export function ItemExtras({ draft, change, ownGstRate }: ItemPartProps & { ownGstRate: number | undefined }) {
  const chargesGst = useBiz((state) => showGstOnDocs(state.business));
  const [startsOpen] = useState(() => hasExtras(draft));
  const unit = UNIT_BY_ID[draft.unit]?.short ?? "pcs";
  const buy = numberOf(draft.schemeBuy);
  const free = numberOf(draft.schemeFree);

  return (
    <Fold title="Packing, batch & expiry, scheme, wholesale rates, MRP" className="span-all" open={startsOpen}>
      <FormGrid columns={4}>
        <div className="span-all">
          <Check on={draft.batchTrack} onChange={(batchTrack) => change({ batchTrack })}>
            Track batch & expiry
          </Check>
          <p className="hint">
            For medicines, food, FMCG. Purchase bills ask the batch no and expiry; sales take the earliest expiry first.
          </p>
        </div>
        {!draft.loose && (
          <>
            <Field label="Packing: 1">
              <Select value={draft.packUnit} onChange={(packUnit) => change({ packUnit })} options={PACK_UNITS} />
            </Field>
            <NumberField
              whole
              label="Pieces in one pack"
              caption={`= how many ${unit}`}
              hint="Blank = no packing"
              value={draft.packSize}
              onChange={(packSize) => change({ packSize })}
              placeholder="24"
              aria-label="Pieces in one pack"
            />
          </>
        )}
        <NumberField
          label={`Scheme: buy (${unit})`}
          value={draft.schemeBuy}
          onChange={(schemeBuy) => change({ schemeBuy })}
          placeholder="10"
          aria-label="Scheme buy quantity"
        />
        <NumberField
          label="Get free"
          hint={buy > 0 && free > 0 ? `Every ${buy} billed adds ${free} free` : "Blank = no scheme"}
          value={draft.schemeFree}
          onChange={(schemeFree) => change({ schemeFree })}
          placeholder="1"
          aria-label="Scheme free quantity"
        />
        <NumberField
          label="Wholesale"
          className="sm:col-span-2"
          value={draft.wholesale}
          onChange={(wholesale) => change({ wholesale })}
          placeholder={String(numberOf(draft.price))}
        />
        <NumberField
          label="Distributor"
          className="sm:col-span-2"
          value={draft.distributor}
          onChange={(distributor) => change({ distributor })}
          placeholder={String(numberOf(draft.wholesale) || numberOf(draft.price))}
        />
        <NumberField
          label="MRP"
          className="sm:col-span-2"
          value={draft.mrp}
          onChange={(mrp) => change({ mrp })}
          placeholder="—"
        />
        <TextField
          label="HSN / SAC"
          value={draft.hsn}
          clean={digitsUpTo(8)}
          onChange={(hsn) => change({ hsn })}
          inputMode="numeric"
        />
        <FormField
          label="GST %"
          className="span-long"
          hint={
            !draft.gstRate && chargesGst && "18% on invoices, none at the counter. Choose a rate to charge it on both."
          }
        >
          <Select value={draft.gstRate} onChange={(gstRate) => change({ gstRate })} options={gstOptions(ownGstRate)} />
        </FormField>
        <Breaks draft={draft} change={change} />
      </FormGrid>
    </Fold>
  );
}

/** Lower rates for larger quantities. */
function Breaks({ draft: { slabs }, change }: ItemPartProps) {
  const t = useT();
  const list = useRef<HTMLDivElement>(null);
  const add = () => {
    change({ slabs: [...slabs, { minQty: undefined, price: undefined }] });
    requestAnimationFrame(() => list.current?.querySelector<HTMLElement>(".item-break:last-of-type input")?.focus());
  };
  const edit = (row: number, fields: Partial<ItemDraft["slabs"][number]>) =>
    change({ slabs: slabs.with(row, { ...slabs[row], ...fields }) });

  return (
    <div ref={list} className="span-all grid grid-cols-1 gap-2">
      {slabs.map((slab, row) => (
        // Rows keep their places while they are typed.
        <div key={row} className="item-break">
          <NumberField
            label={`Break ${row + 1} quantity`}
            caption={row === 0 && "Buying at least (qty)"}
            value={slab.minQty}
            onChange={(minQty) => edit(row, { minQty })}
            placeholder="50"
            aria-label={`Break ${row + 1} quantity`}
          />
          <NumberField
            label={`Break ${row + 1} rate`}
            caption={row === 0 && t("rate")}
            value={slab.price}
            onChange={(price) => edit(row, { price })}
            placeholder="0"
            aria-label={`Break ${row + 1} rate`}
          />
          <Btn
            tone="quiet"
            aria-label={`Remove break ${row + 1}`}
            onClick={onFirstClick(() => change({ slabs: slabs.toSpliced(row, 1) }))}
          >
            {t("st_remove")}
          </Btn>
        </div>
      ))}
      {slabs.length < MOST_BREAKS && (
        <Btn tone="quiet" className="justify-self-start" onClick={add}>
          + Quantity break
        </Btn>
      )}
      <p className="hint">
        A party on the Wholesale or Distributor list is billed at that rate. A quantity break applies when it is lower.
      </p>
    </div>
  );
}
