import { Search } from "lucide-react";
import { useDeferredValue, useMemo, useState } from "react";
import { idOf } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { ListTools, PageList } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import { Segmented } from "@/kit/Segmented";
import { useDraft } from "@/kit/useDraft";
import type { Staff } from "@/store/records/staff";
import { useBiz } from "@/store/useBiz";
import { AdvanceDialog } from "../advances/AdvanceDialog";
import { useStaffT } from "../language/useStaffT";
import { NoTeam } from "../screen/NoTeam";
import { useActiveStaff, useAdvances, useHasTeachers } from "../screen/useTeam";
import { StaffCard } from "./StaffCard";
import { StaffProfileDialog } from "./StaffProfileDialog";
import { advancesDue, filterTeam, type TeamFilter } from "./teamList";

/** Everybody who works or worked here, each with a profile behind the name. */
export function TeamTab({ onOpenAdd, onOpenEdit }: { onOpenAdd: () => void; onOpenEdit: (member: Staff) => void }) {
  const t = useStaffT();
  const staff = useBiz((state) => state.staff);
  const advances = useAdvances();
  const active = useActiveStaff().length;
  const hasTeachers = useHasTeachers();
  const { draft: filter, change, field } = useDraft<TeamFilter>({ search: "", status: "active", kind: "all" });
  const [openId, setOpenId] = useState<string>();
  const [advanceFor, setAdvanceFor] = useState<Staff>();
  const sought = useDeferredValue(filter);
  const shown = useMemo(() => filterTeam(staff, sought), [staff, sought]);
  const due = useMemo(() => advancesDue(advances), [advances]);
  const opened = staff.find(({ id }) => id === openId);

  const statuses = [
    { value: "active", label: t("f_active"), badge: active || undefined },
    { value: "inactive", label: t("f_inactive"), badge: staff.length - active || undefined },
    { value: "all", label: t("f_all") },
  ] as const;
  const kinds = [
    { value: "all", label: t("f_all_roles") },
    { value: "teacher", label: t("faculty") },
    { value: "helper", label: t("staff_word") },
  ] as const;
  const clear = (
    <Btn tone="ghost" onClick={() => change({ search: "", status: "all" })}>
      {t("clear_filters")}
    </Btn>
  );
  const empty =
    filter.search.trim() || staff.length > 0 ? (
      <Empty icon={<Search />} title={t("no_match")} sub={t("no_match_sub")} action={clear} />
    ) : (
      <NoTeam onAdd={onOpenAdd} />
    );

  return (
    <>
      <ListTools>
        <Segmented label={t("tab_directory")} className="seg-light" options={statuses} {...field("status")} />
        {hasTeachers && <Segmented label={t("role")} className="seg-light" options={kinds} {...field("kind")} />}
        <SearchInput placeholder={t("search_staff")} className="scroll-mt-28" {...field("search")} />
      </ListTools>
      <PageList items={shown} keyOf={idOf} label={t("tab_directory")} empty={empty} rowHeights={[166, 69]}>
        {(member) => (
          <StaffCard
            member={member}
            due={due.get(member.id) ?? 0}
            onOpen={setOpenId}
            onAdvance={setAdvanceFor}
            onEdit={onOpenEdit}
          />
        )}
      </PageList>
      {opened && (
        <StaffProfileDialog
          member={opened}
          onClose={() => setOpenId(undefined)}
          onAdvance={() => setAdvanceFor(opened)}
          onEdit={() => {
            setOpenId(undefined);
            onOpenEdit(opened);
          }}
        />
      )}
      {advanceFor && <AdvanceDialog member={advanceFor} onClose={() => setAdvanceFor(undefined)} />}
    </>
  );
}
