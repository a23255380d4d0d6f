import type { Page } from "@playwright/test";
import { expect } from "./app";
import { visit } from "./tour";

/** Books an expense of today. */
export async function addExpense(page: Page, category: string, amount: number) {
  await visit(page, { path: "/expenses" });
  await page.getByRole("button", { name: "Expense", exact: true }).click();
  const form = page.getByRole("dialog");
  await form.getByRole("radio", { name: category }).check();
  await form.getByLabel("Amount").fill(String(amount));
  await form.getByRole("button", { name: "Save expense" }).click();
  await expect(form).toBeHidden();
}

interface BoughtVehicle {
  name: string;
  /** Without the GST, which is claimed. */
  price: number;
  supplier: string;
  billNo: string;
}

/** Enters a vehicle that was bought today on a known supplier's credit. */
export async function buyVehicle(page: Page, { name, price, supplier, billNo }: BoughtVehicle) {
  await visit(page, { path: "/assets" });
  await page.getByRole("button", { name: "Asset", exact: true }).first().click();
  const form = page.getByRole("dialog", { name: "New asset" });
  await form.getByRole("textbox").first().fill(name);
  await form.getByRole("radio", { name: "Vehicle" }).check();
  await form.getByLabel("Price without GST").fill(String(price));
  await form.getByLabel("I claim GST input credit").check();
  await form.getByText("More details").click();
  await form.getByRole("combobox", { name: "Supplier" }).selectOption(supplier);
  await form.getByLabel("Supplier bill no.").fill(billNo);
  await form.getByRole("radio", { name: "On credit" }).check();
  await form.getByRole("button", { name: "Save asset" }).click();
  await expect(form).toBeHidden();
}
