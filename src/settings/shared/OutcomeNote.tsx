import { CircleCheck } from "lucide-react";
import { ErrorNote, InfoNote } from "@/kit/Note";

/** What came of the last action of a card. */
export interface Said {
  tone: "ok" | "bad" | "plain";
  text: string;
}

/** How a change ended, in the card that asked for it. */
export function OutcomeNote({ tone, text }: Said) {
  if (tone === "bad") return <ErrorNote className="wrap-anywhere">{text}</ErrorNote>;
  return tone === "ok" ? (
    <output className="note bg-pos-soft wrap-anywhere">
      <CircleCheck className="text-pos" />
      {text}
    </output>
  ) : (
    <output>
      <InfoNote className="wrap-anywhere">{text}</InfoNote>
    </output>
  );
}
