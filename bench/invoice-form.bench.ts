import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { INV_DESIGN_DEFAULTS } from "@/documents/design/defaults";
import { lineOf } from "@/test/busyShop/goods";
import { openBusyShop, stopwatch } from "./stopwatch";

/**
 * The screen that is used a hundred times a day. Aims: the form opens in 200 ms, a key answers in 50 ms, however many
 * lines the bill has, either preview follows in 300 ms, saving returns to the list in 200 ms, and no picture is dropped
 * while the list scrolls.
 */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, store, time, rows, add, goTo } = await openBusyShop(tools);
  const form = page.getByRole("dialog");
  const newInvoice = page.getByRole("button", { name: "New invoice" });
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };

  await time.page("opening the list", "/invoices", newInvoice);
  await time.scrolling("the list");
  rows.push(...(await measureFloor(tools)));

  await time.dialog(
    "opening the form, whose paper follows (aim: under 200)",
    () => press("F3"),
    () => press("Escape", "Escape"),
    page.getByRole("dialog").locator(".parts"),
  );
  await time.keys("slowest key while searching a party (aim: under 50)", "patil tr");
  await press("Enter");
  await time.keys("slowest key while searching an item", "toor dal");
  await press("Enter");
  await time.keys("slowest key in the quantity", "12");
  await press("Enter");
  await time.keys("slowest key in the rate", "118.5");
  await form.getByPlaceholder("Payment terms, warranty…").click();
  await time.keys("slowest key in the note", "15 days");
  await time.closing("saving, until the list shows (aim: under 200)", () => press("Control+s"));

  async function typeIntoBill(lines: number, beside: string) {
    await goTo("/more");
    await newInvoice.waitFor({ state: "detached" });
    // A prepared bill, as the assistant leaves one.
    const goods = tools.busyShop().products.slice(0, lines);
    const draft = JSON.stringify({ partyId: "con_29", items: goods.map((item) => lineOf(item, 2, item.price)) });
    await page.evaluate((text) => sessionStorage.setItem("ravelkit.ai.billDraft", text), draft);
    await goTo("/invoices");
    await form.getByLabel(`Item ${lines} name`).click();
    await press("Enter");
    const bill = `bill of ${lines} lines, ${beside}`;
    await time.keys(`slowest key in the quantity, ${bill}`, "125");
    await page.waitForTimeout(1000);
    const followed = await page.evaluateHandle(watchPreview);
    await time.work(`one key and the preview after it, ${bill}`, async () => {
      await press("Backspace");
      await followed.evaluate(({ after }) => after);
    });
    add(`the preview follows a key, ${bill} (aim: under 300)`, await followed.evaluate(({ after }) => after));
    await press("Enter", "Enter");
    await time.keys(`slowest key while searching an item, ${bill}`, "toor dal");
    await press("Escape", "Escape");
    await page.getByRole("button", { name: "Discard" }).click();
    await form.waitFor({ state: "detached" });
  }

  for (const lines of [5, 200]) await typeIntoBill(lines, "classic preview");
  await store.evaluate((biz, design) => biz.getState().setInvoiceDesign(design), INV_DESIGN_DEFAULTS);
  for (const lines of [5, 200]) await typeIntoBill(lines, "designed preview");
  await time.dialog(
    "opening the form with a designed preview (aim: under 200)",
    () => press("F3"),
    () => press("Escape", "Escape"),
  );
  return rows;
}

/** In the page: the milliseconds from the next key to the picture in which the preview has changed. */
function watchPreview() {
  const paper = document.querySelector(".plain-paper") ?? document.querySelector("iframe")!.contentDocument!.body;
  const after = new Promise<number>((resolve) => {
    let pressed = 0;
    addEventListener("keydown", (key) => (pressed = key.timeStamp), { once: true, capture: true });
    new MutationObserver((_, observer) => {
      observer.disconnect();
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - pressed)));
    }).observe(paper, { subtree: true, childList: true, characterData: true });
  });
  return { after };
}

/** What this machine can do at all, while it does whatever else it does. */
async function measureFloor(tools: Tools): Promise<Row[]> {
  const page = await tools.openPage();
  await page.setContent('<input><div style="height: 40000px"></div>');
  const { time, rows } = await stopwatch(page, tools);
  await time.scrolling("an empty page");
  await page.locator("input").click();
  await time.keys("slowest key in the only field of an empty page", "toor dal 49");
  await page.close();
  return rows;
}
