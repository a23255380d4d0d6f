import { Check, TriangleAlert } from "lucide-react";
import { digitsUpTo } from "@/base/typed";
import { Field } from "@/kit/Field";
import { Fold } from "@/kit/Fold";
import { FormGrid } from "@/kit/Form";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import { STATES } from "../../shared/taxSplit";
import { placeFaults, type EDocCheck } from "./checks";
import { isSentElsewhere, type EDocMode, type TransportDetails } from "./transport";

interface TransportFieldsProps {
  invoice: Invoice;
  business: Business;
  transport: TransportDetails;
  mode: EDocMode;
  onChange: (transport: TransportDetails) => void;
}

const PINCODE = { inputMode: "numeric", clean: digitsUpTo(6) } as const;

/** From where to where the goods go, and who carries them. */
export function TransportFields({ onChange, ...papers }: TransportFieldsProps) {
  const { invoice, transport, mode } = papers;
  const field = (name: Exclude<keyof TransportDetails, "distance">) => ({
    value: transport[name],
    onChange: (text: string) => onChange({ ...transport, [name]: text }),
  });
  const faults = placeFaults(papers);
  const place = (name: keyof typeof faults) => ({ ...field(name), "aria-invalid": Boolean(faults[name]) });
  const isElsewhere = isSentElsewhere(invoice);
  const buyer = ` · ${invoice.billTo}`;
  return (
    <>
      <FormGrid className="items-end">
        <TextField label="Your pincode" {...PINCODE} {...place("fromPin")} />
        <TextField label="Your town / city" {...place("fromPlace")} />
        {isElsewhere && mode === "einv" && (
          <>
            <TextField label={`Buyer pincode${buyer}`} {...PINCODE} {...place("buyerPin")} />
            <TextField label="Buyer town / city" placeholder="e.g. Indore" {...place("buyerPlace")} />
          </>
        )}
        <TextField
          label={isElsewhere ? "Delivery pincode" : `Buyer pincode${buyer}`}
          {...PINCODE}
          {...place("toPin")}
        />
        <TextField
          label={isElsewhere ? "Delivery town / city" : "Buyer town / city"}
          placeholder="e.g. Indore"
          {...place("toPlace")}
        />
        {isElsewhere && (
          <Field label="Delivery state" className="span-all">
            <Select options={STATES} {...field("toState")} />
          </Field>
        )}
        <TextField
          label="Vehicle no"
          className="span-long"
          placeholder={mode === "ewb" ? "MH12AB1234" : "Optional, makes the e-way bill too"}
          clean={(text) => text.toUpperCase()}
          {...field("vehicleNo")}
        />
        <TextField
          label="Distance (km)"
          className="span-long"
          placeholder="0 = portal works it out"
          inputMode="numeric"
          clean={digitsUpTo(9)}
          value={String(transport.distance || "")}
          onChange={(text) => onChange({ ...transport, distance: Number(text) })}
        />
      </FormGrid>
      <Fold title="Transporter (optional)" open={mode === "ewb"}>
        <FormGrid onPhone={1}>
          <TextField
            label="Transporter ID (GSTIN / TRANSIN)"
            autoCapitalize="characters"
            clean={(text) => text.toUpperCase().slice(0, 15)}
            {...field("transporterId")}
          />
          <TextField label="Transporter name" {...field("transporterName")} />
        </FormGrid>
      </Fold>
    </>
  );
}

/** What stands in the file's way, in red, and what is worth knowing, in amber. */
export function Findings({ errors, warnings }: EDocCheck) {
  const line = (tone: string, Icon: typeof Check) => (text: string) => (
    <li key={text} className={`flex gap-2 ${tone}`}>
      <Icon className="i-s mt-0.5 shrink-0" />
      {text}
    </li>
  );
  return (
    <ul className="flex flex-col gap-1 text-sm" aria-live="polite">
      {errors.map(line("neg", TriangleAlert))}
      {warnings.map(line("text-warn", TriangleAlert))}
      {errors.length === 0 && line("pos font-bold", Check)("Ready for the portal")}
    </ul>
  );
}
