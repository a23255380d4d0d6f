import { numberOrNone } from "@/base/figures";
import { Field } from "@/kit/Field";
import { NumberInput } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { TextInput } from "@/kit/TextField";
import type { InvoiceItem } from "@/store/records/sales";
import { type DraftLine, withUnread } from "./draftLine";
import { type JewelleryNumber, weighed } from "./jewelleryLine";

/** Each with the purity that it usually has. */
const METALS = [
  { value: "", label: "—" },
  { value: "Gold", label: "Gold", purity: "22K" },
  { value: "Silver", label: "Silver", purity: "925" },
  { value: "Platinum", label: "Platinum" },
  { value: "Diamond", label: "Diamond Studded", purity: "18K" },
];

const PURITIES = [
  { value: "", label: "—" },
  { value: "24K", label: "24K (999)" },
  { value: "22K", label: "22K (916)" },
  { value: "20K", label: "20K (833)" },
  { value: "18K", label: "18K (750)" },
  { value: "14K", label: "14K (585)" },
  { value: "925", label: "925 Sterling Silver" },
  { value: "Silver", label: "Silver (Std)" },
];

const NUMBERS: readonly [field: JewelleryNumber, label: string, placeholder: string][] = [
  ["grossWt", "Gross Wt (g)", "0.00"],
  ["stoneWt", "Stone Wt (g)", "0.00"],
  ["netWt", "Net Wt (g)", "0.00"],
  ["metalRate", "Rate / g (₹)", "e.g. 7000"],
  ["wastagePct", "Wastage %", "e.g. 10"],
  ["makingCharge", "Making Charges (₹)", "e.g. 2500"],
  ["stoneValue", "Stone Value (₹)", "0"],
];

interface JewelleryFieldsProps {
  line: DraftLine;
  onChange: (edit: (line: InvoiceItem) => InvoiceItem) => void;
}

/** What a piece of jewellery is made of and weighs, from which its rate follows. */
export function JewelleryFields({ line, onChange }: JewelleryFieldsProps) {
  const patch = (fields: Partial<InvoiceItem>) => onChange((current) => ({ ...current, ...fields }));
  const ofMetal = (metal: string) =>
    patch({ metal: metal || undefined, purity: METALS.find(({ value }) => value === metal)?.purity });
  return (
    <fieldset className="line-jewellery" aria-label="Jewellery Specifications">
      <p>
        <b>Jewellery Specifications</b>{" "}
        <span className="small">Auto-calculates rate from weight, rate/g &amp; charges</span>
      </p>
      <Field label="Metal">
        <Select value={line.metal ?? ""} onChange={ofMetal} options={METALS} />
      </Field>
      <Field label="Purity">
        <Select
          value={line.purity ?? ""}
          onChange={(purity) => patch({ purity: purity || undefined })}
          options={PURITIES}
        />
      </Field>
      {NUMBERS.map(([field, label, placeholder]) => (
        <Field key={field} label={label}>
          <NumberInput
            label={label}
            placeholder={placeholder}
            value={line.unread?.[field] ?? line[field]}
            onChange={(typed) =>
              onChange((current) => withUnread(weighed(current, field, numberOrNone(typed)), field, typed))
            }
          />
        </Field>
      ))}
      <Field label="HUID (Hallmark ID)">
        <TextInput
          value={line.huid ?? ""}
          clean={(text) => text.toUpperCase()}
          onChange={(huid) => patch({ huid: huid || undefined })}
          placeholder="Alphanumeric"
          data-codes="other"
          autoComplete="off"
        />
      </Field>
      <Field label="Certificate / Lab Report" className="col-span-2">
        <TextInput
          value={line.certificate ?? ""}
          onChange={(certificate) => patch({ certificate: certificate || undefined })}
          placeholder="e.g. IGI-Cert#9921 / BIS Verified"
          data-codes="other"
          autoComplete="off"
        />
      </Field>
    </fieldset>
  );
}
