import { MENU_HIDDEN_KEY, MENU_ORDER_KEY, readPages } from "@/navigation/menuChoices";
import type { KeyValues } from "@/platform/platform";
import type { OnDone } from "../parts/handOver";
import { menuOf, wantsSample } from "./apps/appChoice";
import { removeOnboardingDraft } from "./draft";
import { buildProfile, fallbackProfile } from "./profile";
import type { OnboardingState } from "./state";

/** What the launch changes on the device. */
export interface LaunchDevice {
  storage: KeyValues;
  setLang: (lang: string) => void;
  tellMenuChange: () => void;
  /** The device has businesses already, which share its menu. */
  hasOthers: boolean;
}

/** Gives the device its language and menu, and hands the profile over. It rejects when `onDone` does. */
export async function handleLaunch(state: OnboardingState, device: LaunchDevice, onDone: OnDone): Promise<void> {
  await onDone(...prepare(state, device));
}

function prepare(state: OnboardingState, device: LaunchDevice): Parameters<OnDone> {
  try {
    if (state.language) device.setLang(state.language);
    if (arrangeMenu(state, device)) device.tellMenuChange();
    const profile = buildProfile(state);
    removeOnboardingDraft(device.storage);
    return [profile, wantsSample(state), wantsSample(state) && state.operatingScale === "school"];
  } catch (error) {
    console.error("[handleLaunch error]", error);
    return [fallbackProfile(state), wantsSample(state), false];
  }
}

/** False when the device did not keep the menu. */
function arrangeMenu(state: OnboardingState, { storage, hasOthers }: LaunchDevice): boolean {
  const { hidden, order } = menuOf(state);
  const keep = (key: string, pages: string[]) => storage.set(key, JSON.stringify(pages)) === "ok";
  if (!hasOthers) return keep(MENU_HIDDEN_KEY, hidden) && keep(MENU_ORDER_KEY, order);
  // Another business brings its pages into the menu, and takes none from those that are at work.
  const others = readPages(storage, MENU_HIDDEN_KEY) ?? [];
  return keep(
    MENU_HIDDEN_KEY,
    others.filter((page) => !order.includes(page)),
  );
}
