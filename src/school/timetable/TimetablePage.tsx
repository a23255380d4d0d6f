import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import { TimetableView } from "./TimetableView";

/** The page /timetable. */
export function TimetablePage() {
  const t = useT();
  return (
    <>
      <PageHead title={t("tt_tab_grid")} sub={t("tt_page_sub")} />
      <TimetableView />
    </>
  );
}
