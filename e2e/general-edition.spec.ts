/*
 * Tests the general edition in three ways: a doctor's setup by keyboard, a shopkeeper's setup on a
 * phone with a reload in the middle, and a round through the pages of ROUTES. Both setups end by
 * comparing the stored business profile and the menu with the choices made on the way. The
 * shopkeeper's test and the round use an inspector that returns a list of faults: the one expects
 * it empty as it goes, the other gathers the faults and fails at the end.
 */
import type { Page } from "@playwright/test";
import { ROUTES } from "../src/app/routes";
import { expectAccessible } from "./pages/accessible";
import { holdLaterScripts } from "./pages/firstPage";
import { expect, test, visit } from "./pages/general";
import { inspector } from "./pages/inspector";
import { tabTo } from "./pages/keyboard";
import { openFilledShop, OWNER_PIN, storeOf } from "./pages/shop";
import { eachTab } from "./pages/tour";

// A trace of so many steps takes longer than the steps.
test.use({ reducedMotion: "reduce", trace: "off" });

const button = (page: Page, name: string) => page.getByRole("button", { name });
/**
 * Fetches the store at each call, since a handle from before a reload no longer works.
 */
const profileOf = async (page: Page) => (await storeOf(page)).evaluate((biz) => biz.getState().business);
const menuOf = (page: Page) => page.getByRole("navigation").getByRole("link");

/**
 * Needs the first-start page with the PIN field focused, and ends with the focus in First name,
 * where the doctor's test types on at once.
 */
async function choosePin(page: Page) {
  const pin = page.getByRole("textbox", { name: "PIN", exact: true });
  await expect(pin).toBeFocused();
  await page.keyboard.type(OWNER_PIN);
  await tabTo(page.getByRole("textbox", { name: "Confirm PIN" }));
  await page.keyboard.type(OWNER_PIN);
  await page.keyboard.press("Enter");
  await expect(page.getByLabel("First name")).toBeFocused();
}

test("a doctor comes from the first start to the clinic's home by keyboard alone", async ({ page }) => {
  const { keyboard } = page;
  const enter = async (times = 1) => {
    for (let press = 0; press < times; press++) await keyboard.press("Enter");
  };
  const press = async (name: string) => {
    await tabTo(button(page, name));
    await enter();
  };
  // Must come before goto, to catch the scripts of the first load. The PIN form has to appear
  // while the later ones are still held.
  const { bytes, release } = await holdLaterScripts(page, "dist-general");
  expect(bytes).toBeLessThan(200_000);
  // Waits just for the response to arrive, as the load event may not come while scripts are held
  // back.
  await page.goto("/", { waitUntil: "commit" });
  await expect(page.getByRole("textbox", { name: "Confirm PIN" })).toBeVisible();
  release();
  await choosePin(page);

  // With a single letter typed the button must be disabled. The rest of the word follows below,
  // where \n is the Enter that moves on to the last name.
  await keyboard.type("M");
  await expect(button(page, "Continue to Business Details")).toBeDisabled();
  await keyboard.type("eera\nRao");
  // Enter walks past the country and the language to the main button.
  await enter(4);
  await keyboard.type("Sanjeevani Clinic");
  await press("Clinic & Hospital");
  await press("Choose apps");

  await press("Hospital / Nursing Home");
  await press("Next: Practice Structure");
  await expect(button(page, "Different Specialities")).toBeFocused();
  await enter(2);
  // A department that is typed but not yet added blocks the next step, so it cannot get lost
  // unnoticed.
  await keyboard.type("Heart OPD");
  await expect(button(page, "Next: Doctors & Staff")).toBeDisabled();
  await expect(page.getByText("Add Heart OPD or clear its name first.")).toBeVisible();
  await press("Add This Department");
  await expect(page.getByText("Fee: ₹500 · Rooms: Room 2")).toBeVisible();
  await expectAccessible(page);
  await press("Next: Doctors & Staff");

  await expect(page.getByLabel("Doctor Full Name")).toHaveValue("Dr. Meera Rao");
  // Enter passes the name that is already filled in, MBBS goes into the degrees, and two more
  // presses leave the registration number blank and reach the fee.
  await keyboard.type("\nMBBS\n\n");
  await keyboard.press("ControlOrMeta+a");
  await keyboard.type("-300");
  await expect(page.getByRole("alert")).toHaveText("A minus is not allowed here.");
  await expect(button(page, "Next: Capabilities")).toBeDisabled();
  await expectAccessible(page);
  // Selects the refused value so that typing replaces it; otherwise 300 would be added to what is
  // there.
  await keyboard.press("ControlOrMeta+a");
  await keyboard.type("300");
  await press("Next: Capabilities");
  await expect(page.getByRole("switch", { name: "Inpatient Beds" })).toBeChecked();
  await tabTo(page.getByRole("switch", { name: "Medical Equipment" }));
  // Switches the equipment off, which must carry through to the list of apps and from there to the
  // menu.
  await keyboard.press("Space");
  await press("Next: Review & Confirm");
  await expect(page.getByText("Dr. Meera Rao (MBBS)")).toBeVisible();
  await enter();

  await expect(page.getByRole("switch", { name: "Medical Equipment & Assets" })).not.toBeChecked();
  await keyboard.press("Shift+Tab");
  await press("Skip & launch now");

  await expect(menuOf(page).filter({ hasText: "OPD" }).first()).toBeVisible();
  await expect(menuOf(page).filter({ hasText: "Equipment" })).toHaveCount(0);
  await expect(page.getByRole("main").getByText("Dr. Meera Rao").first()).toBeVisible();
  // The list of departments must have exactly two entries: {} accepts any object as the first, and
  // the second is the one added above.
  expect(await profileOf(page)).toMatchObject({
    app: "ravelkit",
    name: "Sanjeevani Clinic",
    type: "Hospital",
    clinic: {
      degrees: "MBBS",
      regNumber: "",
      defaultConsultationFee: 300,
      departmentsConfig: [{}, { name: "Heart OPD" }],
    },
  });
});

test("a shopkeeper sets up on a phone, is interrupted, and gets the menu that she chose", async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  // The answer names an Indian city for 411001. It must not be used while the country is
  // Singapore, and must be once the country is India.
  await page.route("**/pincode/411001", (route) =>
    route.fulfill({ json: [{ PostOffice: [{ District: "Pune", State: "Maharashtra" }] }] }),
  );
  const inspect = inspector(page);
  // Inspects a page just before it is left, when its fields are filled in.
  const goOn = async (name: string) => {
    expect(await inspect()).toEqual([]);
    await button(page, name).click();
  };
  await page.goto("/");
  await choosePin(page);
  await page.getByLabel("First name").fill("Asha");
  await page.getByRole("combobox").selectOption("Singapore");
  await expect(page.getByText("SGD (S$)")).toBeVisible();
  await goOn("Continue to Business Details");
  await page.getByLabel("Business or Brand Name").fill("Asha Stores");
  await button(page, "Just me").click();
  await goOn("Choose apps");
  await page.getByRole("switch", { name: "Expenses & Cashflow" }).click();
  await expect(page.getByText("7 on")).toBeVisible();
  await expect(page.getByText("Daily petty cash, rent")).toBeVisible();
  await goOn("Continue");

  await page.getByLabel("Postal Code").fill("411001");
  await page.getByLabel("UEN").fill("201812345m");
  await expect(page.getByLabel("UEN")).toHaveValue("201812345M");
  await expect(page.getByRole("alert")).toHaveCount(0);
  await expect(page.getByLabel("City / District")).toHaveValue("");

  // Interrupts the setup. The draft has to survive: the steps below are passed again without
  // entering the names a second time.
  await page.reload();
  await page.getByLabel("PIN", { exact: true }).fill(OWNER_PIN);
  await page.keyboard.press("Enter");
  await button(page, "Back to Setup").click();
  await button(page, "← Back").click();
  await page.getByRole("combobox").selectOption("India");
  for (const name of ["Continue to Business Details", "Choose apps", "Continue"]) await button(page, name).click();
  // The UEN typed for Singapore is still there and now counts as a GSTIN, whose form it does not
  // have.
  await expect(page.getByRole("alert")).toContainText("This GSTIN does not look right");
  // Cleared first, because filling in the same 411001 again would be no change that could start a
  // lookup.
  await page.getByLabel("PIN Code").clear();
  await page.getByLabel("PIN Code").fill("411001");
  await expect(page.getByLabel("City / District")).toHaveValue("Pune");
  await button(page, "Not registered").click();
  await goOn("Launch Your Workspace");

  await expect(page.getByRole("main").getByRole("link", { name: "Record a sale" })).toBeVisible();
  await expect(menuOf(page).filter({ hasText: "Sales" }).first()).toBeVisible();
  expect(await inspect()).toEqual([]);
  // The address joins the city and state from the lookup with the code and the country. The empty
  // gstin shows that the old number was dropped with "Not registered".
  expect(await profileOf(page)).toMatchObject({
    name: "Asha Stores",
    address: "Pune, Maharashtra, 411001, India",
    currency: "INR",
    staffMode: "individual",
    gstin: "",
  });
  expect(await page.evaluate(() => localStorage.getItem("ravelkit.onboarding.draft"))).toBeNull();
  await page.setViewportSize({ width: 1366, height: 768 });
  await expect(menuOf(page).filter({ hasText: "Reports" }).first()).toBeVisible();
  await expect(menuOf(page).filter({ hasText: /Expenses|Staff/ })).toHaveCount(0);
  await page.evaluate(() => document.documentElement.classList.add("dark"));
  await expect(page.getByRole("img", { name: "R", exact: true })).toBeVisible();

  await visit(page, { path: "/crm" });
  await page.getByRole("tab", { name: "Leads" }).click();
  await page.getByRole("button", { name: "Lead", exact: true }).click();
  await page.getByPlaceholder("Prospect name").fill("Hotel Sahyadri");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await expect(page.getByText("0 customers · 1 open leads.")).toBeVisible();
});

// One page alone: PAGES=/crm,/bank npx playwright test general-edition -g "every page"
const routes = ROUTES.filter(({ path }) => process.env.PAGES?.split(",").includes(path) ?? true);

test("every page and tab of the general edition is sound, and its menu speaks Spanish", async ({ page }) => {
  // Five minutes plus ten seconds a route, in milliseconds: 30 routes would get 600,000.
  test.setTimeout(300_000 + routes.length * 10_000);
  await page.setViewportSize({ width: 360, height: 768 });
  // Requests to https addresses fail at once, so the round does not depend on outside services.
  await page.route(/^https:/, (route) => route.abort());
  const inspect = inspector(page);
  const store = await openFilledShop(page);
  // Takes in the whole page once; later looks are limited to main, so that a fault in the menu is
  // not listed again for each route.
  const faults = await inspect();
  // Collects instead of asserting, so that one run reports the faults of all pages visited, each
  // with the place where it was found.
  const look = async (where: string) => {
    faults.push(...(await inspect("main")).map((fault) => `${where} ${fault}`));
    if ((await page.locator("body").innerText()).includes("Hatu")) faults.push(`${where} names the other edition`);
  };
  for (const route of routes) {
    await visit(page, route);
    await look(route.path);
    for await (const tab of eachTab(page)) await look(`${route.path} (${tab})`);
  }
  expect(faults).toEqual([]);

  await visit(page, { path: "/settings/appearance" });
  await page.getByText("Español").click();
  await expect(menuOf(page).filter({ hasText: "Inicio" }).first()).toBeVisible();
  expect(await store.evaluate((biz) => biz.getState().lang)).toBe("es");
});
