import type { Locator, Page } from "@playwright/test";
import { expect } from "./app";

/** A line of a supplier's bill. `item` is enough of a catalogue item's name to find it. */
interface BoughtLine {
  item: string;
  qty: number;
  /** Counted in packs or in single units; else as the item is usually bought. */
  unit?: "pack" | "own";
  rate?: number;
  free?: boolean;
  batch?: { no: string; exp: string };
}

interface BoughtBill {
  /** A known supplier's name, or a new supplier. */
  supplier: string | { name: string; phone?: string; gstin?: string };
  billNo: string;
  lines: BoughtLine[];
  paid?: { amount: number; by: Mode };
}

type Mode = "CASH" | "UPI" | "BANK" | "CHEQUE";

/** Types a supplier's bill, from whichever page is open, and leaves the form open. */
export async function typePurchase(page: Page, { supplier, billNo, lines, paid }: BoughtBill): Promise<Locator> {
  await page.keyboard.press("F4");
  const form = page.getByRole("dialog", { name: "New purchase bill" });
  const isKnown = typeof supplier === "string";
  await form.getByLabel("Supplier *").selectOption({ label: isKnown ? supplier : "+ New supplier" });
  if (!isKnown) {
    await form.getByLabel("Supplier name *").fill(supplier.name);
    await form.getByLabel("Phone").fill(supplier.phone ?? "");
    await form.getByLabel("Supplier GSTIN").fill(supplier.gstin ?? "");
  }
  await form.getByLabel("Supplier bill no.").fill(billNo);
  for (const [at, line] of lines.entries()) {
    if (at > 0) await form.getByRole("button", { name: "Add item" }).click();
    await typeLine(form.locator(`[data-line="${at}"]`), line);
  }
  if (paid) {
    await form.getByLabel("Paid now (₹)").fill(String(paid.amount));
    await form.getByLabel("Paid by").selectOption(paid.by);
  }
  return form;
}

async function typeLine(line: Locator, { item, qty, unit, rate, free, batch }: BoughtLine) {
  await line.getByRole("combobox").first().fill(item);
  await line.page().getByRole("option", { name: item }).first().click();
  await line.getByLabel("Qty").fill(String(qty));
  if (unit) await line.getByLabel("Unit").selectOption(unit);
  if (rate !== undefined) await line.getByLabel("Rate").fill(String(rate));
  if (free) await line.getByLabel("Free (no charge)").check();
  if (batch) {
    await line.getByRole("textbox", { name: "Batch no" }).fill(batch.no);
    await line.getByLabel("Expiry").and(line.locator("input")).fill(batch.exp);
  }
}

/** Enters a supplier's bill and saves it. */
export async function enterPurchase(page: Page, bill: BoughtBill) {
  const form = await typePurchase(page, bill);
  await page.keyboard.press("Control+s");
  await expect(form).toBeHidden();
}

/** On the page of purchases: sends back goods of the first line of a bill that has this item. */
export async function returnToSupplier(page: Page, billNo: string, item: string, qty: number) {
  await page.getByRole("tab", { name: "Bills" }).click();
  await page.getByRole("button", { name: `Return goods from bill ${billNo}` }).click();
  const form = page.getByRole("dialog");
  await form.getByLabel(`Return quantity for ${item}`).first().fill(String(qty));
  await form.getByRole("button", { name: "Save return" }).click();
  await expect(form).toBeHidden();
}

/** On the page of purchases: opens a supplier's khata. */
export async function openSupplierKhata(page: Page, supplier: string): Promise<Locator> {
  await page.getByRole("tab", { name: "Suppliers" }).click();
  await page.getByRole("button", { name: supplier }).click();
  return page.getByRole("dialog", { name: `${supplier} · khata` });
}

/** In an open khata: types a cheque with the TDS that is held back, and presses "Pay". */
export async function payByCheque(khata: Locator, { amount, no, tds }: { amount: number; no: string; tds?: number }) {
  await khata.getByLabel("Amount paid to supplier").fill(String(amount));
  await khata.getByLabel("Paid by").selectOption("CHEQUE");
  await khata.getByLabel("Cheque number").fill(no);
  if (tds) {
    await khata.getByRole("button", { name: "+ TDS you deducted" }).click();
    await khata.getByLabel("TDS amount").fill(String(tds));
  }
  await khata.getByRole("button", { name: "Pay", exact: true }).click();
}

/** Expects the lines of an open khata, each as its entry, bill, paid and balance. */
export async function expectKhata(khata: Locator, lines: string[][]) {
  await expect(khata.locator("tbody td:not(:first-child)")).toHaveText(lines.flat());
}
