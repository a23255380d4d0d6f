import { ChevronDown } from "lucide-react";
import { cn } from "@/base/classNames";
import { Badge } from "@/kit/Badge";
import { useT } from "@/language/useT";
import { changesOf, type Update } from "./plan/patches";
import type { ImportMode, PreviewLine } from "./plan/planImport";

interface PreviewRowProps {
  line: PreviewLine;
  mode: ImportMode;
  isOpen: boolean;
  onToggle: () => void;
}

/** One record as it will be written, in one line where there is room. That of a known record opens, and shows what changes. */
export function PreviewRow({ line: { row, name, summary, update }, mode, isOpen, onToggle }: PreviewRowProps) {
  const texts = (
    <>
      <span className="small min-w-5 tabular-nums">{row}</span>
      <span className="grow sm:flex sm:items-baseline sm:justify-between sm:gap-3">
        <b className="line-clamp-2 wrap-anywhere sm:line-clamp-1">{name}</b>
        <span className="small cut block tabular-nums">{summary}</span>
      </span>
      <Badge tone={update ? (mode === "update" ? "amber" : "gray") : "green"}>{update ? mode : "new"}</Badge>
      {update && <ChevronDown className={cn("i-s", isOpen && "rotate-180")} />}
    </>
  );
  const className = "row min-h-8 py-1";
  return (
    <li>
      {update ? (
        <button type="button" className={className} aria-expanded={isOpen} onClick={onToggle}>
          {texts}
        </button>
      ) : (
        <div className={className}>{texts}</div>
      )}
      {update && isOpen && <Changes update={update} isSkipped={mode === "skip"} />}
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
