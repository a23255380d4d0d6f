import { useRef, useState } from "react";
import type { NamedSheet } from "@/documents/sheets/grid";
import { readSheetFile } from "@/documents/sheets/readGrid";
import { afterPaint } from "@/platform/afterPaint";
import { detectHeader, headerAt, type HeaderGuess, sheetFor } from "./columns/detectHeader";
import type { FieldKey, ImportKind } from "./columns/fields";
import { type Answers, idOf, type Question } from "./questions";

/** A file that was read, how its columns are understood, and what the user has answered about it. */
export interface OpenFile extends NamedSheet, HeaderGuess {
  fileName: string;
  kind: ImportKind;
  /** All sheets of a workbook that hold anything. */
  sheets: readonly NamedSheet[];
  answers: Answers;
}

interface Loaded {
  kind: ImportKind;
  file?: OpenFile;
  error?: string;
  isReading?: boolean;
}

/** The file on one of its sheets: that of this name, or the one for such a list. */
function opened(
  { fileName, sheets, answers }: Pick<OpenFile, "fileName" | "sheets" | "answers">,
  kind: ImportKind,
  name = "",
) {
  const sheet = sheets.find((one) => name && one.name === name) ?? sheetFor(sheets, kind);
  return { ...sheet, fileName, sheets, answers, kind, ...detectHeader(sheet.grid, kind) };
}

/** The kind of list, the file for it, and the ways to put its columns right. */
export function useImport() {
  const [loaded, setLoaded] = useState<Loaded>({ kind: "items" });
  const latest = useRef<File>(undefined);
  const change = (changed: (file: OpenFile) => OpenFile) =>
    setLoaded((now) => ({ ...now, file: now.file && changed(now.file) }));

  async function read(file: File) {
    latest.current = file;
    setLoaded(({ kind }) => ({ kind, isReading: true }));
    // A large file holds the page up while it is read: the sign of work must be on the screen before.
    await afterPaint();
    const result = await readSheetFile(file);
    if (latest.current !== file) return;
    setLoaded(({ kind }) => {
      if (!result.ok) return { kind, error: result.error };
      const { sheets = [result] } = result;
      return { kind, file: opened({ fileName: file.name, sheets, answers: {} }, kind) };
    });
  }

  return {
    ...loaded,
    read,
    drop: () => setLoaded(({ kind }) => ({ kind })),
    switchKind: (kind: ImportKind) => setLoaded(({ file }) => ({ kind, file: file && opened(file, kind) })),
    pickSheet: (name: string) => change((file) => opened(file, file.kind, name)),
    pickHeading: (row: number) => change((file) => ({ ...file, ...headerAt(file.grid, row, file.kind) })),
    pickColumn: (key: FieldKey, column?: number) =>
      change((file) => {
        const { [key]: _, ...others } = file.map;
        return { ...file, map: column === undefined ? others : { ...others, [key]: column } };
      }),
    answer: (question: Question, picked: readonly string[]) =>
      change((file) => ({ ...file, answers: { ...file.answers, [idOf(question)]: picked } })),
  };
}

export type ImportActions = Omit<ReturnType<typeof useImport>, keyof Loaded>;
