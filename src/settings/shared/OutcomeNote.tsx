import { CircleCheck, TriangleAlert } from "lucide-react";
import type { ReactNode } from "react";

/** What came of the last action of a card. */
export interface Said {
  ok: boolean;
  text: string;
}

/** How a change ended, in the card that asked for it. */
export function OutcomeNote({ ok, children }: { ok: boolean; children: ReactNode }) {
  return ok ? (
    <output className="note bg-pos-soft">
      <CircleCheck className="text-pos" />
      {children}
    </output>
  ) : (
    <p className="note note-error" role="alert">
      <TriangleAlert />
      {children}
    </p>
  );
}
