/*
 * Times two dialogs: the return of an invoice and the counter, where a cart is filled to 100
 * lines, paid, and then opened once more as a return. The long bill at the end is the one the
 * counter has just made, found by the buyer's name typed there. Most steps go by keyboard, so they
 * rely on the dialog having put the focus in the right field.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

const CART_LINES = 100;

/** The counter and the return dialog: they open within 200 ms, a scan shows within 50, the receipt within 200. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, store, time, rows, goTo, pause } = await openBusyShop(tools);
  const { keyboard } = page;
  // Without `exact`, "Return" would also match longer names that contain it. A pattern is not
  // affected by it.
  const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true }).first();

  await goTo("/invoices");
  // Waiting for the button first keeps the page's own loading out of the dialog's time.
  await button("Return").waitFor();
  await time.dialog("opening the return of an invoice (aim: under 200)", button("Return"));
  await time.keys("slowest key in a returned quantity (aim: under 50)", "1.5");
  await keyboard.press("Escape");

  await goTo("/sales");
  await button("Scan & sell").waitFor();
  const field = page.getByRole("dialog").locator("input").first();
  // The browser takes its time to find no camera; until then a code can be typed.
  await time.dialog("opening the counter (aim: under 200)", button("Scan & sell"), undefined, field);
  // Products without a barcode give an empty list and so drop out. One code more than the cart
  // needs is taken, to have one that is still new.
  const codes = await store.evaluate(
    (biz, count) =>
      biz
        .getState()
        .products.flatMap(({ barcode }) => barcode || [])
        .slice(0, count),
    CART_LINES + 1,
  );
  for (const code of codes.slice(0, CART_LINES)) {
    // Puts in the whole code at once, without a key event for each digit, which fills the cart
    // faster.
    await keyboard.insertText(code);
    await keyboard.press("Enter");
  }
  // Code 100 is the 101st and not yet in the cart, while code 0 was scanned first. The second scan
  // therefore meets a cart that has grown by one line.
  for (const [what, code] of [
    ["a new item", codes[CART_LINES]],
    ["its first item again", codes[0]],
  ]) {
    await time.keys(`slowest digit of a code, ${what} (aim: under 50)`, code);
    await time.press(`a scan into a cart of 100 lines, ${what} (aim: under 50)`, () => keyboard.press("Enter"));
  }

  await time.press("on to payment", () => keyboard.press("Control+s"));
  await time.keys("slowest key in the buyer's name (aim: under 50)", "Asha Rao");
  const receipt = page.getByRole("dialog", { name: "Receipt" });
  await time.press('"Complete" until the receipt (aim: under 200)', () => keyboard.press("Control+s"), receipt);

  await keyboard.press("Escape");
  await pause();
  await page.getByRole("button", { name: /^Asha Rao/ }).click();
  await time.dialog("opening the return of those 100 lines (aim: under 200)", button("Return"));
  await time.keys("slowest key among them (aim: under 50)", "1.5");
  return rows;
}
