import { ROUTES } from "@/app/routes";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

/**
 * The busy shop on a processor slowed four times, as a cheap phone has it. Aims: a key answers within 100 ms in the
 * invoice form, at the counter and in the khata; no page takes a second until all of it stands there.
 */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows, goTo } = await openBusyShop(tools);
  const { keyboard } = page;
  const button = (name: string) => page.getByRole("button", { name, exact: true }).first();
  // Figures that count up, and lines that slide in, are there long before they stand still.
  await page.emulateMedia({ reducedMotion: "reduce" });
  const browser = await page.context().newCDPSession(page);
  await browser.send("Emulation.setCPUThrottlingRate", { rate: 4 });

  await goTo("/invoices");
  await button("New invoice").click();
  // The hand goes from the mouse to the keys.
  await page.waitForTimeout(1000);
  await time.keys("slowest key while searching a party (aim: under 100)", "patil tr");
  await time.press("choosing it (aim: under 100)", () => keyboard.press("Enter"));
  await time.keys("slowest key while searching an item (aim: under 100)", "toor dal");
  await time.press("choosing it (aim: under 100)", () => keyboard.press("Enter"));
  await time.keys("slowest key in the quantity (aim: under 100)", "12");
  await keyboard.press("Escape");
  await button("Discard").click();

  await goTo("/sales");
  await button("Scan & sell").click();
  await time.keys("slowest key in the search of the counter (aim: under 100)", "toor dal");

  await goTo("/crm");
  await page.getByRole("tab", { name: "Khata" }).click();
  const parties = page.getByPlaceholder("Search party…");
  await time.keys("slowest key in the search for a party (aim: under 100)", "traders", parties);
  await parties.press("Enter");
  await time.keys("slowest key in the amount received (aim: under 100)", "1250", page.getByLabel("Amount received"));
  await keyboard.press("Escape");
  await button("Discard").click();

  const pages = rows.length;
  for (const { path, screen } of ROUTES) {
    if (!screen) continue;
    const open = async () => {
      await goTo(path);
      await page.waitForTimeout(2000);
    };
    await time.press(`opening ${path} (aim: under 1000)`, open, page.getByRole("main"));
  }
  const slowest = rows.splice(pages).sort((one, other) => other.value - one.value);
  return [...rows, ...slowest.slice(0, 5)];
}
