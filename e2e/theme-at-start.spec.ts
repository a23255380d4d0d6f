import { expect, test } from "./pages/app";

for (const { saved, system, dark } of [
  { saved: null, system: "dark", dark: false },
  { saved: "dark", system: "light", dark: true },
  { saved: "system", system: "dark", dark: true },
  { saved: "system", system: "light", dark: false },
  { saved: "drak", system: "dark", dark: false },
] as const) {
  test(`saved theme ${saved} on a ${system} system paints ${dark ? "dark" : "light"} at once`, async ({ page }) => {
    await page.emulateMedia({ colorScheme: system });
    // Without the program's own code, only the page itself can set the theme.
    await page.route("**/*.js", (route) => route.abort());
    await page.addInitScript((theme) => theme && localStorage.setItem("ravelkit.theme", theme), saved);
    await page.goto("/");
    const root = page.locator("html");
    await expect(root).toHaveCSS("color-scheme", dark ? "dark" : "light only");
    await expect(root).toHaveClass(dark ? "dark" : "");
  });
}
