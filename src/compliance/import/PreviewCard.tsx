import { useMemo, useState } from "react";
import { counted } from "@/base/counted";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { ChoiceField } from "@/kit/Choice";
import { ErrorNote, InfoNote } from "@/kit/Note";
import { Segmented } from "@/kit/Segmented";
import { Stat } from "@/kit/Stat";
import { toast } from "@/kit/Toaster";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useToday } from "@/kit/useToday";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { IMPORT_FIELDS, type ImportKind, textsOfKind } from "./columns/fields";
import { type Answers, buildImportBatch, type ImportMode } from "./plan/buildImportBatch";
import { firstOf } from "./plan/firstOf";
import { previewLine } from "./plan/previewLine";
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
  onImported: () => void;
}

interface Answered extends Answers {
  about: ImportedSheet;
  /** What becomes of the rows that may be sums or titles. */
  doubtful?: "leave" | "import";
}

const SHOWN = 12;
const MODES = [
  { value: "update", label: "Update existing" },
  { value: "skip", label: "Skip existing" },
] as const;

/** What the import will do, and the button that does it. */
export function PreviewCard({ kind, sheet, mode, onMode, onImported }: PreviewCardProps) {
  const { grid, headerRow, map, cutRows } = sheet;
  const t = useT();
  const importBatch = useBiz((state) => state.importBatch);
  const { book, busy } = useBooking();
  const shop = useHeld(useShop(), busy);
  const today = useToday();
  // The answers are about the columns that were then in view.
  const [given, setGiven] = useState<Answered>({ about: sheet });
  const answers = useMemo(() => (given.about === sheet ? given : { about: sheet }), [given, sheet]);
  const { doubtful, stockFrom, repeats, oldBills }: Answered = answers;
  const answer = (more: Partial<Answered>) => setGiven({ ...answers, ...more });
  const parsed = useMemo(
    () => parseRows(grid, headerRow, map, kind, today, cutRows, doubtful === "leave"),
    [grid, headerRow, map, kind, today, cutRows, doubtful],
  );
  const plan = useMemo(
    () => buildImportBatch(parsed, mode, shop, today, answers),
    [parsed, mode, shop, today, answers],
  );
  const [openRow, setOpenRow] = useState<number>();

  const { added, updated, count, restocked, repeated, newParties, oldUdhar } = plan;
  const { rows, errors } = parsed;
  const unpriced = plan.batch.products.add.filter(({ price }) => price === 0).length;
  const isOpen =
    (parsed.doubtful.length > 0 && !doubtful) ||
    (repeated.length > 0 && !repeats) ||
    (restocked > 0 && !stockFrom) ||
    (oldUdhar > 0 && !oldBills);
  const [nameField] = IMPORT_FIELDS[kind];
  const updates = kind !== "bills";
  const run = () =>
    book({
      write: () => importBatch(plan.batch),
      close: onImported,
      stored: () => toast(`Imported ${count} ${textsOfKind(kind).label.toLowerCase()}`),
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
              {...previewLine(parsed, place, map)}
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
        {updates && updated > 0 && <p className="small">{t("imp_update_hint")}</p>}
        {newParties + unpriced + parsed.sums.length + parsed.bare.length > 0 && (
          <InfoNote>
            {unpriced > 0 && <p>{counted(unpriced, "new item")} will have no price.</p>}
            {newParties > 0 && <p>{counted(newParties, "new customer")} will be added to Khata.</p>}
            {parsed.sums.length > 0 && <p>Left out as sums of groups: {firstOf(parsed.sums)}.</p>}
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
        {parsed.doubtful.length > 0 && (
          <ChoiceField
            label="Sums or titles of groups?"
            columns={1}
            value={doubtful ?? ""}
            onChange={(fate) => fate && answer({ doubtful: fate })}
            options={[
              { value: "leave", label: `Leave out ${firstOf(parsed.doubtful)}` },
              { value: "import", label: `Import them as ${textsOfKind(kind).label.toLowerCase()}` },
            ]}
          />
        )}
        {repeated.length > 0 && (
          <ChoiceField
            label={kind === "items" ? "Items in several rows" : "Parties in several rows"}
            columns={1}
            value={repeats ?? ""}
            onChange={(which) => which && answer({ repeats: which })}
            options={[
              { value: "add", label: `Add up the ${kind === "items" ? "stock" : "dues"} of ${firstOf(repeated)}` },
              { value: "one", label: `Only the ${kind === "items" ? "last" : "first"} row counts` },
            ]}
          />
        )}
        {oldUdhar > 0 && (
          <ChoiceField
            label={`Already owed in Khata: ${inr(oldUdhar)}`}
            columns={1}
            value={oldBills ?? ""}
            onChange={(which) => which && answer({ oldBills: which })}
            options={[
              { value: "part", label: "These bills are part of it" },
              { value: "top", label: "These bills come on top" },
            ]}
          />
        )}
        {restocked > 0 && (
          <ChoiceField
            label="The file has another stock"
            columns={1}
            value={stockFrom ?? ""}
            onChange={(from) => from && answer({ stockFrom: from })}
            options={[
              { value: "books", label: `Keep the stock of ${counted(restocked, "item")}` },
              { value: "file", label: "Take it from the file" },
            ]}
          />
        )}
        <TotalNotes losses={plan.losses} remarks={parsed.remarks} />
        <Btn disabled={count === 0 || isOpen} busy={busy} onClick={run}>
          Import {counted(count, "row")}
        </Btn>
      </div>
    </Card>
  );
}
