import { ChevronLeft, ChevronRight, Minus, Plus, Trash2 } from "lucide-react";
import type { ReactNode } from "react";
import { Btn } from "./Btn";

interface StepperProps {
  /** The names of the two buttons. */
  less: string;
  more: string;
  /** One step down takes the thing away: the minus is a bin. */
  removes?: boolean;
  onStep: (direction: -1 | 1) => void;
  /** The figure, or a `NumberInput`. */
  children: ReactNode;
}

/** A quantity between a minus and a plus. */
export function Stepper({ less, more, removes, onStep, children }: StepperProps) {
  return (
    <span className="stepper">
      <Btn tone="icon" aria-label={less} onClick={() => onStep(-1)}>
        {removes ? <Trash2 /> : <Minus />}
      </Btn>
      {children}
      <Btn tone="icon" aria-label={more} onClick={() => onStep(1)}>
        <Plus />
      </Btn>
    </span>
  );
}

interface PeriodStepperProps {
  /** The name of the group, where its input does not say it, and those of its two buttons. */
  label?: string;
  previous: string;
  next: string;
  nextDisabled?: boolean;
  onStep: (direction: -1 | 1) => void;
  /** The input of a day or a month. */
  children: ReactNode;
}

/** A day or a month between an arrow back and an arrow on. */
export function PeriodStepper({ label, previous, next, nextDisabled, onStep, children }: PeriodStepperProps) {
  return (
    <fieldset className="stepper stepper-period" aria-label={label}>
      <Btn tone="icon" aria-label={previous} onClick={() => onStep(-1)}>
        <ChevronLeft />
      </Btn>
      {children}
      <Btn tone="icon" aria-label={next} disabled={nextDisabled} onClick={() => onStep(1)}>
        <ChevronRight />
      </Btn>
    </fieldset>
  );
}
