/*
 * Covers how an owner locks, reopens and erases the shop, how the secret is changed, and when data
 * may leave the device. The first test runs with a made-up native platform and fingerprint sensor;
 * the other two run against the servers of the cloud fixture. Steps inside a test share one page
 * and hand on its state: a step that locks the shop has to leave it open again, because
 * openSection works through the menu.
 */
import type { Page } from "@playwright/test";
import { createTestSensor } from "../src/test/testSensor";
import { expectAccessible } from "./pages/accessible";
import { expect, OWNER, test } from "./pages/cloud";
import { OWNER_PIN, openShop, storeOf, unlock } from "./pages/shop";

const PASSWORD = "toor dal 1947";
const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });
const menu = (page: Page) => page.getByRole("navigation").first();

async function openSection(page: Page, name: string) {
  await menu(page).getByRole("link", { name: "Settings" }).click();
  await page.getByRole("main").getByRole("link", { name }).first().click();
}

async function lockNow(page: Page) {
  await openSection(page, "Danger zone");
  await button(page, "Lock now").click();
}

test("an owner opens her phone by finger, changes her PIN for a password, and erases everything", async ({ page }) => {
  // Runs before the page's scripts at each load, so the program finds a native platform from the
  // start. The sensor is sent as source text, so createTestSensor must not use anything from
  // outside its own body, and each reload begins with a new one.
  await page.addInitScript(`window.Capacitor = {
    isNativePlatform: () => true,
    getPlatform: () => "android",
    isPluginAvailable: (name) => name === "NativeBiometric",
    Plugins: { NativeBiometric: (${createTestSensor.toString()})() },
  }`);
  await openShop(page);
  const offer = page.getByRole("alertdialog", { name: "Open with fingerprint next time?" });
  const prompts = () => page.evaluate("Capacitor.Plugins.NativeBiometric.prompts.length");

  await test.step("after her PIN she is offered the fingerprint, which then opens the shop by itself", async () => {
    await lockNow(page);
    await page.getByLabel("PIN", { exact: true }).fill(OWNER_PIN);
    await page.keyboard.press("Enter");
    await offer.getByRole("button", { name: "Turn on" }).click();
    await expect(page.getByText("Fingerprint login is on")).toBeVisible();
    await lockNow(page);
    // One prompt came when the fingerprint was turned on, the second from the lock screen without
    // a tap. The menu used in the next line is there only if the second one opened the shop.
    await expect.poll(prompts).toBe(2);
    await openSection(page, "Security");
    await expect(button(page, "Turn off")).toBeVisible();
    await expectAccessible(page);
  });

  await test.step("the password counts only once the change was made, and turns the fingerprint off", async () => {
    const card = page.getByRole("form", { name: "Change App PIN" });
    await button(page, "Use a password instead").click();
    // A wrong PIN first: the change must be refused, and the recovery field must go on asking for
    // digits, because the secret is still a PIN.
    await card.getByPlaceholder("Enter current PIN").fill("999999");
    await page.keyboard.press("Tab");
    await page.keyboard.type(PASSWORD);
    await page.keyboard.press("Tab");
    await page.keyboard.type(`${PASSWORD}\n`);
    await expect(card.getByRole("alert")).toHaveText("Current PIN is incorrect.");
    const forRecovery = page.getByLabel("Current Owner PIN");
    await expect(forRecovery).toHaveAttribute("inputmode", "numeric");

    await card.getByPlaceholder("Enter current PIN").fill(OWNER_PIN);
    await button(page, "Change App PIN").click();
    await expect(button(page, "Re-encrypting...")).toBeDisabled();
    await expect(card.getByRole("status")).toHaveText("Owner PIN updated and re-encrypted successfully.");
    await expect(button(page, "Turn on")).toBeVisible();
    // Now the secret is a password, so this field needs the full keyboard.
    await expect(forRecovery).toHaveAttribute("inputmode", "text");

    await page.reload();
    await page.getByLabel("Password", { exact: true }).fill(PASSWORD);
    await page.keyboard.press("Enter");
    await offer.getByRole("button", { name: "Not now" }).click();
  });

  await test.step("locked in the middle of a change, the lock screen comes to ask for the new kind of secret", async () => {
    const store = await storeOf(page);
    await store.evaluate(async (biz, pin) => {
      // Starts the change back to a PIN without awaiting it; the timeout lets it get under way
      // before lock cuts in. The lock screen must then take the PIN, no longer the password.
      void biz.getState().changeOwnerPin(pin);
      await new Promise((resolve) => setTimeout(resolve));
      biz.getState().lock();
    }, OWNER_PIN);
    await unlock(page);
  });

  await test.step("erasing asks first, also after a double click, and leaves a new device", async () => {
    await openSection(page, "Danger zone");
    // The second click must not count as the confirmation: nothing is erased until "Yes, erase" is
    // pressed.
    await button(page, "Erase everything").dblclick();
    await expect(button(page, "Cancel")).toBeVisible();
    await button(page, "Cancel").click();
    await button(page, "Erase everything").click();
    await button(page, "Yes, erase").click();
    await expect(page.getByRole("heading", { name: "Set up your vault" })).toBeVisible();
    // Shows that the stored data is gone too, not just what the page had in memory.
    await page.reload();
    await expect(page.getByRole("heading", { name: "Set up your vault" })).toBeVisible();
  });
});

test("after stopping the sync nothing is uploaded, also after a restart", async ({ cloud }) => {
  const { page } = await cloud.openShop();
  const dialog = page.getByRole("dialog");
  const sync = page.getByRole("switch", { name: "Cloud sync" });
  const sent: string[] = [];

  // Cancel has the focus after the PIN, so one more Enter confirms nothing; the yes button needs a
  // press of its own.
  async function confirmWithPin(yes: string) {
    await dialog.getByLabel("Owner PIN").fill(OWNER_PIN);
    await page.keyboard.press("Enter");
    await expect(button(page, "Cancel")).toBeFocused();
    await button(page, yes).click();
  }

  // Saves the expense before locking, so that it is not lost with the open shop, and unlocks again
  // for the step that follows. The amount goes in as an argument, as the function runs in the
  // browser.
  async function spendAndLock(amount: number) {
    const store = await storeOf(page);
    await store.evaluate(async (biz, rupees) => {
      biz.getState().addExpense({ category: "Transport", amount: rupees, date: "2026-07-17", note: "" });
      await biz.getState().flushSave();
    }, amount);
    // Locking sends whatever waits, at once.
    await lockNow(page);
    await unlock(page);
  }

  await test.step("the switch needs her PIN and a confirmation", async () => {
    await openSection(page, "Privacy");
    await sync.click();
    // Three digits are too few to be checked as a PIN. They stay in the field, so the 456 typed
    // next makes 123456, complete but wrong.
    await page.keyboard.type("123\n");
    await expect(dialog.getByRole("alert")).toHaveText("Enter your owner PIN.");
    await page.keyboard.type("456\n");
    await expect(dialog.getByRole("alert")).toHaveText("Wrong PIN. Try again.");
    await expectAccessible(page);
    await button(page, "Cancel").click();
    await expect(sync).toBeChecked();
    await sync.click();
    await confirmWithPin("Yes, stop sync");
    await expect(dialog).toContainText("Cloud sync stopped.");
    await expect(dialog).toBeHidden();
  });

  await test.step("after a restart and a day's work, our servers have heard nothing", async () => {
    // Signing in is no upload: the account stays.
    const { host } = new URL(cloud.servers.api.url);
    // Counts what goes to the API's host and also any address with /api/ in it. The listeners are
    // set before the reload, to hear the restart too, and stay on for the next step.
    const note = (url: string) => (url.includes(host) || url.includes("/api/")) && sent.push(url);
    page.on("request", (request) => note(request.url()));
    page.on("websocket", (socket) => note(socket.url()));
    await page.reload();
    await unlock(page);
    await spendAndLock(450);
    await openSection(page, "Privacy");
    await expect(sync).not.toBeChecked();
    expect(sent).toEqual([]);
  });

  await test.step("turned on again without a PIN, it sends what was done meanwhile", async () => {
    await sync.click();
    await expect(sync).toBeChecked();
    await spendAndLock(120);
    // Polled, since the push may come a moment after the unlock.
    await expect.poll(() => sent.some((url) => url.includes("push"))).toBe(true);
  });

  await test.step("deleting fails without a connection, works with one, and stops the sync too", async () => {
    await openSection(page, "Privacy");
    await page.context().setOffline(true);
    await button(page, "Delete").click();
    // Fails while offline, but the dialog stays open past the PIN, so the second try below needs
    // just the button.
    await confirmWithPin("Yes, delete");
    await expect(dialog.getByRole("alert")).toBeVisible();
    await page.context().setOffline(false);
    await button(page, "Yes, delete").click();
    await expect(dialog).toContainText("Cloud data deleted.");
    await expect(sync).not.toBeChecked();
  });
});

test("a PC that our server no longer knows goes on billing, also offline, and syncs again after a code", async ({
  cloud,
}) => {
  const { page } = await cloud.openShop();
  const banner = page.getByRole("button", { name: "Cloud sync needs a code from your email." });
  const later = button(page, "Later");
  await expect(page.getByText("Synced")).toBeVisible();
  // Makes the server forget all devices. The wait for "Synced" comes first because the PC must be
  // known before it can be forgotten.
  await cloud.servers.api.database.query("delete from passed_devices");

  await test.step("she bills on, and puts the code off", async () => {
    const store = await storeOf(page);
    await store.evaluate((biz) =>
      biz.getState().addExpense({ category: "Transport", amount: 450, date: "2026-07-17", note: "" }),
    );
    await banner.click();
    await expect(page.getByLabel("Verify your email")).toBeVisible();
    await expectAccessible(page);
    // Putting the code off closes the question but not the banner, which is the way back to it.
    await later.click();
    await expect(banner).toBeVisible();
  });

  await test.step("the next morning there is no connection, and the shop opens by PIN", async () => {
    // Cuts off the API's address alone, so the reload can still fetch the program itself.
    await page.route(`${cloud.servers.api.url}/**`, (route) => route.abort());
    await page.reload();
    // The question for the code comes before the lock screen here, and without a connection it
    // must not bar the way to the PIN.
    await later.click();
    await unlock(page);
    // The pattern has to be the same as above, or the block would stay on and the last step could
    // not reach the server.
    await page.unroute(`${cloud.servers.api.url}/**`);
  });

  await test.step("the code from her mail lets the PC sync", async () => {
    await banner.click();
    await cloud.proveDevice(page, OWNER.email);
    await expect(page.getByText("Synced")).toBeVisible();
    await expect(banner).toBeHidden();
  });
});
