/*
 * Runs the invoice form in a browser and judges it by what it shows and what it leaves in the
 * store. Before each test the store gets one product, one party and one counter sale, and a plain
 * form is drawn, so a change that a test makes to the store reaches a form that is already open.
 * Tests that need other start values erase that form and draw their own. The store is shared and
 * setState merges into it, so several tests put back the keys that beforeEach does not set, such
 * as invoicePrefs or session. Bills are saved through the button, or through the shortcut's
 * handler where the button must not stand in between.
 */
import { MemoryRouter } from "react-router";
import { beforeEach, expect, it, onTestFinished, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { todayISO } from "@/base/dates";
import { handlerOf } from "@/navigation/useShortcut";
import { invoiceTotals } from "@/store/gst/gst";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { mergedPartyNote } from "@/store/records/deletedRecords";
import { beginStopgapSeries, deviceSeries, endStopgapSeries } from "@/store/sales/numbering";
import { orderPending } from "@/store/sales/orders";
import { platform, useBiz } from "@/store/useBiz";
import { anInvoice, anItem, anOrder, aParty, aProduct, aSale } from "@/test/builders";
import { draw, erase } from "@/test/draw";
import { BAD_CHEQUE_NO } from "../shared/cheque";
import type { InvoiceDraft } from "./invoiceDraft";
import { InvoiceForm } from "./InvoiceForm";
import { useFormHabits } from "./useFormHabits";

/**
 * The two prices show which tier a bill was made at: 120 is retail, 90 is wholesale.
 */
const soap = aProduct({ id: "soap", name: "Soap", price: 120, prices: { wholesale: 90 }, gstRate: 18, stock: 500 });
/**
 * The wholesale tier and the 10% discount both come from the party, so a bill that shows neither
 * was not priced for him.
 */
const sri = aParty({ id: "sri", name: "Sri Traders", priceTier: "wholesale", extraDiscount: 10 });
/**
 * The price of 118 includes 18% GST: 118 / 1.18 = 100 is the rate before tax, and 2 × 118 = 236 is
 * the amount. Converting this sale should therefore give a rate of 100, which neither of the
 * soap's own prices would.
 */
const counterSale = aSale({
  id: "s1",
  customer: "Walk-in",
  amount: 236,
  lines: [{ productId: "soap", name: "Soap", qty: 2, price: 118, gst: 18, cost: 60 }],
});
/**
 * Both mocks are shared by the tests; beforeEach clears their calls, so toHaveBeenCalledOnce
 * counts within one test only.
 */
const onClose = vi.fn();
const onSaved = vi.fn();

beforeEach(() => {
  vi.clearAllMocks();
  // The first two digits of a GSTIN are the state. The seller is in 27, so a buyer whose number
  // starts with 29 is in another state and is charged IGST.
  const business = { ...EMPTY_BUSINESS, gstin: "27AAAPN0000A1ZU" };
  // An empty invoice list lets the tests read the bill they have just saved as invoices[0].
  useBiz.setState({ business, products: [soap], contacts: [sri], sales: [counterSale], invoices: [] });
  draw(
    <MemoryRouter>
      <Form />
    </MemoryRouter>,
  );
});

/**
 * The habits come from a hook, which has to run inside a component, so this wrapper calls it and
 * hands the result on.
 */
function Form({ start }: { start?: Partial<InvoiceDraft> }) {
  return <InvoiceForm start={start} habits={useFormHabits()} onClose={onClose} onSaved={onSaved} />;
}

/**
 * Picks the party from the list instead of leaving the typed text, so that his price tier and
 * discount come with him.
 */
const chooseSri = async () => {
  await page.getByPlaceholder("Search or enter customer name").fill("sri");
  await page.getByRole("option", { name: "Sri Traders" }).click();
};

/**
 * The name "Save invoice" matches as a part, so the button is found with the number behind it too.
 * A new bill goes to the front of the list, which makes invoices[0] the one just saved. Had
 * nothing been saved into an empty list, taking it apart would throw and the test would fail here.
 */
async function savedBill() {
  await page.getByRole("button", { name: "Save invoice" }).click();
  const { billTo, items } = useBiz.getState().invoices[0];
  return { billTo, rate: items[0].rate, discount: items[0].discount };
}

it("numbers the next bill as another device has set it meanwhile, and not as when the page was opened", async () => {
  onTestFinished(() => useBiz.setState({ invoicePrefs: undefined }));
  // The form is open by now, so the number has to follow the store: prefix "27-28-" and sequence
  // 58 padded to 3 digits give "27-28-058".
  useBiz.setState({ invoicePrefs: { prefix: "27-28-", pad: 3 }, invoiceSeq: 58 });
  await page.getByLabelText("Item 1 name").fill("Soap");
  await page.getByRole("button", { name: "Walk-in customer" }).click();
  await savedBill();
  const { invoices, invoicePrefs } = useBiz.getState();
  // The prefs are compared as well, because saving from this form must not write the older
  // numbering it was opened with over the new one.
  expect([invoices[0].no, invoicePrefs]).toEqual(["27-28-058", { prefix: "27-28-", pad: 3 }]);
});

// Only an untouched form moves on to the new day. Goods that are typed hold the bill at 31 March,
// and a typed date stays whatever the clock says.
it.each([
  ["takes the new date", "", "", "2026-04-01"],
  ["keeps the date of goods that are typed", "Soap", "", "2026-03-31"],
  ["keeps a typed date", "", "2026-03-30", "2026-03-30"],
])("%s after a night in which the form stood open", async (_, item, date, expected) => {
  // The form was drawn under the real clock, so the check below waits until the field has taken up
  // the set date.
  vi.setSystemTime("2026-03-31T20:00");
  onTestFinished(() => void vi.useRealTimers());
  const dateField = page.getByLabelText("Date", { exact: true });
  await expect.element(dateField).toHaveValue("2026-03-31");
  if (item) await page.getByLabelText("Item 1 name").fill(item);
  await page.getByRole("button", { name: /^INV-/ }).click();
  if (date) await dateField.fill(date);

  vi.setSystemTime("2026-04-01T09:15");
  // The date is checked before the item is filled in, since typed goods would themselves hold the
  // date and the first row would prove nothing.
  await expect.element(dateField).toHaveValue(expected);
  await page.getByLabelText("Item 1 name").fill("Soap");
  await page.getByRole("button", { name: "Walk-in customer" }).click();
  await savedBill();
  expect(useBiz.getState().invoices[0].date).toBe(expected);
});

it("takes a party's price and discount off the bill along with the party", async () => {
  await chooseSri();
  await page.getByLabelText("Item 1 name").fill("soap");
  await page.getByRole("option", { name: "Soap" }).click();
  // The wholesale price of 90 less 10% takes ₹9 off. Seeing this first proves that the party's
  // terms were on the bill before they are taken off again.
  await expect.element(page.getByText("1 × ₹90 · −₹9 off (10%)")).toBeVisible();
  await page.getByRole("button", { name: "Walk-in customer" }).click();
  // Without the party the line returns to the retail price of 120, and the discount is gone
  // altogether, not set to 0.
  expect(await savedBill()).toEqual({ billTo: "Walk-in", rate: 120, discount: undefined });
});

// The party is chosen after the conversion, when his terms could reprice the line to 90 less 10%.
// The rate has to stay at 100, which is the 118 paid without its 18% GST.
it("bills a counter sale at the price that was paid, whoever the buyer turns out to be", async () => {
  await page.getByRole("button", { name: /^INV-/ }).click();
  await page.getByRole("combobox", { name: "Quick: convert a sale" }).selectOptions("s1");
  await chooseSri();
  expect(await savedBill()).toEqual({ billTo: "Sri Traders", rate: 100, discount: undefined });
});

// The sale is linked to the party by custId in each row, but the name and number on it decide who
// is billed. A bare phone number or an outdated name leads to the party. Another name given with
// his number, such as Sunita, is kept, and is then taxed as a buyer in the seller's own state.
it.each([
  ["the party whose number alone was typed", "9800000147", "9800000147", "Sri Traders", "igst"],
  ["the party as it is called now", "Sri & Co", undefined, "Sri Traders", "igst"],
  ["the name that was given with a party's number", "Sunita", "9800000147", "Sunita", "cgst-sgst"],
  ["the only party of its name, which has another number since", "Sri Traders", "9811111111", "Sri Traders", "igst"],
])(
  "makes the invoice of a counter sale out to %s, and adds nobody",
  async (_, customer, custPhone, billTo, taxType) => {
    // The party's GSTIN starts with 29 and the seller's with 27, so "igst" shows that the party's
    // details reached the bill and "cgst-sgst" that they did not.
    const party = { ...sri, phone: "9800000147", gstin: "29AABCS1429B1ZB" };
    useBiz.setState({ contacts: [party], sales: [{ ...counterSale, customer, custPhone, custId: sri.id }] });
    await page.getByRole("button", { name: /^INV-/ }).click();
    await page.getByRole("combobox", { name: "Quick: convert a sale" }).selectOptions("s1");
    await savedBill();
    // A number on the sale is the one that is billed, even where the party has another since; the
    // party's own fills in only when the sale has none.
    expect(useBiz.getState().invoices).toMatchObject([{ billTo, billPhone: custPhone ?? party.phone, taxType }]);
    expect(useBiz.getState().contacts).toEqual([party]);
  },
);

it("bills a sale that twenty newer ones hide, but shows no takings to staff without the right", async () => {
  // Twenty copies stand in front of the sale, so it is the twenty-first and falls outside the list
  // that is offered at first.
  const newer = Array.from({ length: 20 }, (_, n) => ({ ...counterSale, id: `newer${n}` }));
  const session = { kind: "staff" as const, staffId: "ravi", name: "Ravi", perms: ["invoices"] };
  useBiz.setState({ sales: [...newer, counterSale], session });
  onTestFinished(() => useBiz.setState({ session: null }));
  await page.getByRole("button", { name: /^INV-/ }).click();
  const convert = page.getByRole("combobox", { name: "Quick: convert a sale" });
  const older = page.getByRole("button", { name: "Show older sales" });
  // Choosing the last of the twenty waits until the list is there. The check for the button looks
  // once and does not wait, so it would pass too early on a list not yet drawn.
  await convert.selectOptions("newer19");
  expect(older.elements()).toEqual([]);

  // The same open form now belongs to the owner, and the button for older sales has to appear
  // without drawing it anew.
  useBiz.setState({ session: { kind: "owner" } });
  await older.click();
  await convert.selectOptions("s1");
  await chooseSri();
  await savedBill();
  expect(useBiz.getState().invoices).toMatchObject([{ saleId: "s1" }]);
});

it("makes the invoice of a paid sale out to neither of two customers who have the name on it", async () => {
  // The two parties share the name and have no phone, so only the GSTIN and the id tell them
  // apart.
  const contacts = ["29AABCS1429B1ZB", ""].map((gstin) => aParty({ id: `g${gstin}`, name: "Gupta", gstin, phone: "" }));
  useBiz.setState({ contacts, sales: [{ ...counterSale, customer: "Gupta", custId: contacts[0].id }] });
  await page.getByRole("button", { name: /^INV-/ }).click();
  await page.getByRole("combobox", { name: "Quick: convert a sale" }).selectOptions("s1");
  await savedBill();
  // Although custId names the first Gupta, the bill carries the name alone: no GSTIN, and the tax
  // of the seller's own state. Picking one of the two could put the wrong GSTIN on a tax invoice.
  expect(useBiz.getState().invoices).toMatchObject([{ billTo: "Gupta", billGstin: "", taxType: "cgst-sgst" }]);
});

it("says that a changed price on the invoice of a sale changes nothing in the khata", async () => {
  await page.getByRole("button", { name: /^INV-/ }).click();
  await page.getByRole("combobox", { name: "Quick: convert a sale" }).selectOptions("s1");
  const note = page.getByText("The sale came to ₹236 and stays so");
  expect(note.elements()).toEqual([]);
  await page.getByRole("button", { name: "More fields for this item" }).click();
  // 2 × 90 plus 18% is ₹212.40, which no longer agrees with the ₹236 of the sale, so the note has
  // to appear.
  await page.getByRole("textbox", { name: "Rate", exact: true }).fill("90");
  await expect.element(note).toBeVisible();
});

// Both rows must come to 236. A sale made with GST is split into 2 × 100 plus 36 of tax though the
// seller is under composition now; a sale made under composition stays at 2 × 118 without tax
// though he is registered now.
it.each([
  ["left", "composition", { tax: 36 }, { rate: 100, gstRate: 18 }, undefined],
  ["joined", "registered", { gstStatus: "composition" }, { rate: 118, gstRate: 0 }, "composition"],
] as const)("bills a sale from before its seller %s GST as he stood then", async (_, now, then, line, gstStatus) => {
  const [{ gst: _gst, ...untaxed }] = counterSale.lines!;
  // In the first row gstStatus is undefined, so nothing is spread and the line keeps its GST. In
  // the second the line goes in without it.
  const sale = { ...counterSale, ...then, ...(gstStatus && { lines: [untaxed] }) };
  const { business } = useBiz.getState();
  onTestFinished(() => useBiz.setState({ business }));
  useBiz.setState({ business: { ...business, gstStatus: now }, sales: [sale] });
  await page.getByRole("button", { name: /^INV-/ }).click();
  await page.getByRole("combobox", { name: "Quick: convert a sale" }).selectOptions("s1");
  await page.getByRole("button", { name: "Walk-in customer" }).click();
  await savedBill();
  const [invoice] = useBiz.getState().invoices;
  expect(invoice).toMatchObject({ items: [line] });
  expect([invoiceTotals(invoice).grandTotal, invoice.gstStatus]).toEqual([236, gstStatus]);
});

it("bills an order at the booked rates again once its party is back on the bill", async () => {
  // The booked rate of 80 and the discount of 50 differ from the wholesale price and from the
  // party's 10%, so a bill repriced from his terms would be noticed.
  const booked = anItem({ name: "Soap", productId: "soap", qty: 10, rate: 80, discount: 50 });
  const order = anOrder({ customer: "Sri Traders", items: [booked] });
  erase();
  draw(
    <MemoryRouter>
      <Form start={{ billTo: "Sri Traders", items: orderPending(order), order }} />
    </MemoryRouter>,
  );
  await page.getByRole("button", { name: "Walk-in customer" }).click();
  // For a walk-in customer the booked terms give way to the retail price. They must not be lost,
  // because choosing the party again has to bring them back.
  await expect.element(page.getByText("10 × ₹120")).toBeVisible();
  await chooseSri();
  expect(await savedBill()).toEqual({ billTo: "Sri Traders", rate: 80, discount: 50 });
});

it("supplies an order only with its own lines, which are back once no sale is converted", async () => {
  const booked = anItem({ name: "Soap", productId: "soap", qty: 10, rate: 80 });
  const order = anOrder({ id: "so1", no: "SO-0001", customer: "Sri Traders", items: [booked] });
  useBiz.setState({ salesOrders: [order] });
  const start = { billTo: "Sri Traders", items: orderPending(order), order, note: "Against order SO-0001" };
  const convert = page.getByRole("combobox", { name: "Quick: convert a sale" });
  // Draws the order's form afresh, converts the counter sale over it and makes it out to a walk-in
  // customer. Both halves of the test start from here.
  const open = async () => {
    erase();
    draw(
      <MemoryRouter>
        <Form start={start} />
      </MemoryRouter>,
    );
    await page.getByRole("button", { name: /^INV-/ }).click();
    await convert.selectOptions("s1");
    await page.getByRole("button", { name: "Walk-in customer" }).click();
  };
  await open();
  // The rate of 100 comes from the converted sale. The order's note must not go on this bill, and
  // the order must stay as it was, since none of its goods are supplied.
  expect(await savedBill()).toMatchObject({ billTo: "Walk-in", rate: 100 });
  expect(useBiz.getState().invoices[0].note).toBe("");
  expect(useBiz.getState().salesOrders).toEqual([order]);

  // The first half has billed the sale, so the unbilled one is put back to be offered again.
  useBiz.setState({ sales: [counterSale] });
  await open();
  // Choosing the empty option gives up the conversion. The order's buyer, rate and note return,
  // and saving now closes the order.
  await convert.selectOptions("");
  expect(await savedBill()).toMatchObject({ billTo: "Sri Traders", rate: 80 });
  expect(useBiz.getState().invoices[0].note).toBe("Against order SO-0001");
  expect(useBiz.getState().salesOrders[0].status).toBe("done");
});

it("bills nothing twice that another window has billed while the form was open", async () => {
  const other = anInvoice({ id: "i1", no: "INV-0007", saleId: "s1" });
  await page.getByRole("button", { name: /^INV-/ }).click();
  await page.getByRole("combobox", { name: "Quick: convert a sale" }).selectOptions("s1");
  await chooseSri();
  // Stands for the other window: the sale gets its invoice while this form still holds it as
  // converted.
  useBiz.setState({ sales: [{ ...counterSale, invoiceId: "i1" }], invoices: [other] });
  await expect.element(page.getByText("This sale already has the invoice INV-0007.")).toBeVisible();
  // The handler is called directly, so the refusal has to come from saving itself and not only
  // from a disabled button.
  handlerOf("form.save")!();
  expect(useBiz.getState().invoices).toEqual([other]);

  const order = anOrder({ id: "so1", no: "SO-0001", customer: "Sri Traders", items: [anItem({ name: "Soap" })] });
  useBiz.setState({ salesOrders: [order] });
  erase();
  draw(
    <MemoryRouter>
      <Form start={{ billTo: "Sri Traders", items: order.items, order }} />
    </MemoryRouter>,
  );
  // Supplies the whole order while its form is open, which leaves nothing pending for this bill.
  useBiz.getState().supplySalesOrder("so1", "i1", order.items);
  await expect.element(page.getByText("SO-0001 was billed or cancelled meanwhile.")).toBeVisible();
  handlerOf("form.save")!();
  expect(useBiz.getState().invoices).toEqual([other]);
});

it("takes the cheque that comes with a bill, which it does not save without the number", async () => {
  await chooseSri();
  await page.getByLabelText("Item 1 name").fill("soap");
  await page.getByRole("option", { name: "Soap" }).click();
  await page.getByRole("radio", { name: "Part paid" }).click();
  // The line comes to 90 − 9 = 81 before tax, so 50 is truly a part of the bill.
  await page.getByLabelText("Amount received now").fill("50");
  await page.getByRole("combobox", { name: "Received by" }).selectOptions("Cheque");
  // Four digits are too few, and six are taken. The number is a text, so its leading zeros are
  // kept.
  await page.getByLabelText("Cheque number").fill("0045");
  await expect.element(page.getByRole("button", { name: "Save invoice" })).toBeDisabled();
  await expect.element(page.getByText(BAD_CHEQUE_NO)).toBeVisible();
  await page.getByLabelText("Cheque number").fill("004512");
  await savedBill();
  const cheque = { no: "004512", date: todayISO(), status: "pending" };
  // The bill has booked a sale of its own at the front of the list, and its cheque counts as
  // pending from today.
  expect(useBiz.getState().sales[0].payments).toMatchObject([{ amount: 50, mode: "cheque", cheque }]);
});

it("stands still while its bill waits for the disk: one bill, the same number, no question on closing", async () => {
  const { whenStored } = useBiz.getState();
  // A promise that never settles keeps the form busy for the rest of the test, as if the disk did
  // not answer.
  useBiz.setState({ invoiceSeq: 7, whenStored: () => new Promise(() => {}) });
  onTestFinished(() => useBiz.setState({ whenStored }));
  await chooseSri();
  await page.getByLabelText("Item 1 name").fill("soap");
  await page.getByRole("option", { name: "Soap" }).click();
  const save = page.getByRole("button", { name: "Save invoice INV-0007" });
  await save.click();
  // A click on the element itself goes out at once, without the checks a locator's click waits
  // for. It also finds the button by INV-0007, so the number must not have moved on to the next
  // one after the first click.
  (save.element() as HTMLElement).click();
  expect(useBiz.getState().invoices.map(({ no }) => no)).toEqual(["INV-0007"]);
  // The bill is in the store already, but the form may report it only once it is stored.
  expect(onSaved).not.toHaveBeenCalled();

  // The bill is written, so closing has nothing to discard and asks no question.
  await page.getByRole("button", { name: "Close" }).click();
  expect(onClose).toHaveBeenCalledOnce();
});

it("lets nobody type a letter over the stopgap series that a restored device has until it syncs", async () => {
  const { activeBizId, user } = useBiz.getState();
  useBiz.setState({ activeBizId: "b1", user: { uid: "u1", name: "Asha", email: "asha@sri.in" }, cloudOff: false });
  // Gives the device a temporary series for this business. While sync is on, the field shows that
  // series and is read-only.
  beginStopgapSeries(platform.storage, "b1", {});
  onTestFinished(() => {
    endStopgapSeries(platform.storage, "b1");
    useBiz.setState({ activeBizId, user, cloudOff: false });
  });
  await page.getByRole("button", { name: /^INV-/ }).click();
  await page.getByRole("button", { name: "Change numbering" }).click();
  const series = page.getByLabelText("This device's series letter");
  await expect.element(series).toHaveValue(deviceSeries(platform.storage, "b1"));
  await expect.element(series).toHaveAttribute("readonly");
  // With the cloud off, the letter may be chosen by hand. The typed "c" becomes a capital, and the
  // number starts at INV-C0001.
  useBiz.setState({ cloudOff: true });
  await series.fill("c");
  await expect.element(page.getByLabelText("Invoice number (automatic)")).toHaveValue("INV-C0001");
});

// prettier-ignore
it.each([
  ["a typed buyer", () => page.getByPlaceholder("Search or enter customer name").fill("Mohan")],
  ["a typed note", () => page.getByPlaceholder("Payment terms, warranty…").fill("By van")],
  ["nothing", async () => page.getByPlaceholder("Search or enter customer name").click()],
])("asks before Escape throws away %s", async (typed, type) => {
  await type();
  // Takes the cursor out of the field first, so that Escape is pressed with the dialog and not the
  // field in use.
  await page.getByRole("heading", { name: "New GST invoice" }).click();
  await userEvent.keyboard("{Escape}");
  const question = page.getByText("Discard this bill?");
  // A click into a field types nothing, so the form closes at once without the question.
  if (typed === "nothing") return expect(onClose).toHaveBeenCalledOnce();
  await expect.element(question).toBeVisible();
  expect(onClose).not.toHaveBeenCalled();
});

it("warns of credit for nobody, and lets it pass", async () => {
  const warning = page.getByText("Nobody is named, so the udhar will be that of “Walk-in”.");
  await page.getByLabelText("Item 1 name").fill("soap");
  await page.getByRole("option", { name: "Soap" }).click();
  await page.getByRole("button", { name: "Walk-in customer" }).click();
  // Walk-in alone is no reason to warn; only credit makes it matter who owes the money. The
  // warning does not stop the bill from being saved.
  expect(warning.elements()).toEqual([]);
  await page.getByRole("radio", { name: "Credit (udhar)" }).click();
  await expect.element(warning).toBeVisible();
  expect(await savedBill()).toMatchObject({ billTo: "Walk-in", rate: 120 });
});

it("names what it charges nothing for, unless that is given free", async () => {
  // Ten pens earn one free under this scheme, which the form shows as "1 pcs free".
  const pen = aProduct({ id: "pen", name: "Pen", price: 10, stock: 50, scheme: { buy: 10, free: 1 } });
  const items = [
    anItem({ name: "Pen", productId: "pen", qty: 10, rate: 10 }),
    anItem({ name: "Tea", rate: 0 }),
    anItem({ name: "Cup", rate: 0, free: true }),
  ];
  useBiz.setState({ products: [pen] });
  erase();
  draw(
    <MemoryRouter>
      <Form start={{ billTo: "Walk-in", items }} />
    </MemoryRouter>,
  );
  await page.getByRole("button", { name: "Add item" }).click();
  await page.getByLabelText("Item 4 name").fill("Salt");
  await expect.element(page.getByText("1 pcs free")).toBeVisible();
  // Tea and the typed Salt have no price and are named. Cup has a rate of 0 too, but is marked
  // free, so it is left out. The alert does not stop the save below.
  await expect
    .element(page.getByRole("alert"))
    .toHaveTextContent("No price yet: Tea, Salt. This bill charges ₹0 for that.");
  expect(await savedBill()).toMatchObject({ billTo: "Walk-in", rate: 10 });
});

it("tells a jeweller that the invoice books no sale, and of a converted sale that it stays", async () => {
  const { business } = useBiz.getState();
  onTestFinished(() => useBiz.setState({ business }));
  useBiz.setState({ business: { ...business, workshop: "jewellery" } });
  // Both notes concern the khata: a new invoice of a jeweller books nothing there, while a
  // converted one is tied to the sale that exists already.
  await expect.element(page.getByText("This invoice books no sale and no udhar.")).toBeVisible();
  await page.getByRole("button", { name: /^INV-/ }).click();
  await page.getByRole("combobox", { name: "Quick: convert a sale" }).selectOptions("s1");
  await expect.element(page.getByText("Linked to the sale it came from.")).toBeVisible();
});

it("bills whoever has taken over the party since, at his prices, and adds no second khata", async () => {
  await page.getByLabelText("Item 1 name").fill("Soap");
  await page.getByRole("option", { name: "Soap" }).click();
  await chooseSri();
  const kept = aParty({ name: "Sri & Sons", phone: "9800000258" });
  // Merges the chosen party into another while the form is open: he is gone from the contacts, and
  // the note leads from his id to the one that was kept.
  useBiz.setState({ contacts: [kept], deletedRecords: [mergedPartyNote({ ...sri }, kept.id)] });
  await expect.element(page.getByPlaceholder("Search or enter customer name")).toHaveValue("Sri & Sons");
  // The rate has gone from the wholesale 90 to 120, so the bill follows the new party's prices and
  // not only his name.
  expect(await savedBill()).toMatchObject({ billTo: "Sri & Sons", rate: 120 });
  expect(useBiz.getState().contacts).toEqual([kept]);
});

it("leads back from a phone's preview to the fields, which keep what was typed", async () => {
  await page.getByLabelText("Item 1 name").fill("Soap");
  await page.getByRole("button", { name: "Preview" }).click();
  // In the preview Escape must lead back one step. If it closed the form, the typed item would be
  // lost.
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("button", { name: "Preview" })).toBeVisible();
  await expect.element(page.getByLabelText("Item 1 name")).toHaveValue("Soap");
});
