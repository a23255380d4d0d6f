import { useMemo, useState } from "react";
import { Link } from "react-router";
import { WorkbookButton } from "@/documents/xlsx/WorkbookButton";
import { ErrorNote } from "@/kit/Note";
import { PageHead } from "@/kit/PageHead";
import { Segmented } from "@/kit/Segmented";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { columnQuestions } from "./columns/columnQuestions";
import { IMPORT_KINDS, textsOfKind } from "./columns/fields";
import { IMPORT_TEMPLATES } from "./columns/templates";
import { ColumnQuestionCard } from "./ColumnQuestionCard";
import { ColumnsCard } from "./ColumnsCard";
import { ExportCard } from "./ExportCard";
import { OtherKindCard } from "./OtherKindCard";
import type { ImportMode } from "./plan/buildImportBatch";
import { PreviewCard } from "./PreviewCard";
import { StartCard } from "./StartCard";
import { UndoCard } from "./UndoCard";
import { useSheet } from "./useSheet";

/** The page /import: lists come in from a spreadsheet, and go out to one or to Tally. */
export function ImportPage() {
  const t = useT();
  const { kind, sheet, error, isReading, read, drop, switchKind, keepKind, answer, ...picks } = useSheet();
  const [mode, setMode] = useState<ImportMode>("update");
  const [areColumnsOpen, openColumns] = useState(false);
  const question = useMemo(() => {
    // What an import writes raises no new question about its own list.
    const { products } = useBiz.getState();
    const questions = sheet ? columnQuestions(sheet.grid, sheet.headerRow, sheet.map, kind, products) : [];
    return questions.find(({ label, about = label }) => !sheet?.answered.includes(about));
  }, [sheet, kind]);
  function dropFile() {
    openColumns(false);
    drop();
  }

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
          onChange={switchKind}
        />
        <p className="small">{textsOfKind(kind).hint}</p>
      </div>
      {error && <ErrorNote>{error}</ErrorNote>}
      {sheet ? (
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
          <ColumnsCard
            kind={kind}
            sheet={sheet}
            isOpen={areColumnsOpen}
            onOpen={openColumns}
            onDrop={dropFile}
            {...picks}
          />
          {sheet.otherKinds.length > 0 || sheet.report ? (
            <OtherKindCard
              kind={kind}
              otherKinds={sheet.otherKinds}
              report={sheet.report}
              onKind={switchKind}
              onKeep={keepKind}
            />
          ) : question ? (
            <ColumnQuestionCard question={question} onAnswer={answer} />
          ) : (
            <PreviewCard
              key={kind}
              kind={kind}
              sheet={sheet}
              mode={mode}
              onMode={setMode}
              onWrong={() => openColumns(true)}
              onImported={dropFile}
            />
          )}
        </div>
      ) : (
        <>
          <StartCard isReading={isReading} onFile={(file) => void read(file)} />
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
