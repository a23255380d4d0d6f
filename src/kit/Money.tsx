import { cn } from "@/base/classNames";
import { inr } from "@/base/money";

interface MoneyProps {
  value: number;
  /** "lg" for totals, "xl" for the one figure of a page: there the ₹ and the paise step back. */
  size?: "lg" | "xl";
  /** Shows a negative amount in the warning colour. */
  invade?: boolean;
  className?: string;
}

/** An amount in rupees. */
export function Money({ value, size, invade, className }: MoneyProps) {
  const text = inr(value);
  const [, sign, rupees, paise] = /^(-?₹)([^.]*)(.*)$/.exec(text) ?? ["", "", text, ""];
  return (
    <b className={cn("money", size && `money-${size}`, invade && value < 0 && "neg", className)}>
      {size ? (
        <>
          <small>{sign}</small>
          {rupees}
          {paise && <small>{paise}</small>}
        </>
      ) : (
        text
      )}
    </b>
  );
}
