/*
 * Kills a real browser while bills are being saved, and checks after each restart what its profile
 * on the disk still holds. Each shop begins with a kill right after the wizard and then goes
 * through the listed moments, with one to three bills before each kill. A bill counts as confirmed
 * once its form has closed; from then on it must be in the books for good. The list of bills is
 * kept outside the browser and is compared with invoices, sales, dues, stock and numbering
 * together.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import type { Page } from "@playwright/test";
import { dice, firstSeed } from "../src/test/dice";
import { expect, test } from "./pages/app";
import { type LastingBrowser, startLastingBrowser } from "./pages/lastingBrowser";
import { OWNER_PIN, storeOf, unlock } from "./pages/shop";

/** KILLS=100 for a long run. The seed is printed, so that the same moments can be tried again with SEED=… */
const KILLS = Number(process.env.KILLS ?? 5);

/** What each new shop goes through, after the kill that follows its wizard. */
const MOMENTS = ["confirmed", "random", "confirmed", "random"] as const;
const STOCK = 1000;

/**
 * The record is changed after it is made: typeBill marks it when the form closes, and checkBooks
 * when its invoice is found after a restart.
 */
interface Bill {
  buyer: string;
  qty: number;
  /** The screen has shown it as saved. */
  isConfirmed: boolean;
}

test.use({ trace: "off" });

// A shop takes five kills, one after the wizard and four at the moments, rounded up to whole
// shops: 5 give one shop, 7 give two and 100 give twenty.
for (let shop = 1; shop <= Math.ceil(KILLS / (MOMENTS.length + 1)); shop++)
  test(`a killed browser loses no confirmed bill and leaves none by half (shop ${shop})`, async ({ address }) => {
    test.slow();
    const seed = firstSeed();
    console.log(`Shop ${shop}: SEED=${seed}`);
    // Adding the shop's number gives each shop its own series, which the same seed brings back.
    const { below: random } = dice(seed + shop);
    // The profile outlives each browser started on it, and so stands for the user's disk.
    const profile = await mkdtemp(join(tmpdir(), "hatu-vesk-"));
    const bills: Bill[] = [];
    let browser = await startLastingBrowser(profile, address);
    // Puts a new browser in the shared variable, so a page held from before would belong to the
    // killed one.
    const killAndReopen = async () => {
      await browser.kill();
      browser = await startLastingBrowser(profile, address);
      await browser.page.goto("/invoices");
      await unlock(browser.page);
    };

    try {
      await goThroughWizard(browser.page);
      await killAndReopen();
      await stockRice(browser.page);

      for (const moment of MOMENTS) {
        for (let left = 1 + random(3); left > 0; left--) {
          const bill = { buyer: `Buyer ${bills.length + 1}`, qty: 1 + random(9), isConfirmed: false };
          // Listed before it is typed, so that checkBooks knows of it even if the kill comes
          // before the confirmation.
          bills.push(bill);
          const { confirmed } = await typeBill(browser.page, bill);
          // Not awaited here, because the kill may come while the key is still being handled; the
          // failure that this causes is swallowed.
          const pressed = browser.page.keyboard.press("Control+s").catch(() => undefined);
          // The journal is written within the first few dozen milliseconds, the whole business after 400.
          if (left === 1 && moment === "random") await sleep(random(2) ? random(80) : random(800));
          else await confirmed;
          if (left > 1) await pressed;
        }
        await killAndReopen();
        await checkBooks(browser, bills);
      }
    } finally {
      // The browser has to be gone before its folder is deleted, as it would still be writing
      // there.
      await browser.kill();
      await rm(profile, { recursive: true, force: true, maxRetries: 5 });
    }
  });

/** Ends at the very moment that the shop is shown. */
async function goThroughWizard(page: Page) {
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  await page.goto("/");
  await page.getByRole("textbox", { name: "PIN", exact: true }).fill(OWNER_PIN);
  await page.getByRole("textbox", { name: "Confirm PIN" }).fill(OWNER_PIN);
  await press("Create secure vault");
  await page.getByLabel("First name").fill("Asha");
  await press("Continue");
  await press("Continue");
  await page.getByLabel("Business name").fill("Navrangi Traders");
  await press("Continue");
  await press("Continue");
  await page.getByRole("textbox", { name: "GSTIN" }).fill("27AAPFU0939F1ZV");
  await press("Continue");
  await page.getByRole("button", { name: "Start using Hatu Vesk" }).focus();
  // The watch is set up before the key is pressed, so the first appearance of the shop cannot be
  // missed.
  const shown = momentWhen(page, "nav a[href='/invoices']", "there");
  await page.keyboard.press("Enter");
  await shown;
}

/** Resolves in the instant in which an element comes or goes; a locator would look only now and then. */
const momentWhen = (page: Page, selector: string, state: "there" | "gone") =>
  page.evaluate(
    ([wanted, isThere]) =>
      new Promise<void>((resolve) => {
        const look = () => Boolean(document.querySelector(wanted)) === isThere && resolve();
        new MutationObserver(look).observe(document.body, { childList: true, subtree: true });
        // Looks once straight away, in case the state is already reached and no change follows.
        // Resolving again later has no effect.
        look();
      }),
    [selector, state === "there"] as const,
  );

async function stockRice(page: Page) {
  const store = await storeOf(page);
  const found = await store.evaluate(async (biz, stock) => {
    const { addProduct, whenStored, business, businesses } = biz.getState();
    addProduct({ kind: "product", status: "active", name: "Rice", price: 100, gstRate: 5, stock });
    // Waits until the rice is stored, so the later kills can only cost bills. The names also show
    // that the shop from the wizard outlived the first kill.
    return { open: business.name, listed: businesses.map(({ name }) => name), isStored: await whenStored() };
  }, STOCK);
  expect(found).toEqual({ open: "Navrangi Traders", listed: ["Navrangi Traders"], isStored: true });
}

/** Types a bill on credit for a new party, up to the key that saves it. */
async function typeBill(page: Page, bill: Bill) {
  await page.getByRole("button", { name: "New invoice" }).first().click();
  const form = page.getByRole("dialog", { name: "New GST invoice" });
  await form.getByPlaceholder("Search or enter customer name").fill(bill.buyer);
  await page.keyboard.press("Tab");
  await form.getByLabel("Item 1 name", { exact: true }).fill("Rice");
  await page.getByRole("option", { name: "Rice" }).first().click();
  await form.getByLabel("Qty").first().fill(String(bill.qty));
  await form.getByRole("radio", { name: "Credit (udhar)" }).check();
  await expect(form.getByText("Goes to udhar")).toBeVisible();
  // Set up while the form is still open; before it opened, "gone" would be true at once and
  // confirm a bill never saved.
  const confirmed = momentWhen(page, "dialog[open]", "gone").then(() => void (bill.isConfirmed = true));
  // A kill may come first.
  confirmed.catch(() => undefined);
  // Wrapped in an object, since an async function that returned the promise itself would wait for
  // it, and the key that closes the form is pressed only after this returns.
  return { confirmed };
}

/** A bill that was not confirmed may be missing, but only with everything that belongs to it. */
async function checkBooks({ page }: LastingBrowser, bills: Bill[]) {
  const store = await storeOf(page);
  // The lists are turned round to run from the oldest to the newest, like the test's own. Each
  // sale is traced to its buyer through the invoice that names it, so a sale without its invoice
  // shows up as undefined.
  const books = await store.evaluate((biz) => {
    const { invoices, sales, contacts, products, invoiceSeq } = biz.getState();
    return {
      invoices: invoices.toReversed().map(({ no, billTo, items }) => ({ no, billTo, qty: items[0].qty })),
      sales: sales.toReversed().map(({ id, amount }) => [invoices.find(({ saleId }) => saleId === id)?.billTo, amount]),
      dues: Object.fromEntries(contacts.map((party) => [party.name, biz.books.due(party)])),
      stock: products[0].stock,
      invoiceSeq,
    };
  });
  // An unconfirmed bill whose invoice is found counts as kept from now on, and must then have its
  // sale, due and stock as well. A confirmed one stays so, and fails the comparison if it is
  // missing.
  for (const bill of bills) bill.isConfirmed ||= books.invoices.some(({ billTo }) => billTo === bill.buyer);
  const kept = bills.filter(({ isConfirmed }) => isConfirmed);
  // A bag costs 100 and 5% GST, so 3 bags come to 315.
  const amounts = kept.map(({ buyer, qty }) => [buyer, qty * 105]);
  // Numbers run without a gap over the bills that were kept: a lost bill may not use up a number,
  // and with four kept the next one is 5.
  expect(books).toEqual({
    invoices: kept.map(({ buyer, qty }, at) => ({ no: `INV-${String(at + 1).padStart(4, "0")}`, billTo: buyer, qty })),
    sales: amounts,
    dues: Object.fromEntries(amounts),
    stock: kept.reduce((left, { qty }) => left - qty, STOCK),
    invoiceSeq: kept.length + 1,
  });
}
