import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

/** The counter calculator with a long bill on its tape: a key answers within 50 ms. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools);
  const keypad = page.getByRole("group", { name: "Keypad" });
  const add = keypad.getByRole("button", { name: "Add" });

  await time.page("opening the calculator (aim: under 200)", "/calculator", keypad);
  for (let line = 1; line <= 100; line++) {
    await page.keyboard.type(String(line));
    await add.click();
  }
  await time.keys("slowest key with 100 lines on the tape (aim: under 50)", "12345.67");
  await time.press("adding the line (aim: under 50)", add);
  return rows;
}
