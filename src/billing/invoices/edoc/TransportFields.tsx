import { Check, TriangleAlert } from "lucide-react";
import { digitsUpTo } from "@/base/typed";
import { missingPlaces, type EDocCheck } from "./checks";
import type { EDocMode, TransportDetails } from "./transport";
import { Fold } from "@/kit/Fold";
import { FormGrid } from "@/kit/Form";
import { TextField } from "@/kit/TextField";

interface TransportFieldsProps {
  value: TransportDetails;
  onChange: (value: TransportDetails) => void;
  buyer: string;
  mode: EDocMode;
}

const PINCODE = { inputMode: "numeric", clean: digitsUpTo(6) } as const;

/** From where to where the goods go, and who carries them. */
export function TransportFields({ value, onChange, buyer, mode }: TransportFieldsProps) {
  const field = (name: Exclude<keyof TransportDetails, "distance">) => ({
    value: value[name],
    onChange: (text: string) => onChange({ ...value, [name]: text }),
  });
  const isMissing = missingPlaces(value);
  const place = (name: keyof typeof isMissing) => ({ ...field(name), "aria-invalid": isMissing[name] });
  return (
    <>
      <FormGrid className="items-end">
        <TextField label="Your pincode" {...PINCODE} {...place("fromPin")} />
        <TextField label="Your town / city" {...place("fromPlace")} />
        <TextField label={`Buyer pincode · ${buyer}`} {...PINCODE} {...place("toPin")} />
        <TextField label="Buyer town / city" placeholder="e.g. Indore" {...place("toPlace")} />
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
          value={String(value.distance || "")}
          onChange={(text) => onChange({ ...value, distance: Number(text) })}
        />
      </FormGrid>
      <Fold title="Transporter (optional)">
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
