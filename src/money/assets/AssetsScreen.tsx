import { Armchair, Plus } from "lucide-react";
import { useState } from "react";
import { todayISO } from "@/base/dates";
import { assetSheets } from "@/documents/xlsx/assetSheets";
import { WorkbookButton } from "@/documents/xlsx/WorkbookButton";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { InfoNote } from "@/kit/Note";
import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import { fyLabel, fyOf, schedule } from "@/store/assets/depreciation";
import type { Asset } from "@/store/records/money";
import { useBiz } from "@/store/useBiz";
import { AssetDetail } from "./AssetDetail";
import { AssetForm } from "./AssetForm";
import { AssetList } from "./AssetList";
import { RegisterFigures, Reminders } from "./RegisterHead";

/** The page of fixed assets: what the shop owns, what it is worth today, and what must be renewed. */
export function AssetsScreen() {
  const t = useT();
  const assets = useBiz((state) => state.assets);
  const [form, setForm] = useState<"new" | "edit" | null>(null);
  const [openId, setOpenId] = useState<string | null>(null);
  const opened = assets.find(({ id }) => id === openId);

  function open({ id }: Asset) {
    setForm(null);
    setOpenId(id);
  }

  const newAsset = (tone?: "ghost") => (
    <Btn tone={tone} onClick={() => setForm("new")}>
      <Plus />
      {t("as_add")}
    </Btn>
  );
  return (
    <>
      <PageHead
        title={t("as_title")}
        sub={t("as_sub")}
        action={
          <>
            {assets.length > 0 && <ExportButton assets={assets} />}
            {newAsset()}
          </>
        }
      />
      {assets.length === 0 ? (
        <Empty icon={<Armchair />} title={t("as_none")} sub={t("as_none_sub")} action={newAsset("ghost")} />
      ) : (
        <>
          <RegisterFigures assets={assets} />
          <Reminders assets={assets} onOpen={open} />
          <AssetList assets={assets} onOpen={open} />
          <InfoNote className="note-plain">{t("as_foot")}</InfoNote>
        </>
      )}
      {form === "new" && <AssetForm onClose={() => setForm(null)} />}
      {opened && form === "edit" && <AssetForm asset={opened} onClose={() => setForm(null)} />}
      {opened && !form && <AssetDetail asset={opened} onClose={() => setOpenId(null)} onEdit={() => setForm("edit")} />}
    </>
  );
}

function ExportButton({ assets }: { assets: readonly Asset[] }) {
  const t = useT();
  return (
    <WorkbookButton
      write={({ downloadXlsx }) => {
        const fy = fyOf(todayISO());
        downloadXlsx(
          `assets-${fyLabel(fy)}.xlsx`,
          assetSheets(assets, fy, schedule),
          `${t("as_title")} ${fyLabel(fy)}`,
        );
      }}
    >
      {t("as_export")}
    </WorkbookButton>
  );
}
