import { inr } from "@/base/money";
import { FormGrid } from "@/kit/Form";
import { Check } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { JEWELLERY_METALS } from "@/store/jewellery/config";
import type { JewelleryConfig } from "@/store/records/jewellery";
import { Figure, WordField } from "../parts";
import { BLANK_EXCHANGE, type DraftExchange, type JewelleryDraft, purityLabels, weighedAgain } from "./jewelleryDraft";

interface ExchangePartProps {
  draft: JewelleryDraft;
  change: (fields: Partial<JewelleryDraft>) => void;
  config: JewelleryConfig;
  /** What the shop gives for the old metal. */
  worth: number;
}

/** What the buyer has given already: old metal and an advance. */
export function ExchangePart({ draft: { oldGold, advanceAdjusted }, change, config, worth }: ExchangePartProps) {
  const field = <Key extends keyof DraftExchange>(
    exchange: DraftExchange,
    key: Key,
    after = (typed: DraftExchange) => typed,
  ) => ({
    value: exchange[key],
    onChange: (value: DraftExchange[Key]) => change({ oldGold: after({ ...exchange, [key]: value }) }),
  });
  return (
    <section className="grid gap-3">
      <Check on={Boolean(oldGold)} onChange={(isOn) => change({ oldGold: isOn ? BLANK_EXCHANGE : undefined })}>
        Old gold / silver exchange
      </Check>
      {oldGold && (
        <fieldset aria-label="Old gold">
          <FormGrid>
            <WordField label="Metal" words={JEWELLERY_METALS} {...field(oldGold, "metal")} />
            <WordField label="Purity" words={purityLabels(config, oldGold.metal)} {...field(oldGold, "purity")} />
            <Figure label="Gross wt (g)" {...field(oldGold, "grossWt", weighedAgain)} />
            <Figure label="Deduction %" {...field(oldGold, "deductionPct", weighedAgain)} />
            <Figure label="Net wt (g)" {...field(oldGold, "netWt")} />
            <Figure label="Rate / g" {...field(oldGold, "rate")} />
            <TextField
              label="Ref / Receipt #"
              placeholder="e.g. EX-001"
              autoComplete="off"
              {...field(oldGold, "ref")}
            />
            <label className="field">
              <span className="cap">Exchange value</span>
              <input className="input num" readOnly value={inr(worth)} />
            </label>
          </FormGrid>
        </fieldset>
      )}
      <Figure
        label="Advance already taken (₹)"
        value={advanceAdjusted}
        onChange={(typed) => change({ advanceAdjusted: typed })}
      />
    </section>
  );
}
