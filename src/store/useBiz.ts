import { useStore } from "zustand";
import { createBrowserPlatform } from "@/platform/browserPlatform";
import { workerKeeper } from "@/vault/keeper/workerKeeper";
import type { BizState } from "./bizState";
import { createBiz } from "./createBiz";

const browser = createBrowserPlatform();
const device = createBiz(browser, { keeper: workerKeeper(browser.databases) });

/** What the program runs on. Screens print, share and download through it. */
export const { platform } = device;

function useSelected(): BizState;
function useSelected<T>(selector: (state: BizState) => T): T;
function useSelected<T>(selector?: (state: BizState) => T) {
  return useStore(device, selector ?? ((state) => state as T));
}

/**
 * This device's store. Screens select one field or one action a call; other code asks `useBiz.getState()`.
 * What would walk all bills, such as the dues of a party, is asked of `useBiz.books`.
 */
export const useBiz = Object.assign(useSelected, device);
