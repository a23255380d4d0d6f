import { readFile } from "node:fs/promises";
import { strFromU8, unzipSync } from "fflate";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { openShop, storeOf, unlock } from "./pages/shop";
import { visit } from "./pages/tour";

test("a van is bought on a supplier's bill, fuelled, sold and exported", async ({ page }) => {
  await page.clock.setSystemTime("2026-06-13T10:00:00+05:30");
  const store = await openShop(page);
  await store.evaluate((biz) => void biz.getState().addSupplier({ name: "Deccan Motors" }));
  await visit(page, { path: "/assets" });
  const { keyboard } = page;
  const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });

  await button("Asset").first().press("Enter");
  const form = page.getByRole("dialog", { name: "New asset" });
  await keyboard.type("Van");
  await form.getByRole("radio", { name: "Vehicle" }).check();
  await form.getByLabel("Bought on").fill("2026-01-10");
  await form.getByLabel("Price without GST").fill("1,00,000");
  await expect(form).toContainText("Goes in the books at ₹1,18,000 · depreciation 15%");
  await form.getByLabel("I claim GST input credit").check();
  await form.getByText("More details").click();
  await form.getByRole("combobox", { name: "Supplier" }).selectOption("Deccan Motors");
  await form.getByLabel("Supplier bill no.").fill("DM/77");
  await form.getByRole("radio", { name: "On credit" }).check();
  await form.getByLabel("Vehicle no.").fill("mh12ab1234");
  await form.getByLabel("Insurance renewal").fill("2026-06-28");
  await expectAccessible(page);
  await keyboard.press("Control+s");

  await button("Van: Insurance renewal in 15 days (28 Jun 2026)").click();
  const detail = page.getByRole("dialog", { name: "Van", exact: true });
  await expect(detail).toContainText("Vehicle · bought 10 Jan 2026 for ₹1,00,000 · MH12AB1234");
  await expect(detail.locator("tbody tr")).toHaveText([
    "2025-26₹1,00,000₹7,500₹92,500",
    "2026-27₹92,500₹13,875₹78,625",
  ]);
  await button("Add cost").click();
  await keyboard.type("2400");
  await detail.getByLabel("Note").fill("Highway trip");
  await expectAccessible(page);
  await keyboard.press("Enter");
  await expect(button("Add cost")).toBeVisible();
  await expect(detail.getByRole("listitem")).toHaveText("13 Jun 2026 · Fuel · Van · Highway trip− ₹2,400");

  await button("Edit").click();
  await page.getByLabel("Insurance renewal").fill("");
  await button("Save asset").click();
  await button("Sell").click();
  const sale = page.getByRole("dialog", { name: "Sell Van" });
  await keyboard.type("90000");
  await sale.getByLabel("Date").fill("2026-06-14");
  await keyboard.press("Control+s");
  await expect(sale).toContainText("The date cannot be after 13 Jun 2026.");
  await sale.getByLabel("Date").fill("2026-06-13");
  await expect(sale).toContainText("Value in books on that day₹89,725Profit on sale₹275");
  await button("Confirm sale").click();
  await expect(sale).toBeHidden();
  await expect(detail).toContainText("Sold on 13 Jun 2026 for ₹90,000 · Profit on sale: ₹275");

  await page.reload();
  await unlock(page);
  const books = await (
    await storeOf(page)
  ).evaluate((biz) => {
    const { assets, purchaseBills, expenses } = biz.getState();
    return { assets, purchaseBills, expenses };
  });
  const [van] = books.assets;
  expect(books.purchaseBills).toMatchObject([{ id: van.purchaseBillId, billNo: "DM/77", total: 118_000 }]);
  expect(books.expenses).toMatchObject([{ category: "Transport", amount: 2400, mode: "cash", assetId: van.id }]);
  expect(van).not.toHaveProperty("due");

  const [file] = await Promise.all([page.waitForEvent("download"), button("Excel").click()]);
  expect(file.suggestedFilename()).toBe("assets-2026-27.xlsx");
  const register = strFromU8(unzipSync(await readFile(await file.path()))["xl/worksheets/sheet1.xml"]);
  const figures = [...register.matchAll(/<v>(.*?)<\/v>/g)].map(([, figure]) => Number(figure));
  expect(figures).toEqual([100_000, 15, 92_500, 2775, 89_725, 90_000, 275]);

  await button("Sold (1)").click();
  await button(/^Van/).click();
  await button("Back in use").click();
  await expect(detail).toContainText("Value today₹89,687");
  await button("Delete asset").click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete asset" }).click();
  await expect(page.getByText("No assets yet")).toBeVisible();
  await visit(page, { path: "/expenses" });
  await expect(page.getByText("1 entries · ₹2,400 this month.")).toBeVisible();
});
