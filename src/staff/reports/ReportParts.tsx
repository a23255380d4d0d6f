import { Download, FileText } from "lucide-react";
import type { ReactNode } from "react";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { VirtualList } from "@/kit/VirtualList";
import { platform } from "@/store/useBiz";
import { useStaffT } from "../language/useStaffT";
import type { CsvFile } from "./reports";

/** Saves the report that is on show. */
export function ExportButton({ file }: { file: () => CsvFile }) {
  const t = useStaffT();
  const save = () => {
    const { name, content } = file();
    platform.files.download(name, content, "text/csv;charset=utf-8;");
  };
  return (
    <Btn tone="ghost" icon={<Download />} className="max-sm:w-full" onClick={save}>
      {t("export_csv")}
    </Btn>
  );
}

interface ReportListProps<Row> {
  title: string;
  sub: string;
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  empty: { title: string; sub: string };
  children: (row: Row) => ReactNode;
}

/** The lines of a report under their heading. */
export function ReportList<Row>({ title, sub, rows, keyOf, empty, children }: ReportListProps<Row>) {
  return (
    <Card as="section" pad="none">
      <SectionHead title={title} sub={sub} />
      {rows.length === 0 ? (
        <Empty icon={<FileText />} {...empty} />
      ) : (
        <VirtualList label={title} items={rows} keyOf={keyOf}>
          {children}
        </VirtualList>
      )}
    </Card>
  );
}
