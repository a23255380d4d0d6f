import { Badge } from "@/kit/Badge";
import { Row } from "@/kit/Row";
import { Figures, Stat } from "@/kit/Stat";
import { useToday } from "@/kit/useToday";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { Sheet } from "../parts/Sheet";
import { isActive, OVERLOADED, pipelineOf, workloadOf } from "./agency";

/** How the projects stand, and who has too many. */
export function Pipeline() {
  const t = useT();
  const team = useBiz((state) => state.team);
  const projects = useBiz((state) => state.agencyProjects);
  const { live, delivered, overdue } = pipelineOf(projects, useToday());
  const workload = workloadOf(projects);

  return (
    <>
      <Figures>
        <Stat label="Live projects" value={live} sub={`${projects.length} total`} />
        <Stat label={t("or_delivered")} value={delivered} />
        <Stat label="Team" value={team.filter(isActive).length} sub={`${team.length} total`} />
        <Stat label={t("overdue")} value={overdue} tone={overdue > 0 ? "neg" : "ink"} />
      </Figures>
      <Sheet title="Workload per editor" none={t("ws_team_hint")}>
        {team.length > 0 && (
          <ul className="rows">
            {team.map((member) => (
              <Row
                key={member.id}
                as="li"
                title={member.name}
                end={<Badge tone={workload(member) >= OVERLOADED ? "red" : "green"}>{workload(member)} live</Badge>}
              />
            ))}
          </ul>
        )}
      </Sheet>
    </>
  );
}
