import { ChevronDown } from "lucide-react";
import { cn } from "@/base/classNames";
import { Badge } from "@/kit/Badge";
import { Row } from "@/kit/Row";
import { useT } from "@/language/useT";
import type { Fate, ImportMode } from "./plan/buildImportBatch";
import { changesOf, type Update } from "./plan/patches";

interface PreviewRowProps {
  row: number;
  name: string;
  summary: string;
  fate: Fate;
  mode: ImportMode;
  isOpen: boolean;
  onToggle: () => void;
}

const TONES = { new: "green", update: "amber", skip: "gray" } as const;

/** One record of the file. That of a known record opens, and shows what changes. */
export function PreviewRow({ row, name, summary, fate, mode, isOpen, onToggle }: PreviewRowProps) {
  const isKnown = typeof fate === "object";
  const word = isKnown ? mode : fate;
  const line = {
    start: <span className="small min-w-5 tabular-nums">{row}</span>,
    title: name,
    sub: summary,
    end: (
      <span className="flex items-center gap-2">
        <Badge tone={TONES[word]}>{word}</Badge>
        <ChevronDown className={cn("i-s", !isKnown && "invisible", isOpen && "rotate-180")} />
      </span>
    ),
  };
  return (
    <li>
      {isKnown ? <Row as="button" aria-expanded={isOpen} onClick={onToggle} {...line} /> : <Row {...line} />}
      {isKnown && isOpen && <Changes update={fate} isSkipped={mode === "skip"} />}
    </li>
  );
}

function Changes({ update, isSkipped }: { update: Update; isSkipped: boolean }) {
  const t = useT();
  const changes = changesOf(update);
  return (
    <div className="grid grid-cols-1 gap-1 bg-soft px-(--card-pad) py-3">
      {changes.length === 0 && <p className="small">{t("imp_no_change")}</p>}
      {changes.map(({ label, from, to }) => (
        <p key={label} className="flex items-baseline justify-between gap-3">
          <span className="small shrink-0">{label}</span>
          <span className="text-end wrap-anywhere">
            <s className="text-muted">{from}</s> → <b>{to}</b>
          </span>
        </p>
      ))}
      {isSkipped && <p className="small">{t("imp_skip_note")}</p>}
    </div>
  );
}
