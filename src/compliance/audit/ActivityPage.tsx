/*
 * Draws the activity log with its counts, filters, list and CSV export. Entries come from
 * useActivityLog, pass through the filter held here, and go to both the list and the export, so
 * the file holds what was found and not just the rows on show. The filter tools and the list
 * change the same filter by sending partial changes back up.
 */
import { Download, RefreshCw } from "lucide-react";
import { useCallback, useMemo, useState } from "react";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Figures, Stat } from "@/kit/Stat";
import { useAfterPaint } from "@/kit/useAfterPaint";
import { SectionShell } from "@/settings/shared/SectionShell";
import { downloadAuditLogsCSV } from "@/store/activity/activityCsv";
import { platform, useBiz } from "@/store/useBiz";
import { type ActivityFilter, filterEntries, NO_FILTER, narrowsBeyondModule } from "./activityFilter";
import { activityCounts } from "./activityList";
import { EntryList } from "./EntryList";
import { FilterTools } from "./FilterTools";
import { useActivityLog } from "./useActivityLog";

/** The page of who did what and when, on which a mistake is undone. */
export function ActivityPage() {
  // Serves as the key of Activity below: a switch of business mounts it afresh, so the filter, the
  // open row and the loaded entries of one business do not carry over to the next.
  const businessId = useBiz((state) => state.activeBizId);
  return (
    <SectionShell
      isWide
      title="Activity & audit logs"
      sub="Tamper-evident operational ledger. Tracks mutations with actor identity, UTC timestamps, and field diffs."
    >
      <meta
        name="description"
        content="Tamper-evident activity logs, actor attribution, and operational audit trail."
      />
      <Activity key={businessId} />
    </SectionShell>
  );
}

function Activity() {
  const businessName = useBiz((state) => state.business.name);
  const { entries, isLoading, refresh } = useActivityLog();
  const [filter, setFilter] = useState(NO_FILTER);
  // Merges a partial change into the latest filter, so a new search keeps the chosen module. Its
  // identity is stable, as it depends on nothing.
  const narrow = useCallback((change: Partial<ActivityFilter>) => setFilter((now) => ({ ...now, ...change })), []);
  // The letter shows first, then what it finds.
  const sought = useAfterPaint(filter);
  // Filters by the delayed copy, so a long log does not hold up typing.
  const found = useMemo(() => filterEntries(entries, sought), [entries, sought]);
  // Counted over all entries, so the figures stay put while the filter narrows the list.
  const counts = useMemo(() => activityCounts(entries), [entries]);
  const download = () =>
    downloadAuditLogsCSV(platform.files, found, businessName || "Business", "ravelkit-audit-trail");

  // FilterTools gets the filter itself and shows a change at once. The list gets its trace and
  // isFiltered from the delayed copy, so that they agree with the entries found by it.
  return (
    <>
      <div className="flex flex-wrap items-center justify-between gap-2">
        {counts.total > 0 ? <Badge tone="green">Recording activity</Badge> : <Badge>No records recorded</Badge>}
        <div className="actions max-sm:w-full max-sm:*:flex-1">
          <Btn tone="ghost" title="Refresh ledger records" disabled={isLoading} onClick={refresh}>
            <RefreshCw className={isLoading ? "spin" : undefined} />
            Refresh
          </Btn>
          <Btn tone="ghost" disabled={found.length === 0} onClick={download}>
            <Download />
            Export CSV
          </Btn>
        </div>
      </div>
      <Figures>
        <Stat label="Total Events" value={counts.total} sub="logged" />
        <Stat label="Active Actors" value={counts.actors} sub="identities" />
        <Stat label="Security" value={counts.security} sub="audits" />
        <Stat label="Flagged" value={counts.flagged} sub="anomalies" tone={counts.flagged > 0 ? "amber" : "ink"} />
      </Figures>
      <FilterTools filter={filter} onChange={narrow} />
      <EntryList
        entries={found}
        trace={sought.trace}
        isFiltered={narrowsBeyondModule(sought) || sought.module !== "all"}
        onFilter={narrow}
      />
    </>
  );
}
