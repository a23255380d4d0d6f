import type { ComponentType } from "react";
import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { InvoicesScreen } from "@/billing/invoices/InvoicesScreen";
import { JewelleryCounter } from "@/billing/jewellery/JewelleryCounter";
import { ORDER_TO_INVOICE } from "@/billing/shared/orderToInvoice";
import { SalesScreen } from "@/billing/sales/SalesScreen";
import { Toaster } from "@/kit/Toaster";
import { jewelleryDues } from "@/money/parties/jewelleryBills";
import { EMPTY_BUSINESS } from "@/store/records/business";
import type { BusinessDocument } from "@/store/records/document";
import { mergedPartyNote } from "@/store/records/deletedRecords";
import { platform, useBiz } from "@/store/useBiz";
import { anOrder, aParty, aProduct, aSale } from "@/test/builders";
import { draw } from "@/test/draw";
import { DealsPage } from "@/workspace/deals/DealsPage";

const contacts = [
  aParty({ id: "hubli", name: "Ganesh Kirana", phone: "9800000001", address: "Hubli", createdDate: "2020-01-01" }),
  aParty({ id: "pune", name: "Ganesh Kirana", phone: "", address: "Pune", createdDate: "2021-01-01" }),
  aParty({ id: "gupta", name: "Gupta", phone: "" }),
  aParty({ id: "gupta stores", name: "Gupta Stores", phone: "9800000002" }),
  aParty({ id: "ramesh", name: "Ramesh Patil", phone: "9800000003", address: "Satara" }),
  aParty({ id: "exports", name: "Sharma Exports", phone: "9800000004", gstin: "27AABPR0000B1ZN" }),
  aParty({ id: "traders", name: "Sharma Traders", phone: "9800000005", gstin: "29AABCS1429B1ZB" }),
];
const form = page.getByRole("dialog").first();
const press = (name: string | RegExp) => form.getByRole("button", { name }).first().click();
const choose = (name: string) =>
  form.getByRole("radio", { name }).or(form.getByRole("button", { name })).first().click();
const fill = (label: string, text: string) => form.getByLabelText(label, { exact: true }).last().fill(text);

/** How each form is opened and sells something for ₹100 on credit; two of them ask for no phone. */
const FORMS: Record<
  string,
  [Screen: ComponentType, opener: string, save: string, sell: (name: string, phone?: string) => Promise<void>]
> = {
  "GST invoice": [
    InvoicesScreen,
    "New invoice",
    "Save invoice",
    async (name, phone) => {
      await page.viewport(1366, 768);
      if (phone) await fill("Phone", phone);
      await fill("Item 1 name", "Soap");
      await choose("Credit (udhar)");
      await fill("Bill to (Customer name) *", name);
      await userEvent.keyboard("{Enter}{Tab}");
    },
  ],
  "Scan & sell": [
    SalesScreen,
    "Scan & sell",
    "Complete",
    async (name, phone) => {
      await userEvent.keyboard("111{Enter}");
      await press("Review & pay");
      await fill("Customer name", name);
      if (phone) await fill("Customer phone", phone);
      await choose("Credit");
    },
  ],
  "New sale": [
    SalesScreen,
    "New sale",
    "Save sale",
    async (name) => {
      await press("Manual");
      await fill("Price", "100");
      await fill("Customer", name);
      await choose("Credit");
      await expect.element(form.getByText("Who owes this bill?")).toBeVisible();
      await choose("Cash");
      // On a large screen, the question comes up under the pointer: the second half of a double click meets it.
      form
        .getByRole("button", { name: "Credit" })
        .element()
        .dispatchEvent(new MouseEvent("click", { bubbles: true }));
      await Promise.resolve();
      const second = new MouseEvent("click", { bubbles: true, detail: 2 });
      form.getByRole("button", { name: "New customer" }).element().dispatchEvent(second);
    },
  ],
  "Jewellery counter": [
    JewelleryCounter,
    "New sale",
    "Save only",
    async (name, phone) => {
      await fill("Gross wt (g)", "1");
      await fill("Rate / g", "100");
      if (phone) await fill("Phone", phone);
      await fill("Customer name *", name);
      await userEvent.tab();
    },
  ],
  "Quick bill": [
    DealsPage,
    "Quick bill",
    "Bill ₹100",
    async (name) => {
      await fill("Amount", "100");
      await fill("Client", name);
      await choose("Credit");
    },
  ],
};

/** Who owes anything, by id; a party that came with the bill by its name and phone. */
function debtors() {
  const { contacts: parties, jewellerySales } = useBiz.getState();
  const atCounter = jewelleryDues(parties, jewellerySales);
  return parties
    .filter((party) => useBiz.books.due(party) > 0 || atCounter.get(party.id))
    .map(({ id, name, phone }) => (contacts.some((known) => known.id === id) ? id : `${name} ${phone}`));
}

function openShop(Screen: ComponentType, books: Partial<BusinessDocument> = {}) {
  useBiz.setState({
    business: { ...EMPTY_BUSINESS, gstin: "27AAAPN0000A1ZU" },
    products: [aProduct({ name: "Soap", barcode: "111", price: 100, stock: 9 })],
    contacts,
    sales: [],
    invoices: [],
    salesOrders: [],
    jewellerySales: [],
    whenStored: async () => true,
    ...books,
  });
  draw(
    <MemoryRouter>
      <Screen />
      <Toaster />
    </MemoryRouter>,
  );
}

/** What the paper says of the buyer. */
function papers() {
  const { sales, jewellerySales, invoices } = useBiz.getState();
  return [...sales, ...jewellerySales]
    .map(({ customer, custPhone = "" }) => `${customer} ${custPhone}`)
    .concat(invoices.map(({ billTo, billPhone }) => `${billTo} ${billPhone}`));
}

const question = page.getByRole("dialog", { name: "Who owes this bill?" });

it.each([
  ...Object.keys(FORMS).flatMap(
    (name) =>
      [
        [name, "Ganesh Kirana", "", "Hubli", "hubli"],
        [name, "Ganesh Kirana", "", "No phone", "pune"],
        [name, "Ganesh Kirana", "", "New customer", "Ganesh Kirana "],
      ] as const,
  ),
  ...["GST invoice", "Scan & sell", "Jewellery counter"].flatMap(
    (name) =>
      [
        [name, "Gupta", "9800000002", "Gupta · No phone", "gupta"],
        [name, "Gupta", "9800000002", "Gupta Stores", "gupta stores"],
        [name, "Sunita Patil", "9800000003", "Ramesh Patil", "ramesh"],
        [name, "Sunita Patil", "9800000003", "New customer", "Sunita Patil "],
        [name, "Sharma Exports", "9800000005", "Sharma Exports · 9800000004", "exports"],
        [name, "Sharma Exports", "9800000006", "New customer", "Sharma Exports 9800000006"],
      ] as const,
  ),
])("has whom the user means owe a bill of the %s to %s %s: %s", async (name, buyer, phone, answer, debtor) => {
  const [Screen, opener, save, sell] = FORMS[name];
  openShop(Screen);
  await page.getByRole("button", { name: opener }).first().click();
  await sell(buyer, phone);
  await press(save);
  await question.getByRole("button", { name: answer }).first().click();
  await expect.element(question).not.toBeInTheDocument();
  expect(debtors()).toEqual([]);
  await press(save);
  await expect.poll(debtors).toEqual([debtor]);
  for (const paper of papers()) expect(paper).toContain(`${buyer} ${phone}`);
});

it("puts the GSTIN, the address and the prices of no other party on a bill, whosever the number is", async () => {
  openShop(InvoicesScreen);
  const [, opener, save, sell] = FORMS["GST invoice"];
  await page.getByRole("button", { name: opener }).first().click();
  await sell("Sharma Exports", "9800000005");
  await press(save);
  await question.getByRole("button", { name: "Sharma Traders" }).click();
  await press(save);
  await expect.poll(debtors).toEqual(["traders"]);
  expect(useBiz.getState().invoices).toMatchObject([{ billTo: "Sharma Exports", billGstin: "", billAddress: "" }]);
});

it("bills on credit whoever is picked from the list, and a second customer of a name who is added there", async () => {
  openShop(InvoicesScreen);
  const [, opener, save, sell] = FORMS["GST invoice"];
  const open = async () => {
    await page.getByRole("button", { name: opener }).first().click();
    await sell("Ganesh Kirana");
    await form.getByRole("combobox", { name: "Bill to (Customer name) *" }).click();
  };
  await open();
  await form.getByRole("option", { name: "Pune" }).click();
  await press(save);
  await expect.poll(debtors).toEqual(["pune"]);

  await open();
  await form.getByRole("option", { name: "Create new customer" }).click();
  await press("Create & Link");
  await press(save);
  await expect.poll(debtors).toEqual(["Ganesh Kirana ", "pune"]);

  // Typed once more, the name may mean any of them.
  await open();
  await form.getByRole("option", { name: "Pune" }).click();
  await fill("Bill to (Customer name) *", "Ganesh");
  await fill("Bill to (Customer name) *", "Ganesh Kirana");
  await press(save);
  await question.getByRole("button", { name: "Hubli" }).click();
  await press(save);
  await expect.poll(debtors).toEqual(["Ganesh Kirana ", "hubli", "pune"]);
});

it("leaves a bill to whoever has taken over the party that was told, while its form was open", async () => {
  const [Screen, opener, save, sell] = FORMS["New sale"];
  openShop(Screen);
  await page.getByRole("button", { name: opener }).first().click();
  await sell("Ganesh Kirana");
  await press(save);
  await question.getByRole("button", { name: "Hubli" }).click();
  await expect.element(form.getByText("Khata of Ganesh Kirana · 9800000001")).toBeVisible();
  await press("Change");
  await press(save);
  await question.getByRole("button", { name: "Pune" }).click();
  const pune = contacts.find(({ id }) => id === "pune")!;
  useBiz.setState({
    contacts: contacts.filter((party) => party !== pune),
    deletedRecords: [mergedPartyNote({ ...pune }, "gupta")],
  });
  await press(save);
  await expect.poll(debtors).toEqual(["gupta"]);
  useBiz.setState({ deletedRecords: [] });
});

it("lets the user change his mind, and takes back the number that the party has brought", async () => {
  const [Screen, opener, save, sell] = FORMS["Scan & sell"];
  openShop(Screen);
  await page.getByRole("button", { name: opener }).first().click();
  await sell("Ganesh Kirana");
  await press("Hubli");
  await press("Change");
  await press("Pune");
  await press(save);
  await expect.poll(debtors).toEqual(["pune"]);
  expect(useBiz.getState().sales[0].custPhone).toBeUndefined();
});

it("has the right one of two owe again whose cheque for the whole bill has bounced", async () => {
  openShop(InvoicesScreen);
  const [, opener, save, sell] = FORMS["GST invoice"];
  await page.getByRole("button", { name: opener }).first().click();
  await sell("Ganesh Kirana");
  await choose("Part paid");
  await fill("Amount received now", "118");
  await form.getByRole("combobox", { name: "Received by" }).selectOptions("Cheque");
  await fill("Cheque number", "004512");
  await press(save);
  await question.getByRole("button", { name: "No phone" }).click();
  await press(save);
  await expect.poll(() => useBiz.getState().sales).toHaveLength(1);
  expect(debtors()).toEqual([]);
  const [{ payments = [] }] = useBiz.getState().sales;
  useBiz.getState().setChequeStatus(payments[0].id, "bounced", "2026-07-20");
  expect(debtors()).toEqual(["pune"]);
});

it("asks about an order and a counter sale of nobody known when they become an invoice, and holds up no paid bill", async () => {
  const customer = "Ganesh Kirana";
  await page.viewport(1366, 768);
  const order = anOrder({ customer, custPhone: "" });
  platform.session.set(ORDER_TO_INVOICE, order.id);
  const sales = ["credit", "cash"].map((mode) => aSale({ id: mode, customer, mode, amount: 100 }));
  openShop(InvoicesScreen, { salesOrders: [order], sales });
  expect(debtors()).toEqual(["pune"]);
  await press("Save invoice");
  await question.getByRole("button", { name: "Hubli" }).click();
  await press("Save invoice");
  await expect.poll(debtors).toEqual(["hubli", "pune"]);

  for (const id of ["credit", "cash"]) {
    await page.getByRole("button", { name: "New invoice" }).first().click();
    await form.getByRole("combobox", { name: "Quick: convert a sale" }).selectOptions(id);
    await press("Save invoice");
    if (id === "credit") await question.getByRole("button", { name: "Hubli" }).click();
    if (id === "credit") await press("Save invoice");
    await expect.poll(() => useBiz.getState().invoices[0].saleId).toBe(id);
  }
  expect(debtors()).toEqual(["hubli"]);
});

it("leaves an order and a counter sale to the party that they note when they become an invoice", async () => {
  await page.viewport(1366, 768);
  const buyer = { customer: "Ganesh Kirana", custPhone: "", custId: "pune" };
  const order = anOrder(buyer);
  platform.session.set(ORDER_TO_INVOICE, order.id);
  openShop(InvoicesScreen, {
    salesOrders: [order],
    sales: [aSale({ id: "s", ...buyer, mode: "credit", amount: 100 })],
  });
  await press("Save invoice");
  await expect.poll(() => useBiz.getState().invoices).toHaveLength(1);
  await page.getByRole("button", { name: "New invoice" }).first().click();
  await form.getByRole("combobox", { name: "Quick: convert a sale" }).selectOptions("s");
  await press("Save invoice");
  await expect.poll(() => useBiz.getState().invoices).toMatchObject([{ custId: "pune" }, { custId: "pune" }]);
  expect(debtors()).toEqual(["pune"]);
});
