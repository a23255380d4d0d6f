import { useBiz } from "@/store/useBiz";
import { LANGS } from "./dictionary";
import { loadLanguage } from "./tables";

/** Awaited before the first drawing, so that the app opens in the device's language; later changes are followed too. */
export async function startLanguage(): Promise<void> {
  useBiz.subscribe((state, before) => {
    if (state.lang !== before.lang) void loadLanguage(state.lang);
    // The first screen stands: the other languages come now, so that a change shows at once, offline too.
    if (state.hydrated && !before.hydrated) for (const { code } of LANGS) void loadLanguage(code);
  });
  await loadLanguage(useBiz.getState().lang);
}
