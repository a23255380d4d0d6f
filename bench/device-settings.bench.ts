/*
 * Opens the settings sections one after another in a single busy shop and gives the stopwatch each
 * section's own heading as the sign that its page is there.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

/** The small sections of the settings, in a busy shop. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools);
  const headings = {
    updates: "Update preferences",
    appearance: "Sidebar Apps & Layout",
    shortcuts: "All shortcuts",
    help: "Common questions",
  };
  for (const [section, name] of Object.entries(headings)) {
    await time.page(`opening ${section} (aim: under 200)`, `/settings/${section}`, page.getByRole("heading", { name }));
  }
  return rows;
}
