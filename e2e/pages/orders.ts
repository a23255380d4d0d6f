import type { Page } from "@playwright/test";
import { expect } from "./app";
import { visit } from "./tour";

/** A line as it is typed: enough of an item's name for it to be offered first, and how many. */
type TypedLine = readonly [item: string, qty: number];

/** An order in the list on view. */
export const orderCard = (page: Page, no: string) => page.getByRole("article").filter({ hasText: no });

/** Opens a tab of the page of orders, from wherever one is. */
export async function openOrders(page: Page, tab = "Pending") {
  await visit(page, { path: "/orders" });
  await page.getByRole("tab", { name: tab }).click();
}

/** Types the lines into the open order form, books it and gives the order's number. */
export async function finishOrder(page: Page, lines: readonly TypedLine[]): Promise<string> {
  const form = page.getByRole("dialog", { name: "New order" });
  await form.getByLabel("Item 1 name").focus();
  for (const [item, qty] of lines) {
    // Enter leads from the item to the quantity, to the rate, to the next line.
    for (const text of [item, String(qty), ""]) {
      await page.keyboard.type(text);
      await page.keyboard.press("Enter");
    }
  }
  await page.keyboard.press("Control+s");
  await expect(form).toBeHidden();
  const said = await page
    .getByText(/^Order \S+ booked for /)
    .last()
    .innerText();
  return said.split(" ")[1];
}

/** Books an order from any page and gives its number. The party is named as the list has it, with its beat. */
export async function bookOrder(page: Page, party: string, lines: readonly TypedLine[]): Promise<string> {
  await page.keyboard.press("F6");
  const parties = page.getByRole("combobox", { name: "Party *" });
  await expect(parties).toBeFocused();
  await parties.selectOption({ label: party });
  return finishOrder(page, lines);
}

/** Bills all that is pending on an order, or less of its first line. It ends on the page of invoices. */
export async function billOrder(page: Page, no: string, firstQty?: number) {
  await openOrders(page);
  await orderCard(page, no).getByRole("button", { name: "Make invoice" }).click();
  const form = page.getByRole("dialog", { name: `Invoice for order ${no}` });
  if (firstQty !== undefined) {
    await form.getByRole("button", { name: "More fields for this item" }).first().click();
    await form.getByLabel("Qty").fill(String(firstQty));
  }
  await form.getByRole("button", { name: /^Save (invoice|anyway)/ }).click();
  await expect(form).toBeHidden();
}
