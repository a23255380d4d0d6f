/*
 * Runs the shop against a real test cloud, with bills written through the store and then looked
 * for on other screens, in the database and after reloads. In the first test an owner's computer
 * and a salesman's phone sell the same rice, so the stock left over shows whether a bill was lost
 * or counted twice; its steps carry the books on from one to the next. The second has one device
 * lose its databases twice, with a bill made while signed out in between.
 */
import type { Page } from "@playwright/test";
import { everythingStored } from "../servers/api/test/testApi";
import { aProduct } from "../src/test/builders";
import { expect, OWNER, PASSWORD, test, untilCloudHas } from "./pages/cloud";
import { OWNER_PIN, storeOf, unlock } from "./pages/shop";

const DEV = { name: "Dev", email: "dev@navrangi.example", pin: "224466" };
/**
 * Both devices sell from these 100, and each expected stock below is 100 less all quantities
 * billed so far.
 */
const RICE = aProduct({ id: "p1", name: "Basmati rice", price: 50, cost: 40, stock: 100 });

/**
 * The same text may also stand in a hidden part of the layout, or more than once; the first
 * visible one is enough.
 */
const shown = (page: Page, text: string | RegExp) => page.getByText(text).filter({ visible: true }).first();

/**
 * Goes past the form and calls the store in the page, with the same rate and no GST each time, so
 * that only buyer and quantity matter to the checks.
 */
async function bill(page: Page, billTo: string, qty: number) {
  const items = [{ productId: RICE.id, name: RICE.name, qty, rate: 50, gstRate: 0 }];
  await (
    await storeOf(page)
  ).evaluate(
    (biz, fields) => {
      // The en-CA format gives year-month-day in local time; toISOString would give the day in
      // UTC, which can be another one.
      const date = new Date().toLocaleDateString("en-CA");
      biz.getState().addInvoice({ ...fields, date, taxType: "cgst-sgst" }, { mode: "credit" });
    },
    { billTo, items },
  );
}

/**
 * Fetches the store anew at each call, so it also works after a reload. The bills are sorted
 * because the two devices may hold them in a different order.
 */
const booksOn = async (page: Page) =>
  (await storeOf(page)).evaluate((biz) => {
    const { invoices, products } = biz.getState();
    return { stock: products[0].stock, bills: invoices.map(({ no, billTo }) => `${no} ${billTo}`).sort() };
  });

test("owner and salesman bill on two devices, also without signal, until his login is revoked", async ({ cloud }) => {
  const { page: pc, store } = await cloud.openShop();
  await store.evaluate(
    (biz, [rice, dev]) => {
      biz.setState({ products: [rice], staff: [{ id: "st1", name: dev.name, status: "active" }] });
      // The promise is returned so that evaluate waits for the login to exist before the phone
      // signs up with it.
      return biz.getState().setStaffLogin("st1", dev.email, dev.pin, ["home", "sales"]);
    },
    [RICE, DEV] as const,
  );
  const phone = await cloud.newDevice({ viewport: { width: 360, height: 740 } });
  await cloud.signUp(phone, DEV);
  await untilCloudHas(phone, "Staff PIN");
  await phone.getByLabel("Staff PIN").fill(DEV.pin);
  await phone.keyboard.press("Enter");
  await expect(shown(phone, "Synced")).toBeVisible();

  await test.step("a bill of each shows on the other's screen", async () => {
    await bill(phone, "Gupta Stores", 2);
    // One bill on credit for a new buyer makes a sale, an invoice and a party.
    await expect(shown(pc, "Dev: 1 sales, 1 invoices, 1 parties.")).toBeVisible();
    await bill(pc, "Mehta Kirana", 3);
    await expect(shown(phone, "Owner: 1 sales, 1 invoices, 1 parties.")).toBeVisible();
  });

  await test.step("both sell while the phone has no signal, and end with the same books", async () => {
    await phone.context().setOffline(true);
    await bill(phone, "Gupta Stores", 5);
    // The phone's bill is waiting before the computer writes its own, so neither device knows of
    // the other's sale.
    await expect(shown(phone, "Offline · 6 waiting")).toBeVisible();
    await bill(pc, "Mehta Kirana", 7);
    await phone.context().setOffline(false);
    // The phone numbers its bills in a series with an A, so bills made apart cannot get the same
    // number. The stock is 100 - 2 - 3 - 5 - 7 = 83.
    const bills = [
      "INV-0001 Mehta Kirana",
      "INV-0002 Mehta Kirana",
      "INV-A0001 Gupta Stores",
      "INV-A0002 Gupta Stores",
    ];
    for (const page of [pc, phone]) await expect.poll(() => booksOn(page)).toEqual({ stock: 83, bills });
  });

  await test.step("the server can read no name, and not her recovery answer", async () => {
    const securityQuestion = { id: "pet", question: "First pet's name", answer: "Moti Sheru" };
    const outcomes = await store.evaluate(
      async (biz, [pin, recovery]) => [
        await biz.getState().setRecoveryConfig(pin, recovery),
        await biz.getState().backupVaultCloud(biz.getState().user!.uid),
      ],
      [OWNER_PIN, { method: "both", securityQuestion, recoveryEmail: OWNER.email }] as const,
    );
    expect(outcomes).toEqual([{ ok: true }, { ok: true }]);
    const stored = await everythingStored(cloud.servers.api.database);
    // Finding the business's id first proves that the dump holds her data; without it, the search
    // for names could pass on an empty one.
    expect(stored).toContain(await store.evaluate((biz) => biz.getState().activeBizId));
    expect(stored.match(/Navrangi Traders|Gupta Stores|Mehta Kirana|Basmati|Moti Sheru/gi)).toBeNull();
  });

  await test.step("she erases the cloud's data while the phone is behind, and no bill is lost", async () => {
    await phone.context().setOffline(true);
    await bill(phone, "Gupta Stores", 1);
    const { database } = cloud.servers.api;
    const heard = async () =>
      (await database.query<{ last_seq: number }>("select last_seq from businesses"))[0].last_seq;
    // Taken before the computer's next bill, as the mark that the owner's device has to get
    // beyond.
    const behind = await heard();
    await bill(pc, "Mehta Kirana", 4);
    // The server erases only what an owner's device has asked beyond.
    await expect(async () => {
      // Each retry makes the computer believe that it has just come online, which prompts it to
      // sync again.
      await pc.evaluate(() => dispatchEvent(new Event("online")));
      expect(await database.query("select id from businesses where owner_seq > $1", [behind])).toHaveLength(1);
    }).toPass();
    expect(await store.evaluate((biz) => biz.getState().deleteCloudData())).toEqual({ ok: true });
    await phone.context().setOffline(false);
    const phoneStore = await storeOf(phone);
    await expect.poll(() => phoneStore.evaluate((biz) => biz.getState().liveSync.error)).toBe("RESYNC");
    expect(await database.query("select biz_id from copies union select biz_id from snapshots")).toEqual([]);
    // The phone has its own last bill, 83 - 1, but not the 4 that the computer sold in the
    // meantime.
    expect((await booksOn(phone)).stock).toBe(82);

    // Billed while the cloud is still off, so this one too can reach the phone only after the new
    // start.
    await bill(pc, "Mehta Kirana", 6);
    await store.evaluate((biz) => biz.getState().setCloudOff(false));
    // Four bills of the computer (3, 7, 4, 6) and three of the phone (2, 5, 1) take 28 from the
    // 100.
    const bills = [
      ...[1, 2, 3, 4].map((no) => `INV-000${no} Mehta Kirana`),
      ...[1, 2, 3].map((no) => `INV-A000${no} Gupta Stores`),
    ];
    // The phone tries again every 20 seconds.
    for (const page of [pc, phone])
      await expect.poll(() => booksOn(page), { timeout: 60_000 }).toEqual({ stock: 72, bills });
  });

  await test.step("the owner revokes his login, and the phone locks", async () => {
    await store.evaluate((biz) => biz.getState().removeStaffLogin("st1"));
    await expect(phone.getByRole("navigation")).toHaveCount(0);
    const logins = await (
      await storeOf(phone)
    ).evaluate((biz, dev) => biz.getState().staffAuth(dev.email, dev.pin), DEV);
    // Even the right email and PIN find no login any more.
    expect(logins).toEqual([]);
  });

  await test.step("her own PIN opens nothing on his phone, which tells her where it does", async () => {
    await phone.getByRole("tab", { name: "Owner" }).click();
    await phone.getByLabel("PIN", { exact: true }).fill(OWNER_PIN);
    await phone.keyboard.press("Enter");
    await expect(phone.getByRole("alert")).toContainText("Only staff log in on this device: choose Staff.");
  });
});

test("what was billed signed out comes through the next sync, though a full disk twice cost the databases", async ({
  cloud,
}) => {
  const { page, store } = await cloud.openShop();
  await store.evaluate((biz, rice) => biz.setState({ products: [rice] }), RICE);
  await expect(shown(page, "Synced")).toBeVisible();
  // The browser's own protocol can clear one kind of storage while the page stays open.
  const tools = await page.context().newCDPSession(page);
  const { origin } = new URL(cloud.address);
  /** The browser deletes them, and the program saves what is open once more. */
  async function loseDatabases() {
    const books = await storeOf(page);
    // Saves what is open first, so that a change of lastSaved after the clearing can be told from
    // a save that was still due.
    await books.evaluate((biz) => biz.getState().flushSave());
    const lastSaved = () => books.evaluate((biz) => biz.getState().lastSaved);
    const before = await lastSaved();
    await tools.send("Storage.clearDataForOrigin", { origin, storageTypes: "indexeddb" });
    await expect.poll(lastSaved).not.toBe(before);
  }

  // Her sign-in is gone with them.
  await loseDatabases();
  await page.reload();
  await page.getByRole("button", { name: "Use this device only" }).click();
  await unlock(page);
  await bill(page, "Gupta Stores", 2);
  // Reads the number anew at each poll. More than four means that the bill itself is waiting too.
  const pending = async () => (await storeOf(page)).evaluate((biz) => biz.getState().liveSync.pending);
  // Unlocking alone leaves four changes.
  await expect.poll(pending).toBeGreaterThan(4);
  await loseDatabases();
  // The journal has to be filled again before the reload, since what is only in memory ends with
  // the page.
  await expect.poll(() => page.evaluate(countEntries)).toBeGreaterThan(0);
  await page.reload();

  await page.getByRole("tab", { name: "Log in" }).click();
  await page.getByLabel("Email", { exact: true }).fill(OWNER.email);
  await page.getByLabel("Password", { exact: true }).fill(PASSWORD);
  await page.keyboard.press("Enter");
  await unlock(page);
  await expect(shown(page, "Synced")).toBeVisible();
  // 100 - 2: the bill made while signed out is there, and counted once.
  expect(await booksOn(page)).toEqual({ stock: 98, bills: ["INV-0001 Gupta Stores"] });
});

/** How many entries the journal of this page's device holds. */
async function countEntries(): Promise<number> {
  // To open one that is missing would make it.
  const isThere = (await indexedDB.databases()).some(({ name }) => name === "ravelkit-journal");
  if (!isThere) return 0;
  return new Promise((resolve, reject) => {
    // Without a version number the database opens as it is, and no upgrade starts.
    const opening = indexedDB.open("ravelkit-journal");
    opening.onerror = () => reject(new Error("The journal does not open."));
    opening.onsuccess = () => {
      const counting = opening.result.transaction("ops").objectStore("ops").count();
      counting.onsuccess = () => resolve(counting.result);
      // Closing waits for the running transaction, so the count still comes. A connection left
      // open could hold up a later deletion or upgrade.
      opening.result.close();
    };
  });
}
