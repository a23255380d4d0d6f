import type { Page } from "@playwright/test";
import { sectionHref, SECTIONS } from "../src/settings/shared/sections";
import { expectAccessible } from "./pages/accessible";
import { expect, programRuns, test } from "./pages/app";
import { openShop, unlock } from "./pages/shop";
import { eachTab, visit } from "./pages/tour";

test.use({ reducedMotion: "reduce" });

const EMAIL = "bablu@navrangi.example";

async function signInAsBablu(page: Page, address: string) {
  await page.goto(address);
  await programRuns(page);
  await page.getByRole("tab", { name: "Staff" }).click();
  await page.getByLabel("Login email").fill(EMAIL);
  await page.getByLabel("Staff PIN").fill("135790");
  await page.keyboard.press("Enter");
}

test("a member gets a login, asks for leave, finds no pay, and is locked out once access is removed", async ({
  page,
}) => {
  const main = page.getByRole("main");
  const dialog = page.getByRole("dialog").last();
  const tab = (name: string) => page.getByRole("tablist", { name: "Staff", exact: true }).getByRole("tab", { name });
  const press = (name: string, within = dialog) => within.getByRole("button", { name, exact: true }).click();
  const face = main.getByRole("img", { name: "Bablu Kumar" });
  const keyMark = page.getByTitle("Can sign in on the app");

  await test.step("the owner adds him, marks his day and gives an advance", async () => {
    await openShop(page);
    await page.goto("/staff?tab=payroll");
    await unlock(page);
    await press("Add your first member", main);
    await press("Other");
    await page.keyboard.type("Godown in-charge");
    await press("Add member");
    await expect(dialog.getByRole("alert")).toHaveText(["Enter a name.", "Enter a salary above 0."]);
    await expect(dialog.getByLabel("Full name")).toBeFocused();
    await expectAccessible(page);
    await dialog.getByLabel("Full name").fill(" Bablu Kumar ");
    await dialog.getByLabel("Monthly salary").fill("18000");
    await dialog.getByRole("button", { name: "Add member" }).dblclick();
    await expect(page.getByText("Bablu Kumar added")).toBeVisible();
    await expect(page.getByRole("heading", { level: 1 })).toHaveText("Staff 1 active");

    await press("Mark rest present", main);
    await expect(main.getByRole("button", { name: /^Present today/ })).toContainText("1/ 1Everyone marked");
    await expect(tab("Payroll")).toHaveText("Payroll1");
    await tab("Team").click();
    await expect(face).not.toHaveJSProperty("naturalWidth", 0);
    await press("Give advance", main);
    await dialog.getByRole("textbox", { name: "Amount" }).fill("250");
    await page.keyboard.press("Enter");
    await expect(main.getByRole("article")).toContainText("Godown in-chargeMonthly salary₹18,000Advance due₹250");
    await tab("Overview").click();
    await expect(main.getByRole("button", { name: /^This month's payroll/ })).toContainText("₹3500 of 1 paid");
  });

  await test.step("an edit stores his photo, but only Save login gives him a login", async () => {
    await tab("Team").click();
    await press("Edit", main);
    await dialog.getByLabel("Login email").fill("typed@navrangi.example");
    const photo = dialog.locator("input[type=file]");
    await photo.setInputFiles({ name: "bablu.png", mimeType: "image/png", buffer: Buffer.from("no picture") });
    await expect(page.getByText("Could not use this image.")).toBeVisible();
    await photo.setInputFiles({ name: "bablu.png", mimeType: "image/png", buffer: await page.screenshot() });
    await expect(dialog.getByRole("button", { name: "Remove" })).toBeVisible();
    await press("Save changes");
    await press("Discard", page.getByRole("alertdialog", { name: "Discard this login?" }));
    await expect(page.getByText("Changes saved")).toBeVisible();
    await expect(face).toHaveJSProperty("naturalWidth", 256);
    await press("Edit", main);
    await expect(dialog.getByLabel("Login email")).toHaveValue("");
    await dialog.getByLabel("Login email").fill("Bablu@Navrangi.example");
    await press("Save login");
    await expect(dialog.getByText("Set a staff PIN of 6–12 digits.")).toBeVisible();
    await dialog.getByLabel("Staff PIN").pressSequentially("135 7-9x0");
    await page.keyboard.press("Enter");
    await expect(dialog.getByText("Login saved.")).toBeVisible();
    await expect(dialog.getByLabel("New PIN (leave empty to keep)")).toHaveValue("");
    await expect(keyMark).toHaveCount(1);
  });

  await test.step("he asks for leave, and no tab shows a rupee of pay", async () => {
    await signInAsBablu(page, "/leave");
    await press("Apply for leave", main);
    await dialog.getByRole("textbox", { name: "Reason" }).fill("Sister's wedding");
    await press("Submit");
    await expect(tab("Leave")).toHaveText("Leave1");
    await expectAccessible(page);
    await expect(main.getByRole("button", { name: /^(Add staff|Approve)$/ })).toHaveCount(0);
    for await (const name of eachTab(page)) await expect(main, name).not.toContainText("₹");

    await tab("Team").click();
    await press("View profile", main);
    await expect(dialog.getByRole("tab")).toHaveText(["Details", "Salary", "Attendance", "Leave", "Advances"]);
    await dialog.getByRole("tab", { name: "Salary" }).click();
    await expect(dialog).toContainText("Monthly salary—");
    await dialog.getByRole("tab", { name: "Advances" }).click();
    await expect(dialog).toContainText("Advance due—");
  });

  await test.step("no section of the settings opens to him by its address", async () => {
    await page.keyboard.press("Escape");
    for (const { slug } of SECTIONS.filter((section) => section.slug !== "audit")) {
      await visit(page, { path: sectionHref(slug) });
      await expect(main, slug).toContainText("Settings are only for the owner.");
      await expect(main.locator("input, select, button"), slug).toHaveCount(0);
    }
  });

  await test.step("the owner finds the request and the pay as it was, and removes the access", async () => {
    await page.goto("/staff");
    await unlock(page);
    await expect(main.getByRole("region", { name: "Leave requests" })).toContainText("“Sister's wedding”");
    await press("Approve", main);
    await expect(main.getByText("No pending requests")).toBeVisible();

    await tab("Team").click();
    await expect(main.getByRole("article")).toContainText("₹18,000Advance due₹250");
    await press("View profile", main);
    await dialog.getByRole("button", { name: "Deactivate" }).dblclick();
    await expect(dialog.getByText("Inactive", { exact: true })).toBeVisible();
    await press("Reactivate");
    await expect(dialog.getByText("Active", { exact: true })).toBeVisible();
    await dialog.getByRole("tab", { name: "App login" }).click();
    await expect(dialog.getByLabel("Login email")).toHaveValue(EMAIL);
    await expectAccessible(page);
    await press("Remove access");
    await press("Remove access", page.getByRole("alertdialog", { name: "Remove app access for Bablu Kumar?" }));
    await expect(dialog.getByText("Login access removed.")).toBeVisible();
    await expect(dialog.getByLabel("Staff PIN")).toBeVisible();
    await expect(keyMark).toHaveCount(0);

    await signInAsBablu(page, "/leave");
    await expect(page.getByRole("alert")).toHaveText(
      "This business is not on this device. Sign in to the app with this email first.",
    );
  });
});
