import { aJewellerySale } from "../src/test/jewelleryBills";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { expectBalance, openKhata, receive } from "./pages/khata";
import { openShop } from "./pages/shop";
import { visit } from "./pages/tour";
import { aWeekOfTrading } from "./pages/week";

test.use({ viewport: { width: 1366, height: 880 } });

test("after a week of trading, the dashboard agrees with the khata and the reports to the rupee", async ({ page }) => {
  const store = await aWeekOfTrading(page);
  const main = page.getByRole("main");
  const tiles = main.locator(".stat");
  const card = (name: string) => main.getByRole("region", { name });
  const goHome = () => page.getByRole("navigation").getByRole("link", { name: "Home" }).click();

  await test.step("a cheque comes in, and the khata has what is left", async () => {
    await expect(tiles.nth(2)).toHaveText("To collect₹1,90,580 4 parties owe you");
    await tiles.nth(2).click();
    await expect(main).toContainText("Total due₹1,90,580");
    const khata = await openKhata(page, "Gulmohar Super Bazaar");
    await receive(page, { amount: "40000", mode: "CHEQUE", chequeNo: "004417" });
    await expectBalance(khata, "₹50,720");
    if (process.env.PICTURES) await page.screenshot({ path: "docs/khata.png", animations: "disabled" });
    await page.keyboard.press("Escape");
    await page.getByPlaceholder("Search party…").fill("");
    await expect(main).toContainText("Total due₹1,50,580");
  });

  await test.step("the report of the seven days", async () => {
    await visit(page, { path: "/reports" });
    await page.getByRole("tab", { name: "Custom" }).click();
    await page.getByLabel("From", { exact: true }).fill("2026-07-11");
    await expect(main).toContainText("11 Jul 2026 → 17 Jul 2026 · revenue ₹2,44,600 · profit ₹30,000.");
  });

  await test.step("the dashboard says the same", async () => {
    await goHome();
    await expect(main.getByRole("heading", { level: 1 })).toHaveText("Good morning, Asha");
    await expect(tiles).toHaveText([
      "Sales this week₹2,44,600▲ 15% vs before",
      "Profit₹30,000▲ 7% after stock and expenses",
      "To collect₹1,50,580 4 parties owe you",
      "Pending orders₹1,23,900 4 orders waiting to be billed",
    ]);
    await expect(card("Who owes the most").locator(".home-meter")).toHaveText([
      "Gulmohar Super Bazaar₹50,720",
      "Motichoor Sweets₹46,200",
      "Jhilmil Kirana₹41,160",
      "Rangoli General Store₹12,500",
    ]);
    await expect(card("Received")).toHaveText(/46%.*Received₹1\.2LOn credit₹1\.4L/);
    await expect(card("Stock to reorder")).toHaveText(/Sugar.*Out of stock.*Tea.*12 left.*Dal.*22 left.*Rice.*31 left/);
    await expectAccessible(page);
    if (process.env.PICTURES) await page.screenshot({ path: "docs/home.png" });
    await main.getByRole("button", { name: "W: ₹21,200" }).hover();
    await expect(card("Sales this week")).toContainText("W · ₹21,200 · 1 bills");
  });

  await test.step("a double click pays the rent, and not the bill that moves up", async () => {
    await card("Needs attention").getByRole("button", { name: "Pay" }).first().dblclick({ delay: 150 });
    await expect(card("Needs attention").getByRole("listitem")).toHaveText([/1 person is absent/, /Electricity/]);
    await expect(tiles.nth(1)).toHaveText("Profit₹12,000▼ 57% after stock and expenses");
  });

  await test.step("overnight the week moves on; a salesman sees no profit, pays no bill and has his own dues", async () => {
    await page.clock.setFixedTime(new Date("2026-07-18T18:00+05:30"));
    await expect(main).toContainText("Good evening, Asha18 Jul 2026 · no sale recorded today");
    await expect(tiles.first()).toContainText("₹2,08,600");
    await store.evaluate((biz) =>
      biz.setState({ session: { kind: "staff", staffId: "Devu", name: "Devu", perms: ["home"] } }),
    );
    await expect(tiles.nth(1)).toHaveText("Profit—");
    await expect(card("Needs attention").getByRole("listitem")).toHaveText([/No sale/, /6 people are not marked/]);
    await store.evaluate((biz) =>
      biz.setState(({ contacts }) => ({ contacts: contacts.with(0, { ...contacts[0], salesmanId: "Devu" }) })),
    );
    await expect(tiles.nth(2)).toHaveText("To collect₹50,720 1 party owes you");
    await expect(tiles.nth(3)).toContainText("₹46,200");
  });
});

test("the home follows the business: new, with only its old khata, a jeweller's, a school's", async ({ page }) => {
  const store = await openShop(page);
  const main = page.getByRole("main");
  await expect(main.getByRole("heading")).toHaveText("Your shop is ready");
  await store.evaluate((biz) =>
    biz.getState().crmAdd("contacts", { name: "Titli", phone: "", createdDate: "2026-04-01", openingBalance: 900 }),
  );
  await expect(main).toContainText("To collect₹900 1 party owes you");
  await expect(main).toContainText("No sale in the last 7 days.");

  await store.evaluate(
    (biz, bill) => {
      biz.setState(({ business }) => ({ business: { ...business, type: "Gold Jewellers" }, jewellerySales: [bill] }));
    },
    aJewellerySale({ invoiceNo: undefined }),
  );
  await expect(main).toContainText("Outstanding due₹62,150.20");
  await expect(main.getByRole("listitem")).toContainText("17 Jul 2026 · 9.5 g · ABC12X");
  await expectAccessible(page);

  await store.evaluate((biz) => biz.setState(({ business }) => ({ business: { ...business, workshop: "school" } })));
  await expect(main.getByRole("heading")).toHaveText("Hello, Asha");
});
