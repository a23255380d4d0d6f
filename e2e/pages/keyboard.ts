import type { Locator } from "@playwright/test";
import { expect } from "./app";

/** Presses Tab until a control has the cursor. */
export async function tabTo(control: Locator) {
  for (let presses = 0; presses < 40 && !(await control.evaluate((it) => it === document.activeElement)); presses++)
    await control.page().keyboard.press("Tab");
  await expect(control).toBeFocused();
}
