import { createStore, type StoreApi } from "zustand/vanilla";
import type { PinLookup } from "@/platform/pinCodes";
import type { Platform } from "@/platform/platform";
import type { OnDone } from "../parts/handOver";
import { isIndia } from "./countries";
import { loadOnboardingDraft, type Phase, saveOnboardingDraft } from "./draft";
import { handleLaunch, type LaunchDevice } from "./launch";
import type { Entries, OnboardingState } from "./state";

export type Picture = "logo" | "signatureImage";

/** The steps of the second phase: the kind of business, the set-up of a clinic, the apps. */
type SubStep = "scale" | "healthcare" | "apps";

/** The longer side of a stored picture, in pixels. */
const PICTURE_SIZES: Readonly<Record<Picture, number>> = { logo: 512, signatureImage: 640 };

/** One walk through the wizard: where it stands, and what moves it. */
export interface Setup extends Entries {
  phase: Phase;
  subStep: SubStep;
  /** Where the last move went: 1 forward, -1 back. */
  direction: 1 | -1;
  /** The PIN code whose place is being looked up. */
  finding: string;
  converting: Picture | null;
  unreadable: Picture | null;
  launch: "ahead" | "running" | "failed";

  goTo: (phase: Phase) => void;
  goToSubStep: (subStep: SubStep) => void;
  /** To the step before; from the first one out of the wizard, where `onBack` leads out. */
  goBack: (onBack?: () => void) => void;
  /** Takes the PIN code as typed. In India its place replaces city and state. */
  changePin: (text: string) => Promise<void>;
  choosePicture: (picture: Picture, file: File) => Promise<void>;
  finish: (onDone: OnDone) => Promise<void>;
}

type Device = LaunchDevice & Pick<Platform, "images"> & { lookupPin: PinLookup };

/** Opens the wizard where it was left within the last week, else at its start. */
export function createSetup(device: Device, initial: OnboardingState): StoreApi<Setup> {
  const draft = loadOnboardingDraft(device.storage);

  const setup = createStore<Setup>((set, get) => ({
    state: { ...initial, ...draft?.state },
    phase: draft?.phase ?? 1,
    subStep: "scale",
    direction: 1,
    finding: "",
    converting: null,
    unreadable: null,
    launch: "ahead",

    updateState(patch) {
      set({ state: { ...get().state, ...patch } });
      keepDraft();
    },

    goTo: (phase) => move({ phase, subStep: "scale", direction: phase > get().phase ? 1 : -1 }),
    goToSubStep: (subStep) => move({ subStep, direction: subStep === "scale" ? -1 : 1 }),

    goBack(onBack) {
      const { phase, subStep, goTo, goToSubStep } = get();
      if (subStep !== "scale") goToSubStep("scale");
      else if (phase > 1) goTo((phase - 1) as Phase);
      else onBack?.();
    },

    async changePin(text) {
      get().updateState({ pin: text });
      const pin = text.trim();
      const isAsked = ({ state } = get()) => state.pin.trim() === pin && isIndia(state.country);
      if (!/^\d{6}$/.test(pin) || !isAsked()) return;
      set({ finding: pin });
      const place = await device.lookupPin(pin);
      if (get().finding === pin) set({ finding: "" });
      const { city, state } = get().state;
      // The answer may be late: the field can hold another PIN code by now.
      if (place && isAsked()) get().updateState({ city: place.city || city, state: place.state || state });
    },

    async choosePicture(picture, file) {
      set({ converting: picture, unreadable: null });
      try {
        get().updateState({ [picture]: await device.images.imageToDataURL(file, PICTURE_SIZES[picture]) });
      } catch {
        set({ unreadable: picture });
      }
      if (get().converting === picture) set({ converting: null });
    },

    async finish(onDone) {
      if (get().launch === "running") return;
      set({ launch: "running" });
      try {
        await handleLaunch(get().state, device, onDone);
      } catch {
        set({ launch: "failed" });
        keepDraft();
      }
    },
  }));

  function move(to: Partial<Setup>) {
    if (setup.getState().launch === "running") return;
    setup.setState({ ...to, launch: "ahead", unreadable: null });
    keepDraft();
  }

  /** Once the profile is handed over, nothing may bring the draft back: the next business starts afresh. */
  function keepDraft() {
    const { launch, phase, state } = setup.getState();
    if (launch !== "running") saveOnboardingDraft(device.storage, phase, state);
  }

  keepDraft();
  return setup;
}
