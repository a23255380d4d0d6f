import { expect, programRuns, test } from "./pages/app";

test("an open page whose code is gone after an update loads itself again, once", async ({ page }) => {
  let loads = 0;
  page.on("load", () => loads++);
  // What the program hears when the code of the next page is not on the server any more.
  const codeIsGone = () => page.evaluate(() => void window.dispatchEvent(new Event("vite:preloadError")));

  await page.goto("/");
  await programRuns(page);
  await page.route("**", (route) => route.abort());
  await codeIsGone();
  // The note of the attempt goes away when no server answers.
  await expect.poll(() => page.evaluate(() => sessionStorage.getItem("ravelkit:reloadedFor"))).toBeNull();
  expect(loads, "without a connection the page stays as it is").toBe(1);

  await page.unroute("**");
  // An attempt of before may still be under way.
  await expect(async () => {
    await codeIsGone();
    await expect.poll(() => loads, { timeout: 1000 }).toBe(2);
  }).toPass();
  await programRuns(page);
  await codeIsGone();
  await page.waitForTimeout(300);
  expect(loads).toBe(2);
});
