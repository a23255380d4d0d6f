/*
 * Drives the orders screen in a real browser and checks both the page and the store behind it.
 * Each test starts from the same seeded store and a freshly drawn screen, then changes the store
 * where it needs other parties, orders or users. Store changes made while a form is open stand for
 * what other devices or screens may do meanwhile.
 */
import { MemoryRouter, Route, Routes } from "react-router";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { Toaster } from "@/kit/Toaster";
import { handlerOf } from "@/navigation/useShortcut";
import { mergedPartyNote } from "@/store/records/deletedRecords";
import { platform, useBiz } from "@/store/useBiz";
import { anItem, anOrder, aParty, aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { OrdersScreen } from "./OrdersScreen";

/**
 * Without exact, a name would also find buttons that merely contain it.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });

beforeEach(() => {
  // The dealer shows no GST while the soap carries 18%, so a booked rate of 0 can only come from
  // the form leaving the tax out.
  useBiz.setState({
    business: { ...useBiz.getState().business, gstStatus: "composition" },
    products: [aProduct({ name: "Soap", price: 120, gstRate: 18 })],
    staff: [{ id: "ravi", name: "Ravi", status: "active" }],
    contacts: [],
    salesOrders: [anOrder()],
  });
  // Drawn after the seeding, so the first draw already has the data. The router has no page but
  // this one, so leaving for the invoices would make the screen disappear.
  draw(
    <MemoryRouter>
      <Routes>
        <Route index element={<OrdersScreen />} />
      </Routes>
      <Toaster />
    </MemoryRouter>,
  );
});
afterEach(() => {
  // Gives the session storage its real set function back after the test that replaces it.
  vi.restoreAllMocks();
});

it("books a new party's order once, without GST for a dealer who shows none, and says so when it is on the disk", async () => {
  let diskAnswers!: (isStored: boolean) => void;
  // Holds the answer of the disk back until the test gives it, which makes the time between
  // booking and storing visible.
  useBiz.setState({ whenStored: () => new Promise((resolve) => (diskAnswers = resolve)) });
  // Fetched anew at each call, because the form registers a handler that belongs to its latest
  // draft.
  const save = () => handlerOf("form.save")!();
  await button("New order").click();
  await page.getByLabelText("Item 1 name").fill("soap");
  await page.getByRole("option", { name: "Soap" }).click();
  // No party is chosen yet, so this must book nothing and leave the form open. The item already
  // typed then makes Close ask first.
  save();
  await button("Close").click();
  await button("Keep typing").click();

  // The salesman is chosen before the party and has to survive the switch to a new one.
  await page.getByRole("combobox", { name: "Salesman" }).selectOptions("Ravi");
  await page.getByRole("combobox", { name: "Party *" }).selectOptions("+ New party");
  // The blanks around the name and the country code of the number below must both be gone from
  // what is stored.
  await page.getByLabelText("New party name").fill(" Om ");
  await page.getByLabelText("New party phone").fill("+91 98000 00258");
  await button("Book order").click();
  // A second save while the first still waits for the disk must not book again.
  save();

  const { contacts, salesOrders } = useBiz.getState();
  // The new party enters the register along with its order and gets the same salesman.
  expect(contacts).toMatchObject([{ name: "Om", phone: "9800000258", salesmanId: "ravi" }]);
  // Arrays must match in length too, so this proves one new order, placed before the seeded one.
  expect(salesOrders).toMatchObject([
    { customer: "Om", custPhone: "9800000258", salesmanId: "ravi", items: [{ rate: 120, gstRate: 0 }] },
    { no: "SO-0001" },
  ]);
  const booked = page.getByText("Order SO-0002 booked for Om");
  // Nothing is announced, and the dialog stays, until the disk has answered.
  expect(booked.query()).toBeNull();
  await expect.element(page.getByRole("dialog")).toBeVisible();
  diskAnswers(true);
  await expect.element(booked).toBeVisible();
  expect(page.getByRole("dialog").query()).toBeNull();

  await button("New order").click();
  await page.getByLabelText("Item 1 name").fill("soap");
  await page.getByRole("option", { name: "Soap" }).click();
  await page.getByRole("combobox", { name: "Party *" }).selectOptions("+ New party");
  await page.getByLabelText("New party name").fill("Asha");
  // Another name with Om's number: the form cannot tell whose order it is and has to ask.
  await page.getByLabelText("New party phone").fill("9800000258");
  save();
  const question = page.getByRole("dialog", { name: "Whose order is this?" });
  await expect.element(question.getByRole("button", { name: "Om · 9800000258" })).toBeVisible();
  // Still two orders, since the open question held the booking back.
  expect(useBiz.getState().salesOrders).toHaveLength(2);
  // Closes the question only; the form and its item remain for the next try.
  await userEvent.keyboard("{Escape}");
  await page.getByLabelText("New party phone").clear();
  // Without a number, "om" differs from the known party only in its capital, so the order goes to
  // Om and the contacts stay unchanged.
  await page.getByLabelText("New party name").fill("om");
  save();
  expect(useBiz.getState()).toMatchObject({ contacts, salesOrders: [{ customer: "Om" }, {}, {}] });
});

it("shows an order whose status and price list somebody has spoilt at the browser's console", async () => {
  // The cast lets values through that the types forbid.
  const spoilt = { status: "sent?", priceTier: "" } as object;
  useBiz.setState({
    contacts: [aParty({ name: "Om", extraDiscount: 5, ...spoilt })],
    salesOrders: [anOrder({ customer: "Om", ...spoilt })],
  });
  // The unknown status does not count as open, so the order is looked for among the finished ones.
  await page.getByRole("tab", { name: "Done" }).click();
  await expect.element(page.getByText("SO-0001")).toBeVisible();
  await button("New order").click();
  await page.getByRole("combobox", { name: "Party *" }).selectOptions("Om");
  await expect.element(page.getByText(/5% extra discount/)).toBeVisible();
});

it("asks nothing about a party that was chosen by mistake and given up", async () => {
  // Going back to no party must leave the draft as if nothing had been entered, so Close asks
  // nothing.
  useBiz.setState({ contacts: [aParty({ name: "Om", priceTier: "wholesale" })] });
  await button("New order").click();
  const parties = page.getByRole("combobox", { name: "Party *" });
  await parties.selectOptions("Om");
  await parties.selectOptions("");
  await button("Close").click();
  expect(page.getByRole("dialog").query()).toBeNull();
});

it("stays and says why when the browser will not carry the order to the invoice", async () => {
  // Any answer other than "ok" keeps the user on the list.
  vi.spyOn(platform.session, "set").mockReturnValue("refused");
  await button("Make invoice").click();
  await expect.element(page.getByText("Could not open the invoice. Turn off private browsing")).toBeVisible();
  await expect.element(button("Make invoice")).toBeVisible();
});

it("takes another customer of a party's name, whose number is typed after that", async () => {
  useBiz.setState({ contacts: [aParty({ id: "om", name: "Om", phone: "9800000258" })] });
  await button("New order").click();
  await page.getByRole("combobox", { name: "Party *" }).selectOptions("+ New party");
  await page.getByLabelText("New party name").click();
  // The first Tab goes to the phone field, which belongs to the same party, so nothing is looked
  // up yet. The second leaves both fields with name and number complete.
  await userEvent.keyboard("Om{Tab}9811111111{Tab}");
  await page.getByRole("button", { name: "New customer" }).click();
  await page.getByLabelText("Item 1 name").fill("soap");
  await page.getByRole("option", { name: "Soap" }).click();
  await button("Book order").click();
  await expect.poll(() => useBiz.getState().salesOrders[0]).toMatchObject({ customer: "Om", custPhone: "9811111111" });
  const { contacts, salesOrders } = useBiz.getState();
  // The known Om is kept, and the order points to the new contact, which comes first.
  expect(contacts.map(({ id }) => id)).toEqual([salesOrders[0].custId, "om"]);
});

it("books for whoever has taken over the party since, and for nobody once it is deleted", async () => {
  const [copy, sri] = [aParty({ name: "Sri Copy", phone: "9800000258" }), aParty({ creditLimit: 5000 })];
  useBiz.setState({ contacts: [copy, sri] });
  await button("New order").click();
  await page.getByLabelText("Item 1 name").fill("soap");
  await page.getByRole("option", { name: "Soap" }).click();
  await page.getByRole("combobox", { name: "Party *" }).selectOptions("Sri Copy");
  // The party goes and the note of its merger arrives in a single change, so the form can follow
  // the note to the party that remains.
  useBiz.setState({ contacts: [sri], deletedRecords: [mergedPartyNote({ ...copy }, sri.id)] });
  await expect.element(page.getByRole("combobox", { name: "Party *" })).toHaveDisplayValue("Sri Traders");
  // This time no note says who took over, so the form has to ask for a party again.
  useBiz.setState({ contacts: [] });
  await expect.element(page.getByText("Choose a party to continue.")).toBeVisible();
  useBiz.setState({ contacts: [sri] });
  await page.getByRole("combobox", { name: "Party *" }).selectOptions("Sri Traders");
  await button("Book order").click();
  expect(useBiz.getState().salesOrders[0]).toMatchObject({ customer: "Sri Traders", custPhone: "9800000147" });
});

it("lets a salesman say that his order is for another one's party", async () => {
  // Two parties share a name and have no number, which leaves the address to tell them apart in
  // the question.
  const contacts = ["ravi", "asha"].map((id) => aParty({ id, salesmanId: id, name: "Om", phone: "", address: id }));
  const session = { kind: "staff" as const, staffId: "ravi", name: "Ravi", perms: ["orders"] };
  useBiz.setState({ contacts, session });
  await button("New order").click();
  await page.getByLabelText("Item 1 name").fill("soap");
  await page.getByRole("option", { name: "Soap" }).click();
  await page.getByRole("combobox", { name: "Party *" }).selectOptions("+ New party");
  await page.getByLabelText("New party name").fill("Om");
  await page.getByRole("button", { name: "asha" }).click();
  await button("Book order").click();
  // The order is for Asha's party, yet it stays with the salesman who booked it.
  await expect.poll(() => useBiz.getState().salesOrders[0]).toMatchObject({ custId: "asha", salesmanId: "ravi" });
  // The common setup does not set the session, so the owner is put back here.
  useBiz.setState({ session: { kind: "owner" } });
});

it("names the unit in which goods were ordered once their item has another one", async () => {
  // The item is now counted in grams, 1000 to the old kilogram. The order of 3 was made in
  // kilograms and must not be read as 3 grams.
  const dal = aProduct({ unit: "g", recounts: [{ unit: "kg", by: 1000, stock: 0 }] });
  useBiz.setState({ products: [dal], salesOrders: [anOrder({ items: [anItem({ productId: dal.id, qty: 3 })] })] });
  await expect.element(page.getByRole("article")).toHaveTextContent("× 3 KG");
});
