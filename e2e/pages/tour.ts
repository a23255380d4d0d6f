import { expect, type Page } from "@playwright/test";
import { type Route, ROUTES } from "../../src/app/routes";

const TITLES = Object.fromEntries(ROUTES.map(({ path, title }) => [path, path === "/" ? "" : `${title} · `]));

/** Opens a page without loading the program again, which would lock the shop. A page may send on to another. */
export async function visit(page: Page, { path, to }: Pick<Route, "path" | "to">, app = "Hatu Vesk") {
  await page.evaluate((address) => {
    history.pushState({ idx: history.state.idx + 1, key: address }, "", address);
    dispatchEvent(new PopStateEvent("popstate"));
  }, path);
  if (to) await expect(page).not.toHaveURL(path);
  await page.waitForFunction(([titles, name]) => document.title === titles[location.pathname] + name, [
    TITLES,
    app,
  ] as const);
  await drawn(page);
  await expect(page.getByText("This page could not be opened")).toHaveCount(0);
}

/** Opens, one after the other, each tab of the page that is not open yet, also those within a tab; yields its name. */
export async function* eachTab(page: Page): AsyncGenerator<string> {
  const tabs = page.locator("main [role=tab]:visible");
  const seen = new Set<string>();
  for (;;) {
    const shown = await tabs.evaluateAll((all) =>
      all.map((tab, at) => ({
        at,
        // Without its count, which changes with the other tabs.
        name: `${tab.parentElement?.ariaLabel ?? ""} ${tab.ariaLabel ?? tab.textContent}`.replace(/[\d,]+$/, "").trim(),
        isOpen: tab.ariaSelected === "true",
      })),
    );
    for (const { name, isOpen } of shown) if (isOpen) seen.add(name);
    // From the end: the tabs within a tab stand below it, and go away with it.
    const next = shown.findLast(({ name }) => !seen.has(name));
    if (!next) return;
    seen.add(next.name);
    await tabs.nth(next.at).click();
    await drawn(page);
    yield next.name;
  }
}

async function drawn(page: Page) {
  await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))));
  await expect(page.locator(".skel:visible, output[aria-label=Loading]")).toHaveCount(0);
}
