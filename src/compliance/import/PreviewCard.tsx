import { useMemo, useState } from "react";
import { counted } from "@/base/counted";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Choice } from "@/kit/Choice";
import { ErrorNote, InfoNote } from "@/kit/Note";
import { Segmented } from "@/kit/Segmented";
import { Stat } from "@/kit/Stat";
import { toast } from "@/kit/Toaster";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useToday } from "@/kit/useToday";
import { useT } from "@/language/useT";
import { showGstOnDocs } from "@/store/gst/gst";
import { useBiz } from "@/store/useBiz";
import { IMPORT_FIELDS, type ImportKind, textsOfKind } from "./columns/fields";
import { assumedOf } from "./plan/assumed";
import { type Answers, buildImportBatch, type ImportMode } from "./plan/buildImportBatch";
import { firstOf } from "./firstOf";
import { importSum } from "./plan/importSum";
import { previewLine } from "./plan/previewLine";
import { questionsOf } from "./plan/questions";
import { taxInPrices } from "./plan/taxInPrices";
import { PreviewRow } from "./PreviewRow";
import { RowNotes } from "./RowNotes";
import { parseRows } from "./rows/parseRows";
import { TotalNotes } from "./TotalNotes";
import type { ImportedSheet } from "./useSheet";
import { useShop } from "./useShop";

interface PreviewCardProps {
  kind: ImportKind;
  sheet: ImportedSheet;
  mode: ImportMode;
  onMode: (mode: ImportMode) => void;
  /** The columns are understood otherwise than the user means them. */
  onWrong: () => void;
  onImported: () => void;
}

interface Answered extends Answers {
  about: ImportedSheet;
  /** What becomes of the rows that may be sums. */
  doubtful?: "leave" | "import";
  dates?: "written" | "exchanged";
}

const SHOWN = 12;
const MODES = [
  { value: "update", label: "Update existing" },
  { value: "skip", label: "Skip existing" },
] as const;

/** What the import will do, and the button that does it. */
export function PreviewCard({ kind, sheet, mode, onMode, onWrong, onImported }: PreviewCardProps) {
  const { grid, headerRow, map, cutRows, hiddenRows } = sheet;
  const t = useT();
  const importBatch = useBiz((state) => state.importBatch);
  const isTaxed = useBiz((state) => showGstOnDocs(state.business));
  const { book, busy } = useBooking();
  const shop = useHeld(useShop(), busy);
  const today = useToday();
  // The answers are about the columns that were then in view.
  const [given, setGiven] = useState<Answered>({ about: sheet });
  const answers: Answered = useMemo(() => (given.about === sheet ? given : { about: sheet }), [given, sheet]);
  const { doubtful, dates } = answers;
  const parsed = useMemo(
    () =>
      parseRows(grid, headerRow, map, kind, today, {
        cutRows,
        hiddenRows,
        leavesDoubtful: doubtful === "leave",
        hasExchangedDates: dates === "exchanged",
      }),
    [grid, headerRow, map, kind, today, cutRows, doubtful, hiddenRows, dates],
  );
  const hasBatches = grid[headerRow]?.some((heading) => /\bbatch|\blot\b/i.test(heading));
  const taxed = useMemo(
    () => (isTaxed ? taxInPrices(grid, headerRow, map, parsed) : undefined),
    [isTaxed, grid, headerRow, map, parsed],
  );
  const plan = useMemo(
    () => buildImportBatch(parsed, mode, shop, today, { ...answers, hasBatches, taxed }),
    [parsed, mode, shop, today, answers, hasBatches, taxed],
  );
  const [openRow, setOpenRow] = useState<number>();

  const { added, updated, count, repeatedBills, newParties } = plan;
  const sum = importSum(kind, plan.batch);
  const { rows, errors, titles } = parsed;
  const assumed = assumedOf(plan, isTaxed, today);
  const questions = questionsOf(parsed, plan, map, taxed);
  const isOpen = questions.some(({ key }) => !answers[key]);
  const chosen = questions.flatMap(({ key, options }) => options.find(({ value }) => value === answers[key]) ?? []);
  const stops = chosen.find((option) => option.stops)?.stops;
  const [nameField] = IMPORT_FIELDS[kind];
  const updates = kind !== "bills";
  const run = () =>
    book({
      write: () => importBatch(plan.batch),
      close: onImported,
      stored: () => toast(`Imported ${plan.batch.label}`),
    });

  return (
    <Card as="section" pad="none" aria-label={t("inv_preview")} className="rows">
      <div className="grid grid-cols-3 divide-x">
        <Stat label={t("st_new")} value={added} />
        <Stat label={updates ? (mode === "update" ? "Update" : t("skip")) : "Already in"} value={updated} />
        <Stat label="Errors" value={errors.length} tone={errors.length ? "neg" : "ink"} />
      </div>
      {updates && (updated > 0 || mode === "skip") && (
        <div className="row">
          <Segmented label="Records that are already here" options={MODES} value={mode} onChange={onMode} />
        </div>
      )}
      {rows.length > 0 && (
        <ul className="rows">
          {rows.slice(0, SHOWN).map((row, place) => (
            <PreviewRow
              key={row}
              row={row}
              {...previewLine(parsed, plan, place, map)}
              fate={plan.fates[place]}
              mode={mode}
              isOpen={openRow === row}
              onToggle={() => setOpenRow(openRow === row ? undefined : row)}
            />
          ))}
        </ul>
      )}
      <div className="grid grid-cols-1 gap-3 p-(--card-pad)">
        {rows.length > SHOWN && <p className="small">+ {rows.length - SHOWN} more rows</p>}
        {sum && <p className="small tabular-nums">{sum}</p>}
        {updates && mode === "update" && updated > 0 && <p className="small">{t("imp_update_hint")}</p>}
        {newParties + assumed.length + repeatedBills + parsed.sums.length + titles.length + parsed.bare.length > 0 && (
          <InfoNote>
            {repeatedBills > 0 && (
              <p>{counted(repeatedBills, "row")} left out: the same bill number, date and amount as a row above.</p>
            )}
            {assumed.map((line) => (
              <p key={line}>{line}</p>
            ))}
            {newParties > 0 && <p>{counted(newParties, "new customer")} will be added to Khata.</p>}
            {parsed.sums.length > 0 && <p>Left out as sums of groups: {firstOf(parsed.sums)}.</p>}
            {titles.length > 0 && (
              <p>
                Taken for titles: {firstOf(titles)}. All below them are read as {textsOfKind(kind).label.toLowerCase()}.
              </p>
            )}
            {parsed.bare.length > 0 && (
              <p>Only a name: {firstOf(parsed.bare)}. If these are titles, take them out of the file first.</p>
            )}
          </InfoNote>
        )}
        <RowNotes errors={errors} notes={plan.notes} />
        {map[nameField.key] === undefined && rows.length === 0 && (
          <ErrorNote>
            Pick the {nameField.label.toLowerCase()} column first.
            {kind === "bills" && " If there is none, write the party into the row of each bill."}
          </ErrorNote>
        )}
        {questions.map(({ key, label, options }) => (
          <div key={key} className="grid grid-cols-1 gap-2">
            <p className="font-semibold wrap-anywhere" aria-hidden>
              {label}
            </p>
            <Choice
              label={label}
              columns={1}
              value={answers[key] ?? ""}
              onChange={(value) => {
                setGiven({ ...answers, [key]: value });
                if (value === "neither") onWrong();
              }}
              options={options}
            />
          </div>
        ))}
        <TotalNotes losses={plan.losses} remarks={parsed.remarks} />
        {stops ? <ErrorNote>{stops}</ErrorNote> : isOpen && <p className="small">Answer what is asked above first.</p>}
        <Btn disabled={count === 0 || isOpen || stops !== undefined} busy={busy} onClick={run}>
          Import {counted(count, "row")}
        </Btn>
      </div>
    </Card>
  );
}
