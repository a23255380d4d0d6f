import { useState } from "react";
import { Link } from "react-router";
import { WorkbookButton } from "@/documents/xlsx/WorkbookButton";
import { ErrorNote } from "@/kit/Note";
import { PageHead } from "@/kit/PageHead";
import { Segmented } from "@/kit/Segmented";
import { useT } from "@/language/useT";
import { IMPORT_KINDS, textsOfKind } from "./columns/fields";
import { IMPORT_TEMPLATES } from "./columns/templates";
import { ExportCard } from "./ExportCard";
import { FileView } from "./FileView";
import type { ImportMode } from "./plan/planImport";
import { StartCard } from "./StartCard";
import { UndoCard } from "./UndoCard";
import { useImport } from "./useImport";

/** The page /import: lists come in from a spreadsheet, and go out to one or to Tally. */
export function ImportPage() {
  const t = useT();
  const { kind, file, error, isReading, ...actions } = useImport();
  const [mode, setMode] = useState<ImportMode>("update");

  return (
    <>
      <PageHead
        title={t("imp_title")}
        sub={t("imp_sub")}
        action={
          <WorkbookButton
            write={({ downloadXlsx }) =>
              downloadXlsx(`${kind}-template.xlsx`, [{ name: kind, rows: IMPORT_TEMPLATES[kind] }])
            }
          >
            {t("imp_template")}
          </WorkbookButton>
        }
      />
      <UndoCard />
      <div className="grid justify-items-start gap-2">
        <Segmented
          label="Kind of list"
          className="max-w-full max-sm:w-full max-sm:*:px-2"
          options={IMPORT_KINDS}
          value={kind}
          onChange={actions.switchKind}
        />
        <p className="small">{textsOfKind(kind).hint}</p>
      </div>
      {error && <ErrorNote>{error}</ErrorNote>}
      {file ? (
        <FileView key={kind} file={file} actions={actions} mode={mode} onMode={setMode} />
      ) : (
        <>
          <StartCard isReading={isReading} onFile={(picked) => void actions.read(picked)} />
          <ExportCard kind={kind} />
        </>
      )}
      <p className="small">
        Counting stock on the shelf? Use{" "}
        <Link className="link" to="/inventory">
          Inventory → Count
        </Link>{" "}
        with the scanner.
      </p>
    </>
  );
}
