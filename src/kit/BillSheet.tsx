import { ChevronDown, TriangleAlert } from "lucide-react";
import type { ReactNode, Ref } from "react";
import { cn } from "@/base/classNames";
import { Money } from "./Money";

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

/** The total in the foot of a `BillSheet` while the sums are out of sight; a press leads to them. */
export function BillTotal({ label, value, warns }: { label: string; value: number; warns?: boolean }) {
  return (
    <button
      type="button"
      className="bill-total"
      title="Sums and payment"
      onClick={({ currentTarget }) =>
        currentTarget.closest(".bill")?.querySelector(".bill-sums")?.scrollIntoView({ behavior: "smooth" })
      }
    >
      <span className="cap">
        {label}
        {warns ? <TriangleAlert className="warn" /> : <ChevronDown />}
      </span>
      <Money value={value} />
    </button>
  );
}
