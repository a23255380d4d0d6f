import { useBiz } from "@/store/useBiz";
import { LANGS } from "./dictionary";
import { loadLanguage } from "./tables";

/** Awaited before the first drawing, so that the app opens in the device's language; later changes are followed too. */
export async function startLanguage(): Promise<void> {
  useBiz.subscribe((state, before) => {
    if (state.lang !== before.lang) void loadLanguage(state.lang);
  });
  await loadLanguage(useBiz.getState().lang);
}

/** Called once the first screen stands: fetches the other languages, so that a change shows at once, offline too. */
export async function loadOfferedLanguages(): Promise<void> {
  await Promise.all(LANGS.map(({ code }) => loadLanguage(code)));
}
