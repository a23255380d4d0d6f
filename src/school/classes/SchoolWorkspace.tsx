import { useState } from "react";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { useT } from "@/language/useT";
import { TimetableView } from "../timetable/TimetableView";
import { ClassesList } from "./ClassesList";
import { SchoolDashboard } from "./SchoolDashboard";

const TABS = [
  { value: "dashboard", label: "Dashboard" },
  { value: "classes", label: "Classes" },
  { value: "timetable", label: "Timetable" },
] as const;

/** The workshop of a school. */
export function SchoolWorkspace() {
  const t = useT();
  const [tab, setTab] = useState<(typeof TABS)[number]["value"]>("classes");
  return (
    <>
      <ListTools>
        <Segmented label={t("on_kind_school")} value={tab} onChange={setTab} options={TABS} />
      </ListTools>
      {tab === "dashboard" && <SchoolDashboard />}
      {tab === "classes" && <ClassesList />}
      {tab === "timetable" && <TimetableView />}
    </>
  );
}
