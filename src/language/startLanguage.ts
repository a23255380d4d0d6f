import { useBiz } from "@/store/useBiz";
import { loadLanguage } from "./tables";

/** Sends for the texts of the device's language, and for those of each language that is chosen later. */
export function startLanguage() {
  useBiz.subscribe((state, before) => {
    if (state.lang !== before.lang) void loadLanguage(state.lang);
  });
  void loadLanguage(useBiz.getState().lang);
}
