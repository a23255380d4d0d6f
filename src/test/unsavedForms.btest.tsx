import type { ReactNode } from "react";
import { MemoryRouter } from "react-router";
import { expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { EDocModal } from "@/billing/invoices/edoc/EDocModal";
import { InvoiceForm } from "@/billing/invoices/InvoiceForm";
import { useFormHabits } from "@/billing/invoices/useFormHabits";
import { JewelleryBillEditor } from "@/billing/jewellery/editor/JewelleryBillEditor";
import { JewellerySaleDetail } from "@/billing/jewellery/JewellerySaleDetail";
import { RateBoardDialog } from "@/billing/jewellery/RateBoardDialog";
import { NewSaleSheet, NEW_BUYER } from "@/billing/sales/new/NewSaleSheet";
import { ScanSellSheet } from "@/billing/sales/scan/ScanSellSheet";
import { QuickProductDialog } from "@/billing/sales/strip/QuickProductDialog";
import { BLANK_PRODUCT } from "@/billing/sales/strip/productDraft";
import { GodownManager } from "@/billing/shared/GodownManager";
import { unsavedPage } from "@/kit/Unsaved";
import { AssetForm } from "@/money/assets/AssetForm";
import { AddCustomer } from "@/money/parties/customers/AddCustomer";
import { AddLead } from "@/money/parties/leads/AddLead";
import { SchoolTimingForm } from "@/school/timetable/setup/SchoolTimingForm";
import { KitchenView } from "@/school/workshop/kitchen/KitchenView";
import { BankDialog } from "@/settings/business/BankDialog";
import { bankDraftOf } from "@/settings/business/bankList";
import { StaffForm } from "@/staff/form/StaffForm";
import { CategoryManager } from "@/stock/bulk/CategoryManager";
import { StockAdjustDialog } from "@/stock/detail/StockAdjustDialog";
import { ItemEditor } from "@/stock/item/ItemEditor";
import { OrderForm } from "@/stock/orders/OrderForm";
import { blankBill } from "@/stock/purchases/billForm";
import { PurchaseForm } from "@/stock/purchases/PurchaseForm";
import { configOf } from "@/store/jewellery/config";
import type { Deal } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { GroupDialog } from "@/workspace/chat/GroupDialog";
import { createTeamChat } from "@/workspace/chat/teamChat";
import { DealList } from "@/workspace/deals/DealList";
import { ServiceForm } from "@/workspace/deals/ServiceForm";
import { anInvoice, aProduct } from "./builders";
import { draw } from "./draw";
import { aJewellerySale } from "./jewelleryBills";

const onClose = vi.fn();
const then = () => {};
const Invoice = () => <InvoiceForm habits={useFormHabits()} onClose={onClose} onSaved={then} />;
const eWayBill = () => <EDocModal invoiceId="i1" onClose={onClose} />;
const habits = { paidMode: "cash", godownId: "" } as const;

// prettier-ignore
it.each<[label: string, text: string, question: string, form: () => ReactNode]>([
  ["Note (optional)", "By van", "Discard this bill?", () => <Invoice />],
  ["Customer", "Meena", "Discard this bill?", () => <NewSaleSheet start={NEW_BUYER} sellsGoods onClose={onClose} onReceipt={then} />],
  ["Barcode", "T-7007\n", "Discard this bill?", () => <ScanSellSheet onClose={onClose} onSaved={then} />],
  ["Phone", "98", "Discard this bill?", () => <JewelleryBillEditor config={configOf(undefined)} onClose={onClose} onStored={then} />],
  ["Rate / g", "6000", "Discard these rates?", () => <RateBoardDialog config={configOf(undefined)} onClose={onClose} />],
  ["Amount", "500", "Discard this payment?", () => <JewellerySaleDetail sale={aJewellerySale()} isSharing={false} {...{ onClose }} onEdit={then} onShare={then} />],
  ["Vehicle no", "MH12AB1234", "Discard these details?", eWayBill],
  ["E-way bill no", "1234", "Discard these details?", eWayBill],
  ["Product name", "Tea", "Discard this item?", () => <QuickProductDialog start={BLANK_PRODUCT} onClose={onClose} />],
  ["New godown name", "Sector 5", "Discard this godown?", () => <GodownManager open onClose={onClose} />],
  ["Note", "Monday's van", "Discard this order?", () => <OrderForm parties={[]} onClose={onClose} />],
  ["Note", "By van", "Discard this bill?", () => <PurchaseForm start={blankBill()} {...{ habits, onClose }} onHabits={then} />],
  ["Item name", "Tea", "Discard this item?", () => <ItemEditor categories={[]} onClose={onClose} onAdd={then} onEdit={then} />],
  ["Note (optional)", "Fell", "Discard this change of stock?", () => <StockAdjustDialog p={aProduct()} onClose={onClose} onApply={then} onStored={then} />],
  ["Add a category", "Tea", "Discard this category?", () => <CategoryManager open categories={[]} onClose={onClose} />],
  ["Name", "Van", "Discard this asset?", () => <AssetForm onClose={onClose} />],
  ["Name", "Ram", "Discard this customer?", () => <AddCustomer onClose={onClose} />],
  ["Name", "Ram", "Discard this lead?", () => <AddLead onClose={onClose} />],
  ["Full name", "Ravi", "Discard this member?", () => <StaffForm subject={{ kind: "helper" }} onClose={onClose} />],
  ["Bank name", "SBI", "Discard this account?", () => <BankDialog start={bankDraftOf(useBiz.getState().business)} onSave={then} onClose={onClose} />],
  ["Duration", "60 min", "Discard this service?", () => <ServiceForm onClose={onClose} />],
])("closes at once while nothing is typed, and asks after a typed %s %j: %s", async (label, text, question, form) => {
  useBiz.setState({ invoices: [anInvoice({ id: "i1" })], cloudOff: true, session: { kind: "owner" } });
  onClose.mockClear();
  draw(<MemoryRouter>{form()}</MemoryRouter>);
  // In a field with a list, Escape closes that first.
  (document.activeElement as HTMLElement).blur();
  await userEvent.keyboard("{Escape}");
  expect(onClose).toHaveBeenCalledOnce();
  await page.getByLabelText(label, { exact: true }).first().click();
  await userEvent.keyboard(text.replace("\n", "{Enter}"));
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("alertdialog", { name: question })).toBeVisible();
  expect(onClose).toHaveBeenCalledOnce();
});

const press = (name: string | RegExp) => page.getByRole("button", { name }).click();
const deal: Deal = {
  id: "d1",
  title: "Shelves",
  client: "Om",
  total: 900,
  status: "open",
  milestones: [],
  createdDate: "",
};
const chat = createTeamChat(useBiz);

it.each<[what: string, question: string | undefined, form: ReactNode, act: () => Promise<unknown>]>([
  [
    "a timing that is saved, also where it was put right",
    undefined,
    <SchoolTimingForm key="form" />,
    async () => {
      await page.getByLabelText("Periods/day").fill("20");
      await press("Save timing");
      await expect.element(page.getByLabelText("Periods/day")).toHaveValue("12");
    },
  ],
  [
    "an ingredient that is added, whose unit stays for the next",
    undefined,
    <KitchenView key="form" />,
    async () => {
      await page.getByLabelText("Ingredient").first().fill("Rice");
      await page.getByLabelText("Unit").selectOptions("kg");
      await press("Add ingredient");
    },
  ],
  [
    "a milestone of a deal that was folded",
    "Discard this milestone?",
    <DealList key="form" deals={[deal]} />,
    async () => {
      await press(/^Shelves/);
      await page.getByLabelText("Milestone").fill("Design");
      await press(/^Shelves/);
    },
  ],
  [
    "a group whose dialog was closed",
    "Discard this group?",
    <GroupDialog key="form" chat={chat} />,
    async () => {
      chat.newGroup();
      await page.getByLabelText("Group Title *").fill("Counter");
      await userEvent.keyboard("{Escape}");
      await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
    },
  ],
])("on leaving the page after %s, asks %s", async (_, question, form, act) => {
  draw(form);
  await act();
  expect(unsavedPage()?.question).toBe(question);
});
