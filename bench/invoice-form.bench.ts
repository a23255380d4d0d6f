import type { JSHandle, Page } from "playwright";
import type { Row, Tools } from "../scripts/bench.mjs";
import { untilClosed } from "./answers";
import type { useBiz } from "@/store/useBiz";

const BILLS = 50_000;
const PIN = "482019";

/** Finds the program's own store among the modules of the page. A text, since Vite rewrites the imports of this file. */
const FIND_STORE = `(async () => {
  for (const file of document.querySelectorAll("script[src], link[rel=modulepreload]")) {
    const store = Object.values(await import(file.src || file.href)).find((value) => value?.getState?.().addInvoice);
    if (store) return store;
  }
})()`;

/**
 * The screen that is used a hundred times a day, in the books of a busy wholesaler, in a real browser. Every time runs
 * from the press to the picture that answers it. Aims: the form opens in 200 ms, a key answers in 50 ms, however many
 * lines the bill has, saving returns to the list in 200 ms, and no picture is dropped while the list scrolls.
 */
export async function measure({ address, openPage, median }: Tools): Promise<Row[]> {
  const page = await openPage();
  await page.setViewportSize({ width: 1366, height: 768 });
  await page.goto(address);
  const store = (await page.evaluateHandle(FIND_STORE)) as JSHandle<typeof useBiz>;
  await store.evaluate(fillBooks, { bills: BILLS, pin: PIN });
  // The next morning.
  await page.reload();
  await page.getByLabel("PIN", { exact: true }).fill(PIN);
  await page.keyboard.press("Enter");
  await page.evaluate(watchAnswers);
  const rows: Row[] = [];
  const add = (what: string, value: number, unit = "ms") => rows.push({ what, value, unit });

  const form = page.getByRole("dialog");
  const invoices = page.getByRole("link", { name: "Invoices" }).first();
  await invoices.click();
  await page.getByRole("button", { name: "New invoice" }).waitFor();
  await page.waitForTimeout(2000);

  const { dropped, longest } = await scroll(page);
  const floor = await measureFloor(openPage);
  add("the same on an empty page: pictures dropped", floor.dropped, "");
  add("slowest key in the only field of an empty page", floor.key);
  add("pictures dropped in 2 s of scrolling the list (aim: 0)", dropped, "");
  add("longest wait for a picture meanwhile", longest);

  add(
    "opening the form (aim: under 200)",
    await median(5, async () => {
      const time = await answer(page, () => page.keyboard.press("F3"));
      await page.keyboard.press("Escape");
      await page.keyboard.press("Escape");
      await form.waitFor({ state: "detached" });
      return time;
    }),
  );

  await page.keyboard.press("F3");
  add("slowest key while searching a party (aim: under 50)", await slowestKey(page, "party 29"));
  await page.keyboard.press("Enter");
  add("slowest key while searching an item", await slowestKey(page, "dal 49"));
  await page.keyboard.press("Enter");
  add("slowest key in the quantity", await slowestKey(page, "125"));
  await page.keyboard.press("Enter");
  add("slowest key in the rate", await slowestKey(page, "1180.5"));
  await form.getByPlaceholder("Payment terms, warranty…").click();
  add("slowest key in the note", await slowestKey(page, "15 days"));
  add("saving, until the list shows (aim: under 200)", await untilClosed(page, () => page.keyboard.press("Control+s")));
  await form.waitFor({ state: "detached" });

  for (const lines of [5, 200]) {
    await page.getByRole("link", { name: "Home" }).first().click();
    await page.evaluate(leaveDraft, lines);
    await invoices.click();
    await form.getByLabel(`Item ${lines} name`).click();
    await page.keyboard.press("Enter");
    add(`slowest key in the quantity, bill of ${lines} lines`, await slowestKey(page, "125"));
    await page.keyboard.press("Enter");
    await page.keyboard.press("Enter");
    add(`slowest key while searching an item, bill of ${lines} lines`, await slowestKey(page, "dal 49"));
    await page.keyboard.press("Escape");
    await page.keyboard.press("Escape");
    await page.getByRole("button", { name: "Discard" }).click();
    await form.waitFor({ state: "detached" });
  }

  await page.close();
  return rows;
}

/** What this machine can do at all, while it does whatever else it does. */
async function measureFloor(openPage: Tools["openPage"]) {
  const page = await openPage();
  await page.setContent('<input autofocus><div style="height: 40000px"></div>');
  await page.evaluate(watchAnswers);
  const { dropped } = await scroll(page);
  await page.locator("input").click();
  const key = await slowestKey(page, "toor dal 49");
  await page.close();
  return { dropped, key };
}

declare global {
  interface Window {
    /** The times from each press to the picture that answered it. */
    answers: number[];
  }
}

function watchAnswers() {
  window.answers = [];
  const watch = (event: Event) =>
    requestAnimationFrame(() => setTimeout(() => window.answers.push(performance.now() - event.timeStamp)));
  window.addEventListener("keydown", watch, { capture: true });
}

async function answer(page: Page, press: () => Promise<void>): Promise<number> {
  await page.evaluate(() => void (window.answers = []));
  await press();
  await page.waitForFunction(() => window.answers.length > 0);
  return page.evaluate(() => Math.max(...window.answers));
}

async function slowestKey(page: Page, text: string): Promise<number> {
  const times = [];
  for (const key of text) times.push(await answer(page, () => page.keyboard.press(key === " " ? "Space" : key)));
  return Math.max(...times);
}

/** Turns the wheel as a hurried hand does, and looks at the time between pictures. */
async function scroll(page: Page) {
  await page.mouse.move(700, 500);
  await page.evaluate(() => {
    window.answers = [];
    let last = performance.now();
    const until = last + 2000;
    const next = (now: number) => {
      window.answers.push(now - last);
      last = now;
      if (now < until) requestAnimationFrame(next);
    };
    requestAnimationFrame(next);
  });
  for (let turn = 0; turn < 60; turn++) {
    await page.mouse.wheel(0, 200);
    await page.waitForTimeout(33);
  }
  const gaps = await page.evaluate(() => window.answers.slice(2));
  // A picture is due every 16.7 ms.
  const dropped = gaps.reduce((sum, gap) => sum + Math.max(0, Math.round(gap / 16.7) - 1), 0);
  return { dropped, longest: Math.max(...gaps) };
}

/** Leaves a prepared bill for the invoice form, as the assistant does. */
function leaveDraft(lines: number) {
  const items = Array.from({ length: lines }, (_, at) => ({
    productId: `p_${at}`,
    name: `Toor Dal ${at}`,
    qty: 2,
    rate: 1000 + at,
    gstRate: 5,
    hsn: "07136000",
  }));
  sessionStorage.setItem("ravelkit.ai.billDraft", JSON.stringify({ partyId: "con_29", items }));
}

/** Opens a shop whose books hold 5,000 items, 3,000 parties and many bills. Runs in the page. */
async function fillBooks(biz: typeof useBiz, { bills, pin }: { bills: number; pin: string }) {
  const act = biz.getState();
  await act.setupPin(pin);
  await act.createBusiness({
    name: "Navrangi Traders",
    type: "Wholesale",
    gstin: "27AAAPN0000A1ZU",
    sells: "products",
  });
  const phone = (party: number) => String(9_000_000_000 + party);
  const numbers = Array.from({ length: bills }, (_, at) => bills - at);
  biz.setState({
    contacts: Array.from({ length: 3000 }, (_, at) => ({
      id: `con_${at}`,
      name: `Party ${at}`,
      phone: phone(at),
      address: `${at} Market Yard, Pune`,
      priceTier: "wholesale" as const,
      extraDiscount: 2,
    })),
    products: Array.from({ length: 5000 }, (_, at) => ({
      id: `p_${at}`,
      kind: "product" as const,
      status: "active",
      name: `Toor Dal ${at}`,
      price: 1000 + at,
      gstRate: 5,
      hsn: "07136000",
      stock: 100_000,
      ...(at % 10 === 0 && { scheme: { buy: 10, free: 1 } }),
    })),
    sales: numbers.map((at) => ({
      id: `sale_${at}`,
      invoiceId: `inv_${at}`,
      date: "2026-07-17",
      time: "11:30",
      customer: `Party ${at % 3000}`,
      custPhone: phone(at % 3000),
      amount: 2100,
      cost: 1800,
      mode: "credit",
      collected: at % 3 > 0,
    })),
    invoices: numbers.map((at) => ({
      id: `inv_${at}`,
      no: `INV-${at}`,
      saleId: `sale_${at}`,
      date: "2026-07-17",
      fy: "2026-27",
      billTo: `Party ${at % 3000}`,
      billPhone: phone(at % 3000),
      billEmail: at % 4 ? "" : "shop@example.com",
      items: [{ name: `Toor Dal ${at % 5000}`, qty: 2, rate: 1000, gstRate: 5 }],
      taxType: "cgst-sgst" as const,
    })),
  });
  if (!(await act.flushSave())) throw new Error("The business was not saved.");
}
