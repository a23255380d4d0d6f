/*
 * Takes a new wholesaler from an empty start to a printed bill, once by keyboard on a wide screen
 * and once by touch in Hindi, then checks that Indian scripts survive printing. The first two
 * tests go through the whole setup by hand; the third starts from a ready shop and writes its
 * invoice straight into the store. Each test checks the text that print returns, not just the bill
 * on screen.
 */
import { expect, test } from "./pages/app";
import { tabTo } from "./pages/keyboard";
import { pdfStart } from "./pages/pdf";
import { print } from "./pages/print";
import { openShop } from "./pages/shop";

const PIN = "482019";
const GSTIN = "27AAPFU0939F1ZV";

test.use({ viewport: { width: 1366, height: 920 } });

test("a new wholesaler prints the first bill within minutes of the first start, by keyboard alone", async ({
  page,
}, testInfo) => {
  const start = Date.now();
  const { keyboard } = page;
  // An empty string types nothing and just presses Enter, which is how a field is left blank and
  // passed.
  const enter = async (...typed: string[]) => {
    for (const text of typed) {
      await keyboard.type(text);
      await keyboard.press("Enter");
    }
  };
  await page.goto("/");
  await expect(page.getByRole("textbox", { name: "PIN", exact: true })).toBeFocused();
  await keyboard.type(PIN);
  await tabTo(page.getByRole("textbox", { name: "Confirm PIN" }));
  await enter(PIN);

  await expect(page.getByLabel("First name")).toBeFocused();
  await enter("Asha", "Navrangi");
  await keyboard.press("Enter");
  await expect(page.getByLabel("Business name")).toBeFocused();
  await enter("Navrangi Traders");
  await expect(page.getByLabel("Phone")).toBeFocused();
  // Six contact fields in their order on the page; the second and the fourth stay empty. The order
  // must match the form, because nothing here names the fields.
  await enter("9822012345", "", "14 Kapda Gali", "", "Pune", "Maharashtra");
  await expect(page.getByRole("textbox", { name: "GSTIN" })).toBeFocused();
  await enter(GSTIN, "navrangi@upi");
  await expect(page.getByRole("button", { name: "Start using Hatu Vesk" })).toBeFocused();
  await keyboard.press("Enter");
  await expect(page.getByRole("navigation").first()).toBeVisible();

  await keyboard.press("F3");
  const form = page.getByRole("dialog", { name: "New GST invoice" });
  await expect(form.getByPlaceholder("Search or enter customer name")).toBeFocused();
  await keyboard.type("Rangoli General Store");
  await tabTo(form.getByLabel("Item 1 name", { exact: true }));
  // Enter carries the focus from name to quantity to rate and on to the next item's name, so this
  // makes two rows: 6 at 2150 and 4 at 3960. That is 12,900 + 15,840 = 28,740, and with 18% tax
  // 33,913.20.
  await enter("Washing Powder 25 kg", "6", "2150", "LED Bulb 9 W, box of 50", "4");
  // No Enter follows: the preview must already count this rate while the caret is still in its
  // field, and Control+s below must save it from there.
  await keyboard.type("3960");
  await expect(form.getByRole("button", { name: "Save invoice INV-0001" })).toBeEnabled();
  await expect(form.getByRole("region", { name: "Invoice Preview" })).toContainText("Grand Total₹33,913.20");
  // PICTURES=1 takes the picture of the README anew.
  if (process.env.PICTURES) await page.screenshot({ path: "docs/invoice-form.png" });
  await keyboard.press("Control+s");
  await expect(form).toBeHidden();

  const bill = page.getByRole("article");
  await expect(bill).toContainText("INV-0001 · Rangoli General Store");
  await expect(bill).toContainText("₹33,913.20");
  const printButton = bill.getByRole("button", { name: "Print / PDF" });
  await expect(printButton).toBeFocused();
  const paper = await print(printButton, () => keyboard.press("Enter"));
  expect(paper).toContain("Navrangi Traders");
  expect(paper).toContain("33,913.20");
  // The time is noted in the report and not tested, so a slow machine does not fail the test.
  testInfo.annotations.push({ type: "first start to printed bill", description: `${Date.now() - start} ms` });
});

test.describe("on a phone", () => {
  test.use({ viewport: { width: 360, height: 740 }, hasTouch: true, isMobile: true });

  test("a new wholesaler prints the first bill in Hindi with one thumb, and adds the GSTIN that she left out", async ({
    page,
  }) => {
    const tap = (name: string) => page.getByRole("button", { name, exact: true }).tap();
    const goOn = async (title: string) => {
      // A click instead of a tap: taps that follow each other quickly would count as a double tap.
      await page.getByRole("button", { name: "आगे बढ़ें" }).click();
      await expect(page.getByRole("heading", { name: title })).toBeVisible();
    };
    await page.goto("/");
    for (const digit of PIN) await tap(digit);
    // Directs the same on-screen digits to the second field; without this tap they would not count
    // as the confirmation.
    await page.getByLabel("Confirm PIN").tap();
    for (const digit of PIN) await tap(digit);
    await tap("Create secure vault");
    await page.getByLabel("First name").fill("आशा");
    await tap("हिन्दी");
    await goOn("आपका काम किस तरह का है?");
    await goOn("अपने बिज़नेस का नाम लिखें");
    await page.getByRole("textbox", { name: "बिज़नेस का नाम" }).fill("नवरंगी ट्रेडर्स");
    await goOn("पार्टियाँ आपसे कहाँ संपर्क करें?");
    await goOn("GST और पेमेंट");
    // The field stays blank. Setup may go on without it, but its description has to say that a GST
    // bill needs the number.
    await expect(page.getByRole("textbox", { name: "GSTIN" })).toHaveAccessibleDescription(
      /GST बिल के लिए GSTIN ज़रूरी है/,
    );
    await goOn("लोगो और दस्तखत");
    await tap("Hatu Vesk शुरू करें");

    const bills = page.getByRole("navigation").last().getByRole("link", { name: "बिल" });
    await bills.tap();
    await page.getByRole("main").locator('[href$="#gstin"]').tap();
    // The link must land in the field itself, since the number is typed below without a tap on it.
    await expect(page.getByRole("textbox", { name: "GSTIN" })).toBeFocused();
    await page.keyboard.type(GSTIN);
    await page.getByRole("navigation").last().getByRole("link", { name: "होम" }).tap();
    await page.getByRole("main").getByRole("link", { name: "नया बिल" }).first().tap();
    const form = page.getByRole("dialog");
    await form.getByPlaceholder("Search or enter customer name").fill("Rangoli General Store");
    await form.getByLabel("Item 1 name", { exact: true }).fill("Basmati Rice 25 kg");
    await form.getByLabel("मात्रा").fill("6");
    await form.getByLabel("रेट", { exact: true }).fill("2150");
    await form.getByRole("button", { name: "Save invoice INV-0001" }).tap();

    const bill = page.getByRole("article");
    // 6 × 2150 = 12,900, and 18% tax adds 2,322, which gives 15,222.
    await expect(bill).toContainText("₹15,222");
    expect(await print(bill.getByRole("button", { name: "Print / PDF" }), (button) => button.tap())).toContain(
      "15,222",
    );
  });
});

test("names in Hindi and Bengali stand on the printed bill and in the PDF as they are written", async ({ page }) => {
  const store = await openShop(page, "नवरंगी ट्रेडर्स");
  // This function runs in the browser and cannot see the constants of the test, so the GSTIN is
  // handed over as an argument.
  await store.evaluate((biz, gstin) => {
    biz.getState().setBusiness({ gstin, city: "पुणे", state: "Maharashtra" });
    biz.getState().addInvoice({
      date: "2026-07-17",
      billTo: "শ্রী দুর্গা ভাণ্ডার",
      items: [{ name: "बासमती चावल 25 किलो", qty: 2, unit: "bag", rate: 2150, gstRate: 5 }],
      taxType: "cgst-sgst",
    });
  }, GSTIN);
  await page.getByRole("link", { name: "Invoices" }).first().click();
  const bill = page.getByRole("article");
  const paper = await print(bill.getByRole("button", { name: "Print / PDF" }));
  for (const name of ["नवरंगी ट्रेडर्स", "শ্রী দুর্গা ভাণ্ডার", "बासमती चावल 25 किलो"]) expect(paper).toContain(name);

  // A PDF file begins with these five characters, which tells a real document from, say, an error
  // page.
  expect(await pdfStart(bill.getByRole("button", { name: "WhatsApp PDF" }))).toBe("%PDF-");
});
