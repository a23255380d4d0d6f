import { Fragment, useState } from "react";
import { counted } from "@/base/counted";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Sums } from "@/kit/Ledger";
import { WarnNote } from "@/kit/Note";
import { Segmented } from "@/kit/Segmented";
import { Stat } from "@/kit/Stat";
import { useT } from "@/language/useT";
import type { FileViewProps } from "./FileView";
import { type ImportPlan, SHOWN_FIRST } from "./plan/planImport";
import { PreviewRow } from "./PreviewRow";
import { QuestionField } from "./QuestionField";
import { idOf, quoted } from "./questions";
import { RowNotes } from "./RowNotes";

interface PreviewCardProps extends FileViewProps {
  plan: ImportPlan;
  busy: boolean;
  onImport: () => void;
}

const MODES = [
  { value: "update", label: "Update existing" },
  { value: "skip", label: "Skip existing" },
] as const;

/** What the import will do, what it still has to know, and the button that does it. */
export function PreviewCard({ file, actions, plan, mode, onMode, busy, onImport }: PreviewCardProps) {
  const t = useT();
  const [openRow, setOpenRow] = useState<number>();
  const { added, updated, count, lines, moreLines, newParties, sums, losses, notes, questions, reading } = plan;
  const { answers } = file;
  const errors = notes.filter(({ isError }) => isError).length;
  const updates = file.kind !== "bills";
  const hasKnown = updates && (updated > 0 || mode === "skip");
  const open = [...questions, ...(reading ? [reading] : [])].filter((question) => !answers[idOf(question)]?.length);

  return (
    <Card as="section" pad="none" aria-label={t("inv_preview")} className="rows">
      <div className="grid grid-cols-3 divide-x">
        <Stat label={t("st_new")} value={added} />
        <Stat label={updates ? (mode === "update" ? "Update" : t("skip")) : "Already in"} value={updated} />
        <Stat label="Errors" value={errors} tone={errors ? "neg" : "ink"} />
      </div>
      {questions.map((question) => (
        <QuestionField
          key={idOf(question)}
          question={question}
          picked={answers[idOf(question)] ?? []}
          onPick={(picked) => actions.answer(question, picked)}
        />
      ))}
      {hasKnown && (
        <div className="row">
          <Segmented label="Records that are already here" options={MODES} value={mode} onChange={onMode} />
        </div>
      )}
      {lines.length > 0 && (
        <ul className="rows">
          {lines.map((line, at) => (
            <Fragment key={line.row}>
              {at === SHOWN_FIRST && moreLines > 0 && <li className="row small">+ {moreLines} more rows</li>}
              <PreviewRow
                line={line}
                mode={mode}
                isOpen={openRow === line.row}
                onToggle={() => setOpenRow(openRow === line.row ? undefined : line.row)}
              />
            </Fragment>
          ))}
        </ul>
      )}
      <div className="grid grid-cols-1 gap-3 p-(--card-pad) empty:hidden">
        {hasKnown && mode === "update" && <p className="small">{t("imp_update_hint")}</p>}
        {newParties > 0 && <p className="small">{counted(newParties, "new customer")} will be added to Khata.</p>}
        {losses.length > 0 && <WarnNote className="wrap-anywhere whitespace-pre-line">{losses.join("\n")}</WarnNote>}
        <RowNotes notes={notes} />
      </div>
      {/* It stays in view, however long the list and its questions are. */}
      <div className="grid grid-cols-1 gap-2 rounded-b-(--r-lg) bg-surface px-(--card-pad) py-3 lg:sticky lg:bottom-0">
        {sums.length > 0 && <Sums lines={sums.map(({ label, sum }) => [label, sum])} />}
        <Btn
          disabled={count === 0 || open.length > 0}
          busy={busy}
          onClick={onImport}
          className="h-auto flex-wrap gap-0 py-2"
        >
          Import {counted(count, "row")}
          {count > 0 && open.length > 0 && (
            <span className="w-full text-sm font-normal whitespace-normal">
              Still to answer:{" "}
              {[...new Set(open.map(({ text }) => quoted(text.replace(/(?<=[?]).*|: .*/, ""))))].join(", ")}
            </span>
          )}
        </Btn>
      </div>
    </Card>
  );
}
