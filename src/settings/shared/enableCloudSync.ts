import { platform, useBiz } from "@/store/useBiz";

/** Ends the offline mode. Loading the page again starts the sync, so what is unsaved is saved first. */
export async function enableCloudSync() {
  const { flushSave, setCloudOff } = useBiz.getState();
  await flushSave();
  setCloudOff(false);
  platform.page.reload();
}
