import { Check } from "lucide-react";
import { INV_COLUMNS, INV_FONTS, INV_LAYOUTS, INV_TABLES } from "@/documents/design/choices";
import { setColumnEnabled } from "@/documents/design/model";
import { PressChoice } from "@/kit/Choice";
import { Field, FormField } from "@/kit/Field";
import { Select } from "@/kit/Select";
import { Swatches } from "../../shared/Swatches";
import type { PanelProps } from "./controls";

const named = <Id extends string>(choices: readonly { id: Id; name: string }[]) =>
  choices.map(({ id, name }) => ({ value: id, label: name }));

const DENSITIES = [
  { value: "compact", label: "Compact" },
  { value: "normal", label: "Normal" },
  { value: "relaxed", label: "Relaxed" },
] as const;

const ROLLS = [
  { value: "80", label: "Thermal 80mm Roll (Standard POS)" },
  { value: "58", label: "Thermal 58mm Roll (Mini POS)" },
] as const;

const PAPERS = [
  { value: "a4", label: "A4 Portrait (210 × 297 mm)" },
  { value: "a5", label: "A5 Portrait (148 × 210 mm)" },
] as const;

const MARGINS = [
  { value: "narrow", label: "Compact (8 mm)" },
  { value: "normal", label: "Standard (12 mm)" },
  { value: "wide", label: "Spacious (16 mm)" },
] as const;

/** The table of goods: its style, its columns, the height of its rows. */
export function ItemsPanel({ designer: { design, change } }: PanelProps) {
  return (
    <>
      <PressChoice
        label="Table Visual Theme"
        columns={4}
        options={named(INV_TABLES)}
        value={design.table}
        onChange={(table) => change({ table })}
      />
      <FormField label="Visible Columns on Invoice Table">
        <div className="choices designer-columns">
          {INV_COLUMNS.map(({ id, name, always }) => {
            const isOn = design.columns.includes(id);
            return (
              <button
                key={id}
                type="button"
                className="choice"
                aria-pressed={isOn}
                disabled={always}
                onClick={() => change(setColumnEnabled(design, id, !isOn))}
              >
                <span className="flex items-center gap-1">
                  {isOn && <Check className="i-s" />}
                  {name}
                </span>
              </button>
            );
          })}
        </div>
      </FormField>
      <PressChoice
        label="Row Density & Vertical Spacing"
        options={DENSITIES}
        value={design.density}
        onChange={(density) => change({ density })}
      />
    </>
  );
}

/** Colour, layout, type and paper. */
export function StylePanel({ designer: { design, change, mode, slip, setRoll } }: PanelProps) {
  return (
    <>
      <FormField label="Brand Accent Palette">
        <Swatches value={design.accent} onChange={(accent) => change({ accent })} />
      </FormField>
      <PressChoice
        label="Header Structure Layout"
        columns={3}
        options={named(INV_LAYOUTS)}
        value={design.layout}
        onChange={(layout) => change({ layout })}
      />
      <PressChoice
        label="Typography System"
        columns={2}
        options={named(INV_FONTS)}
        value={design.font}
        onChange={(font) => change({ font })}
      />
      {mode === "receipt" ? (
        <Field label="Thermal Roll Size">
          <Select options={ROLLS} value={slip.paperMm === 58 ? "58" : "80"} onChange={(mm) => setRoll(Number(mm))} />
        </Field>
      ) : (
        <Field label="Paper Size">
          <Select options={PAPERS} value={design.paper} onChange={(paper) => change({ paper })} />
        </Field>
      )}
      <Field label="Document Margins">
        <Select options={MARGINS} value={design.margin} onChange={(margin) => change({ margin })} />
      </Field>
    </>
  );
}
