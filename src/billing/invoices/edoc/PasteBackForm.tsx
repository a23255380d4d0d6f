import { useState } from "react";
import { dateFault, digitsUpTo } from "@/base/typed";
import { Btn } from "@/kit/Btn";
import { DateField } from "@/kit/DateField";
import { Field, inputCls } from "@/kit/Field";
import { Form, FormGrid } from "@/kit/Form";
import { ErrorNote } from "@/kit/Note";
import { TextField } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import type { Invoice } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { checkPasteBack } from "./pasteBack";
import type { EDocMode } from "./transport";

const NAMES = ["ewbNo", "ewbValidTill", "irn", "ackNo", "ackDate", "signedQr"] as const;
type Numbers = Pick<Invoice, (typeof NAMES)[number]>;

/** The portal's numbers without white space. An empty one is named all the same: that clears it on the invoice. */
const cleaned = (numbers: Numbers): Numbers =>
  Object.fromEntries(NAMES.map((name) => [name, numbers[name]?.replace(/\s/g, "") || undefined]));

/** The numbers that the portal gave. Those of the e-invoice stay, and are saved, while the other tab is open. */
export function PasteBackForm({ invoice, mode }: { invoice: Invoice; mode: EDocMode }) {
  const [typed, setTyped] = useState(() => cleaned(invoice));
  const [error, setError] = useState("");
  const { book, busy } = useBooking();
  const field = (name: keyof Numbers) => ({
    value: typed[name] ?? "",
    onChange: (text: string) => setTyped({ ...typed, [name]: text }),
  });
  const signedQr = field("signedQr");
  const before = cleaned(invoice);

  function save() {
    const numbers = cleaned(typed);
    const fault =
      checkPasteBack(numbers) ||
      dateFault(numbers.ackDate ?? "", { label: "Ack date", optional: true }) ||
      dateFault(numbers.ewbValidTill ?? "", { label: "Valid till", optional: true });
    setError(fault);
    if (fault) return;
    book({
      write() {
        useBiz.getState().setInvoiceEDoc(invoice.id, numbers);
        return true;
      },
      stored: () => toast("Saved. It prints on the invoice now."),
    });
  }

  return (
    <Form onSave={save}>
      <Unsaved draft={cleaned(typed)} saved={before} question="Discard these details?" />
      <FormGrid>
        {mode === "einv" && (
          <>
            <TextField
              label="IRN"
              className="span-all"
              placeholder="64 characters"
              clean={(text) => text.trim()}
              {...field("irn")}
            />
            <TextField label="Ack no" inputMode="numeric" clean={digitsUpTo(Infinity)} {...field("ackNo")} />
            <DateField label="Ack date" optional {...field("ackDate")} />
            <Field label="Signed QR code (optional, prints as a QR)" className="span-all">
              <textarea
                className={inputCls}
                rows={2}
                spellCheck={false}
                placeholder="Long text starting with eyJ…"
                value={signedQr.value}
                onChange={(event) => signedQr.onChange(event.target.value)}
              />
            </Field>
          </>
        )}
        <TextField
          label="E-way bill no"
          placeholder="12 digits"
          inputMode="numeric"
          clean={digitsUpTo(12)}
          {...field("ewbNo")}
        />
        <DateField label="Valid till" optional {...field("ewbValidTill")} />
      </FormGrid>
      {error && <ErrorNote>{error}</ErrorNote>}
      <Btn type="submit" tone="ghost" disabled={!typed.ewbNo && !typed.irn && !before.ewbNo && !before.irn} busy={busy}>
        Save to invoice
      </Btn>
    </Form>
  );
}
