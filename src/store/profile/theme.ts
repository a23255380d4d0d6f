import type { KeyValues, Page } from "@/platform/platform";
import { showDark } from "@/platform/theme";

export type Theme = "light" | "dark" | "system";

/** Where the device keeps the theme. The page reads it too, before the program has loaded. */
export const THEME_KEY = "ravelkit.theme";

const THEMES: readonly unknown[] = ["light", "dark", "system"] satisfies Theme[];

/** The theme chosen on this device. */
export function readTheme(storage: KeyValues): Theme {
  const theme = storage.get(THEME_KEY);
  return THEMES.includes(theme) ? (theme as Theme) : "light";
}

/** Shows the page in a theme; "system" follows the device. */
export function applyTheme(page: Page, theme: Theme): void {
  showDark(theme === "dark" || (theme === "system" && page.prefersDark()));
}

/** Tells when the device turns dark or light. Returns what ends that. */
export function watchSystemTheme(page: Page, callback: (theme: "dark" | "light") => void): () => void {
  return page.onPrefersDark((dark) => callback(dark ? "dark" : "light"));
}
