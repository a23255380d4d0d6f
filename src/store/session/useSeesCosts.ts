import { useBiz } from "../useBiz";

/** Whether this user may see what goods cost. Staff get 0 for it, which would read as if all were profit. */
export const useSeesCosts = () => useBiz((state) => state.session?.kind !== "staff");
