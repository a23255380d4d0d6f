/*
 * Times the bank page in the browser, and then the matching alone in Node. The statement is made
 * from the shop's own entries that are not yet in the bank, so its lines have partners to find.
 * `statementOf` writes it as CSV, and the page gets it through its file input. The last part uses
 * the same function on entries made alike, the case in which amount and day tell the matcher
 * nothing.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { toCSV } from "@/base/csv";
import { type BankBookEntry, bankBook, isUnbanked } from "@/money/bank/bankBook";
import { matchStatement } from "@/money/bank/matchStatement";
import { parseStatement } from "@/money/bank/parseStatement";
import { openBusyShop, timeOf } from "./stopwatch";

const LINES = 5000;

/** What the bank would send for the newest of these entries. */
function statementOf(entries: readonly BankBookEntry[]): string {
  // A line turns year-month-day into day/month/year. An amount of -250 fills the withdrawal column
  // with 250 and leaves the deposit empty; +250 does the reverse. Adding the index gives each
  // narration a number of its own.
  const lines = entries
    .slice(0, LINES)
    .map(({ date, mode, party, cheque, amount }, at) => [
      date.split("-").reverse().join("/"),
      `${mode.toUpperCase()}/${412_000_000_000 + at}/${party}`,
      cheque?.no,
      amount < 0 ? -amount : "",
      amount > 0 ? amount : "",
    ]);
  return toCSV([["Date", "Narration", "Chq./Ref.No.", "Withdrawal Amt.", "Deposit Amt."], ...lines]);
}

/** The bank page: each tab opens within 300 ms, and a statement of 5,000 lines is matched and shown within 1 s. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows, add } = await openBusyShop(tools);
  // Made in Node with the default size, as the shop in the page is, so that both have the same
  // entries.
  const unbanked = bankBook(tools.busyShop()).filter(isUnbanked);
  const tab = (name: string) => page.getByRole("tab", { name });
  const list = (name: string) => page.getByRole("list", { name });

  await time.page("opening the page (aim: under 300)", "/bank", list("Cheques"));
  await time.press("all cheques", page.getByRole("button", { name: "All", exact: true }));
  await time.scrolling("the cheques");
  await time.press("the tab of TDS (aim: under 300)", tab("TDS"), list("TDS deducted by your customers"));
  await time.press("the tab of the statement (aim: under 300)", tab("Match"), list("Not yet seen in the bank"));

  add("entries not yet in the bank", unbanked.length, "");
  // The file is handed over from memory; nothing is written to disk.
  const file = { name: "statement.csv", mimeType: "text/csv", buffer: Buffer.from(statementOf(unbanked)) };
  const pick = () => page.locator("input[type=file]").setInputFiles(file);
  // The clock runs until a select stands in a list item, which is where a line's match is chosen.
  await time.press("reading, matching and showing 5,000 lines (aim: under 1,000)", pick, page.locator("li select"));
  await time.scrolling("the statement");
  // The focus is set before the timing, so the row has only the key's own cost.
  await page.locator("li select").first().focus();
  await time.press("another match by key (aim: under 50)", () => page.keyboard.press("ArrowUp"));
  const save = () => page.getByRole("button", { name: /^Save/ }).click();
  await time.press("saving the matches", save, page.getByText("marked as in the bank"));

  // Here each line suits every entry.
  const alike = unbanked.map((entry) => ({ ...entry, amount: 5000, date: unbanked[0].date }));
  // `statementOf` takes the first 5,000 entries at most, while the matcher gets all of them.
  // Parsing happens here, outside the timing.
  const lines = parseStatement(statementOf(alike)).rows;
  add(
    "matching in Node when all have one amount and one day",
    timeOf(() => matchStatement(lines, alike)),
  );
  return rows;
}
