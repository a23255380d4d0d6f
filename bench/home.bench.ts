import { storeOf } from "../e2e/pages/shop";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { stopwatch } from "./stopwatch";

/** The dashboard of the busy shop: in the morning, and each time that one comes back to it after a bill. */
export async function measure(tools: Tools): Promise<Row[]> {
  const page = await tools.openLockedShop({ team: 200 });
  const store = await storeOf(page);
  const { time, rows, add, pause } = await stopwatch(page, tools);
  // Not the tiles: their figures go on counting when the page stands.
  const lastCard = page.getByRole("region", { name: "Recent activity" });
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
    await time.press(`back after the ${turn} new bill (aim: under 100)`, menu("Home"), lastCard);
  }

  // The same, with no save under way beside the page.
  await store.evaluate((biz) => biz.getState().flushSave());
  await menu("Settings").click();
  await pause();
  await time.page("opening it when all is saved (aim: under 100)", "/", lastCard);
  return rows;
}
