import type { ReactNode } from "react";
import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { addDays, fmtDate, todayISO } from "@/base/dates";
import { BAD_CHEQUE_NO } from "@/billing/shared/cheque";
import { Toaster } from "@/kit/Toaster";
import type { BusinessDocument } from "@/store/records/document";
import { saleBalance } from "@/store/parties/dues";
import { useBiz } from "@/store/useBiz";
import { aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { draw } from "@/test/draw";
import { typeEvery } from "@/test/typeEvery";
import { CrmScreen } from "./CrmScreen";
import { AddCustomer } from "./customers/AddCustomer";
import { CustomersTab } from "./customers/CustomersTab";
import { KhataView } from "./khata/KhataView";
import { LeadsTab } from "./leads/LeadsTab";

const initial = useBiz.getState();
const contacts = () => useBiz.getState().contacts;
const button = (name: string | RegExp) => page.getByRole("button", { name });

function show(part: ReactNode, books: Partial<BusinessDocument> = {}) {
  useBiz.setState({ ...initial, ...books, whenStored: async () => true });
  draw(
    <>
      {part}
      <Toaster />
    </>,
  );
}

it("refuses a short cheque number, and carries nothing but the mode over to the next party", async () => {
  const titli = aParty({ name: "Titli", phone: "9800000002", openingBalance: 500 });
  show(<KhataView initialParty="sri" />, { contacts: [aParty({ id: "sri", openingBalance: 1000 }), titli] });
  await page.getByRole("radio", { name: "CHEQUE" }).click();
  await button(/TDS deducted/).click();
  await userEvent.keyboard("10");
  await page.getByLabelText("Amount received").fill("900");
  await userEvent.keyboard("{Enter}12345{Enter}");
  await expect.element(page.getByText(BAD_CHEQUE_NO)).toBeVisible();
  await expect.element(page.getByLabelText("Cheque number")).toHaveValue("12345");

  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("alertdialog", { name: "Discard this payment?" })).toBeVisible();
  await button("Discard").click();
  await page.getByPlaceholder("Search party…").click();
  await userEvent.keyboard("{ArrowDown}{ArrowDown}{Enter}200");
  await expect.element(page.getByText(BAD_CHEQUE_NO)).not.toBeInTheDocument();
  await userEvent.keyboard("{Enter}654321{Enter}");
  await expect.element(page.getByText("₹200 received by cheque 654321.")).toBeVisible();
  expect(contacts().map((party) => party.openingPayments?.map(({ amount }) => amount))).toEqual([undefined, [200]]);
});

it("keeps a scanned item out of the amount, and books a figure that no item has, however fast it is typed", async () => {
  const { scan } = typeEvery(100);
  const products = [aProduct({ barcode: "96385074" })];
  show(<KhataView initialParty="sri" />, { contacts: [aParty({ id: "sri", openingBalance: 2e7 })], products });
  await page.getByLabelText("Amount received").fill("300");
  await scan("96385074");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("₹300 received.")).toBeVisible();
  await scan("12500000");
  await expect.element(page.getByText("₹1,25,00,000 received.")).toBeVisible();
  expect(contacts()[0].openingPayments?.map(({ amount }) => amount)).toEqual([300, 12_500_000]);
});

it("says why a khata closes when another device merges its party", async () => {
  show(<KhataView initialParty="sri" />, { contacts: [aParty({ id: "sri" }), aParty({ id: "copy" })] });
  await page.getByLabelText("Amount received").fill("300");
  useBiz.getState().mergeContacts("copy", "sri");
  await expect.element(page.getByText("This party was merged or deleted on another device.")).toBeVisible();
  expect(page.getByRole("dialog").elements()).toEqual([]);
});

it("opens by Enter the khata of that very name, though another party owes more", async () => {
  const others = aParty({ id: "sri", name: "Sri Ram Traders", openingBalance: 5000 });
  show(<KhataView />, { contacts: [others, aParty({ id: "ram", name: "Ram Traders", phone: "9800000002" })] });
  await page.getByPlaceholder("Search party…").fill("ram traders");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("dialog", { name: "Ram Traders · khata", exact: true })).toBeVisible();
});

it.each<[typed: string, name: string, isOpen: boolean, view?: string]>([
  ["khan", "Sanjay Khan", true],
  ["4321", "Sanjay Khan", true],
  ["5007", "Kamla", true],
  ["rita", "Amrita Stores", false],
  ["shop 1", "Shop 12", false],
  ["ram traders", "Sri Ram Traders", false, "Collections"],
  ["gupta", "Gupta", false, "Collections"],
])(
  "leads by %j and Enter to the line of %s, whose khata it opens: %s",
  async (typed, name, isOpen, view = "All parties") => {
    const owing = (its: string, openingBalance: number, phone = "") => aParty({ name: its, openingBalance, phone });
    const register = [
      owing("Khan 2nd floor", 10),
      owing("Sanjay Khan", 90, "9830054321"),
      owing("Amrita Stores", 50),
      owing("Mohan", 99, "98500 71234"),
      owing("Kamla", 5, "97111 15007"),
      owing("Shop 1 Bazaar", 5),
      owing("Shop 12", 70),
      owing("Ram Traders", 0),
      owing("Sri Ram Traders", 80),
      owing("GUPTA ", 0),
      owing("Gupta", 60),
    ];
    show(<KhataView />, { contacts: register });
    await page.getByRole("tab", { name: view }).click();
    await page.getByPlaceholder("Search party…").fill(typed);
    await userEvent.keyboard("{Enter}");
    const amount = page.getByRole("dialog", { name: `${name} · khata` }).getByLabelText("Amount received");
    await expect.element(isOpen ? amount : button(new RegExp(`^${name}`))).toHaveFocus();
  },
);

it("has the user choose by Enter among several parties of the typed name", async () => {
  const parties = ["9800000001", "9800000002"].map((phone) => aParty({ id: phone, name: "Gupta", phone }));
  show(<KhataView />, { contacts: parties });
  await page.getByPlaceholder("Search party…").fill("gupta");
  await userEvent.keyboard("{Enter}");
  await expect.element(button(/^Gupta.*0001/)).toHaveFocus();
  await userEvent.keyboard("{ArrowDown}{Enter}");
  await expect.element(page.getByRole("dialog", { name: "Gupta · 9800000002 · khata" })).toBeVisible();
  await userEvent.keyboard("{Escape}gupta{Enter}");
  await expect.element(button(/^Gupta.*0001/)).toHaveFocus();
  await userEvent.keyboard("{Backspace}");
  await expect.element(page.getByPlaceholder("Search party…")).toHaveValue("gupt");
});

it("finds namesakes by Enter also below two hundred others who owe more", async () => {
  const others = Array.from({ length: 200 }, (_, at) => aParty({ name: `Sharma ${at}`, openingBalance: 900 }));
  show(<KhataView />, { contacts: [aParty({ name: "Sharma" }), aParty({ name: "SHARMA" }), ...others] });
  await page.getByPlaceholder("Search party…").fill("sharma");
  await userEvent.keyboard("{Enter}");
  await expect.element(button(/^Sharma(?! \d)/)).toBeVisible();
  await userEvent.keyboard("{Enter}");
  await expect.element(button(/^Sharma(?! \d)/)).toHaveFocus();
});

it("saves a buyer at the first touch, and a number of ten digits as typed that no other party has", async () => {
  const titli = aParty({ name: "Titli", phone: "+91 98000 00002" });
  show(<KhataView />, { contacts: [titli], sales: [aSale({ customer: "Ramesh", mode: "credit" })] });
  await button(/Not saved yet/).click();
  await page.getByLabelText("WhatsApp number").fill("12345");
  await userEvent.keyboard("{Enter}");
  expect(contacts()).toMatchObject([{ name: "Ramesh", phone: "", createdDate: todayISO() }, titli]);
  await page.getByLabelText("WhatsApp number").fill("9800000002");
  await button("Save number").click();
  await expect.element(page.getByText("Another party has this number already.")).toBeVisible();
  await page.getByLabelText("WhatsApp number").fill(" 98765 43210");
  await button("Save number").click();
  expect(contacts()).toMatchObject([{ phone: "98765 43210" }, titli]);
  await expect.element(page.getByLabelText("Amount received")).toHaveFocus();
});

it("tells parties of one name apart, and brings one that is gone and owes back under its id, with its own bills", async () => {
  const bill = (custId: string, amount: number) => aSale({ custId, customer: "Gupta", mode: "credit", amount });
  const parties = [aParty({ id: "a", name: "Gupta" }), aParty({ id: "b", name: "Gupta", phone: "", address: "Agra" })];
  show(<KhataView />, { contacts: parties, sales: [bill("gone", 300), bill("gone", 50), bill("b", 7000)] });
  await page.getByRole("tab", { name: /Collections/ }).click();
  await button(/^Gupta · Agra.*7,000/).click();
  await expect.element(page.getByRole("dialog", { name: "Gupta · Agra · khata" })).toBeVisible();
  await userEvent.keyboard("{Escape}");

  await button(/^Gupta.*350/).click();
  await page.getByLabelText("Amount received").fill("350");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("₹350 received.")).toBeVisible();
  expect(contacts().map(({ id }) => id)).toEqual(["gone", "a", "b"]);
  expect(useBiz.getState().sales.map(saleBalance)).toEqual([0, 0, 7000]);
});

it("saves each term when its field is left, and keeps the stored one under a text that is no number", async () => {
  show(<KhataView initialParty="sri" />, { contacts: [aParty({ id: "sri", creditDays: 30, creditLimit: 9000 })] });
  await page.getByText("Rates, discount").click();
  for (const [label, text, field, stored] of [
    ["Opening balance (old", "12,500", "openingBalance", 12_500],
    ["Opening balance (old", "12 hazar", "openingBalance", 12_500],
    ["Credit days", "7.5", "creditDays", 30],
    ["Credit limit", "0", "creditLimit", undefined],
    ["Extra discount", "15", "extraDiscount", 15],
    ["Extra discount", "100", "extraDiscount", undefined],
  ] as const) {
    await page.getByLabelText(label).fill(text);
    await userEvent.tab({ shift: true });
    expect(contacts()[0][field]).toBe(stored);
  }
  await expect.element(page.getByLabelText("Credit days")).toBeInvalid();

  await page.getByText("Salesman & route").click();
  await page.getByLabelText("Visit day").selectOptions("Sunday");
  await page.getByLabelText("Beat / route").fill(" Station Road ");
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  expect(contacts()[0]).toMatchObject({ visitDay: 0, beat: "Station Road" });
});

it("refuses an opening balance below what was received for it", async () => {
  const party = aParty({ id: "sri", openingBalance: 12_500, openingPayments: [aPayment({ amount: 2000 })] });
  show(<KhataView initialParty="sri" />, { contacts: [party] });
  await page.getByText("Rates, discount").click();
  await page.getByLabelText("Opening balance (old").fill("1250");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("cannot be less than the ₹2,000 already paid on it.")).toBeVisible();
  expect(contacts()).toEqual([party]);
  await page.getByLabelText("Opening balance (old").fill("2000");
  await userEvent.keyboard("{Enter}");
  expect(contacts()[0].openingBalance).toBe(2000);
});

it("deletes one customer at a double click", async () => {
  show(<CustomersTab search="" onSearch={() => {}} />, { contacts: ["Asha", "Meena"].map((name) => aParty({ name })) });
  await button("Delete Asha").dblClick({ delay: 60 });
  expect(contacts()).toMatchObject([{ name: "Meena" }]);
});

it("shows the notes of a customer to the owner alone, and those of a patient's first visit to nobody", async () => {
  const asha = aParty({ name: "Asha", tags: "VIP", notes: "Calls after six" });
  const lata = aParty({ name: "Lata", tags: "VIP, Patient", notes: "Allergies: None" });
  show(<CustomersTab search="" onSearch={() => {}} />, { contacts: [asha, lata] });
  const list = page.getByRole("list", { name: "Customers" });
  await expect.element(list).toHaveTextContent(/VIP · Calls after sixLata.*Patient$/);
  useBiz.setState({ session: { kind: "staff", staffId: "ravi", name: "Ravi", perms: ["crm"] } });
  await expect.element(list).toHaveTextContent(/VIPLata.*Patient$/);
});

it("merges three copies into the one that is picked, and closes with the last group", async () => {
  const copies = [100, 20.5, 3].map((openingBalance, at) => aParty({ id: `sri${at}`, openingBalance }));
  const others = [
    aParty({ name: "Ramesh", phone: "" }),
    aParty({ id: "ramesh", name: "Ramesh", phone: "", creditDays: 7 }),
  ];
  show(<KhataView />, { contacts: [...copies, ...others] });
  await button(/2 parties are saved more than once/).click();
  await button(/opening\s₹20.50/).click();
  await expect
    .element(page.getByRole("alertdialog"))
    .toHaveTextContent(/Keep this Sri Traders and merge 2 copies\?.*Other parties stay as they are/);
  await button(/^Merge$/).click();
  await expect.element(page.getByText("3 copies of Sri Traders merged into one")).toBeVisible();

  await button(/Most details/).click();
  await expect.element(page.getByRole("alertdialog")).toHaveTextContent("join this khata. This cannot be undone.");
  await button(/^Merge$/).click();
  await expect.element(page.getByText("saved more than once")).not.toBeInTheDocument();
  expect(contacts()).toMatchObject([{ id: "sri1", openingBalance: 123.5 }, { id: "ramesh" }]);
});

it("adds a customer, but none without a name", async () => {
  show(<AddCustomer onClose={() => {}} />);
  await userEvent.keyboard(" {Enter}Meena {Tab}+91 98000 00147 5{Tab}VIP{Enter}");
  expect(contacts()).toMatchObject([{ name: "Meena", phone: "919800000147", tags: "VIP", createdDate: todayISO() }]);
});

it("leaves a number to the party that has it: adds nobody else by hand, and from a lead without it", async () => {
  const lead = (id: string, name: string) => ({ id, name, phone: "9800000002", status: "new", source: "Direct" });
  const books = {
    contacts: [aParty({ name: "Titli", phone: "+91 98000 00002" })],
    leads: [lead("a", "Ravi"), lead("b", "Titli")],
  };
  show([<LeadsTab key="leads" />, <AddCustomer key="add" onClose={() => {}} />], books);
  await userEvent.keyboard("Meena{Tab}9800000002{Enter}");
  await expect.element(page.getByText("Another party has this number already.")).toBeVisible();
  await userEvent.keyboard("{Escape}");

  for (const press of page.getByRole("button", { name: "Make customer" }).elements()) (press as HTMLElement).click();
  expect(useBiz.getState()).toMatchObject({
    contacts: [{ name: "Ravi", phone: "" }, { name: "Titli" }],
    leads: [{ status: "won" }, { status: "won" }],
  });
});

it("makes a customer of a lead, which is then won and no longer late", async () => {
  const followUp = addDays(todayISO(), -1);
  const leads = [
    { id: "a", name: "Meena", status: "new", source: "Instagram", note: "Soap", followUp, custom: { city: "Pune" } },
    { id: "b", name: "Ravi", status: "won", source: "Direct" },
  ];
  show(<LeadsTab />, { leads });
  const list = page.getByRole("list", { name: "Leads" });
  await button(/^Custom properties/).click();
  await page.getByLabelText("New property").fill("City");
  await userEvent.keyboard("{Enter}");
  await expect.element(list).toHaveTextContent(`Meena ! ${fmtDate(followUp)}`);
  await expect.element(list).toHaveTextContent("City: Pune");

  await button("Make customer").click();
  expect(contacts()).toMatchObject([{ name: "Meena", tags: "Converted", notes: "Soap" }]);
  await page.getByPlaceholder("Search…").fill("insta");
  await button("Won (2)").click();
  await button("Stages").click();
  await expect.element(list).toHaveTextContent(/^Won · 1Meena Instagram · Soap/);
  await expect.element(button("Make customer")).not.toBeInTheDocument();
});

it("moves one lead on at a double click, and removes one property", async () => {
  const leads = ["Meena", "Ravi"].map((name) => ({ id: name, name, status: "new", source: "Direct" }));
  show(<LeadsTab />, { leads, leadCustom: ["City", "Area"].map((label) => ({ key: label, label })) });
  await button("New (2)").click();
  await button(/^Contacted$/)
    .first()
    .dblClick({ delay: 60 });
  await button(/^Custom properties/).click();
  await button("Remove City").dblClick({ delay: 60 });
  expect(useBiz.getState()).toMatchObject({
    leads: [{ status: "contacted" }, { status: "new" }],
    leadCustom: [{ label: "Area" }],
  });
});

it("shows a distributor his leads once there are any, and a salesman the customer whom he makes of one", async () => {
  show(
    <MemoryRouter>
      <CrmScreen />
    </MemoryRouter>,
    { contacts: [aParty({ salesmanId: "ravi" })] },
  );
  useBiz.setState({ session: { kind: "staff", staffId: "ravi", name: "Ravi", perms: ["crm"] } });
  const tab = page.getByRole("tab", { name: "Leads" });
  await expect.element(page.getByText("1 customer.")).toBeVisible();
  await expect.element(tab).not.toBeInTheDocument();

  useBiz.setState({ leads: [{ id: "a", name: "Meena", status: "new", source: "Lead finder" }] });
  await tab.click();
  await button("Make customer").click();
  await expect.element(page.getByText("2 customers.")).toBeVisible();
  await button("Delete lead").click();
  await expect.element(tab).toHaveAttribute("aria-selected", "true");
});
