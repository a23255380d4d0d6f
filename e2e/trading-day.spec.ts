import type { Page } from "@playwright/test";
import { aParty, aProduct } from "../src/test/builders";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { countShelf, scan } from "./pages/inventory";
import { tabTo } from "./pages/keyboard";
import { expectBalance, openKhata, PARTY } from "./pages/khata";
import { billOrder, bookOrder, openOrders, orderCard } from "./pages/orders";
import { expectKhata, openSupplierKhata, payByCheque, returnToSupplier, typePurchase } from "./pages/purchases";
import { openShop, storeOf, unlock } from "./pages/shop";
import { visit } from "./pages/tour";

const SOAP = { name: "Bath Soap 100 g", barcode: "8901030865275" };
const RICE = { name: "Basmati Rice", barcode: "4006381333931" };
const BATCH = { no: "B2611", exp: "2099-03" };
const OLD_BATCH = { no: "A2604", exp: "2098-01" };

test("a day of buying, selling, returns and a count ends with stock, due and khata right to the paisa", async ({
  page,
}) => {
  await openInTheMorning(page);
  await test.step("boxes are bought, with a free one", () => buySoap(page));
  await test.step("an order is billed in two parts", () => deliverOrder(page));
  await test.step("the counter sells on udhar by keys alone", () => sellByScanner(page));
  await test.step("loose pieces of an invoiced box come back", () => takeSoapBack(page));
  await test.step("the supplier gets a cheque less TDS, and one box", () => settleWithSupplier(page));
  await test.step("two soaps are missing on the shelf", () => countStock(page));
  await expectTheEvening(page);

  await page.getByRole("button", { name: "Log out" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Log out" }).click();
  await unlock(page);
  await expectTheEvening(page);
  await page.reload();
  await unlock(page);
  await expectTheEvening(page);

  await test.step("deleting the supplier's bill takes out only what did not go back", async () => {
    await page.getByRole("tab", { name: "Bills" }).click();
    await page.getByRole("button", { name: "Delete bill R-1182" }).click();
    const question = page.getByRole("alertdialog");
    await expect(question).toContainText("The ₹2,000 paid with it leaves the khata too.");
    await question.getByRole("button", { name: "Delete bill" }).click();
    await expect(page.getByText("No purchase bills yet")).toBeVisible();
    expect(await soapOf(page)).toMatchObject({ stock: 208 - (792 - 72) });
  });
});

/** 208 soaps of an old batch, 84 bags of rice, and a party of Ravi's that gets 2 % off and owes nothing. */
async function openInTheMorning(page: Page) {
  const store = await openShop(page);
  const inBoxes = { unit: "pcs", pack: { unit: "box", size: 72 } };
  const inBatches = { batchTrack: true, batches: [{ ...OLD_BATCH, qty: 208 }] };
  const records = {
    staff: [{ id: "ravi", name: "Ravi", status: "active" as const }],
    contacts: [aParty({ name: PARTY, beat: "Camp", salesmanId: "ravi", priceTier: "wholesale", extraDiscount: 2 })],
    products: [
      aProduct({ ...SOAP, ...inBoxes, ...inBatches, price: 24.5, gstRate: 18, stock: 208 }),
      aProduct({ ...RICE, price: 2150, gstRate: 5, stock: 84 }),
    ],
  };
  await store.evaluate((biz, filled) => {
    biz.getState().setBusiness({ gstin: "27AAAPN0000A1ZU" });
    biz.setState(filled);
  }, records);
}

const soapOf = async (page: Page) => (await storeOf(page)).evaluate((biz) => biz.getState().products[0]);

const leftOfTheNewBatch = (qty: number) => ({ stock: qty, batches: [{ ...BATCH, qty }, { ...OLD_BATCH, qty: 0 }] }); // prettier-ignore

/** The stock of soap and of rice, and what the party owes. */
const books = async (page: Page) =>
  (await storeOf(page)).evaluate((biz) => {
    const { products, contacts } = biz.getState();
    return { stock: products.map(({ stock }) => stock), due: biz.books.due(contacts[0]) };
  });

async function buySoap(page: Page) {
  const form = await typePurchase(page, {
    supplier: { name: "Kesar Mills", phone: "+91 98000 00369", gstin: "27aabpr0000b1zn" },
    billNo: "R-1182",
    lines: [
      { item: SOAP.name, qty: 10, unit: "pack", rate: 1440.6, batch: BATCH },
      { item: SOAP.name, qty: 1, unit: "pack", free: true, batch: BATCH },
    ],
    paid: { amount: 2000, by: "UPI" },
  });
  // ₹14,406 and twice ₹1,296.54 of GST.
  await expect(form).toContainText("Bill total ₹16,999.08 · to pay ₹14,999.08");
  await expectAccessible(page);
  await form.getByRole("button", { name: "Save bill" }).click();
  await expect(page.getByText("1 bill · ₹14,999.08 to pay suppliers.")).toBeVisible();
  // ₹14,406 over 792 pieces.
  expect(await soapOf(page)).toMatchObject({ stock: 1000, cost: 18.19, supplierPhone: "9800000369" });
}

async function deliverOrder(page: Page) {
  const no = await bookOrder(page, `${PARTY} · Camp`, [["soap", 10], ["rice", 2]]); // prettier-ignore
  const order = orderCard(page, `${PARTY} · SO-0001`);
  await expect(page.getByText("1 pending · ₹24,823.60 to deliver")).toBeVisible();
  expect(await books(page)).toEqual({ stock: [1000, 84], due: 0 });

  // Less 2 %: four boxes are ₹6,914.88 and twice ₹622.34, the rice ₹4,214 and twice ₹105.35.
  await billOrder(page, no, 4);
  expect(await books(page)).toEqual({ stock: [712, 82], due: 12_584.26 });
  await openOrders(page);
  await expect(order).toContainText("Part sentBath Soap 100 g6 of 10 left boxBasmati Rice× 2Pending ₹12,239.34");
  await expect(order.getByRole("listitem").last()).toHaveCSS("text-decoration-line", "line-through");

  // Six boxes are ₹10,372.32 and twice ₹933.51.
  await billOrder(page, no);
  expect(await books(page)).toEqual({ stock: [280, 82], due: 24_823.6 });
  await openOrders(page, "Done");
  await expect(order).toContainText(/Delivered.*2 invoices/);
  await expect(order.getByRole("button")).toHaveCount(0);
  await openOrders(page, "Salesmen");
  const ravi = page.getByRole("row", { name: "Ravi" }).getByRole("cell");
  await expect(ravi).toHaveText(["Ravi", "1", "1 · ₹24,823.60", "₹24,823.60", "₹0", "₹24,823.60", "–"]);
}

async function sellByScanner(page: Page) {
  const counter = page.getByRole("dialog", { name: "Scan & sell" });
  await page.keyboard.press("F2");
  await expect(counter.getByLabel("Barcode")).toBeFocused();
  await scan(page, SOAP.barcode, RICE.barcode, SOAP.barcode, SOAP.barcode);
  await expect(counter).toContainText("4 items · ₹2223.50");
  await page.keyboard.press("Control+s");
  await expect(counter.getByLabel("Customer name")).toBeFocused();
  await page.keyboard.type(PARTY);
  await tabTo(counter.getByRole("button", { name: "Credit" }));
  await page.keyboard.press("Space");
  await page.keyboard.press("Control+s");
  await expect(page.getByRole("dialog", { name: "Receipt" })).toContainText(
    "PaymentCREDITBath Soap 100 g × 3₹73.50Basmati Rice × 1₹2,150Total₹2,223.50",
  );
  await page.keyboard.press("Escape");
  expect(await books(page)).toEqual({ stock: [277, 81], due: 27_047.1 });
}

async function takeSoapBack(page: Page) {
  await page.getByRole("button", { name: "₹12,239.34" }).click();
  await page.getByRole("button", { name: "Return", exact: true }).click();
  const form = page.getByRole("dialog", { name: "Return / credit note · INV-0002" });
  await form.getByLabel(`Return quantity for ${SOAP.name}`).fill("5");
  // ₹122.50 less ₹2.45, and twice ₹10.80.
  await expect(form).toContainText(`Off ${PARTY}'s udhar₹141.65`);
  await page.keyboard.press("Control+s");
  await expect(form).toBeHidden();
  await expect(page.getByRole("list", { name: "Credit notes" })).toContainText("−₹141.65");
  expect(await books(page)).toEqual({ stock: [282, 81], due: 26_905.45 });
}

async function settleWithSupplier(page: Page) {
  await visit(page, { path: "/purchases" });
  const khata = await openSupplierKhata(page, "Kesar Mills");
  await payByCheque(khata, { amount: 10_000, no: "04512", tds: 14.41 });
  await expect(khata).toContainText("Cheque number is the 6 digits at the bottom left of the cheque.");
  await expectAccessible(page);
  await khata.getByLabel("Cheque number").fill("00-45 129");
  await page.keyboard.press("Control+s");
  await expect(khata.getByLabel("Amount paid to supplier")).toHaveValue("");
  await page.keyboard.press("Escape");

  // ₹1,440.60 and twice ₹129.65.
  await returnToSupplier(page, "R-1182", SOAP.name, 1);
  await expect(page.getByRole("list", { name: "Debit notes" })).toContainText("−₹1,699.90");
  expect(await soapOf(page)).toMatchObject(leftOfTheNewBatch(210));
}

async function countStock(page: Page) {
  await visit(page, { path: "/inventory" });
  await countShelf(page, [
    { code: SOAP.barcode, name: SOAP.name, qty: 208 },
    { code: RICE.barcode, name: RICE.name, qty: 81 },
  ]);
  await expect(page.getByText("Stock count saved: 1 item corrected")).toBeVisible();
}

/** Ends on the page of purchases. */
async function expectTheEvening(page: Page) {
  // Soap: 208 + 792 − 720 − 3 + 5 − 72 − 2, the old batch sold first. Due: 12,584.26 + 12,239.34 + 2,223.50 − 141.65.
  expect(await books(page)).toEqual({ stock: [208, 81], due: 26_905.45 });
  expect(await soapOf(page)).toMatchObject(leftOfTheNewBatch(208));
  await expectBalance(await openKhata(page), "₹26,905.45");
  await page.keyboard.press("Escape");

  await visit(page, { path: "/purchases" });
  await expectKhata(await openSupplierKhata(page, "Kesar Mills"), [
    ["Bill R-1182", "₹16,999.08", "", "₹16,999.08"],
    ["Paid with bill (UPI)", "", "₹2,000", "₹14,999.08"],
    ["CHEQUE · Chq 004512 (not cleared)", "", "₹10,000", "₹4,999.08"],
    ["TDS u/s 194Q", "", "₹14.41", "₹4,984.67"],
    ["Return DN-0001", "", "₹1,699.90", "₹3,284.77"],
  ]);
  await page.keyboard.press("Escape");
}
