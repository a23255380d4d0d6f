import { expect, test } from "./pages/app";
import { openShop, unlock } from "./pages/shop";

test("the owner chooses their own keys, colours and language, and reads the policies", async ({ page }) => {
  await openShop(page);
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  const follow = (name: string) => page.getByRole("main").getByRole("link", { name }).first().click();
  await page.goto("/settings/shortcuts");
  await unlock(page);

  await test.step("keys that are being chosen start nothing", async () => {
    await press("Change shortcut for New GST invoice");
    await page.keyboard.press("Space");
    await expect(page.getByRole("alert")).toHaveText("Space is needed for typing or by the browser. Pick another.");
    await press("Change shortcut for New GST invoice");
    await page.keyboard.press("Control+k");
    await expect(page.getByText('Set. Removed it from "Search apps and actions".')).toBeVisible();
    await expect(page.getByRole("dialog")).toHaveCount(0);
    await page.keyboard.press("Control+k");
    await expect(page.getByRole("heading", { name: "GST Invoices" })).toBeVisible();
    await page.goBack();
    await press("Reset all (2)");
    await expect(page.getByRole("button", { name: "Reset all", exact: true })).toBeDisabled();
  });

  await test.step("a hidden app comes back", async () => {
    await follow("Settings");
    await follow("Appearance");
    const bank = page.getByRole("navigation").first().getByRole("link", { name: "Bank" });
    await bank.click({ button: "right" });
    await page.getByRole("menuitem", { name: /Hide/ }).click();
    await press("Unhide All Apps (1)");
    await expect(page.getByRole("button", { name: "Unhide All Apps", exact: true })).toBeDisabled();
    await expect(bank).toBeVisible();
    await press("Dark");
    await expect(page.getByRole("button", { name: "Dark", pressed: true })).toBeVisible();
  });

  await test.step("the policies follow the language in their headings only", async () => {
    await follow("Settings");
    await follow("Help");
    await follow("App updates");
    await expect(page.getByText("This build has no update server")).toBeVisible();
    await page.goBack();
    await follow("Data Policy");
    await expect(page.getByText("5. Deletion. Erase everything wipes the local vault")).toBeVisible();
    await follow("Back to Settings");
    await follow("Appearance");
    await press("हिन्दी");
    await page.goto("/data-policy");
    await expect(page.getByText(/^5\. Deletion\. \p{Script=Devanagari}.* wipes the local vault/u)).toBeVisible();
  });
});
