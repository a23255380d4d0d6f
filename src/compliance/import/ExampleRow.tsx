import { cn } from "@/base/classNames";
import { columnLetters } from "@/documents/xlsx/worksheet";
import { IMPORT_FIELDS } from "./columns/fields";
import type { ListRow } from "./rows/listRows";
import type { OpenFile } from "./useImport";

/** So many columns that are not read stand below the others. */
const SHOWN_UNREAD = 12;

/** One row of the file: each heading, its value, and what that is read as. It shows a wrong column better than any remark. */
export function ExampleRow({ file, example }: { file: OpenFile; example: ListRow }) {
  const { headings, map, kind } = file;
  const { row, name, cells } = example;
  const width = headings.length || cells.length;
  const columns = [...Array(width).keys()].map((column) => ({
    column,
    heading: headings[column] || `Column ${columnLetters(column + 1)}`,
    value: cells[column] ?? "",
    readAs: IMPORT_FIELDS[kind].flatMap(({ key, label }) => (map[key] === column ? label : [])).join(", "),
  }));
  const unread = columns.filter(({ readAs, value }) => !readAs && value);
  const [nameField] = IMPORT_FIELDS[kind];

  return (
    <div>
      <h3 className="text-sm font-bold">Row {row} of the file</h3>
      <table className="w-full table-fixed" aria-label={`Row ${row} of the file`}>
        <tbody>
          {[...columns.filter(({ readAs }) => readAs), ...unread.slice(0, SHOWN_UNREAD)].map((cell) => (
            <tr
              key={cell.column}
              className={cn("border-b align-baseline *:py-px *:pe-2", !cell.readAs && "text-muted")}
            >
              <th scope="row" className="small text-start font-normal wrap-anywhere">
                {cell.heading}
              </th>
              <td className={cn("wrap-anywhere", cell.readAs && "font-semibold")}>
                {/* The party of a bill may stand above it. */}
                {cell.value || (cell.readAs === nameField.label ? name : "—")}
              </td>
              <td className="wrap-anywhere">{cell.readAs || "not read"}</td>
            </tr>
          ))}
        </tbody>
      </table>
      {unread.length > SHOWN_UNREAD && <p className="small">+ {unread.length - SHOWN_UNREAD} more that are not read</p>}
    </div>
  );
}
