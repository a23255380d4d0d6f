import { flushSync } from "react-dom";
import { MemoryRouter } from "react-router";
import { afterEach, expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { Toaster } from "@/kit/Toaster";
import { handlerOf } from "@/navigation/useShortcut";
import type { CatalogueHit } from "@/store/stock/catalogue";
import { platform, useBiz } from "@/store/useBiz";
import { aCreditNote, aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { draw } from "@/test/draw";
import { typeEvery } from "@/test/typeEvery";
import type { BarcodeScannerProps } from "../shared/BarcodeScanner";
import { SalesScreen } from "./SalesScreen";

const outside = vi.hoisted(() => ({
  read: (_code: string) => {},
  answers: new Map<string, (hit: Partial<CatalogueHit> | null) => void>(),
}));
vi.mock("../shared/BarcodeScanner", () => ({
  BarcodeScanner: ({ onDetected }: BarcodeScannerProps) => void (outside.read = onDetected),
}));
vi.mock("@/store/stock/findProducts", () => ({
  lookupBarcode: (code: string) => new Promise((answer) => outside.answers.set(code, answer)),
}));
vi.mock("@/platform/elementPicture", () => ({ elementPicture: () => Promise.reject(new Error("No canvas")) }));

const soap = aProduct({ id: "soap", name: "Soap", price: 120, cost: 60, stock: 1 });
const blank = useBiz.getState();

function open(books: Partial<typeof blank> = {}) {
  useBiz.setState({ ...blank, products: [soap], whenStored: async () => true, ...books });
  draw(
    <MemoryRouter>
      <SalesScreen />
      <Toaster />
    </MemoryRouter>,
  );
}
afterEach(() => {
  platform.storage.remove("salePrintAfter");
});

const button = (name: string | RegExp) => page.getByRole("button", { name }).first();
const shows = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible();
async function startWithSoap() {
  await button("New sale").click();
  await page.getByLabelText("Add product").selectOptions(page.getByRole("option", { name: "Soap · ₹120 (stock 1)" }));
}

it("keeps buyer and mode of a sheet that was closed, saves no wrong figure or date, and books once", async () => {
  let store = (_: boolean) => {};
  open({ whenStored: () => new Promise((done) => (store = done)) });
  await startWithSoap();
  await page.getByLabelText("Customer").fill("Meena");
  await page.getByRole("dialog").getByRole("button", { name: "UPI" }).click();
  await page.getByRole("switch").click();
  await userEvent.keyboard("{Escape}");
  await button("Discard").click();

  await startWithSoap();
  await expect.element(page.getByLabelText("Quantity of Soap")).toHaveValue("1");
  await page.getByLabelText("Quantity of Soap").fill("-2");
  await shows("Quantity of Soap: A minus is not allowed here.");
  await page.getByLabelText("Quantity of Soap").fill("2");
  await shows("More than you have in stock: Soap (have 1, selling 2). Stock will go below zero.");
  await page.getByLabelText("Date").fill("");
  await expect.element(button(/^Save anyway/)).toBeDisabled();
  await page.getByLabelText("Date").fill("2024-07-17");
  await button(/^Save anyway · 2024-07-17/).dblClick();

  await shows("(have 1, selling 2)");
  expect(useBiz.getState()).toMatchObject({
    sales: [{ customer: "Meena", mode: "upi", date: "2024-07-17", amount: 240, cost: 120 }],
    products: [{ stock: -1 }],
  });
  store(true);
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await button("New sale").click();
  await expect.element(page.getByLabelText("Customer")).toHaveValue("");
});

it("sells 3 where 3 is typed after a tap on the quantity", async () => {
  open();
  await startWithSoap();
  const quantity = page.getByLabelText("Quantity of Soap");
  await quantity.click();
  await userEvent.keyboard("3");
  await expect.element(quantity).toHaveValue("3");
});

it("warns of udhar above the limit of a party, and lets it pass", async () => {
  open({ contacts: [aParty({ name: "Meena", creditLimit: 239 })], sales: [aSale({ customer: "Meena", amount: 120, mode: "credit" })] }); // prettier-ignore
  await startWithSoap();
  await page.getByLabelText("Customer").fill("meena");
  const warning = page.getByText("Crosses Meena's credit limit of ₹239. You can still save.");
  expect(warning.elements()).toEqual([]);
  await page.getByRole("dialog").getByRole("button", { name: "Credit" }).click();
  await expect.element(warning).toBeVisible();
  await button(/^Save sale/).click();
  await expect.poll(() => useBiz.getState().sales).toHaveLength(2);
});

it("reminds a party at its present number, whatever number is on the bill", async () => {
  const sale = aSale({ custId: "sri", customer: "Sri", custPhone: "9800000001", mode: "credit" });
  open({ contacts: [aParty({ id: "sri", phone: "9800000002" })], sales: [sale] });
  await page.getByRole("tab", { name: /Credit/ }).click();
  await button(/^Sri/).click();
  await expect
    .element(page.getByRole("link", { name: "Remind" }))
    .toHaveAttribute("href", expect.stringContaining("/919800000002?"));
});

it("collects a bill by a payment like any other, which the activity log takes back", async () => {
  const payments = [aPayment({ amount: 100.5, mode: "cash" })];
  open({ sales: [aSale({ customer: "Meena", mode: "credit", amount: 240, payments })] });
  await page.getByRole("tab", { name: "Credit (₹139.50)" }).click();
  await button(/^Meena/).click();
  await button("Mark collected").click();
  await page.getByRole("dialog").getByRole("button", { name: "UPI", exact: true }).click();
  await button("Mark collected via UPI").click();
  await expect.element(page.getByRole("tab", { name: "Credit (₹0)" })).toBeVisible();

  const { sales, auditLogs, undoActivity } = useBiz.getState();
  expect(sales[0].payments).toMatchObject([{ amount: 100.5 }, { amount: 139.5, mode: "upi" }]);
  expect(undoActivity(auditLogs[0].id)).toBe(null);
  await expect.element(page.getByRole("tab", { name: "Credit (₹139.50)" })).toBeVisible();
});

it("finds the goods of a large shop by typing, and never a service, nor anything by a quantity", async () => {
  const goods = Array.from({ length: 400 }, (_, n) => aProduct({ name: `Dal ${n}`, price: n }));
  open({ products: [aProduct({ name: "Dal 399 grinding", kind: "service" }), ...goods] });
  await button("New sale").click();
  await page.getByRole("combobox", { name: "Add product" }).fill("dal 399");
  await userEvent.keyboard("{Enter}2{Enter}dal 12{Enter}");
  await expect.element(page.getByRole("dialog")).toHaveTextContent(/Dal 399 ₹399 each.*Dal 12 ₹12 each.*Total ₹411/);
});

it.each([
  ["elbow 1", 'Elbow 1" ₹30 each'],
  ["maggi", "Maggi ₹14 each"],
  ["magg", "Maggi ₹14 each"],
  ["surf", "Surf ₹10 each"],
])("sells by %j and Enter %s", async (typed, sold) => {
  const goods = { 'Elbow 1  1/2"': 50, 'Elbow 1-1/4"': 40, 'Elbow 1"': 30, Maggi: 14 };
  const archived = { Maggi: 12, Surf: 10 };
  const items = (prices: Record<string, number>, status: string) =>
    Object.entries(prices).map(([name, price]) => aProduct({ name, price, status }));
  open({ products: [...items(archived, "archived"), ...items(goods, "active")] });
  await button("New sale").click();
  await userEvent.keyboard(`${typed}{Enter}`);
  await expect.element(page.getByRole("dialog")).toHaveTextContent(sold);
});

it("offers what the catalogue knows of the last unknown code only", async () => {
  open();
  await button("New sale").click();
  for (const code of ["11111111", "22222222"]) {
    await button("Scan a barcode to add an item").click();
    outside.read(` ${code} `);
    await shows(`Looking up ${code}…`);
  }
  outside.answers.get("22222222")!({ name: "Tea", brand: "Assam" });
  outside.answers.get("11111111")!({ name: "Salt" });
  await button("Add to bill").click();
  const names = page.getByPlaceholder("Item name").elements() as HTMLInputElement[];
  expect(names.map(({ value }) => value)).toEqual(["Item 111111", "Tea"]);
});

it("puts the cursor into the name of a line that is added by hand", async () => {
  open({ business: { ...blank.business, sells: "services" } });
  await button("New sale").click();
  await button("Add manual line").click();
  await userEvent.keyboard("AC gas refill{Enter}");
  const names = page.getByPlaceholder("Item name").elements() as HTMLInputElement[];
  expect(names.map(({ value }) => value)).toEqual(["AC gas refill"]);
});

it("takes a typed code below the camera, and neither Ctrl+S there nor an arrow on the list sells anything", async () => {
  open({ products: [{ ...soap, barcode: "8901" }] });
  await button("New sale").click();
  await button("Scan a barcode to add an item").click();
  await userEvent.keyboard("8901{Enter}");
  await button("Scan a barcode to add an item").click();
  flushSync(() => handlerOf("form.save")!());
  expect(useBiz.getState().sales).toEqual([]);

  (page.getByLabelText("Add product").element() as HTMLElement).focus();
  await userEvent.keyboard("{ArrowDown}{ArrowDown}");
  await expect.element(page.getByLabelText("Quantity of Soap")).toHaveValue("1");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByLabelText("Quantity of Soap")).toHaveValue("2");
  await userEvent.keyboard("Soap{Enter}");
  await expect.element(page.getByLabelText("Quantity of Soap")).toHaveValue("3");
});

it("begins the next bill with what is scanned while the last receipt is shown, and prints nothing", async () => {
  const { scan } = typeEvery(100);
  open({ products: [{ ...soap, stock: 9, barcode: "8901030865275" }], sales: [aSale({ customer: "Meena" })] });
  await button(/^Meena/).click();
  await button("Receipt").click();
  await expect.element(button("Print / PDF")).toHaveFocus();
  await scan("8901030865275", "8901030865275");
  await expect.element(page.getByRole("dialog", { name: "Scan & sell" })).toHaveTextContent("2 items · ₹240");
});

it("begins the next bill with all that is scanned while the last one is being saved", async () => {
  const { scan } = typeEvery(100);
  let store = (_: boolean) => {};
  const whenStored = () => new Promise<boolean>((done) => (store = done));
  open({ products: [{ ...soap, stock: 9, barcode: "8901030865275" }], whenStored });
  await scan("8901030865275");
  await button(/^Review/).click();
  await button("Complete · ₹120").click();
  await scan("8901030865275", "8905556667771", "8901030865275");
  // The disk answers in the middle of a scan.
  await userEvent.keyboard("8901030");
  store(true);
  const counter = page.getByRole("dialog", { name: "Scan & sell" });
  await expect.element(counter).toHaveTextContent(/3 items · ₹240.*Soap₹120 × 2 = ₹240.*Item 667771/);
  await userEvent.keyboard("865275{Enter}");
  await expect.element(counter).toHaveTextContent("4 items · ₹360");
  expect(useBiz.getState().sales).toMatchObject([{ qty: 1, amount: 120 }]);
});

it("asks before a kitchen sells what it cannot make", async () => {
  open({
    business: { ...blank.business, workshop: "restaurant" },
    ingredients: [{ id: "oil", name: "Oil", stock: 0.25, unit: "l" }],
    recipes: { soap: [{ ingredientId: "oil", qty: 1 }] },
  });
  await startWithSoap();
  await button(/^Save sale/).click();
  await shows("0.25/1 l");
  expect(useBiz.getState().sales).toEqual([]);
  await button("Force sale anyway").click();
  await expect.element(page.getByRole("dialog", { name: "Receipt" })).toBeVisible();
  expect(useBiz.getState()).toMatchObject({
    sales: [{ customer: "Walk-in", amount: 120 }],
    ingredients: [{ stock: -0.75 }],
  });
});

it("says why a returned sale stays and why there is no picture, and asks before it deletes another sale", async () => {
  const returned = aSale({ id: "s1", customer: "Meena", productId: "gone", qty: 4, amount: 50 });
  open({ sales: [returned, aSale({ id: "s2", customer: "Ravi" })], creditNotes: [aCreditNote({ saleId: "s1" })] });
  await button(/^Meena/).click();
  await shows("Deleted item");
  await shows("4 × ₹12.50");
  await button("Delete").click();
  await shows("A return note is made against this.");
  await button("Receipt").click();
  await button("Download PNG").click();
  await shows("The file could not be made.");
  await userEvent.keyboard("{Escape}");

  await button(/^Ravi/).click();
  // The second half of a double press on a dialog that lay above it.
  button("Delete")
    .element()
    .dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 2 }));
  expect(useBiz.getState().sales).toHaveLength(2);
  const question = page.getByRole("alertdialog", { name: "Delete this sale?" });
  await button("Delete").click();
  await question.getByRole("button", { name: "Cancel" }).click();
  expect(useBiz.getState().sales).toHaveLength(2);
  await button("Delete").click();
  await question.getByRole("button", { name: "Delete" }).click();
  await expect.poll(() => useBiz.getState().sales).toEqual([returned]);
});

it("takes a scan on the page itself for the next customer's first item, whatever has the focus", async () => {
  open({ products: [{ ...soap, barcode: "8901030865275" }] });
  (button("Scan & sell").element() as HTMLElement).focus();
  await typeEvery(100).scan("8901030865275");
  await expect.element(page.getByRole("dialog", { name: "Scan & sell" })).toHaveTextContent("1 Item · ₹120");
});
