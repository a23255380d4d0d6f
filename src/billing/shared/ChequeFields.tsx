import { useId } from "react";
import { fmtDate, todayISO } from "@/base/dates";
import { dateFault, digitsUpTo } from "@/base/typed";
import { optionalDate } from "@/kit/DateField";
import { TextInput } from "@/kit/TextField";
import { BAD_CHEQUE_NO, type ChequeForm } from "./cheque";

interface ChequeFieldsProps {
  value: ChequeForm;
  onChange: (value: ChequeForm) => void;
  /** What `chequeOf` had against it. */
  error?: string;
}

/** The number, the bank and the date of a cheque. */
export function ChequeFields({ value, onChange, error }: ChequeFieldsProps) {
  const note = useId();
  const wrong = { "aria-invalid": true, "aria-describedby": note };
  const today = todayISO();
  // A PC in US English takes 05/06 for the 6th of May.
  const day = value.date !== today && !dateFault(value.date) && `${fmtDate(value.date)} · `;
  const hint =
    value.date > today
      ? "Post-dated: it shows under Bank & cheques until it clears."
      : "Track it under Bank & cheques; mark it cleared or bounced there.";

  return (
    <div className="@container">
      <div className="grid gap-2 @xs:grid-cols-2 @md:grid-cols-3">
        <TextInput
          aria-label="Cheque number"
          placeholder="Cheque no."
          inputMode="numeric"
          autoComplete="off"
          clean={digitsUpTo(6)}
          value={value.no}
          onChange={(no) => onChange({ ...value, no })}
          {...(error === BAD_CHEQUE_NO && wrong)}
        />
        <TextInput
          aria-label="Cheque bank"
          placeholder="Bank (optional)"
          value={value.bank}
          onChange={(bank) => onChange({ ...value, bank })}
        />
        <TextInput
          type="date"
          aria-label="Cheque date"
          className="@max-md:col-span-full"
          {...optionalDate(value.date, (date) => onChange({ ...value, date }))}
          {...(error && error !== BAD_CHEQUE_NO && wrong)}
        />
        <p id={note} aria-live="polite" className={`col-span-full ${error ? "error" : "hint"}`}>
          {!error && day}
          {error || hint}
        </p>
      </div>
    </div>
  );
}
