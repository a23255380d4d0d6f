/*
 * Follows a new owner through the setup up to the home page, by keyboard in two languages and by
 * thumb on a phone, and checks what a browser that is too old gets to see. The keyboard tests send
 * key presses to whatever has the focus, so each press depends on the one before it and a changed
 * tab order breaks them. The phone test adds the digit pad, the way back through the browser's
 * history, and the city filled in from a PIN code.
 */
import { expect, test } from "./pages/app";
import { expectAccessible } from "./pages/accessible";

const PIN = "482019";

for (const { language, name, business, title, launch } of [
  {
    language: "English",
    name: "Asha",
    business: "Navrangi Traders",
    title: "Name your business",
    launch: "Start using Hatu Vesk",
  },
  {
    language: "हिन्दी",
    name: "आशा",
    business: "नवरंगी ट्रेडर्स",
    title: "अपने बिज़नेस का नाम लिखें",
    launch: "Hatu Vesk शुरू करें",
  },
]) {
  test(`a new owner comes from the first start to the home page in ${language} by keyboard alone`, async ({ page }) => {
    const { keyboard } = page;
    // Matches the language button only while it is pressed, so the focus check below also proves
    // that the language was chosen.
    const pressed = page.getByRole("button", { name: language, pressed: true });
    await page.goto("/");
    await expect(page.getByRole("textbox", { name: "PIN", exact: true })).toBeFocused();
    await keyboard.type(PIN);
    await keyboard.press("Tab");
    await keyboard.press("Tab");
    await expect(page.getByRole("textbox", { name: "Confirm PIN" })).toBeFocused();
    await keyboard.type(PIN);
    await keyboard.press("Enter");

    await expect(page.getByLabel("First name")).toBeFocused();
    await keyboard.type(name);
    // Held for long, Enter still is one press, and goes to the last name.
    for (let times = 0; times < 9; times++) await keyboard.down("Enter");
    await keyboard.up("Enter");
    await keyboard.press("Tab");
    if (language !== "English") {
      // Hindi is one stop after English and needs Enter to be chosen; English is chosen already.
      await keyboard.press("Tab");
      await keyboard.press("Enter");
    }
    await expect(pressed).toBeFocused();
    // Back to the last name, from which Enter goes on.
    await keyboard.press("Shift+Tab");
    if (language !== "English") await keyboard.press("Shift+Tab");
    await keyboard.press("Enter");

    // Accepts the preset kind of business; the Enter above has left the step with the owner's
    // name.
    await keyboard.press("Enter");
    await expect(page.getByRole("heading", { name: title })).toBeVisible();
    await keyboard.type(business);
    await keyboard.press("Enter");
    // Eight presses pass both steps with nothing typed, so these fields must all be optional. A
    // field added to either step changes the count.
    const contactFields = 6;
    const taxFields = 2;
    for (let field = 0; field < contactFields + taxFields; field++) await keyboard.press("Enter");
    await expect(page.getByRole("button", { name: launch })).toBeFocused();
    await keyboard.press("Enter");
    await expect(page.getByRole("navigation").first()).toBeVisible();
  });
}

test.describe("on a phone", () => {
  test.use({ viewport: { width: 360, height: 740 }, hasTouch: true, isMobile: true });

  test("a new owner comes from the first start to the home page with one thumb", async ({ page }) => {
    await page.goto("/");
    const tapPin = async () => {
      for (const digit of PIN) await page.getByRole("button", { name: digit, exact: true }).tap();
    };
    await tapPin();
    await page.getByLabel("Confirm PIN").tap();
    await tapPin();
    await page.getByRole("button", { name: "Create secure vault" }).tap();

    const goOn = page.getByRole("button", { name: "Continue" });
    await page.getByLabel("First name").fill("Asha");
    await expectAccessible(page);
    await goOn.tap();
    await expectAccessible(page);
    await goOn.tap();
    await page.getByLabel("Business name").fill("Navrangi Traders");
    await expectAccessible(page);
    await goOn.tap();
    await expect(page.getByLabel("PIN code")).toBeVisible();
    // Newest first: from the contact step back to the name, then to the kind of business. The two
    // goOn clicks below lead forward again.
    for (const title of ["Name your business", "What kind of business do you run?"]) {
      await page.goBack();
      await expect(page.getByRole("heading", { name: title })).toBeVisible();
    }
    // So soon after the last one, another tap would count as a double tap.
    await goOn.click();
    await expect(page.getByLabel("Business name")).toHaveValue("Navrangi Traders");
    await goOn.click();

    // Must be in place before the PIN code is filled in, as that starts the lookup. The District
    // of the answer becomes the city.
    await page.route("**/pincode/452007", (route) =>
      route.fulfill({ json: [{ PostOffice: [{ District: "Indore", State: "Madhya Pradesh" }] }] }),
    );
    await page.getByLabel("PIN code").fill("452007");
    await expect(page.getByLabel("City")).toHaveValue("Indore");
    await expectAccessible(page);
    await goOn.tap();
    await expectAccessible(page);
    await goOn.tap();
    await expectAccessible(page);
    // Equal to the width of the viewport, so nothing sticks out sideways.
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(360);
    await page.getByRole("button", { name: "Start using Hatu Vesk" }).tap();
    await expect(page.getByRole("navigation").first()).toBeVisible();
  });
});

for (const [browser, lack] of Object.entries({
  "Chrome 104": "CSS.supports = () => false",
  "Safari 16.3": "RegExp = () => { throw new SyntaxError() }",
}))
  test(`a browser that is too old says so in place of half a program: ${browser}`, async ({ page }) => {
    // Takes one feature away before the page's own scripts run, which makes a current browser
    // resemble the old one in this respect.
    await page.addInitScript(lack);
    await page.goto("/");
    const told = "This browser is too old for Hatu Vesk. Update it, or use Chrome.";
    // The text must match the whole body, so a partly started program beside the message fails the
    // test. Inner text leaves out what is not displayed.
    await expect(page.locator("body")).toHaveText(told, { useInnerText: true });
  });
