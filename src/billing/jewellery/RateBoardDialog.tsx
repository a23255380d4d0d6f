import { Trash2 } from "lucide-react";
import { useState } from "react";
import { fmtDate, todayISO } from "@/base/dates";
import { editedFields } from "@/base/edited";
import { faultIn, numberOf, type Typed } from "@/base/figures";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { DetailLine } from "@/kit/DetailSheet";
import { FormField } from "@/kit/Field";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { Select } from "@/kit/Select";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { type Drafting, useDraft } from "@/kit/useDraft";
import { configOf, JEWELLERY_METALS } from "@/store/jewellery/config";
import type { JewelleryConfig } from "@/store/records/jewellery";
import { useBiz } from "@/store/useBiz";
import { purityLabels } from "./editor/jewelleryDraft";
import { BareFigure, Figure, FigureButton, WordField } from "./parts";
import { nameOf, savedRates, type TypedRate } from "./rateBoard";

type NextRate = { metal: string; purity: string; rate: Typed };

const MAKING_MODES = [
  { value: "percent", label: "Percent of metal value" },
  { value: "per-gram", label: "Per gram of net weight" },
  { value: "flat", label: "Flat amount per item" },
] as const;
const MAKING_UNITS = { percent: "%", "per-gram": "/g", flat: "flat" };

/** The day's rate of each metal and purity, and the charges that a new line starts with. */
export function RateBoardDialog({ config, onClose }: { config: JewelleryConfig; onClose: () => void }) {
  const { book, busy } = useBooking();
  const [opened] = useState(config);
  const { draft, change, field } = useDraft({
    rates: (config.rates ?? []) as TypedRate[],
    makingMode: config.makingMode in MAKING_UNITS ? config.makingMode : "flat",
    makingRate: config.makingRate as Typed,
    wastageDefault: config.wastageDefault as Typed,
    defaultGstRate: config.defaultGstRate as Typed,
  });
  const { rates, makingMode } = draft;
  const next = useDraft<NextRate>({ metal: "Gold", purity: "22K", rate: 0 });

  const without = (entry: TypedRate) => rates.filter((other) => nameOf(other) !== nameOf(entry));
  // Saving takes the rate in the last row along: else the day's bills would go out at yesterday's.
  const withNext = numberOf(next.draft.rate)
    ? [...without(next.draft), { ...next.draft, updatedAt: todayISO() }]
    : null;
  const add = () => {
    if (!withNext) return;
    change({ rates: withNext });
    next.change({ rate: 0 });
  };

  const write = () => {
    const { business, setJewelleryConfig } = useBiz.getState();
    const charges = {
      makingMode,
      makingRate: numberOf(draft.makingRate),
      wastageDefault: numberOf(draft.wastageDefault),
      defaultGstRate: numberOf(draft.defaultGstRate),
    };
    setJewelleryConfig({
      ...editedFields<Partial<JewelleryConfig>>(opened, { ...opened, ...charges }),
      rates: savedRates(withNext ?? rates, opened.rates ?? [], configOf(business.jewellery).rates ?? []),
    });
    return true;
  };

  return (
    <Modal open size="lg" title="Metal rates & charges" onClose={onClose}>
      <Unsaved draft={{ ...draft, next: next.draft }} busy={busy} question="Discard these rates?" />
      <Form onSave={() => book({ write, close: onClose })}>
        <section>
          <SectionHead title="Today's rate board (per gram)" />
          {rates.length === 0 && (
            <p className="small">
              No rate set yet. Add today's gold and silver rate — new items will price themselves.
            </p>
          )}
          <ul className="rows">
            {rates.map((entry, at) => (
              <DetailLine key={nameOf(entry)} title={<b>{nameOf(entry)}</b>} sub={stampOf(entry)}>
                <BareFigure
                  label={nameOf(entry)}
                  className="w-28"
                  value={entry.rate}
                  onChange={(rate) => change({ rates: rates.with(at, { ...entry, rate, updatedAt: todayISO() }) })}
                />
                <FigureButton
                  figure={entry.rate}
                  tone="icon"
                  aria-label="Remove rate"
                  onClick={() => change({ rates: without(entry) })}
                >
                  <Trash2 />
                </FigureButton>
              </DetailLine>
            ))}
          </ul>
        </section>
        <AddRate config={config} next={next} onAdd={add} />
        <FormGrid columns={4} className="border-t pt-4">
          <FormField label="Making charge mode" className="span-long">
            <Select {...field("makingMode")} options={MAKING_MODES} />
          </FormField>
          <Figure
            label={`Default making rate (${MAKING_UNITS[makingMode]})`}
            className="span-long"
            {...field("makingRate")}
          />
          <Figure label="Default wastage %" {...field("wastageDefault")} />
          <Figure label="Default GST rate %" {...field("defaultGstRate")} />
        </FormGrid>
        <FormFoot label="Save rates" reason={faultIn([draft, next.draft])} busy={busy} onCancel={onClose} />
      </Form>
    </Modal>
  );
}

const stampOf = ({ updatedAt }: TypedRate) => updatedAt && (updatedAt === todayISO() ? "today" : fmtDate(updatedAt));

function AddRate({ config, next, onAdd }: { config: JewelleryConfig; next: Drafting<NextRate>; onAdd: () => void }) {
  const { draft, change, field } = next;
  return (
    <FormGrid columns={4}>
      <WordField
        label="Metal"
        words={JEWELLERY_METALS}
        value={draft.metal}
        onChange={(metal) => change({ metal, purity: purityLabels(config, metal)[0] ?? "" })}
      />
      <WordField label="Purity" words={purityLabels(config, draft.metal)} {...field("purity")} />
      <Figure
        label="Rate / g"
        {...field("rate")}
        // Enter adds the rate and leaves the board open for the next one.
        onKeyDown={(key) => {
          if (key.key !== "Enter") return;
          key.preventDefault();
          onAdd();
        }}
      />
      <Btn tone="ghost" className="self-end" onClick={onAdd}>
        Add rate
      </Btn>
    </FormGrid>
  );
}
