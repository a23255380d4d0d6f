import type { Row, Tools } from "../scripts/bench.mjs";
import { lineOf } from "@/test/busyShop/goods";
import { openBusyShop, stopwatch } from "./stopwatch";

/**
 * The screen that is used a hundred times a day. Aims: the form opens in 200 ms, a key answers in 50 ms, however many
 * lines the bill has, saving returns to the list in 200 ms, and no picture is dropped while the list scrolls.
 */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows, goTo } = await openBusyShop(tools);
  const form = page.getByRole("dialog");
  const newInvoice = page.getByRole("button", { name: "New invoice" });
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };

  await time.page("opening the list", "/invoices", newInvoice);
  await time.scrolling("the list");
  rows.push(...(await measureFloor(tools)));

  await time.dialog(
    "opening the form (aim: under 200)",
    () => press("F3"),
    () => press("Escape", "Escape"),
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

  for (const lines of [5, 200]) {
    await goTo("/more");
    await newInvoice.waitFor({ state: "detached" });
    // A prepared bill, as the assistant leaves one.
    const goods = tools.busyShop().products.slice(0, lines);
    const draft = JSON.stringify({ partyId: "con_29", items: goods.map((item) => lineOf(item, 2, item.price)) });
    await page.evaluate((text) => sessionStorage.setItem("ravelkit.ai.billDraft", text), draft);
    await goTo("/invoices");
    await form.getByLabel(`Item ${lines} name`).click();
    await press("Enter");
    await time.keys(`slowest key in the quantity, bill of ${lines} lines`, "125");
    await press("Enter", "Enter");
    await time.keys(`slowest key while searching an item, bill of ${lines} lines`, "toor dal");
    await press("Escape", "Escape");
    await page.getByRole("button", { name: "Discard" }).click();
    await form.waitFor({ state: "detached" });
  }
  return rows;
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
