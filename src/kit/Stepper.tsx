import { Minus, Plus } from "lucide-react";
import type { ReactNode } from "react";
import { Btn } from "./Btn";

interface StepperProps {
  /** The names of the two buttons. */
  less: string;
  more: string;
  onStep: (direction: -1 | 1) => void;
  /** The figure, or a `NumberInput`. */
  children: ReactNode;
}

/** A quantity between a minus and a plus. */
export function Stepper({ less, more, onStep, children }: StepperProps) {
  return (
    <span className="stepper">
      <Btn tone="icon" aria-label={less} onClick={() => onStep(-1)}>
        <Minus />
      </Btn>
      {children}
      <Btn tone="icon" aria-label={more} onClick={() => onStep(1)}>
        <Plus />
      </Btn>
    </span>
  );
}
