import { storeOf } from "../e2e/pages/shop";
import type { Row, Tools } from "../scripts/bench.mjs";
import { stopwatch } from "./stopwatch";

/** The dashboard of the busy shop: in the morning, and each time that one comes back to it after a bill. */
export async function measure(tools: Tools): Promise<Row[]> {
  const page = await tools.openLockedShop({ team: 200 });
  const store = await storeOf(page);
  const { time, rows, add, pause } = await stopwatch(page, tools);
  const tiles = page.locator(".home-tiles");
  const menu = (name: string) => page.getByRole("navigation").getByRole("link", { name });

  // Deciphering the business comes before this; `vault.bench.ts` times it.
  const morning = await store.evaluateHandle((biz) => ({
    took: new Promise<number>((resolve) => {
      const stop = biz.subscribe(({ locked }) => {
        if (locked) return;
        stop();
        const began = performance.now();
        const look = () =>
          document.querySelector(".home-tiles")
            ? setTimeout(() => resolve(performance.now() - began))
            : requestAnimationFrame(look);
        requestAnimationFrame(look);
      });
    }),
  }));
  await page.keyboard.press("Enter");
  add("from unlocked to the dashboard (aim: under 300)", await morning.evaluate(({ took }) => took));

  for (const turn of ["first", "second", "third"]) {
    await menu("Settings").click();
    await store.evaluate((biz) => {
      const { invoices, addInvoice } = biz.getState();
      addInvoice({ ...invoices[0], saleId: undefined }, { mode: "credit" });
    });
    await pause();
    await time.press(`back after the ${turn} new bill (aim: under 100)`, () => menu("Home").click(), tiles);
  }
  return rows;
}
