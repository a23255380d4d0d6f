import { useState } from "react";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { useT } from "@/language/useT";
import { GeneratePanel } from "./generate/GeneratePanel";
import { TimetableGrid } from "./grid/TimetableGrid";
import { SchoolTimingForm } from "./setup/SchoolTimingForm";
import { SubjectsPanel } from "./setup/SubjectsPanel";
import { TeachersPanel } from "./setup/TeachersPanel";

const TABS = ["grid", "generate", "setup"] as const;

/** The week of each section, the button that fills it, and what that needs. */
export function TimetableView() {
  const t = useT();
  const [tab, setTab] = useState<(typeof TABS)[number]>("grid");
  const tabs = TABS.map((value) => ({ value, label: t(`tt_tab_${value}`) }));

  return (
    <>
      <ListTools>
        <Segmented label={t("tt_tab_grid")} value={tab} onChange={setTab} options={tabs} />
      </ListTools>
      {tab === "grid" && <TimetableGrid />}
      {tab === "generate" && <GeneratePanel />}
      {tab === "setup" && (
        <>
          <SchoolTimingForm />
          <SubjectsPanel />
          <TeachersPanel />
        </>
      )}
    </>
  );
}
