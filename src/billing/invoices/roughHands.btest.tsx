/*
 * Plays what a user types, picks and presses in a real browser against the invoice form, then
 * looks at what the store holds. Before each test the store is filled with a seller, products and
 * parties and the form is drawn; play() carries out a list of steps and calls the save handler
 * directly. One table compares saved invoices, the next expects a message and no invoice. The
 * later tests drive fields themselves, and some call play([]) merely to save.
 */
import { MemoryRouter } from "react-router";
import { beforeEach, expect, it } from "vitest";
import { type Locator, page, userEvent } from "vitest/browser";
import "@/kit/tokens.css";
import "@/kit/kit.css";
import { todayISO } from "@/base/dates";
import { handlerOf } from "@/navigation/useShortcut";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { anItem, aParty, aProduct, aSale } from "@/test/builders";
import { draw } from "@/test/draw";
import { InvoiceForm } from "./InvoiceForm";
import { useFormHabits } from "./useFormHabits";

/**
 * The first two digits of a GSTIN are the state: 29 here against 27 for the seller in beforeEach,
 * so a bill to this number is taxed as IGST.
 */
const KARNATAKA = "29AABCS1429B1ZB";
/**
 * Rice brings its own HSN and GST rate while Pen has neither, which shows whether values of a
 * replaced product stay behind on the line. Pen also has a pack of ten, and Cartage is a service
 * without a unit.
 */
const products = [
  aProduct({ id: "rice", name: "Rice", price: 50, gstRate: 5, hsn: "100630", unit: "kg", stock: 100 }),
  aProduct({ id: "pen", name: "Pen", price: 10, gstRate: undefined, hsn: undefined, pack: { unit: "box", size: 10 } }),
  aProduct({ id: "cart", name: "Cartage", kind: "service", price: 300 }),
];
/**
 * Each party covers another way of matching: two share the name Om Stores, Raj alone has a price
 * tier and a discount, and Jai has a GSTIN but no phone.
 */
const contacts = [
  aParty({ id: "ram", name: "Ram Traders", phone: "9800000147", gstin: KARNATAKA, address: "Hubli" }),
  aParty({ id: "om1", name: "Om Stores", phone: "9800000001", gstin: KARNATAKA }),
  aParty({ id: "om2", name: "Om Stores", phone: "9800000002", gstin: KARNATAKA }),
  aParty({ id: "raj", name: "Raj Depot", phone: "9800000003", priceTier: "wholesale", extraDiscount: 10 }),
  aParty({ id: "jai", name: "Jai Agency", phone: "", gstin: KARNATAKA }),
];
/**
 * The quantity of 2 stays on the line when a product is picked, so later sums build on it: Rice at
 * a typed 44 for Raj is 2 × 44 = 88, and his 10% gives the expected discount of 8.8.
 */
const start = { billTo: "Walk-in", items: [anItem({ name: "Soap", hsn: "", qty: 2, rate: 100, gstRate: 18 })] };

function Form() {
  return <InvoiceForm start={start} habits={useFormHabits()} onClose={() => {}} onSaved={() => {}} />;
}

// The store must be filled before the form is drawn, because the draft and the habits take their
// first values from it once, on mounting. Emptying sales and invoices lets a test expect exactly
// one bill, or none.
beforeEach(async () => {
  // The last test narrows the window, so the width is set anew each time.
  await page.viewport(1366, 768);
  const business = { ...EMPTY_BUSINESS, gstin: "27AAAPN0000A1ZU" };
  useBiz.setState({ business, products, contacts, sales: [], invoices: [], whenStored: () => Promise.resolve(true) });
  draw(
    <MemoryRouter>
      <Form />
    </MemoryRouter>,
  );
});

/** What a hand does: types over a field key by key, or picks or presses something by its name. */
type Step = [field: string, keys: string] | { pick: string } | { press: string } | { select: string; as: string };
const BUYER = "Bill to (Customer name) *";
const ITEM = "Item 1 name";
// "Rate" is also a switch of the bill's layout.
const field = (name: string) =>
  (name === "Rate"
    ? page.getByRole("textbox", { name, exact: true })
    : page.getByLabelText(name, { exact: true })
  ).last();

/**
 * Steps run strictly in order, and the last one decides where the cursor is at the moment of
 * saving. That matters for the “saved from its field” cases, where the name has not been left and
 * save() itself has to settle the buyer.
 */
async function play(steps: Step[]) {
  await field(ITEM).click();
  for (const step of steps) {
    // Ctrl+A comes before the keys, so a typed step replaces the old text unless its keys start by
    // moving the cursor. “{End}{Backspace>7/}Kirana” on “Ram Traders” drops the selection, removes
    // “Traders” and leaves “Ram Kirana”; “{Delete}” empties the field.
    if (Array.isArray(step)) {
      // The date is set whole, as ISO text; other fields get their keys one at a time, so the form
      // also passes through each half-typed value.
      if (step[0] === "Date") await field("Date").fill(step[1]);
      else await userEvent.type(field(step[0]), `{Control>}a{/Control}${step[1]}`);
    } else if ("pick" in step)
      await page
        .getByRole("option", { name: new RegExp(`^${step.pick}`) })
        .first()
        .click();
    else if ("select" in step)
      await page.getByRole("combobox", { name: new RegExp(`^${step.select}`) }).selectOptions(step.as);
    else
      await page
        .getByRole("radio", { name: step.press })
        .or(page.getByRole("button", { name: step.press }))
        .click();
  }
  // What Ctrl+S does; the cursor stays where it is.
  handlerOf("form.save")!();
}

/**
 * What a bill takes over from Ram. The address is left out here, so cases that care about it add
 * their own, such as “Hubli 2”.
 */
const AS_RAM = { billTo: "Ram Traders", billPhone: "9800000147", billGstin: KARNATAKA, taxType: "igst" };
/**
 * What has to be left once the buyer is no known party: no GSTIN or address of somebody else, and
 * the tax of a sale within the seller's state.
 */
const AS_NOBODY = { billGstin: "", billAddress: "", taxType: "cgst-sgst" };
const PICK_RAM: Step[] = [[BUYER, "ram"], { pick: "Ram Traders" }];
/**
 * On credit the form has to know who owes the money, so a name and a phone that disagree raise a
 * question, which the following press answers.
 */
const CREDIT = { press: "Credit (udhar)" };
const PICK_RICE: Step[] = [[ITEM, "rice"], { pick: "Rice" }];
/**
 * Played after PICK_RICE this works on the same line, since it types over the name of item 1.
 */
const PICK_PEN: Step[] = [[ITEM, "pen"], { pick: "Pen" }];

// prettier-ignore
it.each<[string, Step[], object]>([
  ["a picked party retyped", [...PICK_RAM, [BUYER, "{End}{Backspace>7/}Kirana"]], { ...AS_NOBODY, billTo: "Ram Kirana", billPhone: "" }],
  ["a name typed in full, saved from its field", [[BUYER, "ram traders"]], AS_RAM],
  ["a name typed in full and left", [[BUYER, "Ram Traders"], ["Billing address", "{End} 2"]], { ...AS_RAM, billAddress: "Hubli 2" }],
  ["a picked party whose GSTIN was taken out", [...PICK_RAM, ["Buyer GSTIN", "{Delete}"], [BUYER, "{End} "]], { billGstin: "", billPhone: "9800000147" }],
  ["a party's name with the phone of another customer", [["Phone", "9811111111"], [BUYER, "Ram Traders"]], { ...AS_NOBODY, billPhone: "9811111111" }],
  ["the same on credit", [CREDIT, ["Phone", "9811111111"], [BUYER, "Ram Traders"], { press: "New customer" }], { ...AS_NOBODY, billPhone: "9811111111" }],
  ["a picked party with the phone of another customer", [CREDIT, ...PICK_RAM, ["Phone", "9811111111"], { press: "New customer" }], { ...AS_NOBODY, billPhone: "9811111111" }],
  ["a picked party with another phone", [CREDIT, ...PICK_RAM, ["Phone", "9811111111"], { press: "Ram Traders · 9800000147" }], { ...AS_RAM, custId: "ram", billPhone: "9811111111" }],
  ["a party whose phone alone is typed, saved from that field", [...PICK_RICE, ["Phone", "9800000003"]], { billTo: "Walk-in", custId: "raj", items: [{ rate: 50 }] }],
  ["a party's name with the number of another party", [CREDIT, [BUYER, "Jai Agency"], ["Phone", "9800000147"], { press: "Ram Traders · 9800000147" }], { billTo: "Jai Agency", billPhone: "9800000147", billGstin: KARNATAKA, billAddress: "", custId: "ram" }],
  ["a GSTIN that was typed before its party's name", [["Buyer GSTIN", "27AABPR0000B1ZN"], [BUYER, "Ram Traders"]], { ...AS_RAM, billGstin: "27AABPR0000B1ZN", taxType: "cgst-sgst", custId: "ram" }],
  ["a buyer in another state, corrected to one in this one", [...PICK_RAM, { select: "Place of supply", as: "29" }, [BUYER, "raj"], { pick: "Raj Depot" }], { ...AS_NOBODY, billTo: "Raj Depot" }],
  ["a typed rate and discount for a party that is picked afterwards", [...PICK_RICE, ["Rate", "7"], ["Discount (₹)", "3"], [BUYER, "raj"], { pick: "Raj Depot" }], { items: [{ rate: 7, discount: 3 }] }],
  ["a phone for a party that has none", [["Phone", "9811111111"], [BUYER, "Jai Agency"]], { billGstin: KARNATAKA, billPhone: "9811111111" }],
  ["a name that two parties share", [[BUYER, "Om Stores"]], { ...AS_NOBODY, billPhone: "" }],
  ["a typed rate for a party without prices of its own", [...PICK_RICE, ["Rate", "44"], [BUYER, "Ram Traders"]], { ...AS_RAM, items: [{ rate: 44 }] }],
  ["the same for one with a discount", [...PICK_RICE, ["Rate", "44"], [BUYER, "Raj Depot"]], { items: [{ rate: 44, discount: 8.8 }] }],
  ["a rate typed for a party with its own prices, then for nobody known", [[BUYER, "Raj Depot"], ...PICK_RICE, ["Rate", "44"], [BUYER, "Mohan"]], { billTo: "Mohan", items: [{ rate: 44 }] }],
  ["a phone with +91", [["Phone", "+91 98765 43210"]], { billPhone: "9876543210" }],
  ["a pen in place of rice", [...PICK_RICE, ...PICK_PEN], { items: [{ name: "Pen", hsn: "", gstRate: 18 }] }],
  ["the same with a typed HSN and rate", [...PICK_RICE, ["HSN / SAC", "960810"], { select: "GST", as: "12" }, ...PICK_PEN], { items: [{ hsn: "960810", gstRate: 12 }] }],
  ["Hindi and Bengali digits", [["Qty", "१२"], ["Rate", "১,২০০.৫"]], { items: [{ qty: 12, rate: 1200.5 }] }],
  ["a part payment in whole paise", [{ press: "Part paid" }, ["Amount received now", "100.506"]], { paidAmount: 100.51 }],
  ["a part payment pressed right after the name of a party whose discount moves the button", [...PICK_RICE, [BUYER, "Raj Depot"], { press: "Part paid" }, ["Amount received now", "20"]], { billTo: "Raj Depot", paidAmount: 20 }],
  ["a part payment given up", [{ press: "Part paid" }, ["Amount received now", "half"], { press: "Paid · UPI" }], { billTo: "Walk-in" }],
])("bills %s", async (_, steps, invoice) => {
  await play(steps);
  // Fields that the expected object leaves out are not compared, but the array must have the same
  // length, so a bill saved twice fails as well.
  expect(useBiz.getState().invoices).toMatchObject([invoice]);
});

// prettier-ignore
it.each<[Step[], string]>([
  [[["Qty", "12+1"]], "Qty: “12+1” is not a number."],
  [[["Qty", "1/2"], { press: "Add item" }], "Qty: “1/2” is not a number."],
  [[["Rate", "Rs. 50"]], "Rate: “Rs. 50” is not a number."],
  [[["Discount (₹)", "-5"]], "Discount (₹): A minus is not allowed here."],
  [[{ press: "Part paid" }, ["Amount received now", "1k"]], "Amount received now: “1k” is not a number."],
  [[["Qty", "890103086527"]], "The total is too large — check the quantities and rates."],
  [[["Date", "0026-10-10"]], "Type the year with four digits, 2000 or later."],
])("does not save after %j, and says why", async (steps, why) => {
  // play() ends with the save handler, so what follows is the state after an attempt to save. In
  // the “1/2” case a second line is added first: the unreadable quantity on the earlier line still
  // has to block the bill.
  await play(steps);
  await expect.element(page.getByRole("status").filter({ hasText: why })).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Save invoice" })).toBeDisabled();
  // A disabled button does not stop the handler that play() calls, so the store is checked
  // separately.
  expect(useBiz.getState().invoices).toEqual([]);
});

// Leaving the name field settles the buyer and fills in Ram's phone. The digits typed next must
// replace that number, not be added to it, whichever way the cursor got there.
it.each([
  ["Tab", () => userEvent.keyboard("{Tab}")],
  ["a click", () => field("Phone").click()],
])("types over the number of a party whose name was typed in full just before, after %s", async (_, goOn) => {
  await userEvent.type(field(BUYER), "{Control>}a{/Control}Ram Traders");
  await goOn();
  // These keys go to whatever has the focus, so the Tab case also relies on Phone being the next
  // stop after the name.
  await userEvent.keyboard("9811111111");
  await page.getByRole("radio", { name: "Credit (udhar)" }).click();
  await expect.element(field("Phone")).toHaveValue("9811111111");
  // The name is Ram's but the number is not, so on credit the form must ask instead of choosing.
  await expect.element(page.getByText("Who owes this bill?")).toBeVisible();
});

// Two packs of ten pens would be twenty pieces. Once the line is Twine in kg, the pack size of Pen
// must no longer count, and the quantity stays 2.
it("counts no packs on a line that was retyped and given another unit", async () => {
  const unit = page.getByRole("combobox", { name: "Unit" });
  await field(ITEM).fill("pen");
  await userEvent.keyboard("{Enter}");
  await unit.selectOptions("pack");
  await field(ITEM).fill("Twine");
  await unit.selectOptions("kg");
  await play([]);
  // The sale is read here, not the invoice, because saving a bill that was not converted also
  // records a sale with its own lines.
  expect(useBiz.getState().sales[0].lines).toMatchObject([{ name: "Twine", qty: 2, price: 100 }]);
});

it("takes back the date of a counter sale that is no longer converted", async () => {
  // The form is already drawn at this point; it follows the sales in the store, so the new one can
  // be chosen without drawing again.
  useBiz.setState({ sales: [aSale({ id: "old", date: "2025-03-01" })] });
  const convert = page.getByRole("combobox", { name: "Quick: convert a sale" });
  await convert.selectOptions("old");
  await expect.element(field("Date")).toHaveValue("2025-03-01");
  // The empty choice matches no sale, so convert() takes the branch that undoes the conversion and
  // with it the date of the sale.
  await convert.selectOptions("");
  await expect.element(field("Date")).toHaveValue(todayISO());
});

it("bills the counter sale of a party with that party's GSTIN and tax", async () => {
  // The name is in small letters on purpose: it has to find the party all the same, and the bill
  // then carries the party's own spelling.
  useBiz.setState({ sales: [aSale({ id: "own", customer: "ram traders" })] });
  await page.getByRole("combobox", { name: "Quick: convert a sale" }).selectOptions("own");
  await play([]);
  expect(useBiz.getState().invoices).toMatchObject([{ ...AS_RAM, saleId: "own" }]);
});

it("stores nothing of an unreadable text that was typed over or replaced by an item's price", async () => {
  // “x” is typed over with 3, and “y” gives way to Rice's price of 50. Neither text may reach the
  // bill or keep it from being saved.
  await play([["Qty", "x"], ["Qty", "3"], ["Rate", "y"], ...PICK_RICE]);
  // toEqual also fails on an additional key with a value, so anything the draft notes for itself
  // must be gone from the stored line.
  expect(useBiz.getState().invoices[0].items).toEqual([
    { name: "Rice", productId: "rice", hsn: "100630", qty: 3, unit: "kg", rate: 50, gstRate: 5 },
  ]);
});

it.each([
  ["Rice", ["KG"]],
  ["Pen", ["pcs", "box of 10"]],
  ["Cartage", ["—", "pcs", "pkt", "box", "dz", "case", "bag", "KG", "g", "L", "ml", "m", "ft"]],
])("offers for %s the units %j", async (name, units) => {
  await field(ITEM).fill(name);
  await userEvent.keyboard("{Enter}");
  // elements() reads the list as it is now, without waiting, so the product has to be on the line
  // by then. The comparison below covers the order of the units too.
  const offered = page.getByRole("combobox", { name: "Unit" }).getByRole("option").elements();
  expect(offered.map((option) => option.textContent)).toEqual(units);
});

it.each([360, 700, 1366])("keeps a short HSN and its warning clear of “Change product” at %i px", async (width) => {
  await page.viewport(width, 768);
  await field(ITEM).fill("rice");
  await userEvent.keyboard("{Enter}");
  const hsn = page.getByPlaceholder("6+ digits");
  await hsn.fill("1006");
  // Measures at the moment of the call, so it has to run after the short HSN has brought up its
  // warning.
  const box = (part: Locator) => part.element().getBoundingClientRect();
  // With a precision of 0 the widths may differ by less than half a pixel, which leaves room for
  // fractions in the layout.
  expect(box(hsn).width).toBeCloseTo(box(field("Rate")).width, 0);
  expect(box(page.getByText("under 6 digits")).right).toBeLessThanOrEqual(box(hsn).right);
});
