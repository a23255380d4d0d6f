import { ChevronDown, TriangleAlert } from "lucide-react";
import type { MouseEvent, ReactNode, Ref } from "react";
import { cn } from "@/base/classNames";
import { Money } from "./Money";
import { prefersReducedMotion } from "./reducedMotion";

interface BillSheetProps {
  /** The fields and the lines. */
  children: ReactNode;
  /** What it comes to and how it is paid: `Sums`, a few fields, warnings. */
  sums: ReactNode;
  /** A `FormFoot` with a `BillTotal` in it. */
  foot: ReactNode;
  /** The bill as it will print: a middle column when wide, else in place of the fields. The keys reach it last. */
  print?: ReactNode;
  className?: string;
  ref?: Ref<HTMLDivElement>;
}

/** A form with lines of goods, in a large `Modal`: one column on a phone, the sums at its side when wide. Enter saves nothing. */
export function BillSheet({ children, sums, foot, print, ref, className }: BillSheetProps) {
  return (
    <div ref={ref} className={cn("bill", Boolean(print) && "has-print", className)}>
      <div className="bill-form">{children}</div>
      <div className="bill-sums">{sums}</div>
      {foot}
      {print && <div className="bill-print">{print}</div>}
    </div>
  );
}

interface BillTotalProps {
  label: string;
  /** Left out where the save button tells it. */
  value?: number;
  /** How the bill is paid, in the words of that choice. */
  pay?: string;
  /** Beside the sums stands something that should be read before saving. */
  warns?: boolean;
}

/**
 * The total in the foot of a bill, and how it is paid. A press leads to that choice, the field with the class
 * "bill-pay", and without one to the sums.
 */
export function BillTotal({ label, value, pay, warns }: BillTotalProps) {
  return (
    <button type="button" className="bill-total" title="Sums and payment" onClick={leadToPayment}>
      <span className="cap">
        {label}
        {warns ? <TriangleAlert className="warn" /> : !pay && <ChevronDown />}
      </span>{" "}
      {value !== undefined && <Money value={value} size="lg" />}{" "}
      {pay && (
        <span className="bill-total-pay">
          {pay}
          <ChevronDown />
        </span>
      )}
    </button>
  );
}

function leadToPayment({ currentTarget }: MouseEvent) {
  const dialog = currentTarget.closest(".dialog");
  const choice = dialog?.querySelector(".bill-pay");
  const chosen = choice?.querySelector<HTMLElement>("input:checked, [aria-pressed=true]");
  (chosen ?? choice?.querySelector<HTMLElement>("input, button"))?.focus({ preventScroll: true });
  (choice ?? dialog?.querySelector(".bill-sums"))?.scrollIntoView({
    behavior: prefersReducedMotion() ? "auto" : "smooth",
    block: choice ? "center" : "start",
  });
}
