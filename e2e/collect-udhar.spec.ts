import type { Page } from "@playwright/test";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { bounceCheque, goTo, openBank, pickStatement, saveMatch, tdsFile } from "./pages/bank";
import { tabTo } from "./pages/keyboard";
import { aPartyWithUdhar, expectBalance, khataOf, openKhata, PARTY, receive } from "./pages/khata";
import { pdfStart } from "./pages/pdf";
import { print } from "./pages/print";
import { openShop, unlock } from "./pages/shop";
import { visit } from "./pages/tour";

test.beforeEach(({ context }) => context.route("https://wa.me/**", (route) => route.fulfill({ body: "WhatsApp" })));

test("a cheque with TDS is taken and bounces, and a UPI receipt is found in the bank, by keyboard alone", async ({
  page,
}) => {
  await aPartyWithUdhar(await openShop(page));
  const khata = await openKhata(page);
  await expectBalance(khata, "₹45,540.59");
  await expect(khata.getByRole("definition")).toHaveText(["₹11,800.59", "₹21,240", "₹0", "₹12,500"]);
  await expectAccessible(page);

  const said = await receive(page, { amount: "40,000", mode: "CHEQUE", chequeNo: "004512", tds: "40.50" });
  expect(said).toBe("₹40,000 received by cheque 004512 + ₹40.50 TDS.");
  await expectBalance(khata, "₹5,500.09");
  await expect(khata.getByRole("definition")).toHaveText(["₹5,500.09", "₹0", "₹0", "₹0"]);

  const enter = () => page.keyboard.press("Enter");
  const send = khata.getByRole("button", { name: "Send statement" });
  await page.keyboard.press("Shift+Tab");
  const paper = await print(khata.getByRole("button", { name: "Print statement" }), enter);
  expect(paper).toContain("Balance due ₹5,500.09");
  await tabTo(send);
  const chat = page.context().waitForEvent("request", (request) => request.url().startsWith("https://wa.me/"));
  expect(await pdfStart(send, enter)).toBe("%PDF-");
  expect(decodeURIComponent((await chat).url())).toContain("*Balance due: ₹5,500.09*");

  await page.reload();
  await unlock(page);
  await expectBalance(await openKhata(page), "₹5,500.09");

  await page.keyboard.press("Escape");
  await page.keyboard.type("next party");
  await expect(page.getByPlaceholder("Search party…")).toHaveValue("next party");
  expect(await bounceCheque(page, "004512")).toContain(`₹40,000 goes back on ${PARTY}'s udhar.`);
  // The TDS stays paid.
  await expectBalance(await openKhata(page), "₹45,500.09");
  await receive(page, { amount: "15,000.25", mode: "UPI" });

  await page.keyboard.press("Escape");
  await pickStatement(page, [
    ["CLG 4512", "", "40,000.00"],
    ["RETURNED 4512", "40,000.00", ""],
    ["UPI/RANGOLI", "", "15,000.25"],
  ]);
  await expect(page.getByText("Returned by the bank", { exact: true })).toHaveCount(2);
  await expect(page.getByLabel(/^Match for/).locator(":checked")).toHaveText(new RegExp(`^${PARTY} · UPI · `));
  await expectAccessible(page);
  await saveMatch(page);

  await expectBooksToAgree(page);
  await page.reload();
  await unlock(page);
  await expectBooksToAgree(page);
});

/** The UPI receipt paid the old ₹12,500 and ₹2,500.25 of the first bill; the TDS went off the second. */
async function expectBooksToAgree(page: Page) {
  const khata = await openKhata(page);
  await expectBalance(khata, "₹30,499.84");
  await page.keyboard.press("Shift+Tab");
  const paper = await print(khata.getByRole("button", { name: "Print statement" }), () => page.keyboard.press("Enter"));
  expect(paper).toContain("Balance due ₹30,499.84");
  expect(paper.match(/(?<=Cheque 004512 bounced\s)\S+/g)?.sort()).toEqual(["₹12,500", "₹21,240", "₹6,260"]);
  await page.keyboard.press("Escape");

  await goTo(page, "Invoices");
  const dues = page.getByRole("list", { name: "Invoices" }).getByText(/^Due ₹/);
  await expect(dues).toHaveText(["Due ₹11,760.09", "Due ₹18,739.75"]);

  await openBank(page, "Cheques");
  await expect(page.getByRole("main")).toContainText(/To collect₹0.*Bounced1₹40,000/);
  await openBank(page, "Match bank statement");
  await expect(page.getByText("Everything in the books is in the bank.")).toBeVisible();
  await openBank(page, "TDS");
  await expect(page.getByText("Customers deducted").locator("+ *")).toHaveText("₹40.50");
  expect(await tdsFile(page)).toContain(`"${PARTY}","194Q","40.5"`);
}

test.describe("with one thumb", () => {
  test.use({ viewport: { width: 360, height: 740 }, hasTouch: true, isMobile: true });

  test("a late party is reminded, and pays", async ({ page, context }) => {
    await aPartyWithUdhar(await openShop(page));
    await page.getByRole("navigation").getByRole("link", { name: "CRM" }).tap();
    await page.getByRole("tab", { name: "Khata" }).tap();
    await page.getByRole("tab", { name: "Collections · 1" }).tap();
    const list = page.getByRole("list", { name: "Collections" });
    await expect(list).toContainText("₹45,540.59 late · 100 days");

    const chat = context.waitForEvent("request", (request) => request.url().startsWith("https://wa.me/919800000147"));
    await list.getByRole("button", { name: "Remind", exact: true }).tap();
    expect(decodeURIComponent((await chat).url())).toContain("₹45,540.59 of it is 100 days past due.");
    await page.bringToFront();
    await expect(list).toContainText("Total due ₹45,540.59 · reminded today");
    await expect(list.getByRole("button", { name: "Sent" })).toBeVisible();

    await list.getByRole("button", { name: PARTY }).tap();
    await page.getByLabel("Amount received").fill("46000");
    await page.getByRole("radio", { name: "UPI" }).tap();
    await page.getByRole("button", { name: "Receive", exact: true }).tap();
    await expect(khataOf(page)).toContainText(
      "₹45,540.59 adjusted. ₹459.41 is more than the due and was not recorded.",
    );
    await expectBalance(khataOf(page), "₹0");
    await page.getByRole("button", { name: "Close" }).tap();
    await expect(page.getByText("Nothing to collect this week")).toBeVisible();
  });
});

test("a salesman has the khata of his own parties, and of no other", async ({ page }) => {
  const store = await openShop(page);
  await aPartyWithUdhar(store);
  await store.evaluate(async (biz, name) => {
    biz.getState().addStaff({ name: "Bablu Kumar" });
    const [{ id: salesmanId }] = biz.getState().staff;
    biz
      .getState()
      .crmUpdate("contacts", biz.getState().contacts.find((party) => party.name === name)!.id, { salesmanId });
    for (const id of ["con_other", "con_copy"])
      biz.getState().crmAdd("contacts", { id, name: "Titli Traders", openingBalance: 900 });
    await biz.getState().setStaffLogin(salesmanId, "bablu@navrangi.example", "135790", ["home", "crm"]);
    await biz.getState().flushSave();
  }, PARTY);
  await visit(page, { path: "/crm?tab=khata&party=con_other" });
  await expectBalance(khataOf(page, "Titli Traders"), "₹900");

  await page.reload();
  await page.getByRole("tab", { name: "Staff" }).click();
  await page.getByLabel("Login email").fill("bablu@navrangi.example");
  await page.getByLabel("Staff PIN").fill("135790");
  await page.keyboard.press("Enter");
  await expect(page.getByRole("list", { name: "Parties" }).getByRole("listitem")).toHaveText([/^Rangoli.*₹45,540.59$/]);
  await expect(page).toHaveURL(/party=con_other/);
  await expect(page.getByRole("main")).not.toContainText("saved more than once");
  await expect(page.getByRole("dialog")).toHaveCount(0);

  await page.getByRole("tab", { name: "All parties" }).click();
  const khata = await openKhata(page);
  expect(await receive(page, { amount: "540.59", mode: "CASH" })).toBe("₹540.59 received.");
  await expectBalance(khata, "₹45,000");
  await khata.getByText("Salesman & route · Bablu Kumar").click();
  await expect(khata.getByRole("combobox", { name: "Salesman" })).toBeDisabled();

  await page.keyboard.press("Escape");
  await page.getByRole("tab", { name: "Customers" }).click();
  await page.getByRole("button", { name: "Customer", exact: true }).click();
  await page.getByLabel("Name").fill("Meena");
  await page.keyboard.press("Enter");
  await expect(page.getByRole("list", { name: "Customers" }).getByRole("listitem")).toHaveText([/^Rangoli/, /^Meena/]);
  await expect(page.getByText("2 customers.")).toBeVisible();
});
