import { PressChoice } from "@/kit/Choice";
import { Field } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { SwitchRow } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { GST_STATE_CODES, INDIAN_STATES } from "@/store/gst/states";
import { SAMPLE_DUE_DATE, SAMPLE_TERMS, TRADE_INPUTS } from "../sample";
import { BlockSwitch, LinesField, type PanelProps, ReadOnlyField } from "./controls";

const CODES = new Map(GST_STATE_CODES.map(({ name, code }) => [name.replaceAll("&", "and"), code]));
const PLACES = INDIAN_STATES.map((name) => `${name} (${CODES.get(name)})`).map((label) => ({ value: label, label }));

const REGIMES = [
  { value: "cgst-sgst", label: "Intra-State (CGST + SGST)" },
  { value: "igst", label: "Inter-State (IGST)" },
] as const;

const CHARGES = [
  ["shipping", "Shipping Fee (₹)"],
  ["packaging", "Packaging Fee (₹)"],
  ["discount", "Trade Discount (₹)"],
] as const;

/** The buyer of the sample, and whether bills name a place of delivery. */
export function CustomerPanel({ designer }: PanelProps) {
  const t = useT();
  const { design, inputs, tryOut } = designer;
  const text = (field: "buyer" | "phone" | "gstin" | "address" | "shipTo") => ({
    value: inputs[field],
    onChange: (typed: string) => tryOut({ [field]: typed }),
  });
  return (
    <>
      <FormGrid onPhone={1}>
        <TextField label="Customer / Buyer Name" placeholder={`e.g. ${TRADE_INPUTS.buyer}`} {...text("buyer")} />
        <TextField label="Customer Phone" placeholder={TRADE_INPUTS.phone} inputMode="tel" {...text("phone")} />
        <TextField label={t("inv_buyer_gstin")} placeholder={TRADE_INPUTS.gstin} {...text("gstin")} />
        <Field label="Place of Supply">
          <Select
            options={PLACES}
            value={inputs.placeOfSupply}
            onChange={(placeOfSupply) => tryOut({ placeOfSupply })}
          />
        </Field>
      </FormGrid>
      <LinesField
        label="Billing Address"
        rows={2}
        placeholder="Customer registered billing address"
        {...text("address")}
      />
      <BlockSwitch
        designer={designer}
        block="shipto"
        label="Separate Shipping Address (Ship To)"
        sub="Enable when delivery or warehouse location differs from billing address"
      />
      {design.blocks.includes("shipto") && (
        <LinesField label="Shipping Address" rows={2} placeholder="Delivery or warehouse address" {...text("shipTo")} />
      )}
    </>
  );
}

/** The number and the dates of the sample. */
export function MetaPanel({ designer: { inputs, tryOut } }: PanelProps) {
  return (
    <>
      <FormGrid onPhone={1}>
        <TextField
          label="Invoice Prefix"
          placeholder="INV-2026-"
          value={inputs.prefix}
          onChange={(prefix) => tryOut({ prefix })}
        />
        <ReadOnlyField label="Sample Invoice Number" value={`${inputs.prefix}001`} />
      </FormGrid>
      <SwitchRow
        label="Reverse Charge (RCM)"
        sub="Is tax payable on reverse charge basis under Section 9(3)/9(4)?"
        on={inputs.reverseCharge}
        onChange={(reverseCharge) => tryOut({ reverseCharge })}
      />
      <FormGrid onPhone={1}>
        <ReadOnlyField label="Default Payment Terms" value={SAMPLE_TERMS} />
        <ReadOnlyField label="Sample Due Date" value={SAMPLE_DUE_DATE} />
      </FormGrid>
    </>
  );
}

/** How the sample is taxed and rounded, and whether bills sum up the tax of each HSN code. */
export function TaxesPanel({ designer }: PanelProps) {
  const { inputs, tryOut } = designer;
  return (
    <>
      <PressChoice
        label="Tax Regime Simulation"
        options={REGIMES}
        value={inputs.taxType}
        onChange={(taxType) => tryOut({ taxType })}
      />
      <BlockSwitch
        designer={designer}
        block="hsn"
        label="HSN-wise GST Breakup Table"
        sub="Print detailed tax slab summary and HSN code breakdown in invoice footer"
      />
      <SwitchRow
        label="Round Off Grand Total"
        sub="Automatically round invoice grand total to nearest integer rupee"
        on={inputs.roundOff}
        onChange={(roundOff) => tryOut({ roundOff })}
      />
    </>
  );
}

/** The charges and the discount of the sample. */
export function ChargesPanel({ designer: { inputs, tryOut } }: PanelProps) {
  return (
    <FormGrid columns={3} onPhone={1}>
      {CHARGES.map(([field, label]) => (
        <NumberField
          key={field}
          label={label}
          signed
          value={inputs[field]}
          onChange={(typed) => tryOut({ [field]: typed })}
        />
      ))}
    </FormGrid>
  );
}
