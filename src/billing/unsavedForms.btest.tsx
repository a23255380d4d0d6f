import type { ReactNode } from "react";
import { expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { anInvoice } from "@/test/builders";
import { draw } from "@/test/draw";
import { aJewellerySale } from "@/test/jewelleryBills";
import { EDocModal } from "./invoices/edoc/EDocModal";
import { JewellerySaleDetail } from "./jewellery/JewellerySaleDetail";

const onClose = vi.fn();
const jewellery = (
  <JewellerySaleDetail sale={aJewellerySale()} isSharing={false} {...{ onClose }} onEdit={onClose} onShare={onClose} />
);
const eWayBill = <EDocModal invoiceId="i1" onClose={onClose} />;

it.each<[label: string, text: string, question: string, form: ReactNode]>([
  ["Amount", "500", "Discard this payment?", jewellery],
  ["Vehicle no", "MH12AB1234", "Discard these details?", eWayBill],
  ["E-way bill no", "1234", "Discard these details?", eWayBill],
])("closes at once while nothing is typed, and asks after a typed %s", async (label, text, question, form) => {
  useBiz.setState({ invoices: [anInvoice({ id: "i1" })] });
  onClose.mockClear();
  draw(form);
  await userEvent.keyboard("{Escape}");
  expect(onClose).toHaveBeenCalledOnce();
  await page.getByLabelText(label, { exact: true }).fill(text);
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("alertdialog", { name: question })).toBeVisible();
  expect(onClose).toHaveBeenCalledOnce();
});
