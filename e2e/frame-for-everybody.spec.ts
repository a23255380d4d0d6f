/*
 * Opens the frame of the program at three widths in light, dark and Hindi, nine tests in all. Each
 * checks accessibility with the page at rest, with a dialog open, and with the business picker
 * asked for. The look is put into localStorage before the page's scripts run, and at the end
 * nothing may be wider than the viewport.
 */
import { expect, test } from "./pages/app";
import { expectAccessible } from "./pages/accessible";
import { openShop } from "./pages/shop";

for (const width of [360, 768, 1366]) {
  for (const { look, stored } of [
    { look: "light", stored: {} },
    { look: "dark", stored: { "ravelkit.theme": "dark" } },
    { look: "Hindi", stored: { "ravelkit.lang": "hi" } },
  ]) {
    test(`the frame, its menus and the picker in ${look} at ${width} pixels`, async ({ page }) => {
      await page.setViewportSize({ width, height: 800 });
      await page.addInitScript((settings) => Object.assign(localStorage, settings), stored);
      const store = await openShop(page);
      await expectAccessible(page);
      // The order in which the style sheets arrive must not matter.
      const margin = { 360: "16px", 768: "24px", 1366: "32px" }[width]!;
      await expect(page.getByRole("main")).toHaveCSS("padding-left", margin);

      // At 360 and 768 pixels the menu button opens the dialog; at 1366 the shortcut does.
      if (width < 1024) await page.getByRole("button", { name: "Open mobile navigation menu" }).click();
      else await page.keyboard.press("Control+k");
      await expect(page.getByRole("dialog")).toBeVisible();
      await expectAccessible(page);

      await store.evaluate((biz) => biz.getState().setPickBiz(true));
      await expect(page.getByRole("button", { name: /^Navrangi Traders/ })).toBeVisible();
      await expectAccessible(page);
      expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(width);
    });
  }
}
