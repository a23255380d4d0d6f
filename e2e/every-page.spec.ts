import { ROUTES } from "../src/app/routes";
import { expect, test } from "./pages/app";
import { inspector } from "./pages/inspector";
import { openFilledShop, openShop } from "./pages/shop";
import { eachTab, visit } from "./pages/tour";

// One page alone: PAGES=/crm,/bank npx playwright test every-page
const asked = process.env.PAGES?.split(",");
const routes = ROUTES.filter(({ path }) => asked?.includes(path) ?? true);

// A trace of so many steps takes longer than the steps; each finding names its page.
test.use({ reducedMotion: "reduce", trace: "off" });

for (const [books, open] of [
  ["an empty", openShop],
  ["a filled", openFilledShop],
] as const) {
  for (const width of [360, 1366]) {
    test(`every page and tab of ${books} business is sound at ${width} pixels`, async ({ page }) => {
      test.setTimeout(300_000 + routes.length * 10_000);
      await page.setViewportSize({ width, height: 768 });
      await page.route(/^https:/, (route) => route.abort());
      const inspect = inspector(page);
      await open(page);

      // The frame is the same around every page, so axe reads it once.
      const faults = await inspect();
      const look = async (where: string) => faults.push(...(await inspect("main")).map((fault) => `${where} ${fault}`));
      for (const route of routes)
        await test.step(route.path, async () => {
          await visit(page, route);
          await look(route.path);
          for await (const tab of eachTab(page)) await look(`${route.path} (${tab})`);
        });
      expect(faults).toEqual([]);
    });
  }
}

test("the inspection finds each kind of fault, and every tab", async ({ page }) => {
  const inspect = inspector(page);
  await openShop(page);
  for (const [html, fault] of [
    ["Due ₹NaN", "shows: NaN"],
    ['<input aria-label="Party" value="undefined">', "shows: undefined"],
    ['<button aria-label="inv_no_such_key">+</button>', "shows: inv_no_such_key"],
    ['<p style="width: 3000px">Wide</p>', "too wide"],
    ['<p style="color: #bbb">Pale</p>', "color-contrast"],
  ] as const) {
    const part = await page.getByRole("main").evaluateHandle((main, inner) => {
      return main.appendChild(Object.assign(document.createElement("div"), { innerHTML: inner }));
    }, html);
    expect(await inspect("main")).toEqual([expect.stringContaining(fault)]);
    await part.evaluate((element) => element.remove());
  }
  await page.evaluate(() => {
    reportError(new Error("thrown"));
    console.error("crashed");
  });
  expect((await inspect("main")).toSorted()).toEqual(["throws: crashed", "throws: thrown"]);

  await page.setContent(`<main>
    <button role="tab" aria-selected="true">Bills</button>
    <button role="tab">Stock <b>12</b></button>
    <button role="tab">Cheques</button></main>`);
  await page.getByText("Cheques").evaluate((tab) => {
    tab.addEventListener("click", () => tab.insertAdjacentHTML("afterend", '<button role="tab">Bounced</button>'));
  });
  const opened: string[] = [];
  for await (const tab of eachTab(page)) opened.push(tab);
  expect(opened).toEqual(["Cheques", "Bounced", "Stock"]);
});
