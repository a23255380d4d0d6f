/*
 * Takes two bookings in a salon through to a bill and a cancellation, with the browser's
 * notifications and clock under the test's control. The steps depend on each other: Asha's booking
 * is made, reminded and billed, while Noor's is cancelled before its reminder is due and deleted
 * at the end. The notices shown by the page are collected in a list outside it, and the sale is
 * checked in the store after a reload.
 */
import { EMPTY_STATE } from "../src/store/records/document";
import { aProduct } from "../src/test/builders";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { openFilledShop, storeOf, unlock } from "./pages/shop";
import { visit } from "./pages/tour";

test("a salon takes a booking, is reminded of it and bills it", async ({ page }) => {
  const notices: string[] = [];
  await page.exposeFunction("noticed", (text: string) => notices.push(text));
  // Runs before the page's own scripts at each load, the later reload included. Permission starts
  // as denied, and each notification made is passed to the list above.
  await page.addInitScript(`window.Notification = class {
    static permission = "denied";
    static requestPermission = async () => Notification.permission;
    constructor(title, { body }) { noticed(title + ": " + body); }
  }`);
  // Installed before the shop opens, so its timers run on this clock from the start. It is 06:00,
  // an hour and a half before the bookings.
  await page.clock.install({ time: "2026-07-17T06:00:00+05:30" });
  await openFilledShop(page, {
    ...EMPTY_STATE,
    business: { ...EMPTY_STATE.business, name: "Glow Salon", type: "Salon" },
    products: [aProduct({ id: "facial", name: "Facial", kind: "service", price: 850, duration: "45 min" })],
  });
  const dialog = page.getByRole("dialog");
  const row = (client: string) => page.getByRole("article").filter({ hasText: client });
  const press = (name: string, client: string) => row(client).getByRole("button", { name, exact: true }).click();
  const openForm = () => page.getByRole("button", { name: "New booking", exact: true }).click();
  // The name holds the date and the time, so the button is found only while the form shows exactly
  // this slot.
  const confirm = dialog.getByRole("button", { name: "Confirm Booking · 2026-07-17 07:30" });

  await test.step("a service is booked at its price; for a meeting, a service picked before does not count", async () => {
    await visit(page, { path: "/appointments" });
    await openForm();
    await dialog.getByLabel("Time Slot").fill("07:30");
    await dialog.getByLabel("Client Name *").fill("Asha");
    // A stray ninth digit group is typed on purpose: of the digits 9198765432109 the link to call
    // keeps the first twelve.
    await dialog.getByLabel("Phone (for reminder)").fill("+91 98765-43210 9");
    // Name and time are filled in, but no service has been chosen yet.
    await expect(confirm).toBeDisabled();
    await dialog.getByRole("combobox").selectOption("Facial · ₹850 · 45 min");
    await expectAccessible(page);
    await confirm.click();
    await expect(row("Asha")).toContainText("17 Jul 2026 · 07:30 · ₹850");
    await expect(row("Asha").getByRole("link", { name: "Call" })).toHaveAttribute("href", "tel:919876543210");

    await openForm();
    await dialog.getByLabel("Client Name *").fill("Noor");
    // Picked and then left behind by the switch to a meeting; the row must show 200 and not the
    // facial's 850.
    await dialog.getByRole("combobox").selectOption("facial");
    await dialog.getByTitle("Meeting — Meeting a client, discussing a deal").click();
    await dialog.getByLabel("Amount ₹ (optional)").fill("-200");
    await confirm.click();
    await expect(dialog.getByRole("alert")).toHaveText("A minus is not allowed here.");
    await dialog.getByLabel("Amount ₹ (optional)").fill("200");
    // Backspace empties a part of the time, so the field has no valid value. The button no longer
    // carries the slot in its name and is found by its beginning.
    await dialog.getByLabel("Time Slot").press("Backspace");
    await dialog.getByRole("button", { name: /^Confirm Booking/ }).click();
    await expect(dialog.getByLabel("Time Slot")).toBeFocused();
    await dialog.getByLabel("Time Slot").fill("07:30");
    await confirm.click();
    await expect(row("Noor · Meeting")).toContainText("07:30 · ₹200");
    await expect(page.getByText("2 upcoming · tap done to auto-bill.")).toBeVisible();
    await expectAccessible(page);
  });

  await test.step("the reminder rings at its time, but not that of a cancelled booking", async () => {
    await press("Remind me", "Asha");
    await expect(page.getByText("Allow notifications (system popup) to get booking alarms.")).toBeVisible();
    await page.evaluate(`Notification.permission = "granted"`);
    await press("Remind me", "Noor");
    await press("Remind me", "Asha");
    await expect(
      page.getByText("Alarm set: Asha — Facial. Rings even if the tab is open in background."),
    ).toBeVisible();
    // Both bookings are for 07:30 and both were to be reminded, so only the cancelling keeps
    // Noor's silent.
    await press("Cancel", "Noor");
    // Setting the time fires no timers by itself; going forward by a minute runs those that have
    // become due.
    await page.clock.setSystemTime("2026-07-17T07:30:00+05:30");
    await page.clock.fastForward("01:00");
    await expect.poll(() => notices).toEqual(["Booking reminder: Asha — Facial"]);
  });

  await test.step("two presses make one sale, which is on the disk when that is said", async () => {
    const bill = row("Asha").getByRole("button", { name: "Done + Bill ₹850" });
    // Both clicks happen within one call in the page, closer together than two clicks from the
    // test could be.
    await bill.evaluate((button: HTMLElement) => [button.click(), button.click()]);
    await expect(page.getByText("Sale saved")).toBeVisible();
    // Reloads as soon as the message shows, so a sale that was still to be written would be
    // missing afterwards.
    await page.reload();
    await unlock(page);
    await expect(page.getByText("No upcoming bookings")).toBeVisible();
    const sales = await (await storeOf(page)).evaluate((biz) => biz.getState().sales);
    expect(sales).toMatchObject([{ customer: "Asha", productId: "facial", amount: 850, mode: "upi" }]);

    await page.getByRole("tab", { name: "Done" }).click();
    await expect(page.getByRole("article")).toHaveText(/Asha · Facial.*Done/);
    await page.getByRole("tab", { name: "Old / Cancelled" }).click();
    await press("Delete booking", "Noor");
    await expect(page.getByText("Nothing here")).toBeVisible();
  });
});
