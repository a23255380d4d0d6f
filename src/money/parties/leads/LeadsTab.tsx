import { Users } from "lucide-react";
import { useMemo, useState } from "react";
import { groupBy, idOf } from "@/base/lists";
import { Chip, ChipStrip } from "@/kit/Chip";
import { Empty } from "@/kit/Empty";
import { ListTools, PageList } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import { useT } from "@/language/useT";
import type { Lead } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";
import { LeadCard } from "./LeadCard";
import { LeadProperties } from "./LeadProperties";
import { findLeads, LEAD_STAGES, type LeadStage } from "./leads";

/** A line of the list: a lead, or the heading of a stage. */
type Line = Lead | { id: LeadStage; count: number };

const byStage = (leads: readonly Lead[]) => groupBy(leads, (lead) => lead.status);

function inStages(leads: readonly Lead[]): Line[] {
  const groups = byStage(leads);
  return LEAD_STAGES.flatMap((id) => {
    const group = groups.get(id);
    return group ? [{ id, count: group.length }, ...group] : [];
  });
}

/** Prospects on their way from new to won or lost. */
export function LeadsTab() {
  const t = useT();
  const leads = useBiz((state) => state.leads);
  const [search, setSearch] = useState("");
  const [stage, setStage] = useState<LeadStage | "all">("all");
  const [isGrouped, setIsGrouped] = useState(false);
  const stages = useMemo(() => byStage(leads), [leads]);
  const lines = useMemo((): Line[] => {
    const found = findLeads(leads, stage, search);
    return isGrouped ? inStages(found) : found;
  }, [leads, stage, search, isGrouped]);

  return (
    <>
      <ListTools>
        <SearchInput placeholder={`${t("search")}…`} value={search} onChange={setSearch} />
        <Chip active={isGrouped} title="Group by stage" onClick={() => setIsGrouped(!isGrouped)}>
          Stages
        </Chip>
      </ListTools>
      <ChipStrip>
        <Chip active={stage === "all"} onClick={() => setStage("all")}>
          {t("all")}
        </Chip>
        {LEAD_STAGES.map((each) => (
          <Chip key={each} active={stage === each} onClick={() => setStage(each)}>
            {t(`st_${each}`)} ({stages.get(each)?.length ?? 0})
          </Chip>
        ))}
      </ChipStrip>
      <LeadProperties />
      <PageList
        label={t("leads")}
        items={lines}
        keyOf={idOf}
        rowHeights={[190, 110]}
        empty={
          <Empty
            icon={<Users />}
            title="No leads yet"
            sub="Add prospects, move them new → won. Your future customers live here."
          />
        }
      >
        {(line) =>
          "count" in line ? (
            <h2 className="cap px-(--card-pad) py-2">
              {t(`st_${line.id}`)} · {line.count}
            </h2>
          ) : (
            <LeadCard lead={line} />
          )
        }
      </PageList>
    </>
  );
}
