/*
 * Drives the lead finder on a phone-sized page, from a search typed by hand to leads in the store.
 * The map services answer as maps.moods tells them and their calls are kept in maps.asked, so a
 * busy or silent server can be played at will. The steps share one page and build on each other:
 * the ambiguous city comes after the first import, and the last step repeats the first search from
 * its own button.
 */
import { expectAccessible } from "./pages/accessible";
import { expect } from "./pages/app";
import { test } from "./pages/maps";
import { openShop } from "./pages/shop";
import { visit } from "./pages/tour";

test.use({ viewport: { width: 360, height: 780 } });

test("a lead search whose first mirror is busy ends with leads in the books", async ({ page, maps }) => {
  const button = (name: string | RegExp) => page.getByRole("main").getByRole("button", { name, exact: true });
  const places = page.getByRole("list", { name: "Places found" }).getByRole("article");
  const store = await openShop(page);
  await visit(page, { path: "/lead-finder" });
  // Stays in force to the end of the test, so the repeated search in the last step meets the busy
  // server again.
  maps.moods.maps = 429;

  await button("✓ Salon & Spa").click();
  await button("Pharmacy").click();
  await page.getByLabel("Area / Locality").fill("Sigra");
  await page.getByLabel("City", { exact: true }).fill("Varanasi");
  await page.keyboard.press("Enter");
  await expect(places.getByRole("heading")).toHaveText(["Unnamed beauty 1.1 km", "Roop Salon 3 km", "Ganga Spa & Co"]);
  expect(maps.asked.map(({ service }) => service)).toEqual(["places", "maps", "mapsMirror"]);
  await expect(page.getByText("3 found · Sigra, Varanasi")).toBeInViewport();

  const links = (at: number) =>
    places
      .nth(at)
      .getByRole("link")
      .evaluateAll((all) => all.map((link) => link.getAttribute("href")));
  // The question mark inside the mail address must come out as %3F; unescaped, it would end the
  // address and turn bcc into a real header.
  expect(await links(1)).toEqual([
    "tel:+919876543210",
    "https://roop.example",
    "mailto:roop@salon.example%3Fbcc=spy@evil.example?subject=&body=",
    "https://www.google.com/maps/search/?api=1&query=Roop%20Salon&query_place_id=&center=25.32,83.02",
  ]);
  await expect(places.nth(2).getByRole("link")).toHaveText(["No details? See on Map"]);

  await button("Select all").click();
  await button("Select lead").first().click();
  await expectAccessible(page);
  // Three places were selected and the first one deselected, which leaves 2. The second click must
  // not add them again: the store below has to hold exactly two leads.
  await button("Add to CRM (2)").dblclick();
  await expect(page.getByText("2 leads added to CRM!")).toBeVisible();
  await expect(button("Add to CRM (0)")).toBeDisabled();
  expect(await store.evaluate((biz) => biz.getState().leads)).toMatchObject([
    { name: "Ganga Spa & Co", phone: "", note: "" },
    {
      name: "Roop Salon",
      phone: "+91 98765 43210",
      website: "roop.example",
      source: "Finder · Sigra, Varanasi",
      status: "new",
      note: "hairdresser · 12, Sigra, Varanasi · Hours: Mo-Sa 10:00-20:00",
    },
  ]);

  await test.step("a name of several places asks which one", async () => {
    await page.getByLabel("Area / Locality").clear();
    await page.getByLabel("City", { exact: true }).fill("Rampur");
    await button("Search").click();
    await button(/^Rampur, Shimla/).click();
    await expect(page.getByText("3 found · Rampur, Shimla")).toBeVisible();
    await expect(page.getByText("leads added to CRM!")).toBeHidden();
  });

  await test.step("the next visit repeats a search at one press", async () => {
    await visit(page, { path: "/more" });
    await visit(page, { path: "/lead-finder" });
    // With no answer from the mirror the search stays pending, which keeps the waiting message and
    // the disabled button on screen for the checks.
    maps.moods.mapsMirror = "silent";
    await button("Sigra, Varanasi · 2 types").click();
    await expect(page.getByText("First server busy — trying backup…")).toBeInViewport();
    await expect(button("…")).toBeDisabled();
    await expect(button("✓ Pharmacy")).toBeVisible();
    await expect(page.getByLabel("Area / Locality")).toHaveValue("Sigra");
  });
});
