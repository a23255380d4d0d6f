import { type ReactNode, useMemo, useRef, useState } from "react";
import { counted } from "@/base/counted";
import { firstOf, joined } from "@/base/dotted";
import { columnLetters } from "@/documents/xlsx/worksheet";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { PressChoice } from "@/kit/Choice";
import { ListField } from "@/kit/fields";
import { Fold } from "@/kit/Fold";
import { FormGrid } from "@/kit/Form";
import { ErrorNote, InfoNote } from "@/kit/Note";
import { Select } from "@/kit/Select";
import { useT } from "@/language/useT";
import { HEADING_ROWS } from "./columns/detectHeader";
import { IMPORT_FIELDS } from "./columns/fields";
import { MOST_COLUMNS } from "./columns/matchColumns";
import { ExampleRow } from "./ExampleRow";
import type { ImportPlan } from "./plan/planImport";
import { idOf, quoted } from "./questions";
import type { ImportActions, OpenFile } from "./useImport";

const NO_HEADING = { value: "-1", label: "None: the first row belongs to the list" };

/** Shows one row of the file as it is understood, and lets the user put that right. */
export function FileCard({ file, plan, actions }: { file: OpenFile; plan: ImportPlan; actions: ImportActions }) {
  const t = useT();
  const { fileName, grid, headerRow, headings, map, preset, kind, name = "", sheets, hiddenRows, struckCells } = file;
  const [isOpen, setOpen] = useState(false);
  const columnsFrame = useRef<HTMLDivElement>(null);
  const missing = IMPORT_FIELDS[kind].find(({ key, required }) => required && map[key] === undefined);
  const { reading } = plan;
  const hidden = joined(
    ", ",
    hiddenRows && counted(hiddenRows.size, "row"),
    struckCells && firstOf(struckCells.map(quoted)),
  );
  const rows = useMemo(() => [NO_HEADING, ...grid.slice(0, HEADING_ROWS).map(rowOption)], [grid]);
  const columns = useMemo(() => columnOptions(grid, headerRow, headings), [grid, headerRow, headings]);

  function mendColumns() {
    setOpen(true);
    // They open first.
    requestAnimationFrame(() => {
      columnsFrame.current?.scrollIntoView({ block: "start" });
      columnsFrame.current?.querySelector("select")?.focus({ preventScroll: true });
    });
  }

  const areOpen = isOpen || missing !== undefined;
  const question = reading && (
    <PressChoice
      key="question"
      label={reading.text}
      columns={1}
      value={file.answers[idOf(reading)]?.[0] ?? ""}
      options={[...reading.options, { value: "wrong", label: "No, a column is wrong" }]}
      onChange={(value) => (value === "wrong" ? mendColumns() : actions.answer(reading, [value]))}
    />
  );
  const columnLists = (
    <div key="columns" ref={columnsFrame} className="scroll-mt-20">
      <Fold
        title="Columns (fix any that look wrong)"
        open={areOpen}
        onToggle={({ currentTarget }) => setOpen(currentTarget.open)}
      >
        <FormGrid onPhone={1}>
          {IMPORT_FIELDS[kind].map(({ key, label, required }) => (
            <ListField
              key={key}
              label={required ? `${label} *` : label}
              options={columns}
              value={String(map[key] ?? "")}
              onChange={(column) => actions.pickColumn(key, column ? Number(column) : undefined)}
            />
          ))}
        </FormGrid>
      </Fold>
    </div>
  );

  return (
    <Card as="section" className="grid grid-cols-1 gap-3">
      <div className="flex items-center gap-2">
        <div className="flex min-w-0 grow flex-wrap items-center gap-x-2">
          <h2 className="font-bold wrap-anywhere">{fileName}</h2>
          {preset && <Badge tone="blue">Detected: {preset}</Badge>}
        </div>
        <Btn tone="quiet" className="shrink-0" onClick={actions.drop}>
          {t("ob_change")}
        </Btn>
      </div>
      <div className="grid grid-cols-[auto_minmax(0,1fr)] items-center gap-x-3 gap-y-2">
        {sheets.length > 1 && (
          <Beside label="Sheet">
            <Select
              options={sheets.map((sheet) => ({ value: sheet.name!, label: sheet.name! }))}
              value={name}
              onChange={actions.pickSheet}
            />
          </Beside>
        )}
        <Beside label="Heading row">
          <Select options={rows} value={String(headerRow)} onChange={(row) => actions.pickHeading(Number(row))} />
        </Beside>
      </div>
      {sheets.length > 1 && (
        <p className="small">
          Only the sheet {quoted(name)} is read. Left out:{" "}
          {sheets.flatMap((sheet) => (sheet.name === name ? [] : quoted(sheet.name!))).join(", ")}.
        </p>
      )}
      {hidden && <InfoNote>Hidden or struck out in the file, so left out: {hidden}.</InfoNote>}
      {missing && <ErrorNote>Pick the {missing.label.toLowerCase()} column first.</ErrorNote>}
      {plan.example && <ExampleRow file={file} example={plan.example} />}
      {/* Mended columns are followed by what they give now. */}
      {areOpen ? [columnLists, question] : [question, columnLists]}
    </Card>
  );
}

/** A list with its caption in the same line, which leaves room for the row below. */
const Beside = ({ label, children }: { label: string; children: ReactNode }) => (
  <label className="contents">
    <span className="cap">{label}</span>
    {children}
  </label>
);

const rowOption = (cells: string[], row: number) => ({
  value: String(row),
  label: `Row ${row + 1}: ${cells.filter(Boolean).join(" | ").slice(0, 60) || "(empty)"}`,
});

/** Each column by its heading, or by what stands below where it has none. */
function columnOptions(grid: OpenFile["grid"], headerRow: number, headings: readonly string[]) {
  const below = grid.slice(headerRow + 1, headerRow + HEADING_ROWS);
  const width = below.reduce((wide, { length }) => Math.max(wide, length), headings.length);
  const titleOf = (column: number) => {
    const example = below.find((cells) => cells[column])?.[column];
    return headings[column] || (example ? quoted(example) : "(blank)");
  };
  return [
    { value: "", label: "— not in file —" },
    ...Array.from({ length: Math.min(width, MOST_COLUMNS) }, (_, column) => ({
      value: String(column),
      label: `${columnLetters(column + 1)} · ${titleOf(column)}`,
    })),
  ];
}
