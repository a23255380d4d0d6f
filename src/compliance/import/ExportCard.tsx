import { FileText } from "lucide-react";
import { useMemo } from "react";
import { todayISO } from "@/base/dates";
import { WorkbookButton } from "@/documents/xlsx/WorkbookButton";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { useT } from "@/language/useT";
import { platform } from "@/store/useBiz";
import { type ImportKind, textsOfKind } from "./columns/fields";
import { exportCount, exportListOf, exportName, exportRows, listCsv } from "./export/exportLists";
import { tallyMastersXml } from "./export/tallyMasters";
import { useShop } from "./useShop";

/** Saves one list of the business for Excel or for Tally. */
export function ExportCard({ kind }: { kind: ImportKind }) {
  const t = useT();
  const shop = useShop();
  const count = useMemo(() => exportCount(kind, shop), [kind, shop]);
  const named = (ending: string) => exportName(kind, todayISO()) + ending;
  const rows = () => exportRows(exportListOf(kind, shop));
  const saveCsv = () => platform.files.download(named(".csv"), listCsv(rows()), "text/csv;charset=utf-8");
  const saveTally = () =>
    platform.files.download(named("-tally.xml"), tallyMastersXml(exportListOf(kind, shop)), "application/xml");

  return (
    <Card as="section">
      <SectionHead
        title={`${t("exp_title")} · ${textsOfKind(kind).label} (${count})`}
        sub={t(count ? "exp_sub" : "exp_empty")}
      />
      <div className="mb-3 flex flex-wrap gap-2 max-sm:*:grow">
        <WorkbookButton
          disabled={!count}
          write={({ downloadXlsx }) => downloadXlsx(named(".xlsx"), [{ name: kind, rows: rows() }])}
        >
          {t("as_export")}
        </WorkbookButton>
        <Btn tone="ghost" disabled={!count} onClick={saveCsv}>
          <FileText />
          CSV
        </Btn>
        <Btn tone="ghost" disabled={!count} onClick={saveTally}>
          <FileText />
          Tally
        </Btn>
      </div>
      <p className="small">{t("exp_tally_tip")}</p>
    </Card>
  );
}
