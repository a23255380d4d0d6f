import type { Option } from "@/kit/Select";
import type { Project } from "@/store/records/workspace";
import { OWNER_ID, type People } from "../team/people";

/** The projects, for a drop-down list. */
export const projectOptions = (projects: readonly Project[]): Option[] =>
  projects.map(({ id, name }) => ({ value: id, label: name }));

/** Everybody who can be given a task, the owner first. */
export const assigneeOptions = ({ staff, memberInfo }: People): Option[] => [
  { value: OWNER_ID, label: memberInfo(OWNER_ID).name },
  ...staff.map(({ id, name }) => ({ value: id, label: `${name} (${memberInfo(id).post})` })),
];
