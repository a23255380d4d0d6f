import { execFileSync } from "node:child_process";
import type { Locator, Page } from "@playwright/test";
import ExcelJS from "exceljs";
import { hostileBooks, LAST, MARKUP } from "../src/test/hostileBooks";
import { expect, test } from "./pages/app";
import { savedBy } from "./pages/files";
import { printedSheets, waitLongForPdfs } from "./pages/pdf";
import { print } from "./pages/print";
import { openFilledShop } from "./pages/shop";
import { visit } from "./pages/tour";

const books = hostileBooks();
const named = (text: string) => new RegExp(`^${text.slice(0, text.indexOf(MARKUP))}`);
const buyer = named(books.sales[0].customer);
const party = named(books.contacts[0].name);

type Receive = (button: Locator) => Promise<string>;

/** Each page with the papers that it hands out: how one is received, and the buttons that lead to it from where the last one was. */
const PAPERS: Record<string, [receive: Receive, ...buttons: (string | RegExp)[]][]> = {
  "/invoices": [
    [print, "Print / PDF"],
    [print, "Print CN-0001"],
    [drawn, "WhatsApp PDF"],
    [drawn, "Share as…", /^Image/],
    [file, /^Excel/],
  ],
  "/sales": [
    [print, buyer, "Receipt", /^Print/],
    [drawn, "Download PNG"],
  ],
  "/jewellery": [[print, /^Meera/, "Print"]],
  "/crm?tab=khata": [[print, party, "Print statement"]],
  "/assets": [[file, "Excel"]],
  "/reports": [
    [sheets, "Print"],
    [file, "CSV"],
    [file, "Excel"],
    [file, "GSTR-1 CSV"],
    [file, "Tally XML"],
    [file, "Tally CSV"],
  ],
  "/import": [
    [file, "Excel"],
    [file, "CSV"],
    [file, "Tally"],
  ],
  "/settings/data": [
    [file, "Export file"],
    [file, "Export Excel"],
  ],
  "/attendance": [[file, "Monthly", "Export Excel"]],
  "/salary": [
    [chat, "Share salary slip", /^Text message/],
    [drawn, /^Image/],
    [file, /^Excel/],
  ],
  "/leave/analytics": [
    [file, "CSV"],
    [file, "Excel"],
    [drawn, "PDF"],
  ],
  "/prescriptions": [[sheets, /^Rx History/, "View & Print", /^Print/]],
};

test("no paper, file or message runs, breaks or cuts what people typed", async ({ page, context }) => {
  test.setTimeout(600_000);
  const ran: string[] = [];
  context.on("dialog", (dialog) => {
    ran.push(dialog.message());
    void dialog.dismiss();
  });
  await context.route(/^https:/, (route) => route.fulfill({ body: "" }));
  await openFilledShop(page, books);
  await waitLongForPdfs(page);

  for (const [path, papers] of Object.entries(PAPERS)) {
    await page.keyboard.press("Escape");
    await expect(page.getByRole("dialog")).toHaveCount(0);
    await visit(page, { path });
    for (const [receive, ...buttons] of papers)
      await test.step(`${path}: ${buttons.join(", ")}`, async () => {
        const last = buttons.pop()!;
        for (const name of buttons) await button(page, name).click();
        const text = await receive(button(page, last));
        expect(text).not.toBe("");
        if (receive === drawn) return;
        const count = (part: string) => text.split(part).length - 1;
        expect(count(LAST)).toBeGreaterThan(0);
        expect(count("alert(1)")).toBe(count(LAST));
      });
  }
  expect(ran).toEqual([]);
});

/** A button or a tab of the open dialog, or else of the page. */
function button(page: Page, name: string | RegExp): Locator {
  const place = page.getByRole("dialog").or(page.getByRole("main")).last();
  return place
    .getByRole("button", { name, exact: true })
    .or(place.getByRole("tab", { name, exact: true }))
    .first();
}

/** The page itself on paper, as a PDF reader gives it back. */
async function sheets(ask: Locator): Promise<string> {
  const page = ask.page();
  await page.evaluate(() => (window.print = () => document.body.classList.add("is-printed")));
  await ask.click();
  await page.locator("body.is-printed").waitFor();
  return (await printedSheets(page)).join(" ");
}

/** The message that a WhatsApp chat opens with. */
async function chat(ask: Locator): Promise<string> {
  const [opened] = await Promise.all([ask.page().waitForEvent("popup"), ask.click()]);
  await opened.waitForURL(/^https:/);
  await opened.close();
  return new URL(opened.url()).searchParams.get("text")!;
}

/** A saved file, read by a program of its kind. */
async function file(ask: Locator): Promise<string> {
  const { name, buffer } = await savedBy(ask);
  const text = String(buffer);
  if (name.endsWith(".json")) return JSON.stringify(JSON.parse(text));
  if (name.endsWith(".xlsx")) {
    const { worksheets } = await new ExcelJS.Workbook().xlsx.load(new Uint8Array(buffer).buffer);
    return JSON.stringify(worksheets.map((sheet) => sheet.getSheetValues()));
  }
  if (!name.endsWith(".xml")) return text;
  const read = (xml: string) => new DOMParser().parseFromString(xml, "text/xml").documentElement.textContent!;
  return ask.page().evaluate(read, text);
}

/** A picture or a PDF that holds pictures: its height, or a line end for each of its pages. */
async function drawn(ask: Locator): Promise<string> {
  const { name, buffer } = await savedBy(ask);
  if (name.endsWith(".png")) return String(buffer.readUInt32BE(20) || "");
  return execFileSync("pdftotext", ["-", "-"], { input: buffer }).toString();
}
