import { Plus, Wallet } from "lucide-react";
import { useMemo, useState } from "react";
import { idOf, indexById } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { ListTools, PageList } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import { Segmented } from "@/kit/Segmented";
import { Select } from "@/kit/Select";
import { Figures } from "@/kit/Stat";
import { useDraft } from "@/kit/useDraft";
import { useBiz } from "@/store/useBiz";
import { useStaffT } from "../language/useStaffT";
import { MoneyStat } from "../screen/MoneyStat";
import { useActiveStaff, useAdvances, useOwnerView } from "../screen/useTeam";
import { AdvanceDialog } from "./AdvanceDialog";
import { AdvanceLine } from "./AdvanceLine";
import { type AdvanceFilter, advanceTotals, findAdvances } from "./advances";

/** The money given ahead of salaries. With `initialStaffId` it begins on that member. */
export function AdvancesTab({ initialStaffId }: { initialStaffId?: string }) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const active = useActiveStaff();
  const staff = useBiz((state) => state.staff);
  const advances = useAdvances();
  const [isGiving, setGiving] = useState(false);
  const { draft: filter, field } = useDraft<AdvanceFilter>({
    staffId: initialStaffId || "all",
    status: "unadjusted",
    search: "",
  });

  const members = useMemo(() => indexById(staff), [staff]);
  const { given, due, settled, open, people } = useMemo(() => advanceTotals(advances), [advances]);
  const shown = useMemo(() => findAdvances(advances, members, filter), [advances, members, filter]);
  // "No advances" would be wrong of somebody whose last one is settled.
  const hasSettled = findAdvances(advances, members, { ...filter, status: "adjusted" }).length > 0;
  const none = hasSettled ? "nothing_pending" : "no_advances";
  const whose = useMemo(
    () => [{ value: "all", label: t("everyone") }, ...staff.map(({ id, name }) => ({ value: id, label: name }))],
    [staff, t],
  );

  return (
    <>
      <Figures>
        <MoneyStat
          label={t("advances_out")}
          value={due}
          tone={due > 0 ? "amber" : "ink"}
          sub={t("n_people", { n: people })}
        />
        <MoneyStat label={t("total_given")} value={given} sub={t("n_entries", { n: advances.length })} />
        <MoneyStat label={t("recovered")} value={settled} tone="green" sub={t("via_payroll")} />
        <div className="grid content-center gap-2 p-3">
          <p className="small">{t("new_advance_hint")}</p>
          {isOwner && (
            <Btn icon={<Plus />} className="px-2" disabled={active.length === 0} onClick={() => setGiving(true)}>
              {t("give_advance")}
            </Btn>
          )}
        </div>
      </Figures>
      <ListTools>
        <Segmented
          label={t("tab_advances")}
          className="seg-light"
          {...field("status")}
          options={[
            { value: "unadjusted", label: t("pending"), badge: open || undefined, urgent: true },
            { value: "adjusted", label: t("settled") },
            { value: "all", label: t("f_all") },
          ]}
        />
        <SearchInput placeholder={t("search_adv")} className="scroll-mt-28" {...field("search")} />
        <Select aria-label={t("member")} className="w-32 sm:w-48" options={whose} {...field("staffId")} />
      </ListTools>
      <PageList
        label={t("tab_advances")}
        items={shown}
        keyOf={idOf}
        rowHeights={[103, 63]}
        empty={
          // Staff see nobody's advances, their own neither.
          <Empty icon={<Wallet />} title={isOwner ? t(none) : "—"} sub={isOwner && t("no_advances_sub")} />
        }
      >
        {(advance) => <AdvanceLine advance={advance} member={members.get(advance.staffId)} />}
      </PageList>
      {isGiving && (
        <AdvanceDialog
          suggestedId={filter.staffId === "all" ? undefined : filter.staffId}
          onClose={() => setGiving(false)}
        />
      )}
    </>
  );
}
