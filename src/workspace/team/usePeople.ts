import { useMemo } from "react";
import { useBiz } from "@/store/useBiz";
import { type People, peopleOf } from "./people";

/** The people of the open business, and which of them is working. */
export function usePeople(): People {
  const owner = useBiz((state) => state.business.owner);
  const staff = useBiz((state) => state.staff);
  const session = useBiz((state) => state.session);
  return useMemo(() => peopleOf(owner, staff, session), [owner, staff, session]);
}
