import { ArrowRight } from "lucide-react";
import { type ComponentProps, type KeyboardEvent, type ReactNode, useId, useLayoutEffect, useRef } from "react";
import { belongsToWord } from "@/kit/belongsToWord";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { ErrorNote } from "@/kit/Note";
import { onFirstClick } from "@/kit/onFirstClick";
import { focusForKeys } from "@/kit/useDialog";
import type { Setup } from "./setup";

interface StepProps {
  chip: ReactNode;
  title: string;
  sub: string;
  /** Stands beside the heading, or below it on a phone. */
  aside?: ReactNode;
  /** The buttons, the main one last. */
  buttons: ReactNode;
  /** Why the main button waits. */
  hint?: string | false;
  launch?: Setup["launch"];
  children: ReactNode;
}

/** Where Enter stops on its way through a step: fields, the chosen one of each choice, and the button that goes on. */
const STOPS = "input:not([type=file], [readonly]), select, [aria-pressed=true], [data-stop]";

/** One screen of the wizard. It opens at its top, with the caret where a keyboard goes on. */
export function Step({ chip, title, sub, aside, buttons, hint, launch, children }: StepProps) {
  const frame = useRef<HTMLDivElement>(null);
  const heading = useId();
  useLayoutEffect(() => {
    window.scrollTo(0, 0);
    focusForKeys(frame.current!.querySelector<HTMLElement>(STOPS));
  }, []);

  return (
    <div ref={frame} className="wiz-step" role="presentation" onKeyDown={goToNextStop}>
      <div className="wiz-top">
        <div className="wiz-head">
          <p className="cap">{chip}</p>
          <h1 id={heading}>{title}</h1>
          <p className="text-pretty text-muted">{sub}</p>
        </div>
        {aside}
      </div>
      <Card as="section" className="wiz-card" aria-labelledby={heading}>
        {children}
      </Card>
      <footer>
        {launch === "failed" && <ErrorNote>Could not save. Try again.</ErrorNote>}
        <div className="wiz-buttons">{buttons}</div>
        {hint && <p className="small text-end">{hint}</p>}
      </footer>
    </div>
  );
}

/** The main button of a step. */
export function NextButton({ children, onClick, ...button }: ComponentProps<typeof Btn> & { onClick: () => void }) {
  return (
    // A double click must not skip the next step, whose button stands in the same place.
    <Btn data-stop {...button} onClick={onFirstClick(onClick)}>
      {children}
      <ArrowRight />
    </Btn>
  );
}

function goToNextStop(event: KeyboardEvent<HTMLElement>) {
  const { currentTarget } = event;
  const target = event.target as HTMLElement;
  if (event.key !== "Enter" || belongsToWord(event)) return;
  if (!target.matches(STOPS) || target.matches("[data-stop]")) return;
  const stops = [...currentTarget.querySelectorAll<HTMLElement>(STOPS)];
  event.preventDefault();
  stops[stops.indexOf(target) + 1]?.focus();
}
