import { expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { aCreditNote, anInvoice, aSale } from "@/test/builders";
import { draw } from "@/test/draw";
import { DeleteInvoice } from "./DeleteInvoice";

it("names the invoice that goes", async () => {
  const items = [{ name: "Soap", qty: 2, rate: 50, gstRate: 18 }];
  draw(<DeleteInvoice invoice={anInvoice({ no: "INV-0004", billTo: "Sri Traders", items })} onClose={vi.fn()} />);
  await expect.element(page.getByText("INV-0004 · Sri Traders · ₹118")).toBeVisible();
});

it("keeps the sale of a bill whose goods came back, and lets the paper go", async () => {
  const invoice = anInvoice({ saleId: "s1" });
  useBiz.setState({ invoices: [invoice], sales: [aSale({ id: "s1" })], creditNotes: [aCreditNote({ saleId: "s1" })] });
  const close = vi.fn();
  draw(<DeleteInvoice invoice={invoice} onClose={close} />);

  await page.getByRole("button", { name: "Invoice + sale" }).click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("A return note is made against this.");
  expect(useBiz.getState().invoices).toEqual([invoice]);
  expect(close).not.toHaveBeenCalled();

  await page.getByRole("button", { name: "Invoice only" }).click();
  expect(useBiz.getState()).toMatchObject({ invoices: [], sales: [{ id: "s1" }] });
  await expect.poll(() => close).toHaveBeenCalled();
});

it("leaves the sale to the invoice that another device has made of it", async () => {
  const [invoice, other] = ["INV-0004", "INV-B0002"].map((no) => anInvoice({ no, saleId: "s1" }));
  const sales = [aSale({ id: "s1", invoiceId: invoice.id })];
  useBiz.setState({ invoices: [other, invoice], sales, creditNotes: [], billMoves: [] });
  draw(<DeleteInvoice invoice={invoice} onClose={vi.fn()} />);
  await expect.element(page.getByText("INV-B0002 was made of the same sale. It stays")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Invoice + sale" })).not.toBeInTheDocument();
  await page.getByRole("button", { name: "Invoice only" }).click();
  expect(useBiz.getState()).toMatchObject({ invoices: [other], sales: [{ invoiceId: other.id }] });
});

it.each([
  ["a party", { customer: "Asha" }],
  ["one of two parties of a name", { customer: "Gupta", custId: "agra" }],
])("says that a sale goes back into the khata of %s, from another party", async (_, beforeInvoice) => {
  const invoice = anInvoice({ id: "i1", saleId: "s1", paidAmount: 300 });
  const billed = { invoiceId: "i1", customer: "Gupta", custId: "pune", beforeInvoice };
  useBiz.setState({ invoices: [invoice], sales: [aSale({ id: "s1", mode: "credit", ...billed })], creditNotes: [] });
  draw(<DeleteInvoice invoice={invoice} onClose={vi.fn()} />);
  const note = `The sale then goes back to the khata of ${beforeInvoice.customer}, with the ₹300 received for it.`;
  await expect.element(page.getByRole("dialog")).toHaveTextContent(note);
});
