import { recordList, type New } from "../recordList";
import type { AgencyProject, TeamMember } from "../records/workspace";
import type { Slice } from "../slice";

/** The editors of an agency and what they work on. */
export interface AgencyActions {
  addTeamMember(member: New<TeamMember>): void;
  updateTeamMember(id: string, patch: Partial<TeamMember>): void;
  deleteTeamMember(id: string): void;
  addAgencyProject(project: New<AgencyProject>): void;
  updateAgencyProject(id: string, patch: Partial<AgencyProject>): void;
  deleteAgencyProject(id: string): void;
}

export const agencyActions = (slice: Slice): AgencyActions => {
  const team = recordList(slice, "team", "tm");
  const projects = recordList(slice, "agencyProjects", "ap");

  return {
    addTeamMember: (member) => void team.add(member),
    updateTeamMember: team.update,
    deleteTeamMember: team.remove,
    addAgencyProject: (project) => void projects.add(project),
    updateAgencyProject: projects.update,
    deleteAgencyProject: projects.remove,
  };
};
