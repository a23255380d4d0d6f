/*
 * Checks in the browser what the invoice list offers, shows and shares, with invoices put straight
 * into the store before the list is drawn.
 */
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { anInvoice, aParty } from "@/test/builders";
import { draw } from "@/test/draw";
import { aJewellerySale } from "@/test/jewelleryBills";
import { InvoiceList } from "./InvoiceList";
import { invoiceShare } from "./invoicePapers";

it("offers no return on the invoice of a jewellery bill, and asks before the bill loses it", async () => {
  const invoice = anInvoice({ no: "INV-0007" });
  useBiz.setState({ invoices: [invoice], jewellerySales: [aJewellerySale({ invoiceId: invoice.id })] });
  draw(<InvoiceList />);
  const bin = page.getByRole("button", { name: "Delete invoice" });

  await expect.element(bin).toBeVisible();
  // This looks once without waiting, so the delete button has to be visible first; otherwise an
  // undrawn list would pass.
  expect(page.getByRole("button", { name: "Return" }).elements()).toEqual([]);

  await bin.click();
  const question = page.getByRole("alertdialog", { name: "Delete invoice INV-0007?" });
  await question.getByRole("button", { name: "Cancel" }).click();
  expect(useBiz.getState().invoices).toEqual([invoice]);

  await bin.click();
  await question.getByRole("button", { name: "Delete invoice" }).click();
  // Only the invoice goes. The jewellery sale stays, with its invoiceId unchanged.
  expect(useBiz.getState()).toMatchObject({ invoices: [], jewellerySales: [{ invoiceId: invoice.id }] });
});

it("tells whose an invoice is where two parties have the name, and sends it to the number typed on it", async () => {
  const contacts = ["9800000001", "9800000002"].map((phone) => aParty({ id: phone, name: "Gupta", phone }));
  // The id points to the second Gupta but the typed number is the first one's, so the two can be
  // told apart.
  const invoice = anInvoice({ custId: "9800000002", billTo: "Gupta", billPhone: "9800000001" });
  useBiz.setState({ contacts, invoices: [invoice], jewellerySales: [] });
  draw(<InvoiceList />);
  await expect.element(page.getByRole("heading", { name: "Gupta · 9800000002" })).toBeVisible();
  // The heading goes by the party, the message by the number on the bill, with 91 put in front.
  expect(invoiceShare(invoice).textHref).toContain("/919800000001?");
});
