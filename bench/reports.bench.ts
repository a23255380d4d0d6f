/*
 * Times how soon the reports and the analytics redraw when their period changes. Steps that only
 * prepare a change, such as setting the focus or filling a date, stay outside the timed calls, so
 * a figure covers one key or click.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { addMonths, monthISO } from "@/base/dates";
import { type Act, openBusyShop } from "./stopwatch";

/** Reports and analytics: each page opens, and each changed period shows, within 300 ms. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools);
  const heading = (name: string) => page.getByRole("heading", { name });
  const tab = (name: string) => page.getByRole("tab", { name });
  const stepDown = () => page.keyboard.press("ArrowDown");
  const change = (what: string, press: Act) => time.press(`${what} (aim: under 300)`, press);

  await time.page("opening the reports (aim: under 300)", "/reports", heading("P&L statement"));
  // The arrow key goes to the focused field, so the focus must be here before the timed press.
  await page.getByLabel("Month", { exact: true }).focus();
  await change("another month", stepDown);
  await change("the last 7 days", tab("Weekly"));
  await tab("Custom").click();
  const from = page.getByLabel("From", { exact: true });
  // In June 2025 this gives 2024-06-15. The period then spans about a year, and the timed key
  // moves the date by one step.
  await from.fill(`${addMonths(monthISO(), -12)}-15`);
  await from.focus();
  await change("a whole year", stepDown);

  await time.page("opening the analytics (aim: under 300)", "/analytics", heading("Top products"));
  for (const name of ["7 days", "90 days", "12 months"]) await change(name, page.getByRole("button", { name }));
  return rows;
}
