import { Trash2 } from "lucide-react";
import { memo } from "react";
import { inr } from "@/base/money";
import { latinDigits } from "@/base/typed";
import { Btn } from "@/kit/Btn";
import { FormGrid } from "@/kit/Form";
import { Money } from "@/kit/Money";
import { TextField, TextInput } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { JEWELLERY_METALS } from "@/store/jewellery/config";
import { validateHsnCode } from "@/store/jewellery/lines";
import { jewelleryLineTotals } from "@/store/jewellery/totals";
import type { JewelleryConfig } from "@/store/records/jewellery";
import type { TaxType } from "@/store/records/sales";
import { Figure, FigureButton, WordField } from "../parts";
import { type DraftLine, lineOf, ofMetal, purityLabels, withMaking } from "./jewelleryDraft";

interface LineCardProps {
  line: DraftLine;
  taxType: TaxType;
  config: JewelleryConfig;
  gst: boolean;
  onChange: (line: DraftLine) => void;
  /** The only line of a bill has none. */
  onRemove?: (id: string) => void;
}

/** One piece of a bill: what it is, what it weighs and what it costs. */
export const JewelleryLineCard = memo(function JewelleryLineCard(props: LineCardProps) {
  const t = useT();
  const { line, taxType, config, gst, onChange, onRemove } = props;
  const piece = lineOf(line);
  const { netWt, metalValue, total } = jewelleryLineTotals(piece, taxType);
  const hsn = validateHsnCode(line.hsn);
  const isAllStone = piece.stoneWt > piece.grossWt;
  const change = (fields: Partial<DraftLine>) => onChange(withMaking(config, { ...line, ...fields }));
  const field = <Key extends keyof DraftLine>(key: Key) => ({
    value: line[key],
    autoComplete: "off",
    onChange: (value: DraftLine[Key]) => change({ [key]: value }),
  });

  return (
    <li className="grid gap-3 py-3" data-tag={line.code}>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <TextInput
          className="min-w-0 flex-1"
          aria-label="Item name"
          placeholder="Item name (e.g. 22K Gold Bangles)"
          {...field("name")}
        />
        <p className="text-end max-sm:order-last max-sm:w-full">
          <span className="small">{netWt} g net</span> <Money value={total} className="ms-2" />
        </p>
        <Btn tone="icon" aria-label="Remove item" disabled={!onRemove} onClick={() => onRemove?.(line.id)}>
          <Trash2 />
        </Btn>
      </div>
      <FormGrid columns={4} className="piece">
        <WordField
          label="Metal"
          words={JEWELLERY_METALS}
          value={line.metal}
          onChange={(metal) => change(ofMetal(config, line, metal))}
        />
        <WordField
          label="Purity"
          words={purityLabels(config, line.metal)}
          value={line.purity}
          onChange={(purity) => change(ofMetal(config, line, line.metal, purity))}
        />
        <Figure label="Gross wt (g)" data-field="grossWt" {...field("grossWt")} />
        <Figure label="Stone wt (g)" {...field("stoneWt")} />
        <Figure label="Rate / g" {...field("metalRate")} />
        <Figure label="Wastage %" {...field("wastagePct")} />
        <Figure
          label="Making"
          {...field("makingCharge")}
          onChange={(makingCharge) => change({ makingCharge, hasShopMaking: false })}
          action={
            <FigureButton
              figure={line.makingCharge}
              tone="quiet"
              className="px-1"
              title="Use shop default"
              onClick={() => change({ hasShopMaking: true })}
            >
              auto
            </FigureButton>
          }
        />
        <Figure label="Stone value" {...field("stoneValue")} />
        <Figure label={t("discount")} {...field("discount")} />
        {gst && <Figure label="GST %" {...field("gstRate")} />}
        <Figure
          label="Pcs"
          whole
          value={line.pieces}
          onChange={(pieces) => change({ pieces: pieces === 0 ? 1 : pieces })}
        />
        <TextField label="Tag / SKU" data-codes="any" {...field("code")} />
        <TextField
          label={t("inv_hsn")}
          placeholder="7113"
          inputMode="numeric"
          clean={latinDigits}
          error={!hsn.valid && hsn.warning}
          {...field("hsn")}
        />
        <TextField label="HUID (optional)" data-codes="any" clean={(text) => text.toUpperCase()} {...field("huid")} />
        <p className="small span-most self-end text-end">
          Net wt <b className={isAllStone ? "neg" : undefined}>{netWt} g</b> · Metal <b>{inr(metalValue)}</b>
          {isAllStone && <span className="error block">Stone wt &gt; gross wt!</span>}
        </p>
      </FormGrid>
    </li>
  );
});
