import type { JSHandle, Locator, Page } from "@playwright/test";
import type { useBiz } from "../../src/store/useBiz";
import { expect } from "./app";
import { tabTo } from "./keyboard";

/** The party of `aPartyWithUdhar`. */
export const PARTY = "Rangoli General Store";

const MODES = ["CASH", "UPI", "BANK", "CHEQUE"] as const;

export const khataOf = (page: Page, name = PARTY) => page.getByRole("dialog", { name: `${name} · khata` });

/** A party that owes ₹12,500 of old, ₹21,240 on a bill of 40 days ago and ₹11,800.59 on one of 10: ₹45,540.59 in all. */
export async function aPartyWithUdhar(store: JSHandle<typeof useBiz>) {
  await store.evaluate((biz, name) => {
    const ago = (days: number) => new Date(Date.now() - days * 86_400_000).toLocaleDateString("en-CA");
    const phone = "9800000147";
    biz.getState().crmAdd("contacts", { name, phone, createdDate: ago(100), openingBalance: 12_500 });
    for (const [days, rate] of [
      [40, 18_000],
      [10, 10_000.5],
    ] as const)
      biz.getState().addInvoice(
        {
          date: ago(days),
          billTo: name,
          billPhone: phone,
          taxType: "igst",
          items: [{ name: "Washing powder", qty: 1, rate, gstRate: 18 }],
        },
        { mode: "credit" },
      );
  }, PARTY);
}

/** From any page: F8, the name, Enter. The cursor then stands in the amount. */
export async function openKhata(page: Page, name = PARTY): Promise<Locator> {
  await page.keyboard.press("F8");
  await expect(page.getByPlaceholder("Search party…")).toBeFocused();
  await page.keyboard.type(name);
  await page.keyboard.press("Enter");
  await expect(page.getByLabel("Amount received")).toBeFocused();
  return khataOf(page, name);
}

interface Received {
  amount: string;
  mode: (typeof MODES)[number];
  chequeNo?: string;
  tds?: string;
}

/** Takes a payment in the open khata by keyboard, and gives what the khata says of it. */
export async function receive(page: Page, { amount, mode, chequeNo, tds }: Received): Promise<string> {
  const form = page.getByRole("form", { name: "Receive payment" });
  const status = form.getByRole("status");
  await page.keyboard.press("F8");
  await page.keyboard.type(amount);
  await page.keyboard.press("Tab");
  for (const _ of MODES)
    if (!(await form.getByRole("radio", { name: mode }).isChecked())) await page.keyboard.press("ArrowRight");
  if (chequeNo) {
    await tabTo(form.getByLabel("Cheque number"));
    await page.keyboard.type(chequeNo);
  }
  if (tds) {
    await tabTo(form.getByRole("button", { name: "+ TDS deducted by the party" }));
    await page.keyboard.press("Enter");
    await page.keyboard.type(tds);
  }
  await page.keyboard.press("Control+s");
  await expect(form.getByLabel("Amount received")).toHaveValue("");
  await expect(status).toContainText("₹");
  return status.innerText();
}

/** The balance at the head of the open khata, which its last line must agree with. */
export async function expectBalance(khata: Locator, rupees: string) {
  await expect(khata.getByText("Balance due").locator("+ *")).toHaveText(rupees);
  await expect(khata.getByRole("cell").last()).toHaveText(rupees);
}

/** Closes the open khata of a party or a supplier. */
export async function closeKhata(page: Page) {
  const khata = page.getByRole("dialog", { name: "· khata" });
  await khata.getByRole("button", { name: "Close" }).click();
  await expect(khata).toBeHidden();
}
