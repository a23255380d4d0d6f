import { createStore } from "zustand";
import type { Translate, UpdateOffer, Updater } from "@/settings/shared/updater";

/** The update that the banner tells of: looked for once at the start, and held until it is put off. */
export function createUpdateNotice(updater: Updater, t: Translate) {
  const held = createStore<UpdateOffer | null>(() => null);
  let started: Promise<void> | undefined;

  async function look() {
    void updater.otaReady();
    if (!updater.hasUpdateServer || !updater.installedVer()) return;
    const offer = await updater.findUpdate(t);
    if (!offer) return;
    held.setState(offer, true);
    if (updater.autoUpdateAllowed() && updater.current().phase !== "ready") {
      await updater.runUpdate(offer.url, offer.sha, offer.tag, t, offer.web);
    }
  }

  return {
    held,
    /** Also downloads, where the device allows that by itself; it never installs. */
    start: () =>
      (started ??= look().catch((failure: Error) => console.warn("[update] check failed:", failure.message))),

    /** Installs what was downloaded before, else downloads it. */
    async updateNow() {
      const offer = held.getState();
      if (!offer || updater.busy()) return;
      const isHere = offer.web
        ? updater.current().phase === "ready"
        : await updater.checkStagedUpdate(offer.tag, offer.sha, t);
      await (isHere ? updater.applyUpdate(t) : updater.takeUpdate(offer, t));
    },

    /** No more of this offer until the next start. */
    putOff: () => held.setState(null, true),
  };
}
