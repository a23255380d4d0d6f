import type { ComponentType } from "react";
import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { InvoicesScreen } from "@/billing/invoices/InvoicesScreen";
import { JewelleryCounter } from "@/billing/jewellery/JewelleryCounter";
import { SalesScreen } from "@/billing/sales/SalesScreen";
import "@/kit/tokens.css";
import "@/kit/kit.css";
import { PurchasesScreen } from "@/stock/purchases/PurchasesScreen";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { aParty, aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { DealsPage } from "@/workspace/deals/DealsPage";

const products = [aProduct({ id: "soap", name: "Soap", barcode: "111", price: 100, cost: 60, gstRate: 18, stock: 9 })];
const contacts = [aParty({ name: "Sri Traders", creditLimit: 5000 })];
const form = page.getByRole("dialog").first();
const field = (label: string) => form.getByLabelText(label, { exact: true }).last();
const press = (name: string | RegExp) => form.getByRole("button", { name }).first().click();

/** How each bill is opened and filled in, what its foot then says, and what has the focus after a press on that. */
const BILLS: [
  name: string,
  Screen: ComponentType,
  opener: string,
  fill: () => Promise<unknown>,
  foot: string,
  focused: () => Element,
][] = [
  [
    "GST invoice",
    InvoicesScreen,
    "New invoice",
    async () => {
      await field("Item 1 name").fill("Soap");
      await userEvent.keyboard("{Enter}");
      // He buys on credit, so the form changes the choice by itself.
      await field("Bill to (Customer name) *").fill("sri");
      await form.getByRole("option", { name: "Sri Traders" }).click();
    },
    "Total ₹118 Credit (udhar)",
    () => form.getByRole("radio", { name: "Credit (udhar)" }).element(),
  ],
  [
    "New sale",
    SalesScreen,
    "New sale",
    async () => {
      for (let line = 0; line < 4; line++) await press("Manual");
      await field("Price").fill("100");
    },
    "Total ₹100 Cash",
    () => form.getByRole("button", { name: "Cash", exact: true }).element(),
  ],
  [
    "Scan & sell",
    SalesScreen,
    "Scan & sell",
    async () => {
      await userEvent.keyboard("111{Enter}");
      await press("Review & pay");
    },
    "Payment Cash",
    () => form.getByRole("button", { name: "Cash", exact: true }).element(),
  ],
  [
    "Purchase bill",
    PurchasesScreen,
    "Purchase bill",
    async () => {
      await field("Item 1 name").fill("Soap");
      await userEvent.keyboard("{Enter}");
      await field("Rate").fill("50");
      await field("Paid now (₹)").fill("9");
    },
    "Bill total ₹59 Part paid · CASH",
    () => field("Paid now (₹)").element(),
  ],
  [
    "Jewellery counter",
    JewelleryCounter,
    "New sale",
    async () => {
      await field("Gross wt (g)").fill("1");
      await field("Rate / g").fill("100");
    },
    "Payable ₹103 Credit",
    () => form.getByRole("button", { name: "Add payment" }).element(),
  ],
  [
    "Quick bill",
    DealsPage,
    "Quick bill",
    () => field("Amount").fill("100"),
    "Payment UPI",
    () => form.getByRole("radio", { name: "UPI" }).element(),
  ],
];

it.each(BILLS)("%s: says at its foot on a phone how it is paid, and leads to that choice", async (...bill) => {
  const [, Screen, opener, fill, foot, focused] = bill;
  await page.viewport(360, 560);
  useBiz.setState({ business: { ...EMPTY_BUSINESS, gstin: "27AAAPN0000A1ZU" }, products, contacts, sales: [] });
  draw(
    <MemoryRouter>
      <Screen />
    </MemoryRouter>,
  );
  await page.getByRole("button", { name: opener }).first().click();
  await fill();
  document.querySelector(".dialog")!.scrollTo({ top: 0 });
  await form.getByRole("button", { name: foot, exact: true }).click();

  const choice = focused();
  expect(document.activeElement).toBe(choice);
  const bar = document.querySelector(".form-foot")!;
  const isInView = () => {
    const { top, bottom } = choice.getBoundingClientRect();
    return top > 0 && bottom <= bar.getBoundingClientRect().top;
  };
  await expect.poll(isInView).toBe(true);
});
