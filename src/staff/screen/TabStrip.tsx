import { type Ref, useMemo } from "react";
import { todayISO } from "@/base/dates";
import { Segmented } from "@/kit/Segmented";
import { useStaffT } from "../language/useStaffT";
import { useLaggingPayroll } from "../payroll/usePayroll";
import { type StaffTab, TAB_ICONS, TABS } from "./tabs";
import { useAdvances, useLeaveRequests } from "./useTeam";

/** The seven tabs, each with the number of things that wait in it. On a phone it stays under the top bar. */
export function TabStrip({
  tab,
  onChange,
  ref,
}: {
  tab: StaffTab;
  onChange: (tab: StaffTab) => void;
  ref: Ref<HTMLDivElement>;
}) {
  const t = useStaffT();
  const badges = useBadges();
  const options = TABS.map((value) => {
    const Icon = TAB_ICONS[value];
    const icon = <Icon className="lg:max-[1280px]:hidden" />;
    return { value, icon, label: t(`tab_${value}`), badge: badges[value] || undefined, urgent: value === "leave" };
  });
  return (
    <div ref={ref} className="top-13 z-10 -mx-(--page-x) -my-2 bg-paper px-(--page-x) py-2 max-lg:sticky">
      <Segmented label={t("title")} value={tab} onChange={onChange} options={options} className="flex max-sm:*:px-2" />
    </div>
  );
}

function useBadges(): Partial<Record<StaffTab, number>> {
  const requests = useLeaveRequests();
  const advances = useAdvances();
  return {
    leave: useMemo(() => requests.filter(({ status }) => status === "pending").length, [requests]),
    salary: useLaggingPayroll(todayISO().slice(0, 7)).dueCount,
    advances: useMemo(() => advances.filter(({ due }) => due !== 0).length, [advances]),
  };
}
