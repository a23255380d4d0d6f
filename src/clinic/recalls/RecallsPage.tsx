import { CalendarClock, Plus } from "lucide-react";
import { useMemo, useState } from "react";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { ListTools } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import { useDraft } from "@/kit/useDraft";
import { useBiz } from "@/store/useBiz";
import { ClinicAccessGuard } from "../parts/ClinicAccessGuard";
import { ClinicHead } from "../parts/ClinicHead";
import { Counters } from "../parts/Counters";
import { FilterChips } from "../parts/FilterChips";
import { ALL } from "../parts/wording";
import { findRecalls, PRIORITIES, recallCounts, type RecallFilter, STATUSES } from "./recalls";
import { RecallTable } from "./RecallTable";
import { SAMPLE_RECALLS } from "./sampleRecalls";
import { ScheduleRecall } from "./ScheduleRecall";

/** The page /recalls: who must come again, and when. */
export function RecallsPage() {
  return (
    <ClinicAccessGuard
      title="Clinical Recalls Is Dedicated to Healthcare"
      why="does not manage medical follow-ups or patient recall schedules."
    >
      <Recalls />
    </ClinicAccessGuard>
  );
}

function loadSamples() {
  const { clinicTasks, addClinicalTask } = useBiz.getState();
  if (clinicTasks.length === 0) for (const sample of SAMPLE_RECALLS) addClinicalTask(sample);
}

function Recalls() {
  const tasks = useBiz((state) => state.clinicTasks);
  const { draft: filter, field } = useDraft<RecallFilter>({ search: "", priority: ALL, status: ALL });
  const [isScheduling, setScheduling] = useState(false);
  const shown = useMemo(() => findRecalls(tasks, filter), [tasks, filter]);
  const { pending, highRisk, completed } = useMemo(() => recallCounts(tasks), [tasks]);
  const samples = tasks.length === 0 && (
    <Btn tone="ghost" onClick={loadSamples}>
      Load Sample Recalls
    </Btn>
  );

  return (
    <>
      <ClinicHead
        title="Clinical Follow-ups & Recalls"
        badge="Recall Radar Active"
        sub="Suture Removals, Chronic Disease Audits, Immunization Trackers & Automated WhatsApp Reminders"
        action={
          <>
            {samples}
            <Btn icon={<Plus />} onClick={() => setScheduling(true)}>
              Schedule Recall
            </Btn>
          </>
        }
      />
      <Counters
        of={[
          ["Pending Recalls", pending, "Awaiting clinical review"],
          ["High Risk Alerts", highRisk, "Diabetes & surgical post-ops", highRisk > 0 && "red"],
          ["Completed Visits", completed, "Concluded care tasks"],
          ["Total Care Tasks", tasks.length, "Longitudinal tracking records"],
        ]}
      />
      <section>
        <SectionHead
          title="Scheduled Recall Radar"
          sub="Triage upcoming appointments, send one-click WhatsApp notices, update visit outcome"
        />
        <div className="grid grid-cols-1 gap-3">
          <ListTools>
            <SearchInput placeholder="Search patient, reason, phone..." {...field("search")} />
          </ListTools>
          <div className="grid grid-cols-1 gap-2 min-[1200px]:grid-cols-2">
            <FilterChips label="Priority" options={PRIORITIES} {...field("priority")} />
            <FilterChips label="Status" options={STATUSES} {...field("status")} />
          </div>
          {shown.length > 0 ? (
            <RecallTable tasks={shown} />
          ) : (
            <Empty
              icon={<CalendarClock />}
              title={
                samples
                  ? "No clinical recall tasks currently scheduled."
                  : "No recall records match your search or filter."
              }
              action={
                samples && (
                  <div className="flex flex-wrap justify-center gap-2">
                    <Btn tone="ghost" onClick={() => setScheduling(true)}>
                      Schedule First Recall
                    </Btn>
                    {samples}
                  </div>
                )
              }
            />
          )}
        </div>
      </section>
      <ScheduleRecall open={isScheduling} onClose={() => setScheduling(false)} />
    </>
  );
}
