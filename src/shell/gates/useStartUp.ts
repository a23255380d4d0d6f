import { useEffect, useLayoutEffect, useState } from "react";
import { applyTheme, watchSystemTheme } from "@/store/profile/theme";
import { platform, useBiz } from "@/store/useBiz";
import { lookForUpdate } from "../updates/UpdateBanner";
import { accountGate } from "./useAccount";

/** Looks through the device once, finds the account and any update, and keeps the chosen theme and language. */
export function useStartUp() {
  const theme = useBiz((state) => state.theme);
  const lang = useBiz((state) => state.lang);
  const checkVault = useBiz((state) => state.checkVault);

  useLayoutEffect(() => {
    applyTheme(platform.page, theme);
    if (theme === "system") return watchSystemTheme(platform.page, () => applyTheme(platform.page, theme));
  }, [theme]);

  // Scripts of India stand taller; the style sheet goes by the page's language.
  useLayoutEffect(() => {
    document.documentElement.lang = lang;
  }, [lang]);

  // A device that cannot be read, as when the line broke before the keeper came, must not wait for ever.
  const [failure, setFailure] = useState<unknown>();
  useEffect(() => void checkVault().catch(setFailure), [checkVault]);
  useEffect(() => accountGate.follow(), []);
  useEffect(() => void lookForUpdate(), []);
  if (failure) throw failure;
}
