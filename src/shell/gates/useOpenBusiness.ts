import { useEffect } from "react";
import { platform, useBiz } from "@/store/useBiz";
import { startReminders } from "../reminders/reminders";

/** The work that goes on for as long as a business is open: its reminders, and the save before the page goes away. */
export function useOpenBusiness() {
  const locked = useBiz((state) => state.locked);

  useEffect(() => {
    if (locked) return;
    const { flushSave, ensurePersistent } = useBiz.getState();
    void ensurePersistent();
    const ends = [
      startReminders(platform, useBiz.getState),
      platform.page.onVisibility((visible) => {
        if (!visible) void flushSave();
      }),
      platform.page.onLeave(() => void flushSave()),
    ];
    return () => ends.forEach((end) => end());
  }, [locked]);
}
