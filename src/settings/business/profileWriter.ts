import type { Business } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";

/** Changes the profile of the business that is open now, for work that takes time: by its end another may be open. */
export function profileWriter(): (patch: Partial<Business>) => void {
  const bizId = useBiz.getState().activeBizId;
  return (patch) => {
    const { activeBizId, locked, setBusiness } = useBiz.getState();
    if (!locked && activeBizId === bizId) setBusiness(patch);
  };
}
