/*
 * Bills the same filled shop twice, once by keyboard on a wide screen and once by touch on a
 * phone. Both tests put parties and goods straight into the store, work through the invoice form,
 * and read the store again to compare it with the screen. The first follows one bill through to
 * its deletion, which must bring back the figures of the start; the second changes the buyer
 * half-way.
 */
import type { JSHandle } from "@playwright/test";
import type { useBiz } from "../src/store/useBiz";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { print } from "./pages/print";
import { openShop } from "./pages/shop";

/**
 * The store lives in the page. Callbacks given to evaluate run there, and their results come back
 * as copies.
 */
type Store = JSHandle<typeof useBiz>;

/** A wholesale party with an old balance, and goods in packs, batches and two godowns. */
async function fillShop(store: Store) {
  // The soap ties the cases together: 1296 pieces in all, of which 500 lie in the godown gd1 and
  // 200 belong to batch B7, sold in boxes of 72 with 6 pieces free for each 72.
  await store.evaluate((biz) => {
    biz.getState().setBusiness({ gstin: "27AAAPN0000A1ZU", upiId: "navrangi@upi" });
    biz.setState({
      godowns: [{ id: "gd1", name: "Sector 5" }],
      contacts: [
        {
          id: "con1",
          name: "Rangoli General Store",
          phone: "9800000147",
          gstin: "27AABPR0000B1ZN",
          priceTier: "wholesale",
          extraDiscount: 2,
          creditLimit: 30_000,
          openingBalance: 18_640,
        },
      ],
      products: [
        { id: "rice", kind: "product", name: "Basmati Rice 25 kg", price: 2150, gstRate: 5, unit: "bag", stock: 84 },
        {
          id: "soap",
          kind: "product",
          name: "Bath Soap 100 g",
          price: 24.5,
          gstRate: 18,
          hsn: "34011190",
          unit: "pcs",
          pack: { unit: "box", size: 72 },
          scheme: { buy: 72, free: 6 },
          batchTrack: true,
          batches: [{ no: "B7", exp: "2099-03", qty: 200 }],
          stock: 1296,
          stockAt: { gd1: 500 },
        },
      ],
    });
  });
}

/**
 * The due is worked out by the store's own books, while the stock figures are read from the
 * product in total, by godown and by batch, so a wrong split shows even when the total is right.
 */
const khataAndStock = (store: Store) =>
  store.evaluate((biz) => {
    const { contacts, products } = biz.getState();
    const soap = products.find(({ id }) => id === "soap")!;
    return {
      due: biz.books.due(contacts[0]),
      rice: products.find(({ id }) => id === "rice")!.stock,
      soap: soap.stock,
      inSector5: soap.stockAt?.gd1,
      inBatch: soap.batches?.[0].qty,
    };
  });

/**
 * The same figures as fillShop puts in; deleting the bill has to lead back to them.
 */
const before = { due: 18_640, rice: 84, soap: 1296, inSector5: 500, inBatch: 200 };

test("a bill typed without touching the mouse leaves khata and stock right to the paisa", async ({ page }) => {
  const store = await openShop(page);
  await fillShop(store);
  const { keyboard } = page;

  await keyboard.press("F3");
  const form = page.getByRole("dialog", { name: "New GST invoice" });
  await expect(form.getByPlaceholder("Search or enter customer name")).toBeFocused();
  await keyboard.type("rang");
  await keyboard.press("Enter");
  // The 2 counts boxes, so 144 pieces are sold, while the 6 counts bags of rice. Each key is
  // awaited before the next, as the focus moves on with Enter.
  for (const key of ["soap", "Enter", "2", "Enter", "Enter", "rice", "Enter", "6", "Enter"])
    await (key === "Enter" ? keyboard.press(key) : keyboard.type(key));
  await expect(form.getByRole("listitem").getByText("Bath Soap 100 g (free, 72+6)")).toBeVisible();
  // 144 pieces hold the scheme's 72 twice, which gives 2 × 6 free.
  await expect(form.getByText("12 pcs free")).toBeVisible();

  // The first item is the soap that is paid for; the free soap is listed as an item of its own.
  await form.getByRole("button", { name: "More fields for this item" }).first().press("Enter");
  await form.getByRole("combobox", { name: "Batch" }).selectOption("B7");
  await form.getByLabel("Dispatch from").selectOption("Sector 5");
  await form.getByRole("radio", { name: "Part paid" }).press("Space");
  await form.getByLabel("Amount received now").fill("5000");
  // Soap: 2 × 1764 less 2% is 3457.44, with 18% GST 4079.78. Rice: 6 × 2150 less 2% is 12,642,
  // with 5% GST 13,274.10. Together 17,353.88; less the 5000 received, 12,353.88 is owed, and the
  // old 18,640 makes it 30,993.88.
  await expect(
    form.getByText("Goes to udhar: ₹12,353.88 · khata of Rangoli General Store after this ₹30,993.88"),
  ).toBeVisible();
  await expect(form.getByText("Crosses Rangoli General Store's credit limit of ₹30,000. You can still save.")).toBeVisible(); // prettier-ignore
  await expectAccessible(page);

  // Neither a stray Escape nor the back button loses the typed bill.
  for (const leave of [() => keyboard.press("Escape"), () => page.evaluate(() => history.back())]) {
    // Both ways out must raise the question, and the form must outlast both, since it is saved
    // just below.
    await leave();
    await page.getByRole("button", { name: "Keep typing" }).press("Enter");
  }
  await keyboard.press("Control+s");
  await expect(form).toBeHidden();

  const bill = page.getByRole("article");
  await expect(bill).toContainText("INV-0001 · Rangoli General Store");
  // The amount and "Due" stand in neighbouring elements, whose texts are joined without a space.
  await expect(bill).toContainText("₹17,353.88Due ₹12,353.88");
  // The total and the godown each lose 156 pieces, the 144 sold and the 12 free. The batch loses
  // only the 144, from 200 to 56.
  const sold = { due: 30_993.88, rice: 78, soap: 1140, inSector5: 344, inBatch: 56 };
  expect(await khataAndStock(store)).toEqual(sold);

  expect(await print(bill.getByRole("button", { name: "Print / PDF" }))).toContain("17,353.88");

  await bill.getByRole("button", { name: "Delete invoice" }).click();
  await page.getByRole("button", { name: "Invoice + sale" }).click();
  await expect(page.getByText("No invoices yet")).toBeVisible();
  expect(await khataAndStock(store)).toEqual(before);
});

test.describe("on a phone", () => {
  // tap() works only in a context with touch.
  test.use({ viewport: { width: 360, height: 740 }, hasTouch: true, isMobile: true });

  test("the next buyer gets neither the prices nor the GSTIN of the one before", async ({ page }) => {
    const store = await openShop(page);
    await fillShop(store);
    // This party has no phone, GSTIN, price tier or discount, so anything of that kind on its bill
    // would come from the first buyer.
    await store.evaluate((biz) => biz.getState().crmAdd("contacts", { name: "Do Bhai Mart" }));
    await page.getByRole("link", { name: "Invoices" }).first().tap();
    await page.getByRole("button", { name: "New invoice" }).first().tap();

    const form = page.getByRole("dialog");
    const buyer = form.getByPlaceholder("Search or enter customer name");
    await buyer.tap();
    await form.getByRole("option", { name: "Rangoli" }).tap();
    await page.keyboard.type("soap");
    await form.getByRole("option", { name: "Bath Soap" }).tap();
    await expect(form.getByText("9800000147 · 27AABPR0000B1ZN")).toBeVisible();
    // The rate is for a box: 72 × 24.50.
    await expect(form.getByLabel("Rate")).toHaveValue("1764");

    await form.getByRole("button", { name: "Clear customer" }).tap();
    await form.getByRole("option", { name: "Do Bhai" }).tap();
    await expect(form.getByText("Phone, GSTIN, address")).toBeVisible();
    await expectAccessible(page);
    await form.getByRole("button", { name: "Save invoice INV-0001" }).tap();
    await expect(page.getByRole("article")).toContainText("Do Bhai Mart");
    const invoice = await store.evaluate((biz) => biz.getState().invoices[0]);
    // The empty strings show that the first buyer's phone and GSTIN were cleared, and the missing
    // discPct that the 2% discount went with them.
    expect(invoice).toMatchObject({ billTo: "Do Bhai Mart", billPhone: "", billGstin: "", taxType: "cgst-sgst" });
    expect(invoice.items[0].discPct).toBeUndefined();
  });
});
