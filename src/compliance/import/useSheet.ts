import { useRef, useState } from "react";
import type { Grid, ReadSheet } from "@/documents/sheets/grid";
import { readSheetFile } from "@/documents/sheets/readGrid";
import { afterPaint } from "@/platform/afterPaint";
import { withOnlyDues } from "./columns/columnQuestions";
import { type ColumnMap, type FieldKey, type ImportKind, nameColumn } from "./columns/fields";
import { detectHeader, headerAt, type HeaderGuess } from "./columns/matchColumns";
import { withOnlyNames } from "./columns/nameQuestion";
import { withPicked } from "./columns/pickedColumn";
import { type PickedSheet, pickSheet } from "./columns/pickSheet";

/** A file that was read, and how its columns are understood. */
export interface ImportedSheet extends ReadSheet, PickedSheet, HeaderGuess {
  fileName: string;
  /** As it was read: what a merged cell stands for depends on the kind of list. */
  read: ReadSheet;
  /** The questions about its columns that were answered. */
  answered: readonly string[];
}

interface Loaded {
  kind: ImportKind;
  sheet?: ImportedSheet;
  error?: string;
  isReading?: boolean;
}

function detected(fileName: string, read: ReadSheet, kind: ImportKind, sheetName?: string): ImportedSheet {
  const { cutRows, sheets } = read;
  const picked = pickSheet(read, kind, sheetName, fileName);
  const guess = detectHeader(picked.grid, kind);
  return { fileName, read, answered: [], cutRows, sheets, ...picked, ...withOnly(guess, picked.grid, kind) };
}

/** What no heading tells, but a single column can be. */
const withOnly = (guess: HeaderGuess, grid: Grid, kind: ImportKind) =>
  withOnlyDues(withOnlyNames(guess, grid, kind), grid, kind);

/** The kind of list, the file for it, and the ways to put its columns right. */
export function useSheet() {
  const [loaded, setLoaded] = useState<Loaded>({ kind: "items" });
  const latest = useRef<File>(undefined);
  const change = (patch: (sheet: ImportedSheet, kind: ImportKind) => Partial<ImportedSheet>) =>
    setLoaded(({ kind, sheet }) => ({ kind, sheet: sheet && { ...sheet, ...patch(sheet, kind) } }));

  async function read(file: File) {
    latest.current = file;
    setLoaded(({ kind }) => ({ kind, isReading: true }));
    // A large file holds the page up while it is read: the sign of work must be on the screen before.
    await afterPaint();
    const result = await readSheetFile(file);
    if (latest.current !== file) return;
    setLoaded(({ kind }) =>
      result.ok ? { kind, sheet: detected(file.name, result, kind) } : { kind, error: result.error },
    );
  }

  return {
    ...loaded,
    read,
    drop: () => setLoaded(({ kind }) => ({ kind })),
    switchKind: (kind: ImportKind) =>
      setLoaded((now) =>
        now.kind === kind
          ? now
          : { ...now, kind, sheet: now.sheet && detected(now.sheet.fileName, now.sheet.read, kind) },
      ),
    /** The list is of this kind after all. */
    keepKind: () => change(() => ({ otherKinds: [], report: undefined })),
    answer: (question: string, map: ColumnMap) =>
      change(({ grid, headerRow, map: before, answered }, kind) => {
        const isNamed = nameColumn(before, kind) === undefined;
        const told = isNamed ? withOnlyDues({ headerRow, map }, grid, kind) : { map };
        return { ...told, answered: [...answered, question] };
      }),
    pickSheet: (name: string) => change((sheet, kind) => detected(sheet.fileName, sheet.read, kind, name)),
    /** All columns are found anew, so what was answered about them is open again. */
    pickHeading: (row: number) =>
      change(({ grid }, kind) => ({ answered: [], ...withOnly(headerAt(grid, row, kind), grid, kind) })),
    pickColumn: (key: FieldKey, column?: number) => change(({ map }) => ({ map: withPicked(map, key, column) })),
  };
}
