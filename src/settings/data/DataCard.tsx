import { CircleCheck } from "lucide-react";
import type { ReactNode } from "react";
import { Badge } from "@/kit/Badge";
import { Card } from "@/kit/Card";
import { ErrorNote, InfoNote } from "@/kit/Note";

/** What came of the last thing that a card did. */
export interface Said {
  tone: "ok" | "bad" | "plain";
  text: string;
}

interface DataCardProps {
  icon: ReactNode;
  title: string;
  isOn?: boolean;
  /** At the right end of the heading. */
  action?: ReactNode;
  said: Said | null;
  children: ReactNode;
}

/** One card of the page, with its message last. */
export function DataCard({ icon, title, isOn, action, said, children }: DataCardProps) {
  return (
    <Card as="section" aria-label={title} className="grid max-w-2xl gap-3">
      <header className="flex items-center gap-3">
        <span className="avatar">{icon}</span>
        <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-2">
          <h2 className="title">{title}</h2>
          {isOn && <Badge tone="green">ON</Badge>}
        </div>
        {action}
      </header>
      {children}
      {said && <Message {...said} />}
    </Card>
  );
}

function Message({ tone, text }: Said) {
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

/** An ISO time as the clock of this device showed it. */
export const localTime = (time: string) => new Date(time).toLocaleString("en-IN");
