import { MENU_HIDDEN_KEY, MENU_ORDER_KEY } from "@/navigation/menuChoices";
import type { KeyValues } from "@/platform/platform";
import type { OnDone } from "../parts/handOver";
import { menuOf } from "./apps/appChoice";
import { removeOnboardingDraft } from "./draft";
import { buildProfile, fallbackProfile } from "./profile";
import type { OnboardingState } from "./state";

/** What the launch changes on the device. */
export interface LaunchDevice {
  storage: KeyValues;
  setLang: (lang: string) => void;
  tellMenuChange: () => void;
}

/** Gives the device its language and menu, and hands the profile over. It rejects when `onDone` does. */
export async function handleLaunch(state: OnboardingState, device: LaunchDevice, onDone: OnDone): Promise<void> {
  await onDone(...prepare(state, device));
}

function prepare(state: OnboardingState, { storage, setLang, tellMenuChange }: LaunchDevice): Parameters<OnDone> {
  try {
    if (state.language) setLang(state.language);
    const { hidden, order } = menuOf(state);
    const keep = (key: string, pages: string[]) => storage.set(key, JSON.stringify(pages)) === "ok";
    if (keep(MENU_HIDDEN_KEY, hidden) && keep(MENU_ORDER_KEY, order)) tellMenuChange();
    const profile = buildProfile(state);
    removeOnboardingDraft(storage);
    return [profile, state.loadSampleData, state.loadSampleData && state.operatingScale === "school"];
  } catch (error) {
    console.error("[handleLaunch error]", error);
    return [fallbackProfile(state), state.loadSampleData, false];
  }
}
