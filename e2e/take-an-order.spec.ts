import type { Page } from "@playwright/test";
import { aParty, aProduct, anOrder } from "../src/test/builders";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { finishOrder, openOrders } from "./pages/orders";
import { openShop } from "./pages/shop";

/** Two salesmen with a party each, both visited on Mondays. */
async function openWholesaler(page: Page) {
  const store = await openShop(page);
  const monday = { beat: "Camp", visitDay: 1 };
  const records = {
    staff: ["Ravi", "Meena"].map((name) => ({ id: name, name, status: "active" as const })),
    contacts: [
      aParty({ ...monday, name: "Rangoli Store", salesmanId: "Ravi", priceTier: "wholesale", extraDiscount: 2 }),
      aParty({ ...monday, name: "Do Bhai Mart", phone: "9800000258", salesmanId: "Meena" }),
    ],
    products: [
      aProduct({
        name: "Bath Soap",
        price: 24.5,
        gstRate: 18,
        unit: "pcs",
        pack: { unit: "box", size: 72 },
        stock: 1000,
      }),
      aProduct({ name: "Basmati Rice", price: 2150, gstRate: 5, stock: 84 }),
    ],
  };
  await store.evaluate((biz, filled) => {
    biz.getState().setBusiness({ gstin: "27AAAPN0000A1ZU" });
    biz.setState(filled);
  }, records);
  return store;
}

test("a salesman on his route sees, books and cancels only what is his", async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  const store = await openWholesaler(page);
  await store.evaluate(
    (biz, hers) => {
      const session = { kind: "staff" as const, staffId: "Ravi", name: "Ravi", perms: ["home", "invoices"] };
      biz.setState({ session, salesOrders: [hers] });
    },
    anOrder({ customer: "Do Bhai Mart" }),
  );

  await openOrders(page, "Today's route");
  await expect(page.getByRole("tab")).toHaveText(["Pending", "Today's route", "Done"]);
  await expect(page.getByRole("combobox", { name: "Salesman" })).toHaveCount(0);
  await page.getByRole("button", { name: "Mon" }).click();
  const stop = page.getByRole("article");
  await expect(stop).toHaveText("Rangoli Store9800000147 · RaviSettledOrder");
  await stop.getByRole("button", { name: "Order" }).click();

  const form = page.getByRole("dialog");
  const parties = form.getByRole("combobox", { name: "Party *" }).getByRole("option");
  await expect(parties).toHaveText(["Choose…", "Rangoli Store · Camp", "+ New party"]);
  await expect(form.getByRole("combobox", { name: "Salesman" })).toBeDisabled();
  await expect(form.getByText("Rates: Wholesale · 2% extra discount")).toBeVisible();
  await expectAccessible(page);
  expect(await finishOrder(page, [["rice", 1]])).toBe("SO-0002");
  await expect(stop).toContainText("Ravi · 1 order pending");

  await openOrders(page);
  await page.getByRole("button", { name: "Cancel order SO-0002" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Cancel order" }).click();
  await expect(page.getByText("Order SO-0002 cancelled")).toBeVisible();
  await openOrders(page, "Done");
  await page.getByRole("button", { name: "Delete order SO-0002" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await expect(page.getByText("Nothing delivered yet")).toBeVisible();
  expect(await store.evaluate((biz) => biz.getState().salesOrders.map(({ no }) => no))).toEqual(["SO-0001"]);
});
