import { useSyncExternalStore } from "react";
import { todayISO } from "@/base/dates";

/** A timer set for midnight would sleep with the device. */
const LOOK_EVERY_MS = 1000;

function watchClock(look: () => void) {
  const timer = setInterval(look, LOOK_EVERY_MS);
  return () => clearInterval(timer);
}

/** Today's date, also on a screen that stays open overnight: the morning's marks must not overwrite yesterday's. */
export const useToday = (): string => useSyncExternalStore(watchClock, () => todayISO());

/** The hour of the day, from 0 to 23. */
export const useHour = (): number => useSyncExternalStore(watchClock, () => new Date().getHours());
