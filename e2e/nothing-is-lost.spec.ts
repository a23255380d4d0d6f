import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "@playwright/test";
import { launchOptions } from "../scripts/browser.mjs";
import { busyShop } from "../src/test/busyShop/busyShop";
import { createCipher } from "../src/vault/cipher/cipher";
import { expect, test } from "./pages/app";
import { startLastingBrowser } from "./pages/lastingBrowser";
import { OWNER_PIN, openFilledShop, openShop, storeOf, unlock } from "./pages/shop";

const { args, ...options } = launchOptions();
// As in Chrome for Android, a finger can load a page anew.
test.use({ launchOptions: { ...options, args: [...args, "--pull-to-refresh=1"] } });

const RAVI = { email: "ravi@sri.in", pin: "224466" };

/** A shop with one expense, in which Ravi has a login, at its lock screen. */
async function lockShopOfTwo(page: Page) {
  const shop = await openShop(page);
  await shop.evaluate(async (biz, { email, pin }) => {
    const { addExpense, setStaffLogin, flushSave } = biz.getState();
    addExpense({ date: "2026-07-17", category: "Rent", amount: 5000 } as never);
    biz.setState({ staff: [{ id: "st1", name: "Ravi", status: "active" }] as never });
    await setStaffLogin("st1", email, pin, ["expenses"]);
    await flushSave();
  }, RAVI);
  await page.reload();
  await page.getByLabel("PIN", { exact: true }).waitFor();
}

test("a bill made just before the browser breaks down is there the next time", async ({ page, context }) => {
  const store = await openShop(page);
  await store.evaluate(async (biz) => {
    const { addExpense, flushSave } = biz.getState();
    addExpense({ date: "2026-07-17", category: "Rent", amount: 5000 } as never);
    await flushSave();

    // The change is written down at once, long before the next save.
    const { put } = IDBObjectStore.prototype;
    const written = new Promise((resolve) => {
      IDBObjectStore.prototype.put = function (...values) {
        this.transaction.addEventListener("complete", resolve);
        return put.apply(this, values);
      };
    });
    addExpense({ date: "2026-07-18", category: "Transport", amount: 640 } as never);
    await written;
  });
  await page.goto("chrome://crash").catch(() => undefined);

  const next = await context.newPage();
  await next.goto("/");
  await unlock(next);
  const amounts = await (await storeOf(next)).evaluate((biz) => biz.getState().expenses.map(({ amount }) => amount));
  expect(amounts).toEqual([640, 5000]);
});

test("what is entered just before the page is left is there afterwards, however it comes back", async ({
  page,
  context,
  address,
}) => {
  await openShop(page);
  let open = page;
  const ways: Record<string, (left: Page) => Promise<unknown>> = {
    "loaded again": (left) => left.reload(),
    "the address opened again": (left) => left.goto(address),
    "a link to elsewhere, and back": async (left) => {
      await left.goto("about:blank");
      await left.goBack();
    },
    "closed, and opened in a new tab": async (left) => {
      open = await context.newPage();
      await left.close();
      await open.goto(address);
    },
    "halted by the browser, and shown again": async (left) => {
      const goes = (name: string) =>
        left.evaluate((type) => dispatchEvent(new PageTransitionEvent(type, { persisted: true })), name);
      await goes("pagehide");
      // One that is halted while it writes would block the records for every other page.
      await expect.poll(() => left.workers()).toEqual([]);
      await goes("pageshow");
    },
  };
  const entered: string[] = [];
  for (const [category, leave] of Object.entries(ways)) {
    const store = await storeOf(open);
    await store.evaluate(async (biz, name) => {
      const { addExpense, whenStored } = biz.getState();
      addExpense({ date: "2026-07-17", category: name, amount: 640 } as never);
      await whenStored();
    }, category);
    entered.unshift(category);
    await leave(open);
    await unlock(open);
    const found = (await storeOf(open)).evaluate((biz) => biz.getState().expenses.map((expense) => expense.category));
    expect(await found).toEqual(entered);
  }
});

test("a window that was held up writes no old books over those of another one", async ({ page, context }) => {
  const heldUp = await openFilledShop(page, busyShop({ bills: 300 }));
  // An open print dialog halts a page in the same way. After 15 seconds the other one takes the vault.
  await heldUp.evaluate(() => {
    setTimeout(() => {
      const until = Date.now() + 30_000;
      while (Date.now() < until);
    });
  });
  const other = await context.newPage();
  await other.goto("/");
  await unlock(other);
  await (
    await storeOf(other)
  ).evaluate(async (biz) => {
    const { addExpense, flushSave } = biz.getState();
    addExpense({ date: "2026-07-17", category: "Rent", amount: 5000 } as never);
    await flushSave();
    // By then the journal lets go of what a save holds.
    const now = Date.now() + 660_000;
    Date.now = () => now;
    addExpense({ date: "2026-07-18", category: "Transport", amount: 640 } as never);
    await flushSave();
  });
  await other.close();

  await unlock(page);
  const amounts = await heldUp.evaluate((biz) => biz.getState().expenses.map(({ amount }) => amount));
  expect(amounts.slice(0, 2)).toEqual([640, 5000]);
});

for (const who of ["the owner", "a member"])
  test(`what ${who} has open is there again after the site's data was deleted`, async ({ address }) => {
    const profile = await mkdtemp(join(tmpdir(), "hatu-vesk-"));
    const browser = await startLastingBrowser(profile, address);
    const { page } = browser;
    try {
      await lockShopOfTwo(page);
      const store = await storeOf(page);
      if (who === "the owner") await unlock(page);
      else
        await store.evaluate(async (biz, { email, pin }) => {
          const [{ bizId, staffId }] = await biz.getState().staffAuth(email, pin);
          await biz.getState().enterAsStaff(bizId, staffId);
        }, RAVI);

      // The save that follows the opening could come while the data is being deleted.
      await store.evaluate((biz) => biz.getState().flushSave());
      const lastSaved = () => store.evaluate((biz) => biz.getState().lastSaved);
      const before = await lastSaved();
      const tools = await page.context().newCDPSession(page);
      await tools.send("Storage.clearDataForOrigin", { origin: new URL(address).origin, storageTypes: "all" });
      await expect.poll(lastSaved).not.toBe(before);

      await page.reload();
      await unlock(page);
      const amounts = await (
        await storeOf(page)
      ).evaluate((biz) => biz.getState().expenses.map(({ amount }) => amount));
      expect(amounts).toEqual([5000]);
    } finally {
      await browser.kill();
      await rm(profile, { recursive: true, force: true, maxRetries: 5 });
    }
  });

test("the owner's PIN opens the business although its database was deleted behind the lock screen", async ({
  page,
  context,
  address,
}) => {
  await lockShopOfTwo(page);
  // Meanwhile the owner's copy is read.
  await page.waitForTimeout(1000);
  const tools = await context.newCDPSession(page);
  // A full disk leaves the rest of the site's data.
  await tools.send("Storage.clearDataForOrigin", { origin: new URL(address).origin, storageTypes: "indexeddb" });

  const store = await storeOf(page);
  expect(await store.evaluate((biz, { email, pin }) => biz.getState().staffAuth(email, pin), RAVI)).toEqual([]);
  await unlock(page);
  await expect.poll(() => store.evaluate((biz) => biz.getState().lastSaved)).not.toBeNull();
  await page.reload();
  await unlock(page);
  const amounts = (await storeOf(page)).evaluate((biz) => biz.getState().expenses.map(({ amount }) => amount));
  expect(await amounts).toEqual([5000]);
});

test("staff see no cost, salary or purchase bill, not even in what their PIN decrypts", async ({ page }) => {
  const store = await openShop(page);
  const seen = await store.evaluate(async (biz, { email, pin }) => {
    const { setStaffLogin, flushSave, lock, staffAuth, enterAsStaff } = biz.getState();
    biz.setState({
      staff: [{ id: "st1", name: "Ravi", status: "active", salary: 18_431 }],
      salaries: [{ id: "sal1", staffId: "st1", amount: 18_432 }] as never,
      products: [{ id: "p1", name: "Toor Dal", price: 1180, cost: 1043 }] as never,
      sales: [{ id: "s1", amount: 1180, cost: 1044, lines: [{ productId: "p1", qty: 1, cost: 1045 }] }] as never,
      purchaseBills: [{ id: "pur1", total: 40_416 }] as never,
    });
    await setStaffLogin("st1", email, pin, ["sales"]);
    await flushSave();
    lock();
    const [{ bizId, staffId }] = await staffAuth(email, pin);
    await enterAsStaff(bizId, staffId);
    await flushSave();
    return JSON.stringify(biz.getState());
  }, RAVI);
  const record = await page.evaluate(async () => {
    const database = await new Promise<IDBDatabase>((resolve, reject) => {
      const request = indexedDB.open("ravelkit-vault");
      request.onsuccess = () => resolve(request.result);
      request.onerror = () => reject(new Error("The vault's database does not open."));
    });
    const entries = await new Promise<{ v: Blob }[]>((resolve) => {
      const request = database.transaction("blobs").objectStore("blobs").getAll();
      request.onsuccess = () => resolve(request.result);
    });
    const texts = await Promise.all(entries.map(({ v }) => v.text()));
    return texts.find((text) => text.includes('"st1"'))!;
  });

  // What a member of staff could do with the device and the PIN.
  const { wraps, staff, owner } = JSON.parse(record);
  const cipher = createCipher();
  const { salt, iv, data } = wraps.st1;
  const key = await cipher.unwrapStaffKey(RAVI.pin, salt, iv, data);
  const decrypted = await cipher.decryptWithKey(key, staff.iv, staff.data);
  await expect(cipher.decryptWithKey(key, owner.iv, owner.data)).rejects.toThrow();

  for (const text of [seen, decrypted]) {
    expect(text).toContain("Toor Dal");
    expect(text).not.toMatch(/1843[12]|104[345]|40416/);
  }
  expect(decrypted).not.toContain(OWNER_PIN);
});

test("a page that a finger pulls down stays open", async ({ browser, address }) => {
  const page = await browser.newPage({ baseURL: address, hasTouch: true, isMobile: true });
  await openShop(page);
  const finger = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove", y: number) =>
    finger.send("Input.dispatchTouchEvent", { type, touchPoints: [{ x: 180, y }] });
  await touch("touchStart", 100);
  for (let y = 110; y < 500; y += 10) await touch("touchMove", y);
  await finger.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
  await page.waitForTimeout(1000);
  await expect(page.getByRole("navigation").first()).toBeVisible({ timeout: 1000 });
});
