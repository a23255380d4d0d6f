import { useRef } from "react";
import { flushSync } from "react-dom";
import { faultIn } from "@/base/figures";
import { TDS_SECTIONS } from "@/compliance/shared/tds";
import { Btn } from "@/kit/Btn";
import { NumberInput } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { useT } from "@/language/useT";
import type { TdsForm } from "./paymentEntry";

const SECTIONS = TDS_SECTIONS.map(({ code, label }) => ({ value: code, label }));

const TEXTS = {
  customer: {
    add: "+ TDS deducted by the party",
    hint: "Counts as paid on the bill. Check it in your Form 26AS, then claim it in your income-tax return.",
  },
  you: {
    add: "+ TDS you deducted",
    hint: "Counts as paid to the supplier. Deposit it to the government by the 7th of next month.",
  },
};

interface TdsFieldProps {
  value: TdsForm;
  onChange: (value: TdsForm) => void;
  /** Who holds the tax back. */
  who: keyof typeof TEXTS;
}

/** The part of a payment that was held back as tax, and under which section. */
export function TdsField({ value, onChange, who }: TdsFieldProps) {
  const t = useT();
  const frame = useRef<HTMLDivElement>(null);
  const fault = faultIn(value);
  /** The pressed button goes away, so the cursor moves on to what takes its place. */
  const turn = (to: Partial<TdsForm>) => {
    flushSync(() => onChange({ ...value, ...to }));
    frame.current?.querySelector<HTMLElement>("input, button")?.focus();
  };

  return (
    <div ref={frame} className="grid grid-cols-[7rem_minmax(0,1fr)_auto] items-center gap-2">
      {value.on ? (
        <>
          <NumberInput
            label="TDS amount"
            placeholder="TDS ₹"
            value={value.amount}
            onChange={(amount) => onChange({ ...value, amount })}
          />
          <Select
            aria-label="TDS section"
            options={SECTIONS}
            value={value.section}
            onChange={(section) => onChange({ ...value, section })}
          />
          <Btn tone="quiet" onClick={() => turn({ on: false, amount: undefined })}>
            {t("st_remove")}
          </Btn>
          <p className={`col-span-full ${fault ? "error" : "hint"}`}>{fault || TEXTS[who].hint}</p>
        </>
      ) : (
        <Btn tone="quiet" className="col-span-full -ms-2 justify-self-start" onClick={() => turn({ on: true })}>
          {TEXTS[who].add}
        </Btn>
      )}
    </div>
  );
}
