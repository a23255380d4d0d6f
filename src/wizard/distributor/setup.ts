import { createStore, type StoreApi } from "zustand/vanilla";
import type { PinLookup } from "@/platform/pinCodes";
import type { Platform } from "@/platform/platform";
import type { OnDone } from "../parts/handOver";
import { loadDistributorDraft, removeDistributorDraft, saveDistributorDraft } from "./draft";
import { cleanPin, type DistributorForm, isNameMissing, LAST_STEP, newForm } from "./form";
import { buildProfile } from "./profile";

export type Picture = "logo" | "signature";

/** The longer side of a stored picture, in pixels. */
const PICTURE_SIZES: Readonly<Record<Picture, number>> = { logo: 512, signature: 640 };

/** One walk through the wizard: where it stands, and what moves it. */
export interface Setup {
  step: number;
  /** Where the last move went: 1 forward, -1 back. */
  direction: 1 | -1;
  /** The step was left too early, without the name it asks for. */
  refused: boolean;
  form: DistributorForm;
  /** The PIN code whose place is being looked up. */
  finding: string;
  converting: Picture | null;
  unreadable: Picture | null;
  launch: "ahead" | "running" | "failed";

  change(fields: Partial<DistributorForm>): void;
  /** Takes the PIN code as typed, and fills in city and state where they are empty. */
  changePin(text: string): Promise<void>;
  choosePicture(picture: Picture, file: File): Promise<void>;
  /** Goes on to the next step; from the last one it hands the profile over. */
  goOn(onDone: OnDone): Promise<void>;
  goBack(onBack?: () => void): void;
}

/** Opens the wizard where it was left within the last week, else at its start. */
export function createSetup(
  { storage, images }: Pick<Platform, "storage" | "images">,
  lookupPin: PinLookup,
  person: { name: string; email: string },
): StoreApi<Setup> {
  const { step, form } = loadDistributorDraft(storage) ?? { step: 0, form: newForm(person.name, person.email) };

  const setup = createStore<Setup>((set, get) => ({
    step,
    direction: 1,
    refused: false,
    form,
    finding: "",
    converting: null,
    unreadable: null,
    launch: "ahead",

    change(fields) {
      set({ form: { ...get().form, ...fields } });
      keepDraft();
    },

    async changePin(text) {
      const pin = cleanPin(text);
      get().change({ pin });
      if (pin.length < 6) return;
      set({ finding: pin });
      const place = await lookupPin(pin);
      if (get().finding === pin) set({ finding: "" });
      const { city, state, pin: current } = get().form;
      // The answer may be late: the field can hold another PIN code by now, and the owner may have typed the city.
      if (place && current === pin) get().change({ city: city || place.city, state: state || place.state });
    },

    async choosePicture(picture, file) {
      set({ converting: picture, unreadable: null });
      try {
        get().change({ [picture]: await images.imageToDataURL(file, PICTURE_SIZES[picture]) });
      } catch {
        set({ unreadable: picture });
      }
      if (get().converting === picture) set({ converting: null });
    },

    async goOn(onDone) {
      if (get().launch === "running") return;
      if (isNameMissing(get().step, get().form)) set({ refused: true });
      else if (get().step < LAST_STEP) move(1);
      else await launch(onDone);
    },

    goBack(onBack) {
      if (get().launch === "running") return;
      if (get().step > 0) move(-1);
      else onBack?.();
    },
  }));

  const { getState: get, setState: set } = setup;

  function move(direction: 1 | -1) {
    set({ step: get().step + direction, direction, refused: false, unreadable: null, launch: "ahead" });
    keepDraft();
  }

  async function launch(onDone: OnDone) {
    const profile = buildProfile(get().form);
    set({ launch: "running" });
    // Before the business is created, so that its pictures need no room twice.
    removeDistributorDraft(storage);
    try {
      await onDone(profile, false);
    } catch {
      set({ launch: "failed" });
      keepDraft();
    }
  }

  /** Once the profile is handed over, nothing may bring the draft back: the next business starts afresh. */
  function keepDraft() {
    if (get().launch !== "running") saveDistributorDraft(storage, get().step, get().form);
  }

  keepDraft();
  return setup;
}
