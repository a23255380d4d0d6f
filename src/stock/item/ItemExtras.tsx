import { TextField } from "@/kit/TextField";
import { typedNumber } from "@/base/typed";
import { ChevronDown } from "lucide-react";
import { useRef, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Field } from "@/kit/Field";
import { Select } from "@/kit/Select";
import { Check } from "@/kit/Switch";
import { UNIT_BY_ID } from "@/store/stock/units";
import { Figure } from "./Figure";
import { gstOptions, PACK_UNITS } from "./itemChoices";
import { hasExtras, type ItemDraft, MOST_BREAKS } from "./itemDraft";

interface ItemPartProps {
  draft: ItemDraft;
  change: (fields: Partial<ItemDraft>) => void;
}

const digits = (text: string) => text.replace(/\D/g, "");
const figure = (text: string) => text.replace(/[^\d.]/g, "");

/** What only some items need: packs, batches, free goods, other rates, tax. Folded until one of them has it. */
export function ItemExtras({ draft, change, ownGstRate }: ItemPartProps & { ownGstRate: number | undefined }) {
  const [startsOpen] = useState(() => hasExtras(draft));
  const unit = UNIT_BY_ID[draft.unit]?.short ?? "pcs";
  const buy = typedNumber(draft.schemeBuy) ?? 0;
  const free = typedNumber(draft.schemeFree) ?? 0;

  return (
    <details className="item-extras item-wide" open={startsOpen}>
      <summary>
        Packing, batch & expiry, scheme, wholesale rates, MRP
        <ChevronDown className="i-s" />
      </summary>
      <div className="item-grid">
        <div className="item-wide">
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
            <TextField
              label={`= how many ${unit}`}
              hint="Blank = no packing"

              value={draft.packSize}
              onChange={(text) => change({ packSize: digits(text) })}
              inputMode="numeric"
              placeholder="24"
              aria-label="Pieces in one pack"
            />
          </>
        )}
        <Figure
          label={`Scheme: buy (${unit})`}

          value={draft.schemeBuy}
          onChange={(text) => change({ schemeBuy: figure(text) })}
          placeholder="10"
          aria-label="Scheme buy quantity"
        />
        <Figure
          label="Get free"
          hint={buy > 0 && free > 0 ? `Every ${buy} billed adds ${free} free` : "Blank = no scheme"}

          value={draft.schemeFree}
          onChange={(text) => change({ schemeFree: figure(text) })}
          placeholder="1"
          aria-label="Scheme free quantity"
        />
        <Figure
          label="Wholesale"
          className="item-rate"
          value={draft.wholesale}
          onChange={(wholesale) => change({ wholesale })}
          placeholder={draft.price || "0"}
        />
        <Figure
          label="Distributor"
          className="item-rate"
          value={draft.distributor}
          onChange={(distributor) => change({ distributor })}
          placeholder={draft.wholesale || draft.price || "0"}
        />
        <Figure
          label="MRP"
          className="item-rate"
          value={draft.mrp}
          onChange={(mrp) => change({ mrp })}
          placeholder="—"
        />
        <TextField
          label="HSN / SAC"
          value={draft.hsn}
          onChange={(text) => change({ hsn: digits(text).slice(0, 8) })}
          inputMode="numeric"
        />
        <Field label="GST %" className="item-long">
          <Select value={draft.gstRate} onChange={(gstRate) => change({ gstRate })} options={gstOptions(ownGstRate)} />
        </Field>
        <Breaks draft={draft} change={change} />
      </div>
    </details>
  );
}

/** Lower rates for larger quantities. */
function Breaks({ draft: { slabs }, change }: ItemPartProps) {
  const list = useRef<HTMLDivElement>(null);
  const add = () => {
    change({ slabs: [...slabs, { minQty: "", price: "" }] });
    requestAnimationFrame(() => list.current?.querySelector<HTMLElement>(".item-break:last-of-type input")?.focus());
  };
  const edit = (row: number, fields: Partial<ItemDraft["slabs"][number]>) =>
    change({ slabs: slabs.with(row, { ...slabs[row], ...fields }) });

  return (
    <div ref={list} className="item-wide grid grid-cols-1 gap-2">
      {slabs.map((slab, row) => (
        // Rows keep their places while they are typed.
        // eslint-disable-next-line react/no-array-index-key
        <div key={row} className="item-break">
          <Figure
            label={row === 0 && "Buying at least (qty)"}
            value={slab.minQty}
            onChange={(minQty) => edit(row, { minQty })}
            placeholder="50"
            aria-label={`Break ${row + 1} quantity`}
          />
          <Figure
            label={row === 0 && "Rate"}
            value={slab.price}
            onChange={(price) => edit(row, { price })}
            aria-label={`Break ${row + 1} rate`}
          />
          <Btn
            tone="quiet"
            aria-label={`Remove break ${row + 1}`}
            onClick={() => change({ slabs: slabs.toSpliced(row, 1) })}
          >
            Remove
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
