import { ChevronDown } from "lucide-react";
import { type ReactNode, useState } from "react";
import { cn } from "@/base/classNames";

interface FormPartProps {
  title: string;
  /** What the part comes to, in a line. On a phone it stands in place of the fields until it is pressed. */
  summary: ReactNode;
  /** On a phone, the summary stands in the heading and not below the field that always shows. */
  summaryInHead?: boolean;
  /** What the button says on a wide screen, where it opens only the rare fields. */
  rare?: string;
  /** Something inside has to be seen. */
  keepsOpen?: boolean;
  head?: ReactNode;
  className?: string;
  children: ReactNode;
}

/** A part of the invoice form. What is known is one line; what you are editing is open. */
export function FormPart({
  title,
  summary,
  summaryInHead,
  rare,
  keepsOpen = false,
  head,
  className,
  children,
}: FormPartProps) {
  const [isOpen, setIsOpen] = useState(keepsOpen);
  const [showsRare, setShowsRare] = useState(false);
  // It stays open once the fault is mended: the cursor is still in there.
  if (keepsOpen && !isOpen) setIsOpen(true);
  const fold = (className: string, text: ReactNode, isOn: boolean, change: (on: boolean) => void) => (
    <button type="button" className={cn("part-fold", className)} aria-expanded={isOn} onClick={() => change(!isOn)}>
      <span className="cut">{text}</span>
      <ChevronDown className="i-s" />
    </button>
  );
  const narrowFold = fold("part-narrow", summary, isOpen, setIsOpen);

  return (
    <section className={cn("part", !isOpen && "is-folded", showsRare && "shows-rare", className)}>
      <header>
        <h3>{title}</h3>
        {summaryInHead && narrowFold}
        {rare && fold("part-wide btn btn-quiet", rare, showsRare, setShowsRare)}
        {head}
      </header>
      {children}
      {!summaryInHead && narrowFold}
    </section>
  );
}
