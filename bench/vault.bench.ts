import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { storeOf } from "../e2e/pages/shop";
import { PERSISTED_KEYS } from "@/store/records/document";
import { stopwatch } from "./stopwatch";

/**
 * Opening a business in the morning, and saving all of it. Aims: it opens within 3 s; the first save holds the page up
 * for 200 ms at most, a later one for 50 ms.
 */
export async function measure(tools: Tools): Promise<Row[]> {
  const all: Row[] = [];
  for (const bills of [2000, 50_000]) {
    const page = await tools.openLockedShop({ bills });
    const store = await storeOf(page);
    const { time, rows, add } = await stopwatch(page, tools);
    await time.press("unlock", () => page.keyboard.press("Enter"), page.getByRole("navigation"));

    const billAndSave = () =>
      store.evaluate(async (biz) => {
        const { invoices, addInvoice, flushSave } = biz.getState();
        addInvoice({ ...invoices[0], saleId: undefined }, { mode: "credit" });
        if (!(await flushSave())) throw new Error("The business was not saved.");
      });
    await time.work("first bill and save", billAndSave);
    await time.work("next bill and save", billAndSave);

    const floor = await store.evaluate((biz, keys) => {
      const text = JSON.stringify(keys.map((key) => biz.getState()[key]));
      const start = performance.now();
      JSON.parse(text);
      return { took: performance.now() - start, length: text.length };
    }, PERSISTED_KEYS);
    add("parsing its text alone, as a floor", floor.took);
    add("length of that text", floor.length / 1e6, "MB");
    all.push(...rows.map((row) => ({ ...row, what: `${bills.toLocaleString("en-IN")} bills: ${row.what}` })));
  }
  return all;
}
