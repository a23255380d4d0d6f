import { useState } from "react";
import { faultIn, numberOf, readNumber, type Typed } from "@/base/figures";
import type { TypedMonth } from "@/base/months";
import { dateFault } from "@/base/typed";
import { DateField } from "../DateField";
import { MonthField } from "../MonthField";
import { ListField, NotesField } from "../fields";
import { FormGrid, FormSection } from "../Form";
import { ErrorNote } from "../Note";
import { NumberField, NumberInput } from "../NumberInput";
import { PhoneField } from "../PhoneInput";
import { Stepper } from "../Stepper";
import type { Samples } from "./samples";
import { Section } from "./Section";

const MODES = ["UPI", "Cash", "Bank"].map((mode) => ({ value: mode, label: mode }));

/** Figures, a date and a phone, as a small form that says why it would not save. */
export function TypedFields({ say }: { say: Samples }) {
  const [rate, setRate] = useState<Typed>(2150);
  const [qty, setQty] = useState(readNumber("12+1", { label: "Qty" }));
  const [stock, setStock] = useState<Typed>(-4);
  const [date, setDate] = useState("0026-10-10");
  const [month, setMonth] = useState<TypedMonth>("2028-03");
  const [phone, setPhone] = useState("");
  const [mode, setMode] = useState("UPI");
  const [note, setNote] = useState("");
  const fault = faultIn([rate, qty, stock]) || dateFault(date);

  return (
    <Section title="Figures, dates, phones" sub="What cannot be read stays as typed, is marked, and blocks saving.">
      <div className="grid grid-cols-2 gap-x-3 gap-y-4 sm:grid-cols-4">
        <NumberField label={say.rate} value={rate} onChange={setRate} placeholder="0" />
        <NumberField label="Qty" value={qty} onChange={setQty} />
        <DateField label="Date" value={date} onChange={setDate} />
        <MonthField label="Expiry" value={month} onChange={setMonth} />
        <PhoneField label="Phone" value={phone} onChange={setPhone} placeholder="10-digit" />
        <Stepper less="Decrease" more="Increase" onStep={(step) => setStock(numberOf(stock) + step)}>
          <NumberInput label={say.inStock} value={stock} onChange={setStock} signed />
        </Stepper>
        {fault && <ErrorNote className="col-span-full">{fault}</ErrorNote>}
      </div>
      <FormSection title="Terms" aside="Optional">
        <FormGrid>
          <ListField label="Paid by" value={mode} onChange={setMode} options={MODES} />
          <NotesField label="Note" value={note} onChange={setNote} />
        </FormGrid>
      </FormSection>
    </Section>
  );
}
