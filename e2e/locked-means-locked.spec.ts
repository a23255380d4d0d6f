import type { Page } from "@playwright/test";
import { expect, test } from "./pages/app";
import { openKhata } from "./pages/khata";
import { openFilledShop, unlock } from "./pages/shop";
import { visit } from "./pages/tour";

/** All that somebody can read who opens the browser's tools: the document, and whatever its elements lead to. */
const readable = (page: Page) =>
  page.evaluate(() => {
    const texts = [document.documentElement.outerHTML];
    const reached = new Set<unknown>([document, ...document.querySelectorAll("*")]);
    for (const one of reached) {
      if (typeof one === "string") texts.push(one);
      if (one === null || !["object", "function"].includes(typeof one)) continue;
      if (one instanceof Map || one instanceof Set) for (const each of [...one].flat()) reached.add(each);
      for (const { value } of Object.values(Object.getOwnPropertyDescriptors(one))) reached.add(value);
    }
    return texts.join("\n");
  });

test("a locked shop shows nothing of its books, and a half-typed bill waits for who typed it", async ({ page }) => {
  const store = await openFilledShop(page);
  const names = await store.evaluate((biz) => {
    const { sales, products, suppliers } = biz.getState();
    return [sales[0].customer, products[0].name, suppliers[0].name];
  });
  await store.evaluate(async (biz) => {
    biz.getState().addStaff({ name: "Bablu Kumar" });
    await biz.getState().setStaffLogin(biz.getState().staff[0]!.id, "bablu@navrangi.example", "135790", ["invoices"]);
    await biz.getState().flushSave();
  });
  const lock = async () => {
    await store.evaluate((biz) => biz.getState().lock());
    await expect(page).toHaveTitle("Hatu Vesk");
    // The console reaches the store as well, until the last save is written.
    await expect.poll(async () => mentioned(await store.evaluate((biz) => JSON.stringify(biz.getState())))).toEqual([]);
    return readable(page);
  };
  const mentioned = (text: string, wanted = names) => wanted.filter((name) => text.includes(name));

  let lockScreen = "";
  for (const path of ["/", "/inventory", "/purchases"]) {
    await visit(page, { path });
    expect(mentioned(await readable(page))).not.toEqual([]);
    expect(mentioned(await lock())).toEqual([]);
    const shown = await page.locator("body").innerHTML();
    expect(shown, "whatever page waits").toBe((lockScreen ||= shown));
    await unlock(page);
  }

  const khata = await openKhata(page, names[0]);
  const amount = khata.locator("#khata-amt");
  await amount.fill("500");
  await lock();
  await expect(page.getByLabel("PIN", { exact: true })).toBeFocused();
  await unlock(page);
  await expect(amount, "though the party was gone from the store meanwhile").toHaveValue("500");
  await amount.fill("");
  await page.keyboard.press("Escape");

  await visit(page, { path: "/invoices" });
  await page.getByRole("button", { name: "New invoice" }).first().click();
  const bill = page.getByRole("dialog", { name: "New GST invoice" });
  const item = bill.getByLabel("Item 1 name", { exact: true });
  await item.fill("Basmati Rice 25 kg");
  const form = bill.locator(".bill-form");
  const scrolled = () => form.evaluate((element) => element.scrollTop);
  await expect.poll(() => form.evaluate((element) => (element.scrollTop = 150)).then(scrolled)).toBe(150);
  expect(mentioned(await lock(), [...names, "Basmati Rice 25 kg"])).toEqual([]);
  await page.goBack();
  await unlock(page);
  await expect(item).toHaveValue("Basmati Rice 25 kg");
  await expect(item, "what is typed next belongs there").toBeFocused();
  expect(await scrolled()).toBeGreaterThan(100);

  await lock();
  await page.getByRole("tab", { name: "Staff" }).click();
  await page.getByLabel("Login email").fill("bablu@navrangi.example");
  await page.getByLabel("Staff PIN").fill("135790");
  await page.keyboard.press("Enter");
  await expect(page.getByRole("button", { name: "New invoice" }).first()).toBeVisible();
  expect(await readable(page)).not.toContain("Basmati Rice 25 kg");
});
