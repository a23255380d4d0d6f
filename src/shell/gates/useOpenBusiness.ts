import { useEffect } from "react";
import { websiteErrand } from "@/settings/shared/websiteErrand";
import { prepareBooks } from "@/store/books/prepareBooks";
import { platform, useBiz } from "@/store/useBiz";
import { startReminders } from "../reminders/reminders";

/** The work that goes on for as long as a business is open: its reminders, and storing what is left before the page goes. */
export function useOpenBusiness() {
  const locked = useBiz((state) => state.locked);
  const bizId = useBiz((state) => state.activeBizId);
  const account = useBiz((state) => state.user?.uid);
  // Until the wizard has ended, the business is a blank one, whose profile says nothing.
  const isNamed = useBiz((state) => state.business.name !== "");

  useEffect(() => {
    if (!locked && account && isNamed) websiteErrand((errands) => errands.registerOnce());
  }, [locked, account, isNamed]);

  useEffect(() => {
    if (locked) return;
    void prepareBooks(useBiz.books);
    void useBiz.getState().checkCloud();
  }, [locked, bizId]);

  useEffect(() => {
    if (locked) return;
    const { whenStored, ensurePersistent } = useBiz.getState();
    // Where the browser asks, a banner first says what for. Others promise it only after some minutes of use.
    const keepData = () => void platform.page.asksToKeepData().then((asks) => asks || ensurePersistent());
    keepData();
    const ends = [
      startReminders(platform, useBiz.getState),
      platform.page.onVisibility((visible) => {
        if (visible) keepData();
        else void whenStored();
      }),
      platform.page.onLeave(() => void whenStored()),
    ];
    return () => ends.forEach((end) => end());
  }, [locked]);
}
