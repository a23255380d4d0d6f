import { useStore } from "zustand";
import { createBrowserPlatform } from "@/platform/browserPlatform";
import type { BizState } from "./bizState";
import { createBiz } from "./createBiz";

const device = createBiz(createBrowserPlatform());

function select(): BizState;
function select<T>(selector: (state: BizState) => T): T;
function select<T>(selector?: (state: BizState) => T) {
  return useStore(device, selector ?? ((state) => state as T));
}

/** This device's store. Screens select one field or one action a call; other code asks `useBiz.getState()`. */
export const useBiz = Object.assign(select, device);
