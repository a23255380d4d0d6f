import type { Page } from "@playwright/test";
import { expectAccessible } from "./pages/accessible";
import { test as inDistributorEdition } from "./pages/app";
import { expect, test, visit } from "./pages/general";
import { OWNER_PIN, storeOf, unlock } from "./pages/shop";

test.use({ reducedMotion: "reduce" });

/** Says yes to everything that the browser's own dialogs say, and keeps their texts. */
function saidTo(page: Page): string[] {
  const said: string[] = [];
  page.on("dialog", (dialog) => {
    said.push(dialog.message());
    void dialog.accept();
  });
  return said;
}

async function choosePin(page: Page) {
  await page.getByRole("textbox", { name: "PIN", exact: true }).fill(OWNER_PIN);
  await page.getByRole("textbox", { name: "Confirm PIN" }).fill(OWNER_PIN);
  await page.keyboard.press("Enter");
}

test("a newcomer begins with the sample shop, and later puts it back from the settings", async ({ page }) => {
  const said = saidTo(page);
  await page.goto("/inventory");
  await page.getByRole("checkbox", { name: "Load demo business first" }).check();
  await choosePin(page);
  await expect(page.getByText("Assam Tea 1 kg").first()).toBeVisible();

  const store = await storeOf(page);
  await store.evaluate((biz) => {
    biz.getState().deleteProduct("dprd_3");
    localStorage.setItem(`ravelkit.live.${biz.getState().activeBizId}`, "1");
  });
  await expect(page.getByText("Assam Tea 1 kg")).toHaveCount(0);
  await visit(page, { path: "/settings/data" });
  await page.getByRole("button", { name: "Load demo data" }).click();
  await expect(page.getByText("Demo data loaded.")).toBeVisible();
  expect(said).toEqual([
    "Replace everything in this business with demo data? Export a backup first if you need it. This also replaces the data on your other devices.",
  ]);
  await visit(page, { path: "/inventory" });
  await expect(page.getByText("Assam Tea 1 kg").first()).toBeVisible();
});

test("a principal gets the sample school from the wizard, and goes from its classes to a pupil's ID card", async ({
  page,
}) => {
  const dialog = page.getByRole("dialog");
  const question = page.getByRole("alertdialog");
  const button = (name: string) => page.getByRole("button", { name }).first();
  const cards = page.getByRole("main").getByRole("listitem");
  const search = page.getByRole("main").getByLabel("Search", { exact: true });
  await page.goto("/");
  await choosePin(page);
  await page.getByLabel("First name").fill("Lata");
  await button("Continue to Business Details").click();
  await page.getByLabel("Business or Brand Name").fill("Vidya Niketan");
  for (const name of [
    "School / Coaching / Academy",
    "Choose apps",
    "Continue",
    "Explore with Sample Data",
    "Launch Your Workspace",
  ])
    await button(name).click();

  await page.getByRole("navigation").getByRole("link", { name: "Classes" }).first().click();
  await expect(page.getByText("1111 on roll across 19 classes")).toBeVisible();
  await expectAccessible(page);
  await search.fill("COMMERCE");
  await expect(cards).toHaveCount(2);
  await button("Class 11 Commerce").click();
  await button("Section A").click();
  await expect(page.getByRole("heading", { name: "Class 11 · Section A" })).toBeVisible();
  await button("Previous period").click();
  await expect(page.getByRole("main").getByRole("status")).toHaveText(["Period 8", /^Accounts · /]);
  await expectAccessible(page);
  await button("Tap for ID card").click();
  await expect(dialog).toContainText("SubjectsAccounts, Business Studies");
  await page.keyboard.press("Escape");

  await button("Add student").click();
  await dialog.getByLabel("Student name").fill(" Tara Menon ");
  await dialog.getByLabel("Roll no").fill("40");
  await dialog.getByLabel("Total fees").fill("1200.50");
  await page.keyboard.press("Enter");
  await expect(dialog.getByLabel("Total fees")).toHaveAttribute("aria-invalid", "true");
  await dialog.getByLabel("Total fees").fill("12,000");
  await page.keyboard.press("Enter");
  await button("40 · Tara").click();
  await expect(dialog).toContainText("0 paid / 12000 total");
  await expectAccessible(page);
  await button("Remove student").click();
  await expect(question).toContainText("Remove Tara Menon from this section?");
  await question.getByRole("button", { name: "Remove student" }).click();
  await expect(button("40 · Tara")).toHaveCount(0);

  await page.getByRole("button", { name: "Sections", exact: true }).click();
  await button("Edit").click();
  await dialog.getByLabel("Room number").fill(" ");
  await expect(button("Save")).toBeDisabled();
  await dialog.getByLabel("Room number").fill("Lab 2");
  await dialog.getByRole("combobox").selectOption({ label: "No teacher yet" });
  await button("Save").click();
  await expect(cards).toContainText("No class teacher · Room Lab 2");
  await button("All classes").click();
  await expect(search).toHaveValue("COMMERCE");
  await button("Delete class").click();
  await question.getByRole("button", { name: "Delete class" }).click();
  await expect(page.getByText("1111 on roll across 18 classes")).toBeVisible();
});

inDistributorEdition("the demo link waits for the set-up, and then opens the sample jeweller", async ({ page }) => {
  const said = saidTo(page);
  await page.goto("/jewellery?demo=jewellery&from=flyer#top");
  await expect.poll(() => said).toEqual([expect.stringContaining("Finish setup first")]);
  await choosePin(page);
  await expect(page).toHaveURL(/\/jewellery\?from=flyer#top$/);
  await expect.poll(() => said[1]).toContain('"Kanak Mala Jewellers (Demo)" ab active business hai');

  await page.goto("/invoices?demo=jewellery");
  await unlock(page);
  await expect(page).toHaveURL(/\/invoices$/);
  await expect(page.getByRole("article")).toHaveText([/Vikram Sawant.*1,50,916\.94/, /Shalini Kapadia.*1,67,550\.18/]);
});
