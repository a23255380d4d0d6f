import { aProduct } from "../src/test/builders";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { openShop, storeOf, unlock } from "./pages/shop";
import { visit } from "./pages/tour";

test("a deal goes from its advance to its last milestone, and a service is billed on the way", async ({ page }) => {
  await page.clock.setFixedTime("2026-03-30T11:05:00+05:30");
  const store = await openShop(page);
  await store.evaluate((biz, product) => biz.setState({ products: [product] }), aProduct({}));
  await visit(page, { path: "/deals" });
  const screen = page.getByRole("main");
  const dialog = page.getByRole("dialog");
  const press = (name: string) => page.getByRole("button", { name, exact: true }).last().click();
  const deal = page.getByRole("article", { name: "Shop fit-out" });
  const payments = deal.getByRole("listitem");

  await test.step("the deal is agreed", async () => {
    await press("+ New deal");
    await dialog.getByLabel("Project / Service Title").fill(" Shop fit-out ");
    await dialog.getByLabel("Client Name").fill("Sri Traders");
    await dialog.getByLabel("Phone").fill("98300 12345");
    await expect(dialog.getByRole("button", { name: "Create Deal" })).toBeDisabled();
    await dialog.getByLabel("Total Deal Value").fill("100000");
    await dialog.getByLabel("Upfront Advance").fill("-25000");
    await press("Create Deal · ₹1,00,000");
    await expect(dialog.getByRole("alert")).toHaveText("A minus is not allowed here.");
    await dialog.getByLabel("Upfront Advance").fill("25000");
    await press("Close");
    await page.getByRole("link", { name: "Staff" }).first().click();
    await press("Keep typing");
    await press("New deal");
    await expect(dialog).toContainText("Remaining Milestone Balance:₹75,000");
    await press("Create Deal · ₹1,00,000");
    await expect(screen).toContainText("₹0 received · ₹1,00,000 pending.");
    await expect(screen).toContainText("Milestone deals (1 open)");
  });

  await test.step("the advance is collected and the rest is planned", async () => {
    await deal.getByRole("button").click();
    await deal.getByLabel("Payment mode").selectOption("Bank");
    await press("Collect");
    await expect(payments.first()).toContainText("Paid · 30 Mar 2026");
    await expect(deal).toContainText("₹25,000 / ₹1,00,000 · 25%");
    const reminder = await deal.getByRole("link", { name: "Remind balance" }).getAttribute("href");
    expect(decodeURIComponent(reminder!)).toContain("919830012345?text=Hi Sri Traders, a balance of ₹75,000 is");

    for (const [label, amount] of [
      ["Design ready", "10000"],
      ["A slip", "5"],
    ]) {
      await deal.getByLabel("Milestone", { exact: true }).fill(label);
      await deal.getByLabel("Amount").fill(amount);
      await page.keyboard.press("Enter");
    }
    await expect(payments).toHaveCount(3);
    await press("Delete milestone");
    await deal.getByRole("button", { name: "÷3" }).dblclick();
    await expect(payments).toHaveText([
      /Advance/,
      /Design ready.*₹10,000/,
      /Milestone 2.*₹21,666/,
      /Milestone 3.*₹21,666/,
      /Milestone 4.*₹21,668/,
    ]);
    await expectAccessible(page);
  });

  await test.step("a service is billed at its charge, once", async () => {
    await press("+ Add service");
    await dialog.getByLabel("Service name").fill("Site visit");
    await dialog.getByLabel("Charge").fill("400");
    await press("Add service");
    await press("Edit");
    await dialog.getByLabel("Charge").fill("450.50");
    await press("Save changes");
    await press("Quick bill");
    await dialog.getByLabel("Amount").fill("999");
    await press("Close");
    await page.getByRole("link", { name: "Staff" }).first().click();
    await press("Keep typing");
    await press("Quick bill");
    await dialog.getByLabel("Service").selectOption({ label: "Site visit · ₹450.50" });
    await dialog.getByRole("button", { name: "Bill ₹450.50" }).dblclick();
    await expect(dialog).toBeHidden();
  });

  await test.step("a closed deal is no longer awaited, but still collects", async () => {
    await press("Close deal");
    await expect(screen).toContainText("₹25,000 received · ₹0 pending.");
    await expect(deal.getByRole("button", { name: "÷3" })).toBeHidden();
    for (let left = 4; left > 1; left--) await press("Collect");
    await deal.getByLabel("Payment mode").selectOption("Cash");
    await press("Collect");
    await expect(page.getByText("₹10,000 collected · Cash")).toBeVisible();
    await expect(deal).toContainText("₹1,00,000 / ₹1,00,000 · 100% · closed");
  });

  await page.reload();
  await unlock(page);
  const books = await (
    await storeOf(page)
  ).evaluate((biz) => {
    const { deals, sales, products } = biz.getState();
    return { deals, sales, service: products[1] };
  });
  const paid = { paid: true, paidMode: "Bank", paidDate: "2026-03-30" };
  expect(books).toMatchObject({
    deals: [{ status: "closed", advanceMode: "Bank", milestones: [{ ...paid, paidMode: "Cash" }, paid, paid, paid] }],
    service: { kind: "service", sku: "SRV-2", stock: 0 },
    sales: [
      {
        date: "2026-03-30",
        time: "11:05",
        customer: "Walk-in",
        productId: books.service.id,
        qty: 1,
        amount: 450.5,
        mode: "upi",
      },
    ],
  });
});
