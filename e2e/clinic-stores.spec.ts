import type { Page } from "@playwright/test";
import { busyClinic } from "../src/test/busyClinic";
import { expect, test, visit } from "./pages/general";
import { openFilledShop } from "./pages/shop";

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).first();
const counter = (page: Page, label: string) => page.locator(".stat", { hasText: label }).locator(".value");

test("a clinic stocks its dispensary, hands out medicine and keeps its machines", async ({ page }) => {
  const store = await openFilledShop(page, {
    ...busyClinic({ patients: 12 }),
    clinicInventory: [],
    clinicEquipment: [],
  });
  const dialog = page.getByRole("dialog");
  const newest = (label: string) => page.getByRole("list", { name: label }).getByRole("listitem").first();

  await test.step("a batch with a blank name or a negative stock is not saved, and the form keeps it", async () => {
    await visit(page, { path: "/dispensary" });
    await button(page, "Load Sample Formulary").click();
    await expect(counter(page, "Low Stock Alert")).toHaveText("2");
    await expect(counter(page, "Stock Valuation")).toHaveText("₹5,863");
    await button(page, "Add Drug / Batch").click();
    await dialog.getByLabel("Brand Name").fill(" ");
    await dialog.getByLabel("Batch No.").fill("cz12");
    await dialog.getByLabel("Expiry Date").fill("2099-01-31");
    await dialog.getByLabel("Dispense MRP").fill("2.35");
    await button(page, "Save Batch to Formulary").click();
    await expect(dialog.getByRole("alert")).toHaveText("Enter the brand name.");
    await dialog.getByLabel("Brand Name").fill("Cetirizine 10");
    await dialog.getByLabel("Stock Quantity").fill("-30");
    await button(page, "Save Batch to Formulary").click();
    await expect(dialog.getByRole("alert")).toHaveText("A minus is not allowed here.");
    await page.mouse.click(2, 2);
    await button(page, "Cancel").click();
    await button(page, "Add Drug / Batch").click();
    await dialog.getByLabel("Stock Quantity").fill("30");
    await button(page, "Save Batch to Formulary").click();
    await expect(dialog).toBeHidden();
    await expect(button(page, "ALL (6)")).toBeVisible();
    await expect(newest("Batches")).toContainText("CZ12");
  });

  await test.step("the counter hands out no more than is left at the press, and once", async () => {
    await button(page, "Dispense").click();
    await dialog.getByRole("combobox", { name: "Patient Name" }).fill("ravi");
    await page.keyboard.press("Enter");
    await dialog.getByLabel("Quantity to Dispense (tablets)").fill("21");
    await expect(dialog).toContainText("₹49.35");
    await store.evaluate((biz) => biz.getState().dispenseMedicine(biz.getState().clinicInventory[0].id, 10, "Noor"));
    await button(page, "Confirm Dispense").click();
    await expect(dialog.getByRole("alert")).toHaveText("Insufficient stock. Available: 20 tablets");
    await dialog.getByLabel("Quantity to Dispense").fill("8");
    await dialog.locator("form").evaluate((form: HTMLFormElement) => [form.requestSubmit(), form.requestSubmit()]);
    await expect(dialog).toBeHidden();
    await expect(newest("Batches")).toContainText("12 tablets Low");
    expect(await store.evaluate((biz) => biz.getState().auditLogs[0].summary)).toBe(
      "Dispensed 8 tablets of Cetirizine 10 to Ravi Sharma. Remaining: 12",
    );
  });

  await test.step("the next patient must be chosen anew, and an expired batch is only removed", async () => {
    await button(page, "Dispense").click();
    // The open list of patients leaves the buttons free.
    await expect(dialog.getByRole("option")).toHaveCount(13);
    const list = (await dialog.locator(".suggestions").boundingBox())!;
    expect(list.y + list.height).toBeLessThanOrEqual((await button(page, "Cancel").boundingBox())!.y);
    await expect(dialog.getByLabel("Quantity to Dispense")).toHaveValue("1");
    await dialog.getByLabel("Quantity to Dispense").press("Enter");
    await expect(dialog.getByRole("alert")).toHaveText("Please select or enter the patient name.");
    await button(page, "Cancel").click();
    await store.evaluate((biz) =>
      biz.getState().updateHealthcareInventory(biz.getState().clinicInventory[0].id, { expiryDate: "2020-01-31" }),
    );
    await expect(newest("Batches")).toContainText("Exp: 2020-01-31 (EXPIRED)");
    await expect(button(page, "Dispense")).toBeDisabled();
    await button(page, "Delete medicine record").click();
    await expect(page.getByRole("alertdialog")).toContainText("Remove Cetirizine 10 (CZ12) from dispensary?");
    await button(page, "Remove").click();
    await expect(counter(page, "Total Drug SKUs")).toHaveText("5");
  });

  await test.step("a machine is registered, goes to repair and is removed", async () => {
    await visit(page, { path: "/equipment" });
    await button(page, "Load Sample Assets").click();
    await button(page, "Register Asset").click();
    await dialog.getByLabel("Machine Name").fill("Nebuliser");
    await dialog.getByLabel("Serial No.").fill(" ");
    await dialog.getByLabel("Emergency Contact").fill("+91 55501 00999");
    await button(page, "Register Machine").click();
    await expect(dialog.getByRole("alert")).toHaveText("Enter the model or serial number.");
    await dialog.getByLabel("Serial No.").fill("nb-7");
    await page.keyboard.press("Enter");
    await expect(dialog).toBeHidden();
    await expect(newest("Machines").getByRole("link")).toHaveAttribute("href", "tel:+915550100999");
    await expect(counter(page, "Operational")).toHaveText("4");
    await newest("Machines").getByRole("combobox").selectOption("Under Maintenance");
    await expect(counter(page, "Under Repair")).toHaveText("2");
    await button(page, "Delete asset").click();
    await expect(page.getByRole("alertdialog")).toContainText("Remove asset Nebuliser (nb-7)?");
    await button(page, "Remove").click();
    await expect(counter(page, "Under Repair")).toHaveText("1");
  });
});
