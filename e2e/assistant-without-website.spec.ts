/*
 * Opens the assistant in an app that has no website service, and checks that it explains this,
 * shows the brief from the local books and leaves nothing to type into or press.
 */
import { aParty } from "../src/test/builders";
import { expect, test } from "./pages/app";
import { openShop } from "./pages/shop";

test("without a website the assistant says so, offers no way to ask, and still has the brief", async ({ page }) => {
  const store = await openShop(page);
  await store.evaluate((biz, party) => biz.setState({ contacts: [party] }), aParty({ openingBalance: 4500 }));
  const requests: string[] = [];
  // Collects each request other than a GET, so the empty list at the end shows that nothing was
  // posted.
  page.on("request", (request) => request.method() !== "GET" && requests.push(request.url()));

  await page.getByRole("navigation").getByRole("link", { name: "AI Assistant" }).click();
  const screen = page.getByRole("main");
  await expect(screen).toContainText("No website service is set up for this app, so Ravel cannot answer here.");
  await expect(screen.getByRole("region", { name: "Today" })).toContainText("Collect ₹4,500 · Sri Traders");
  await expect(screen.getByRole("textbox").or(screen.getByRole("button"))).toHaveCount(0);
  expect(requests).toEqual([]);
});
