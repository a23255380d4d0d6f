import { expect, test } from "./pages/app";
import { expectAccessible } from "./pages/accessible";
import { openShop } from "./pages/shop";

test("an owner enters the GSTIN later, and an emptied name never brings the wizard back", async ({ page, context }) => {
  await context.route("https://api.postalpincode.in/pincode/411037", (route) =>
    route.fulfill({
      json: [{ PostOffice: [{ District: "Pune", State: "Maharashtra" }] }],
      headers: { "access-control-allow-origin": "*" },
    }),
  );
  const store = await openShop(page);
  const profile = () => store.evaluate((biz) => biz.getState().business);
  await page.getByRole("link", { name: "Settings" }).first().click();
  const business = page.getByRole("link", { name: /^Business/ });
  await expect(business).toBeVisible();
  await expectAccessible(page);
  await business.click();

  const gstin = page.getByLabel("GSTIN", { exact: true });
  await gstin.pressSequentially("27 aapfu0939f1zx");
  await expect(page.getByText("✕ Last character (checksum) is wrong")).toBeVisible();
  await gstin.press("Backspace");
  await gstin.pressSequentially("v");
  await expect(page.getByText("✓ Format OK")).toBeVisible();
  await page.getByLabel("Pincode").pressSequentially("411 0379");
  await expect(page.getByLabel("City")).toHaveValue("Pune");

  // Stored by half at a pause, a second number still doesn't join the first.
  const phone = page.getByLabel("Phone", { exact: true });
  await phone.pressSequentially("98765 43210 91");
  await expect.poll(async () => (await profile()).phone).toBe("987654321091");
  await phone.pressSequentially("234 56789");
  await phone.press("Tab");
  await expect(phone).toHaveValue("9876543210");

  const name = page.getByLabel("Business name");
  await name.fill("");
  await expect(name).toHaveValue("");
  await name.press("Tab");
  await expect(name).toHaveValue("Navrangi Traders");
  expect(await profile()).toMatchObject({
    name: "Navrangi Traders",
    gstin: "27AAPFU0939F1ZV",
    phone: "9876543210",
    pin: "411037",
    state: "Maharashtra",
  });

  // Left in the middle of a word, without leaving the field first.
  await page.getByLabel("Owner name").fill("Asha N");
  await page.goBack();
  await expect(business).toBeVisible();
  expect(await profile()).toMatchObject({ owner: "Asha N" });
  await business.click();

  await page.getByRole("button", { name: "Not registered" }).click();
  await expect(gstin).toBeHidden();
  await expectAccessible(page);
  expect(await profile()).toMatchObject({ gstStatus: "unregistered", gstin: "27AAPFU0939F1ZV" });
});
