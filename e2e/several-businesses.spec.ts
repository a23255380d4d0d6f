import { expect, test } from "./pages/app";
import { openDataSection } from "./pages/backup";
import { openShop, OWNER_PIN } from "./pages/shop";

test("an owner goes from one business to another, and removes one", async ({ page }) => {
  const store = await openShop(page, "Navrangi Traders");
  await store.evaluate((biz) => biz.getState().createBusiness({ name: "Titli Sweets" }));
  const heading = page.getByRole("heading", { name: "Choose a business" });

  await page.getByRole("navigation").getByRole("link", { name: "Orders" }).click();
  await page.getByRole("button", { name: "Switch business" }).click();
  await page.getByRole("button", { name: "Add a business" }).click();
  await page.goBack();
  await expect(heading).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/orders$/);
  await expect(heading).toHaveCount(0);

  await page.getByRole("button", { name: "Switch business" }).click();
  await expect(page.getByRole("listitem")).toContainText(["Titli SweetsOPEN", "Navrangi Traders"]);
  await page.getByRole("button", { name: /^Navrangi Traders/ }).click();
  await expect(heading).toHaveCount(0);
  await expect(page, "at its home page").toHaveURL(/\/$/);
  expect(await store.evaluate((biz) => biz.getState().business.name)).toBe("Navrangi Traders");

  await page.getByRole("button", { name: "Switch business" }).click();
  const bin = page.getByRole("button", { name: "Delete Titli Sweets" });
  await bin.press("Enter");
  const question = page.getByRole("alertdialog");
  await expect(question).toContainText('Delete "Titli Sweets" from this device?');
  await expect(question).toContainText("This is the only copy.");
  await question.getByRole("button", { name: "Cancel" }).click();
  await expect(heading, "the bin does not open the business").toBeVisible();

  await bin.click();
  await question.getByRole("button", { name: "Delete" }).click();
  await expect(page.getByRole("listitem")).toHaveCount(1);
  await page.getByRole("button", { name: "Add a business" }).click();
  await page.getByRole("button", { name: "Back" }).click();
  await expect(heading).toBeVisible();
  await page.getByRole("button", { name: "Back to the open business" }).click();
  await expect(page.getByRole("navigation", { name: "Main" })).toBeVisible();
});

test("whoever erases or exports is told which of his businesses that takes", async ({ page }) => {
  const store = await openShop(page, "Navrangi Traders");
  await store.evaluate((biz) => biz.getState().createBusiness({ name: "तितली स्वीट्स" }));
  await openDataSection(page);
  await page.getByRole("button", { name: "Export file" }).click();
  await expect(page.getByText("This file holds only तितली स्वीट्स.")).toBeVisible();

  await page.getByRole("link", { name: "Settings" }).first().click();
  await page.getByRole("link", { name: "Danger zone" }).click();
  await page.getByRole("button", { name: "Erase everything" }).click();
  await expect(page.getByRole("alert")).toHaveText(
    "All of these are erased: तितली स्वीट्स, Navrangi Traders. Sure? This cannot be undone.",
  );
});

test("a business whose PIN stayed the old one leads to the lock screen, and opens there", async ({ page }) => {
  const store = await openShop(page, "Navrangi Traders");
  await store.evaluate(async (biz, pin) => {
    const { createBusiness, switchBusiness, setRecoveryConfig, resetOwnerPinWithRecoveryAnswer, lock } = biz.getState();
    const id = biz.getState().activeBizId!;
    await createBusiness({ name: "Titli Sweets" });
    await switchBusiness(id);
    const securityQuestion = { id: "mother", question: "Mother's name", answer: "Savitri" };
    await setRecoveryConfig(pin, { method: "question", securityQuestion });
    lock();
    await resetOwnerPinWithRecoveryAnswer(id, "Savitri", "750318");
    biz.getState().setPickBiz(true);
  }, OWNER_PIN);

  await page.getByRole("button", { name: /^Titli Sweets/ }).click();
  await expect(page.getByRole("alert")).toContainText("open this business with its own PIN");
  await page.getByRole("button", { name: "Lock now" }).click();
  await expect(page.getByRole("button", { name: "Titli Sweets" })).toBeVisible();
  await page.getByLabel("PIN", { exact: true }).fill(OWNER_PIN);
  await page.keyboard.press("Enter");
  await expect(page.getByRole("listitem").filter({ hasText: "Titli SweetsOPEN" })).toBeVisible();
});

test("a long name leaves the lock screen as wide as the phone", async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await openShop(page, "Shree Navrangi Wholesale Provision and General Merchants Private Limited");
  await page.reload();
  await expect(page.getByRole("button", { name: "Unlock" })).toBeInViewport({ ratio: 1 });
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(360);
});
