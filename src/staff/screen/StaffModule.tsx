import { Plus, UserPlus } from "lucide-react";
import { type ReactNode, useLayoutEffect, useRef, useState } from "react";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { enterPage } from "@/kit/enterPage";
import { PageHead } from "@/kit/PageHead";
import { AdvancesTab } from "../advances/AdvancesTab";
import { AttendanceTab } from "../attendance/AttendanceTab";
import type { FormSubject } from "../form/staffDraft";
import { StaffForm } from "../form/StaffForm";
import { useStaffT } from "../language/useStaffT";
import { LeaveTab } from "../leave/LeaveTab";
import { OverviewTab } from "../overview/OverviewTab";
import { PayrollTab } from "../payroll/PayrollTab";
import { ReportsTab } from "../reports/ReportsTab";
import { TeamTab } from "../team/TeamTab";
import type { StaffTab } from "./tabs";
import { TabStrip } from "./TabStrip";
import { useActiveStaff, useHasTeachers, useOwnerView } from "./useTeam";

/** The whole team on one screen. A tab starts afresh at each visit. */
export function StaffModule({ initialTab = "overview" }: { initialTab?: StaffTab }) {
  const t = useStaffT();
  const active = useActiveStaff();
  const isOwner = useOwnerView();
  const [tab, setTab] = useState(initialTab);
  const { strip, content } = useTabEntrance(tab);
  const [advancesOf, setAdvancesOf] = useState<string>();
  const openAdvances = (staffId: string) => {
    setAdvancesOf(staffId);
    setTab("advances");
  };
  const [formOn, setFormOn] = useState<FormSubject>();
  const addHelper = () => setFormOn({ kind: "helper" });

  const tabs: Record<StaffTab, ReactNode> = {
    overview: <OverviewTab onSwitchTab={setTab} onOpenAddStaff={addHelper} />,
    directory: <TeamTab onOpenAdd={addHelper} onOpenEdit={setFormOn} />,
    attendance: <AttendanceTab />,
    leave: <LeaveTab />,
    salary: <PayrollTab onOpenAdvanceModal={openAdvances} />,
    advances: <AdvancesTab initialStaffId={advancesOf} />,
    reports: <ReportsTab />,
  };

  return (
    <>
      <PageHead
        title={
          <>
            {t("title")} <Badge className="ms-1 align-middle">{t("n_active", { n: active.length })}</Badge>
          </>
        }
        sub={t("subtitle")}
        action={isOwner && <AddButtons onAdd={setFormOn} />}
      />
      <TabStrip ref={strip} tab={tab} onChange={setTab} />
      <div
        ref={content}
        role="tabpanel"
        aria-label={t(`tab_${tab}`)}
        className="grid scroll-mt-32 grid-cols-1 gap-4 lg:scroll-mt-4"
      >
        {tabs[tab]}
      </div>
      {formOn && <StaffForm subject={formOn} onClose={() => setFormOn(undefined)} />}
    </>
  );
}

function AddButtons({ onAdd }: { onAdd: (subject: FormSubject) => void }) {
  const t = useStaffT();
  const hasTeachers = useHasTeachers();
  return (
    <>
      {hasTeachers && (
        <Btn tone="ghost" icon={<Plus />} className="max-sm:hidden" onClick={() => onAdd({ kind: "teacher" })}>
          {t("add_teacher")}
        </Btn>
      )}
      <Btn icon={<UserPlus />} onClick={() => onAdd({ kind: "helper" })}>
        <span className="max-[419px]:sr-only">{t("add_staff")}</span>
      </Btn>
    </>
  );
}

/** Brings the top of a newly chosen tab into view and lets its parts come in. The first tab enters with the page. */
function useTabEntrance(tab: StaffTab) {
  const strip = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  const shown = useRef(tab);
  useLayoutEffect(() => {
    if (shown.current === tab || !content.current || !strip.current) return;
    shown.current = tab;
    const covered = Math.max(0, strip.current.getBoundingClientRect().bottom);
    if (content.current.getBoundingClientRect().top < covered) content.current.scrollIntoView({ block: "start" });
    const entrance = enterPage(content.current, { blocks: ".figures, .card, .empty", rows: "tbody tr, li" });
    return () => entrance?.complete();
  }, [tab]);
  return { strip, content };
}
