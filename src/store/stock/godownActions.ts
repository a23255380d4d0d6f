import type { Slice } from "../slice";

export interface GodownActions {
  /** Adds a godown, or renames the one with this id. */
  saveGodown(name: string, id?: string): void;
  /** Removes an empty godown. False while goods lie there. */
  deleteGodown(id: string): boolean;
}

export const godownActions = (_: Slice): GodownActions => ({}) as GodownActions;
