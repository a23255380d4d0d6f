import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { anInvoice } from "@/test/builders";
import { draw } from "@/test/draw";
import { aJewellerySale } from "@/test/jewelleryBills";
import { InvoiceList } from "./InvoiceList";

it("asks before a jewellery bill loses its invoice", async () => {
  const invoice = anInvoice({ no: "INV-0007" });
  useBiz.setState({ invoices: [invoice], jewellerySales: [aJewellerySale({ invoiceId: invoice.id })] });
  draw(<InvoiceList />);
  const bin = page.getByRole("button", { name: "Delete invoice" });

  await bin.click();
  const question = page.getByRole("alertdialog", { name: "Delete invoice INV-0007?" });
  await question.getByRole("button", { name: "Cancel" }).click();
  expect(useBiz.getState().invoices).toEqual([invoice]);

  await bin.click();
  await question.getByRole("button", { name: "Delete invoice" }).click();
  expect(useBiz.getState()).toMatchObject({ invoices: [], jewellerySales: [{ invoiceId: invoice.id }] });
});
