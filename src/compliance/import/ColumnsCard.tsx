import { useMemo } from "react";
import type { Grid } from "@/documents/sheets/grid";
import { columnLetters } from "@/documents/xlsx/worksheet";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Field } from "@/kit/Field";
import { Fold } from "@/kit/Fold";
import { FormGrid } from "@/kit/Form";
import { Select } from "@/kit/Select";
import { useT } from "@/language/useT";
import { type ColumnMap, type FieldKey, IMPORT_FIELDS, type ImportField, type ImportKind } from "./columns/fields";
import { exampleIn, wholeHeadings } from "./columns/headings";
import { HEADING_ROWS } from "./columns/matchColumns";
import { SheetNote } from "./SheetNote";
import type { ImportedSheet } from "./useSheet";

interface ColumnsCardProps {
  kind: ImportKind;
  sheet: ImportedSheet;
  isOpen: boolean;
  onOpen: (isOpen: boolean) => void;
  onDrop: () => void;
  pickSheet: (name: string) => void;
  pickHeading: (row: number) => void;
  pickColumn: (key: FieldKey, column?: number) => void;
}

/** A wrong file can be one line with a hundred thousand commas. */
const OFFERED_COLUMNS = 702;

/** Shows how the file was understood, and lets the user put it right. */
export function ColumnsCard({ kind, sheet, isOpen, onOpen, onDrop, ...picks }: ColumnsCardProps) {
  const t = useT();
  const { fileName, grid, headerRow, map, preset } = sheet;
  const fields = IMPORT_FIELDS[kind];
  const found = fields.filter(({ key }) => map[key] !== undefined);
  const readAs = ({ key, label }: ImportField) => {
    const title = titleOf(map[key]!);
    return title.toLowerCase() === label.toLowerCase() ? label : `${label}: ${title}`;
  };
  const unread = useMemo(() => unreadColumns(grid, headerRow, map), [grid, headerRow, map]);
  // Whose the bills are may stand in rows above them.
  const mayBeGrouped = kind === "bills" && map.date !== undefined && map.amount !== undefined;
  const hasNames = map[fields[0].key] !== undefined || mayBeGrouped;
  const rows = useMemo(() => [NO_HEADING, ...grid.slice(0, HEADING_ROWS).map(rowOption)], [grid]);
  const headings = useMemo(() => wholeHeadings(grid, headerRow), [grid, headerRow]);
  const titleOf = (column: number) => headings[column] || exampleIn(grid, headerRow, column);
  const width = Math.max(headings.length, grid[headerRow + 1]?.length ?? 0);
  const offered = new Set([...Array(Math.min(width, OFFERED_COLUMNS)).keys(), ...Object.values(map)]);
  const columns = [...offered]
    .filter((column) => column !== undefined)
    .map((column) => ({
      value: String(column),
      label: `${columnLetters(column + 1)} · ${titleOf(column)}`,
    }));

  return (
    <Card as="section" className="grid grid-cols-1 gap-3">
      <div className="flex items-center gap-2">
        <div className="flex min-w-0 grow flex-wrap items-center gap-x-2">
          <h2 className="font-bold wrap-anywhere">{fileName}</h2>
          {preset && <Badge tone="blue">Detected: {preset}</Badge>}
        </div>
        <Btn tone="quiet" className="shrink-0" onClick={onDrop}>
          {t("ob_change")}
        </Btn>
      </div>
      <SheetNote sheet={sheet} onSheet={picks.pickSheet} />
      <Field label="Heading row">
        <Select options={rows} value={String(headerRow)} onChange={(row) => picks.pickHeading(Number(row))} />
      </Field>
      {!hasNames && <p className="small">No names found. Is this the row with the headings?</p>}
      {found.length > 0 && <p className="small wrap-anywhere">{found.map(readAs).join(" · ")}</p>}
      {unread.length > 0 && <p className="small wrap-anywhere">Not read: {unread.join(", ")}</p>}
      <Fold
        title="Columns (fix any that look wrong)"
        open={isOpen || !hasNames}
        onToggle={({ currentTarget }) => onOpen(currentTarget.open)}
      >
        <FormGrid onPhone={1}>
          {fields.map(({ key, label, required }) => (
            <Field key={key} label={required ? `${label} *` : label}>
              <Select
                options={[{ value: "", label: "— not in file —" }, ...columns]}
                value={String(map[key] ?? "")}
                onChange={(column) => picks.pickColumn(key, column ? Number(column) : undefined)}
              />
            </Field>
          ))}
        </FormGrid>
      </Fold>
    </Card>
  );
}

const NO_HEADING = { value: "-1", label: "None: the first row belongs to the list" };
const rowOption = (cells: string[], row: number) => ({
  value: String(row),
  label: `Row ${row + 1}: ${cells.filter(Boolean).join(" | ").slice(0, 60) || "(empty)"}`,
});

/** The headings of the columns that hold something and are read for no field. */
function unreadColumns(grid: Grid, headerRow: number, map: ColumnMap): string[] {
  const read = new Set(Object.values(map));
  const isFilled = (column: number) => grid.some((cells, row) => row > headerRow && cells[column]);
  return wholeHeadings(grid, headerRow)
    .slice(0, OFFERED_COLUMNS)
    .filter((heading, column) => heading && !read.has(column) && isFilled(column));
}
