import type { Page } from "@playwright/test";
import { expect } from "./app";
import { scan } from "./inventory";
import { visit } from "./tour";

interface TypedInvoice {
  /** The name of a known party. */
  party: string;
  lines: { item: string; qty: number; discount?: number }[];
  pay: "Paid · Cash" | "Paid · UPI" | "Credit (udhar)" | { now: number; by: "Cash" | "UPI" | "Bank" };
}

/** Makes an invoice, from whichever page is open. It ends on the page of invoices. */
export async function makeInvoice(page: Page, { party, lines, pay }: TypedInvoice) {
  await page.keyboard.press("F3");
  const form = page.getByRole("dialog", { name: "New GST invoice" });
  await form.getByPlaceholder("Search or enter customer name").fill(party);
  await form.getByRole("listbox").getByRole("option", { name: party }).first().click();
  for (const [at, { item, qty, discount }] of lines.entries()) {
    if (at > 0) await form.getByRole("button", { name: "Add item" }).click();
    const line = form.locator(`[data-line="${at}"]`);
    await line.getByRole("combobox").first().fill(item);
    await page.getByRole("option", { name: item }).first().click();
    await line.getByLabel("Qty").fill(String(qty));
    if (discount) await line.getByLabel("Discount (₹)").fill(String(discount));
  }
  const isPart = typeof pay === "object";
  await form.getByRole("radio", { name: isPart ? "Part paid" : pay }).check();
  if (isPart) {
    await form.getByLabel("Amount received now").fill(String(pay.now));
    await form.getByRole("combobox", { name: "Received by" }).selectOption(pay.by);
  }
  await form.getByRole("button", { name: /^Save invoice/ }).click();
  await expect(form).toBeHidden();
}

/** Scans goods at the counter, from whichever page is open: for cash, or on the udhar of a buyer who gives his name. */
export async function sellAtCounter(page: Page, codes: string[], onUdharOf?: string) {
  const counter = page.getByRole("dialog", { name: "Scan & sell" });
  await page.keyboard.press("F2");
  await expect(counter.getByLabel("Barcode")).toBeFocused();
  await scan(page, ...codes);
  await counter.getByRole("button", { name: /^Review & pay/ }).click();
  if (onUdharOf) {
    await counter.getByLabel("Customer name").fill(onUdharOf);
    await counter.getByRole("button", { name: "Credit" }).click();
  }
  await counter.getByRole("button", { name: /^Complete/ }).click();
  await page.getByRole("dialog", { name: "Receipt" }).getByRole("button", { name: "Close" }).click();
  await expect(page.getByRole("dialog")).toHaveCount(0);
}

async function finishReturn(page: Page, item: string, qty: number) {
  const form = page.getByRole("dialog", { name: "Return / credit note" });
  await form.getByLabel(`Return quantity for ${item}`).fill(String(qty));
  await form.getByRole("button", { name: "Save return" }).click();
  await expect(form).toBeHidden();
}

/** Takes goods of an invoice back into stock. */
export async function returnFromInvoice(page: Page, no: string, item: string, qty: number) {
  await visit(page, { path: "/invoices" });
  await page.getByRole("article").filter({ hasText: no }).getByRole("button", { name: "Return", exact: true }).click();
  await finishReturn(page, item, qty);
}

/** Takes goods of a sale back into stock. The sale is named by a text of its row. */
export async function returnFromSale(page: Page, sale: string, item: string, qty: number) {
  await visit(page, { path: "/sales" });
  await page.getByRole("list", { name: "Sales" }).getByRole("button", { name: sale }).click();
  await page.getByRole("button", { name: "Return", exact: true }).click();
  await finishReturn(page, item, qty);
}
