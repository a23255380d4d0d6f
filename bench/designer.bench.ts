/*
 * Times the designer's controls one after another, and then watches the pictures while the preview
 * is zoomed. Each control is reached through its tab, so the untimed clicks between the rows are
 * needed. The zoom is judged by the longest gap between pictures instead of by the answer to one
 * press.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { watchPictures } from "./pictures";
import { openBusyShop } from "./stopwatch";

/** The designer opens within 300 ms, and its controls answer within 50. It reads no bills, so a small shop will do. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows, add } = await openBusyShop(tools, { bills: 200 });
  const control = (role: "button" | "tab", name: string) => page.getByRole(role, { name }).first();

  await time.page(
    "opening the designer (aim: under 300)",
    "/receipt",
    page.getByRole("region", { name: "Business Details" }),
  );
  await time.keys("slowest key in the title (aim: under 50)", "estimate", page.getByLabel("Document Title"));
  await time.press("opening the templates (aim: under 50)", control("tab", "Presets & Templates"));
  // This only asks for confirmation; the timed press below is the one that changes the design.
  await control("button", "Apply Template").click();
  await time.press("applying one (aim: under 50)", control("button", "Apply & Overwrite"));
  await control("tab", "Design & Typography").click();
  await time.press("another layout (aim: under 50)", control("button", "Wave"));
  // Takes back the layout chosen just before, so there is something to undo.
  await time.press("undoing it (aim: under 50)", control("button", "Undo"));
  await control("tab", "Footer & Signatures").click();
  await time.keys("slowest key in the terms (aim: under 50)", "no returns", page.getByLabel("Terms & Conditions"));
  await time.press("saving (aim: under 50)", control("button", "Save Changes"));

  const pictures = await watchPictures(page);
  // A second of rest, so that work left over from saving does not count as a gap.
  await page.waitForTimeout(1000);
  // `gaps()` gives back a function that lives in the page, so a handle is kept to it. Calling it
  // after the zooming returns the gaps.
  const stop = await pictures.evaluateHandle((watch) => watch.gaps());
  await page.getByRole("button", { name: "Zoom in" }).focus();
  // Each Enter is held for 100 ms, so the twelve steps spread over at least 1.2 s.
  for (let step = 0; step < 12; step++) await page.keyboard.press("Enter", { delay: 100 });
  const gaps = await stop.evaluate((end) => end());
  add("longest wait for a picture while zooming (aim: 17)", Math.max(...gaps));
  return rows;
}
