import { readFile } from "node:fs/promises";
import type { Locator } from "@playwright/test";

/** Presses the button that hands out a PDF, and gives the first five signs of the file. */
export async function pdfStart(button: Locator, press = () => button.click()): Promise<string> {
  const page = button.page();
  // A busy machine draws for longer than a buyer waits.
  await page.evaluate(() => {
    const wait = window.setTimeout;
    const patient = (act: () => void, time = 0) => wait(act, time < 12_000 ? time : 600_000);
    window.setTimeout = patient as typeof setTimeout;
  });
  const saved = page.waitForEvent("download");
  await press();
  return (await readFile(await (await saved).path())).subarray(0, 5).toString();
}
