import type { ComponentType } from "react";
import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { InvoicesScreen } from "@/billing/invoices/InvoicesScreen";
import { SalesScreen } from "@/billing/sales/SalesScreen";
import { Toaster } from "@/kit/Toaster";
import { OrdersScreen } from "@/stock/orders/OrdersScreen";
import { PurchasesScreen } from "@/stock/purchases/PurchasesScreen";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { aParty, aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { typeEvery } from "@/test/typeEvery";

const GHEE = "8901030865275";
const UNKNOWN = "8905556667771";
const field = () => document.activeElement as HTMLInputElement;

it.each<[button: string, Screen: ComponentType]>([
  ["New invoice", InvoicesScreen],
  ["New order", OrdersScreen],
  ["Purchase bill", PurchasesScreen],
  ["New sale", SalesScreen],
])(
  "bills what is scanned right after %s, and leaves the first field and a filled name as they were",
  async (button, Screen) => {
    const keys = typeEvery(100);
    const { type, scan } = keys;
    useBiz.setState({
      business: { ...EMPTY_BUSINESS, gstin: "27AAAPN0000A1ZU" },
      products: [aProduct({ id: "ghee", name: "Ghee 1 l", price: 600, stock: 50, barcode: GHEE })],
      contacts: [aParty({ name: "8 Star Traders" })],
      suppliers: [{ id: "s1", name: "8 Star Mills" }],
    });
    draw(
      <MemoryRouter>
        <Screen />
        <Toaster />
      </MemoryRouter>,
    );
    await page.getByRole("button", { name: button }).first().click();
    const form = page.getByRole("dialog");
    await expect.element(form).toBeVisible();
    const first = field();
    const before = first.value;
    await scan(GHEE, GHEE);
    const qty = form.getByLabelText(/^(Qty|Quantity of Ghee 1 l)$/);
    await expect.element(qty).toHaveValue("2");
    if (first.isConnected) expect(first.value).toBe(before);

    const name = form.getByLabelText(/^(Item 1 name|Customer)$/);
    const text = (name.element() as HTMLInputElement).value;
    await name.click();
    await scan(GHEE);
    await expect.element(qty).toHaveValue("3");
    await expect.element(name).toHaveValue(text);

    // A figure of four digits is no scan, however quick the hand.
    await qty.click();
    field().select();
    await type("1200{Enter}");
    await expect.element(qty).toHaveValue("1200");
    await scan(UNKNOWN);
    if (button === "New sale") await expect.element(form.getByLabelText("Item name")).toHaveValue("Item 667771");
    else await expect.element(page.getByText(`No item has the code ${UNKNOWN}.`)).toBeVisible();
    await expect.element(qty).toHaveValue("1200");

    // A scanner may stop for a moment within a code.
    await type(GHEE.slice(0, 3));
    keys.pause = 900;
    await userEvent.keyboard(GHEE[3]);
    keys.pause = 10;
    await userEvent.keyboard(`${GHEE.slice(4)}{Enter}`);
    await expect.element(qty).toHaveValue("1201");
  },
);
