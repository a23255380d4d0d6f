import type { Page } from "@playwright/test";
import { expectAccessible } from "./pages/accessible";
import { expect, programRuns, test } from "./pages/app";
import { openShop, OWNER_PIN, storeOf, unlock } from "./pages/shop";

const pinField = (page: Page) => page.getByRole("textbox", { name: "PIN", exact: true });

test("an owner sets a PIN, opens with it, and gets back in after forgetting it", async ({ page }) => {
  await page.goto("/");
  await expect(page.getByRole("heading", { name: "Set up your vault" })).toBeVisible();
  await expectAccessible(page);
  await pinField(page).fill(OWNER_PIN);
  await page.getByLabel("Confirm PIN").fill(OWNER_PIN);
  await page.getByRole("button", { name: "Create secure vault" }).click();
  await expect(page.getByLabel("First name")).toBeVisible();
  const store = await storeOf(page);
  await store.evaluate((biz) => biz.getState().createBusiness({ name: "Navrangi Traders", owner: "Asha" }));

  await page.goto("/settings/security");
  await expect(page.getByRole("heading", { name: "Welcome back" })).toBeVisible();
  await expect(page.getByText("Navrangi Traders")).toBeVisible();
  await expectAccessible(page);
  await pinField(page).fill("111111");
  await page.keyboard.press("Enter");
  await expect(page.getByRole("alert")).toHaveText("Wrong PIN. Try again.");
  await expect(pinField(page), "to be corrected").toHaveValue("111111");
  await unlock(page);

  await page.getByRole("radio", { name: "Security Question Only" }).check();
  await page.getByLabel("Select Question").selectOption("First pet's name");
  await page.getByLabel("Secret Answer").fill("Moti");
  await page.getByLabel("Current Owner PIN").fill(OWNER_PIN);
  await expectAccessible(page);
  await page.getByRole("button", { name: "Save Recovery Preferences" }).click();
  await expect(page.getByText("Recovery preferences and security methods updated successfully.")).toBeVisible();

  await page.reload();
  await page.getByRole("button", { name: "Forgot PIN?" }).click();
  const dialog = page.getByRole("dialog", { name: "Account PIN Recovery" });
  await expect(dialog.getByText("First pet's name")).toBeVisible();
  await expectAccessible(page);
  const setPin = async (answer: string) => {
    await dialog.getByLabel("Your Secret Answer").fill(answer);
    await page.keyboard.press("Enter");
    await dialog.getByLabel("New Master PIN (4–12 digits)").fill("739154");
    await dialog.getByLabel("Confirm New PIN").fill("739154");
    await page.keyboard.press("Enter");
  };
  await setPin("Tommy");
  await expect(dialog.getByRole("alert")).toHaveText("Incorrect answer to security question.");
  await setPin("moti");
  await expect(page.getByText("Active: Question"), "the recovery opens the business").toBeVisible();

  await page.reload();
  await pinField(page).fill(OWNER_PIN);
  await page.keyboard.press("Enter");
  await expect(page.getByRole("alert")).toHaveText("Wrong PIN. Try again.");
  await pinField(page).fill("739154");
  await page.keyboard.press("Enter");
  await expect(page.getByText("Active: Question")).toBeVisible();
});

test("staff with logins in two businesses choose one, and learn why a login fails", async ({ page }) => {
  const store = await openShop(page);
  await store.evaluate(async (biz) => {
    const giveLogin = async () => {
      biz.getState().addStaff({ name: "Bablu Kumar" });
      await biz.getState().setStaffLogin(biz.getState().staff[0]!.id, "bablu@navrangi.example", "135790", ["home"]);
      await biz.getState().flushSave();
    };
    await giveLogin();
    await biz.getState().createBusiness({ name: "Sri Balaji Hardware", owner: "Asha" });
    await giveLogin();
  });
  await page.reload();
  await programRuns(page);
  await page.getByRole("tab", { name: "Staff" }).click();
  await expectAccessible(page);

  const logIn = async (email: string, pin: string) => {
    await page.getByLabel("Login email").fill(email);
    await page.getByLabel("Staff PIN").fill(pin);
    await page.keyboard.press("Enter");
  };
  for (const [email, pin, message] of [
    ["bablu@navrangi", "135790", "Enter your login email + 4–12 digit staff PIN."],
    ["bablu@navrangi.example", "111111", "No access found. Check email/PIN or ask the owner for login access."],
    [
      "titli@navrangi.example",
      "135790",
      "This business is not on this device. Sign in to the app with this email first.",
    ],
  ] as const) {
    await logIn(email, pin);
    await expect(page.getByRole("alert")).toHaveText(message);
  }
  await logIn("Bablu@Navrangi.example", "135790");
  await expect(page.getByRole("heading", { name: "Choose business" })).toBeVisible();
  await expectAccessible(page);
  await page.getByRole("button", { name: "Navrangi Traders as Bablu Kumar" }).click();
  await expect(page.getByRole("navigation").first()).toBeVisible();
});

test("a second window takes the vault from a half-typed bill only after a yes", async ({ page, context }) => {
  const store = await openShop(page);
  await store.evaluate((biz) => biz.getState().setBusiness({ gstin: "27AAPFU0939F1ZV" }));
  await page.getByRole("link", { name: "Invoices" }).first().click();
  await page.getByRole("button", { name: "New invoice" }).first().click();
  const bill = page.getByRole("dialog", { name: "New GST invoice" });
  const item = bill.getByLabel("Item 1 name", { exact: true });
  await item.fill("Basmati Rice 25 kg");

  const second = await context.newPage();
  await second.goto("/");
  const answer = async (how: "accept" | "dismiss") => {
    const question = second.waitForEvent("dialog").then(async (dialog) => {
      await dialog[how]();
      return dialog.message();
    });
    await pinField(second).fill(OWNER_PIN);
    await second.keyboard.press("Enter");
    expect(await question).toContain("something half typed that is not saved yet");
  };
  await answer("dismiss");
  await expect(second.getByRole("button", { name: "Unlock", exact: true })).toBeEnabled();
  await expect(second.getByRole("alert"), "it was no wrong PIN").toHaveCount(0);
  await expect(item).toHaveValue("Basmati Rice 25 kg");

  await answer("accept");
  await expect(second.getByRole("navigation").first()).toBeVisible();
  await expect(page.getByText("Another window has the vault.")).toBeVisible();
  await unlock(page);
  await expect(second.getByText("Another window has the vault."), "nothing was typed there").toBeVisible();
});

test("an owner opens her shop with the right PIN, whatever a member has left at its PC from the console", async ({
  page,
}) => {
  const store = await openShop(page);
  await store.evaluate(async (biz) => {
    const act = biz.getState();
    const bill = { date: "2026-07-17", billTo: "Gupta", taxType: "cgst-sgst" } as const;
    const items = [{ name: "Rice", qty: 1, rate: 50, gstRate: 0 }] as never;
    const { id: invoiceId } = act.addInvoice({ ...bill, items }, { mode: "credit" });
    act.addCreditNote({ invoiceId, date: bill.date, items, restock: false });
    const [{ id }] = biz.getState().creditNotes;
    await act.flushSave();

    // An entry like any other of his, under the key that his PIN opens: it deletes the return, but names no items of it.
    const bytes = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
    const text = (buffer: Uint8Array) => btoa(String.fromCharCode(...buffer));
    const bizId = biz.getState().activeBizId!;
    const key = await crypto.subtle.importKey("raw", bytes(act.chatSecret(bizId)!), "AES-GCM", false, ["encrypt"]);
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const ops = new TextEncoder().encode(JSON.stringify([{ k: "creditNotes", id, i: 0, d: 1, v: { id } }]));
    const data = text(new Uint8Array(await crypto.subtle.encrypt({ name: "AES-GCM", iv }, key, ops)));
    const entry = { biz: bizId, seq: 1000 * (Date.now() + 1000), t: Date.now(), by: "st1", iv: text(iv), data };
    await new Promise<void>((resolve, reject) => {
      const opening = indexedDB.open("ravelkit-journal");
      opening.onsuccess = () => {
        const change = opening.result.transaction("ops", "readwrite");
        change.objectStore("ops").put(entry);
        change.oncomplete = () => resolve();
        change.onerror = () => reject(new Error("The entry was not written."));
      };
    });
    localStorage.setItem("ravelkit.vaultChange", "x");
  });
  await page.reload();
  await unlock(page);
  const books = await (await storeOf(page)).evaluate((biz) => [biz.getState().invoices, biz.getState().creditNotes]);
  expect(books.map((list) => list.length)).toEqual([1, 0]);
});
