import type { Slice } from "../slice";

export interface ProjectActions {}

export const projectActions = (_: Slice): ProjectActions => ({});
