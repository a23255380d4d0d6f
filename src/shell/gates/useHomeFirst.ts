import { useEffect, useState } from "react";
import { useNavigate } from "react-router";
import { onceInStep } from "@/kit/useBackKey";
import { useBiz } from "@/store/useBiz";
import type { Gate } from "./gate";

/**
 * Another business opens at its home page: the page of the one before may be none of its own. On the way there nothing
 * is drawn, so that nobody is refused, and no list worked out, for a page that was never asked for.
 */
export function useHomeFirst(gate: Gate, path: string): Gate {
  const bizId = useBiz((state) => state.activeBizId);
  const [shownId, setShownId] = useState<string | null>(null);
  const navigate = useNavigate();
  const isInside = gate === "frame" || gate === "noAccess";
  const isOnWay = isInside && shownId !== null && shownId !== bizId && path !== "/";
  if (isInside && !isOnWay && shownId !== bizId) setShownId(bizId);

  useEffect(() => {
    if (isOnWay) onceInStep(() => void navigate("/", { replace: true }));
  }, [isOnWay, navigate]);
  return isOnWay ? "loading" : gate;
}
