import { useMemo } from "react";
import { useToday } from "@/kit/useToday";
import { useBiz } from "@/store/useBiz";
import { type TodaysQueue, todaysQueue } from "./todaysQueue";

/** Today's tokens; at midnight the queue starts afresh. */
export function useTodaysQueue(): TodaysQueue {
  const queue = useBiz((state) => state.clinicQueue);
  const today = useToday();
  return useMemo(() => todaysQueue(queue, today), [queue, today]);
}
