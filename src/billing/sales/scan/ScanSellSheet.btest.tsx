import { flushSync } from "react-dom";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { handlerOf } from "@/navigation/useShortcut";
import type { CatalogueHit } from "@/store/stock/catalogue";
import { useBiz } from "@/store/useBiz";
import { aParty, aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { typeEvery } from "@/test/typeEvery";
import type { BarcodeScannerProps } from "../../shared/BarcodeScanner";
import { ScanSellSheet } from "./ScanSellSheet";

const outside = vi.hoisted(() => ({
  see: (_code: string) => {},
  /** One for each question to the catalogues. */
  answers: [] as ((hit?: Partial<CatalogueHit>) => void)[],
}));
vi.mock("../../shared/BarcodeScanner", () => ({
  BarcodeScanner: ({ onDetected }: BarcodeScannerProps) => void (outside.see = onDetected),
}));
vi.mock("@/store/stock/findProducts", () => ({
  lookupBarcode: () => new Promise((answer) => outside.answers.push(answer)),
}));

const products = [
  aProduct({
    id: "soap",
    name: "Soap",
    barcode: "111",
    price: 10,
    cost: 8,
    stock: 100,
    pack: { unit: "box", size: 12 },
  }),
  aProduct({ id: "tea", name: "Tea", sku: "T1", barcode: "96385074", price: 50, cost: 40, stock: 10 }),
];
const noodles = { name: "Noodles", brand: "Mirch", quantity: "70 g", sourceLabel: "Food" };
const initial = useBiz.getState();
const [onClose, onSaved] = [vi.fn(), vi.fn()];

beforeEach(async () => {
  vi.clearAllMocks();
  outside.answers = [];
  useBiz.setState({ ...initial, products, whenStored: async () => true });
  vi.setSystemTime("2026-07-17T23:58");
  draw(<ScanSellSheet onClose={onClose} onSaved={onSaved} />);
  await shows("Ready to scan");
});
afterEach(() => {
  vi.useRealTimers();
});

const shows = (text: string) =>
  expect.element(page.getByRole("dialog", { name: "Scan & sell" })).toHaveTextContent(text);
const press = (name: string | RegExp) => page.getByRole("button", { name, exact: true }).first().click();
const ctrlS = () => flushSync(() => handlerOf("form.save")!());

it("sells boxes on credit past midnight, and loses no scan after a press on a button", async () => {
  await userEvent.keyboard("111{Enter}");
  await press("Sell by box of 12");
  await userEvent.keyboard("111{Enter}T1{Enter}");
  await shows("Soap₹120 × 2 box of 12 = ₹240");
  await shows("3 items · ₹290");

  vi.setSystemTime("2026-07-18T00:03");
  ctrlS();
  await userEvent.keyboard("{Tab}9800000001{Tab}Asha@Shop.in{Enter}");
  await press("Credit");
  await userEvent.keyboard("{Escape}");
  await shows("3 items · ₹290");
  ctrlS();
  let reachDisk!: (isStored: boolean) => void;
  useBiz.setState({ whenStored: () => new Promise((resolve) => (reachDisk = resolve)) });
  await press("Complete · ₹290");
  ctrlS();
  expect(onClose).not.toHaveBeenCalled();
  reachDisk(true);

  const { sales, contacts, products: stock } = useBiz.getState();
  expect(sales).toMatchObject([
    {
      date: "2026-07-18",
      time: "00:03",
      customer: "9800000001",
      custEmail: "Asha@Shop.in",
      qty: 25,
      amount: 290,
      cost: 232,
      mode: "credit",
      collected: false,
    },
  ]);
  expect(contacts).toMatchObject([{ name: "9800000001", email: "asha@shop.in" }]);
  expect(stock.map((item) => item.stock)).toEqual([76, 9]);
  await expect.poll(() => onSaved).toHaveBeenCalledWith(sales[0].id);
});

it.each([
  ["e-mail", "{Tab}{Tab}Ravi@shop.in"],
  ["phone in Hindi digits", "{Tab}९८११११११११"],
])("has the party owe whose %s alone is typed", async (_, keys) => {
  useBiz.setState({ contacts: [aParty({ name: "Ravi", phone: "9811111111", email: "ravi@shop.in" })] });
  await userEvent.keyboard("111{Enter}");
  ctrlS();
  await userEvent.keyboard(keys);
  await press("Credit");
  await press("Complete · ₹10");
  const { contacts } = useBiz.getState();
  expect(contacts.map((party) => [party.name, useBiz.books.due(party)])).toEqual([["Ravi", 10]]);
});

it.each([
  [/^Ravi · 9811111111/, [["Ravi", "9811111111", 10]]],
  [/New customer$/, [["ravi", "9822222222", 10], ["Ravi", "9811111111", 0]]], // prettier-ignore
])("asks who owes where a known name comes with another number: %s", async (answer, khata) => {
  useBiz.setState({ contacts: [aParty({ name: "Ravi", phone: "9811111111" })] });
  await userEvent.keyboard("111{Enter}");
  ctrlS();
  await userEvent.keyboard("ravi{Tab}9822222222");
  await press("Credit");
  ctrlS();
  await expect.element(page.getByRole("dialog", { name: "Who owes this bill?" })).toBeVisible();
  expect(useBiz.getState().sales).toEqual([]);
  await press(answer);
  await page.getByLabelText("Customer email").fill("ravi@navrangi.in");
  await press("Complete · ₹10");
  const { contacts } = useBiz.getState();
  const owed = contacts.map((party) => [party.name, party.phone, useBiz.books.due(party)]);
  expect(owed).toEqual(khata);
  expect(useBiz.getState().sales).toMatchObject([{ customer: "ravi", custPhone: "9822222222" }]);
});

it("takes a double press for one where it puts another button under the finger", async () => {
  const twice = (name: string | RegExp) => page.getByRole("button", { name }).first().dblClick();
  await userEvent.keyboard("T1{Enter}96385074{Enter}55512345{Enter}111{Enter}");
  await twice("Increase");
  await page.getByRole("button", { name: "Decrease" }).nth(1).dblClick();
  await shows("5 items · ₹210");
  await twice(/^Review/);
  await twice("Back to scan");
  await press(/^Review/);
  await twice("Close");
  await shows("5 items · ₹210");
  expect(useBiz.getState().sales).toEqual([]);
  expect(onClose).not.toHaveBeenCalled();
});

it("asks before it throws a cart away", async () => {
  await userEvent.keyboard("111{Enter}{Escape}");
  await press("Keep typing");
  await shows("Soap₹10 × 1 = ₹10");
  await press("Cancel");
  expect(onClose).not.toHaveBeenCalled();
  await press("Discard");
  expect(onClose).toHaveBeenCalledOnce();
});

it("bills an item that is scanned at the payment, and keeps its code out of the buyer's name and phone", async () => {
  await userEvent.keyboard("111{Enter}");
  ctrlS();
  const { type, scan } = typeEvery(100);
  await type("Asha");
  await scan("96385074");
  await type("{Tab}9800000111{Enter}");
  await press("Complete · ₹60");
  expect(useBiz.getState().sales).toMatchObject([{ customer: "Asha", custPhone: "9800000111", qty: 2 }]);
});

it("bills an item that is scanned after a press on a button of the payment, or before a name that stands there", async () => {
  const { type, scan } = typeEvery(100);
  await type("111{Enter}");
  ctrlS();
  await type("Asha");
  await press("Credit");
  await scan("96385074");
  await press("Back to scan");
  ctrlS();
  await scan("96385074");
  await page.getByText("Mark as paid right now").click();
  await scan("96385074");
  await press("Complete · ₹160");
  expect(useBiz.getState().sales).toMatchObject([{ customer: "Asha", qty: 4, mode: "credit", collected: true }]);
});

it("bills an item that is scanned while a price is typed, and keeps its code out of the price", async () => {
  await userEvent.keyboard("55512345{Enter}");
  await page.getByLabelText("Price for Item 512345").click();
  const { type, scan } = typeEvery(100);
  await type("12.50");
  await scan("96385074");
  await type("111{Enter}");
  await shows("Item 512345₹12.50 × 1");
  await shows("3 items · ₹72.50");

  outside.see("89000001");
  outside.answers[1](noodles);
  await press("Add to bill");
  await type("20");
  await scan("96385074");
  await shows("Noodles₹20 × 1");
  await shows("5 items · ₹142.50");
});

it("bills an item that is scanned behind a code that was half typed and given up", async () => {
  const { type, scan } = typeEvery(100);
  await type("555");
  await scan("96385074");
  await shows("1 Item · ₹50");
  await expect.element(page.getByLabelText("Barcode")).toHaveValue("");
});

it("bills an item whose code a scanner types in two parts", async () => {
  useBiz.setState({ products: [aProduct({ name: "Rice", barcode: "8901234567894", price: 70 })] });
  const { type, scan } = typeEvery(100);
  await type("890");
  await scan("1234567894");
  await shows("Rice₹70 × 1");
});

it("bills an item whose letters a scanner types under Caps Lock, and leaves those of a hand", async () => {
  useBiz.setState({ products: [aProduct({ name: "Ring", barcode: "T-7007", price: 70 })] });
  const { scan, type } = typeEvery(100);
  await scan("t-7007");
  ctrlS();
  await scan("t-7007");
  await type("t-7007{Enter}");
  await press("Complete · ₹140");
  expect(useBiz.getState().sales).toMatchObject([{ customer: "t-7007", lines: [{ name: "Ring", qty: 2 }] }]);
});

it("sells a typed unknown code only once it has a sound price", async () => {
  await userEvent.keyboard("55512345{Enter}");
  ctrlS();
  await press("Complete · ₹0");
  await shows("Enter a price");
  expect(useBiz.getState().sales).toEqual([]);

  await press("Back to scan");
  await page.getByLabelText("Price for Item 512345").fill("-5");
  ctrlS();
  await shows("Price for Item 512345: A minus is not allowed here.");
  await press("Decrease");
  await shows("Point the camera at a barcode");
});

it("names what has no price before the money is taken", async () => {
  await userEvent.keyboard("111{Enter}55512345{Enter}");
  ctrlS();
  await shows("No price yet: Item 512345. This bill charges ₹0 for that.");
  await press("Complete · ₹10");
  expect(useBiz.getState().sales).toMatchObject([{ qty: 2, amount: 10 }]);
});

it("offers what the camera saw, and takes the suggested price only with Save", async () => {
  outside.see("89000001");
  await shows("Looking up 89000001…");
  await expect.element(page.getByLabelText("Barcode")).toHaveValue("89000001");
  outside.answers[0](noodles);
  await shows("NoodlesMirch · 70 gNot in your stock · Food");
  await shows("Ready to scan");

  await press("Add to bill");
  outside.see("89000001");
  await shows("Not found: 89000001");
  await expect.element(page.getByLabelText("Selling price")).toHaveValue("30");
  await shows("Noodles₹0 × 1");
  await userEvent.keyboard("{Enter}");
  await shows("Noodles₹30 × 1");
  await expect.element(page.getByLabelText("Barcode")).toHaveValue("");
});

it("lets a late answer of the catalogue change nothing", async () => {
  await userEvent.keyboard("89000001{Enter}89000002{Enter}89000002{Enter}");
  outside.answers[0]({ ...noodles, name: "Of the code before" });
  outside.answers[1](noodles);
  await press("Add to bill");
  outside.answers[2](undefined);
  await userEvent.keyboard("12.5{Enter}");
  await shows("Item 000001₹0 × 1");
  await shows("Noodles₹12.50 × 2");
  await page.getByLabelText("Barcode").click();
  await userEvent.keyboard("89000002{Enter}");
  await shows("Noodles₹12.50 × 3");
  await shows("4 items · ₹37.50");
});

it("names expired goods before the money is taken, and lets them pass", async () => {
  const batches = [
    { no: "A1", exp: "2026-06", qty: 3 },
    { no: "A2", exp: "2026-08", qty: 1 },
  ];
  useBiz.setState({
    products: [aProduct({ name: "Curd", barcode: "111", price: 40, batchTrack: true, batches, stock: 4 })],
  });
  await userEvent.keyboard("111{Enter}");
  ctrlS();
  await shows("Complete · ₹40");
  expect(page.getByRole("alert").elements()).toEqual([]);
  await press("Back to scan");
  await userEvent.keyboard("111{Enter}");
  ctrlS();
  await shows("Expired goods on this bill: Curd (1 of 2). You can still save.");
  await press("Complete · ₹80");
  expect(useBiz.getState().sales).toMatchObject([{ amount: 80 }]);
});
