import { type ComponentProps, type FocusEvent, useState } from "react";
import { cn } from "@/base/classNames";
import type { Typed } from "@/base/figures";
import { inr } from "@/base/money";
import { Btn, type BtnProps } from "@/kit/Btn";
import { FormField } from "@/kit/Field";
import { Money } from "@/kit/Money";
import { NumberField, NumberInput } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { useFigurePress } from "@/kit/useFigurePress";

export const JEWELLERY_PAY_MODES = ["Cash", "UPI", "Card", "Bank", "Gold", "Other"] as const;

/** A number field whose figure the first key replaces, also after a press into it. */
export function Figure(props: ComponentProps<typeof NumberField>) {
  return <NumberField onFocus={selectAll} {...useFigurePress()} {...props} />;
}

/** The same without a caption. */
export function BareFigure(props: ComponentProps<typeof NumberInput>) {
  return <NumberInput onFocus={selectAll} {...useFigurePress()} {...props} />;
}

const selectAll = ({ target }: FocusEvent<HTMLInputElement>) => target.select();

/** The small button of a figure. Tab passes it over, and leads to it from the emptied field only. */
export function FigureButton({ figure, ...rest }: BtnProps & { figure: Typed }) {
  // While it has the focus it stays in the order, or Shift+Tab would not find back to the field.
  const [isHere, setIsHere] = useState(false);
  const tabIndex = isHere || figure === undefined ? 0 : -1;
  return <Btn tabIndex={tabIndex} onFocus={() => setIsHere(true)} onBlur={() => setIsHere(false)} {...rest} />;
}

interface WordFieldProps {
  label: string;
  words: readonly string[];
  value: string;
  onChange: (word: string) => void;
}

/** One of a few words. One that the bill holds and the list does not is shown all the same. */
export function WordField({ label, words, value, onChange }: WordFieldProps) {
  const options = (words.includes(value) ? words : [value, ...words]).map((word) => ({ value: word, label: word }));
  return (
    <FormField label={label}>
      <Select value={value} onChange={onChange} options={options} />
    </FormField>
  );
}

interface SummaryRowProps {
  label: string;
  value: number;
  look?: "bold" | "total";
  className?: string;
}

/** One line of a list of amounts, `<div className="sums">`. */
export function SummaryRow({ label, value, look, className }: SummaryRowProps) {
  return (
    <div className={cn(look === "total" && "total", look === "bold" && "font-bold text-ink", className)}>
      <span>{label}</span>
      {look === "total" ? <Money value={value} size="lg" /> : <span className="tabular-nums">{inr(value || 0)}</span>}
    </div>
  );
}
