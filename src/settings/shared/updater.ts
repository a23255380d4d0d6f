import { useSyncExternalStore } from "react";
import { create } from "zustand";
import { platform } from "@/store/useBiz";
import { createUpdater } from "../updates/createUpdater";
import { THIS_BUILD } from "../updates/updateManifest";
import { storeBeforeInstall } from "./restart";

export type { Updater } from "../updates/createUpdater";
export type { Latest, UpdateOffer } from "../updates/updateManifest";
export { isBusy, type UpdaterState } from "../updates/updaterState";
export { megabytes, reasonOf, type Translate } from "../updates/updateTexts";

/** What a card says in a build without `updater.hasUpdateServer`. */
export const NO_UPDATE_SERVER = "This build has no update server, so it does not look for new versions.";

/** The one updater of the program: every screen shows and drives the same run. */
export const updater = createUpdater(platform, THIS_BUILD, storeBeforeInstall);

/** Where the update stands now. */
export const useUpdaterState = () => useSyncExternalStore(updater.subscribe, updater.current);

/** Whether updates are downloaded by themselves; the banner and the settings may show it at the same time. */
export const useAutoUpdate = create<{ on: boolean; set(on: boolean): void }>((set) => ({
  on: updater.autoUpdateAllowed(),
  set(on) {
    updater.setAutoUpdateAllowed(on);
    set({ on });
  },
}));
