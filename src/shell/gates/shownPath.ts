import { create } from "zustand";

/** The path of the page that is open, or waits behind the lock screen. */
export const useShownPath = create(() => ({ path: "/" }));
