/*
 * Compares two workbook readers on a bare page, then takes one busy shop through the import
 * screen. There it previews the unpaid bills, saves the items as a workbook, derives changed
 * copies from that and imports them in turn. Each import changes the shop that the next one meets,
 * so the order of the workbooks is part of what is measured.
 */
import { readXlsx } from "@/documents/sheets/readXlsx";
import { buildXlsx } from "@/documents/xlsx/buildXlsx";
import { choose, confirmRow, saved, type SheetFile } from "../e2e/pages/import";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { standalone } from "./standalone";
import { openBusyShop } from "./stopwatch";

/**
 * These two declarations only inform the type checker. The values exist in the browser alone,
 * where the script tags added by compareReaders have to supply them before timeReaders runs.
 */
declare const own: { readXlsx: typeof readXlsx };
declare const ExcelJS: typeof import("exceljs");

const TURNS = 3;

/** Reading a workbook, and bringing in new items, known items and the shop's own unpaid bills. */
export async function measure(tools: Tools): Promise<Row[]> {
  const readers = await compareReaders(tools);
  const { page, time, rows, pause } = await openBusyShop(tools);
  const preview = page.getByRole("region", { name: "Preview" });
  const previewOf = (file: SheetFile) => async () => {
    await choose(page, file);
    await page.waitForFunction(() => document.querySelector("[aria-label=Preview]"));
  };

  await time.page("opening the page (aim: under 300)", "/import", page.getByText("Drop your file here"));
  await page.getByRole("tab", { name: "Pending bills" }).click();
  // The file is saved before the stopwatch is called, so only choosing it and waiting for the
  // preview is timed.
  await time.work("preview of all unpaid bills", previewOf(await saved(page, "Excel")));
  await page.getByRole("button", { name: "Change" }).click();

  await page.getByRole("tab", { name: "Items" }).click();
  const known = readXlsx((await saved(page, "Excel")).buffer);
  // Raises the price in every nth row by n and leaves the heading, row 0, alone. With 20, rows 20,
  // 40 and so on go from 100 to 120; with 1, each row goes from 100 to 101. The method with()
  // copies the row, so known stays as it was saved.
  const dearer = (every: number) => {
    const column = known[0].indexOf("Sale price");
    return known.map((row, at) =>
      at && at % every === 0 ? row.with(column, String(Number(row[column]) + every)) : row,
    );
  };
  const stock = known[0].findIndex((head) => /^(opening )?stock/i.test(head));
  // Built on dearer(1), whose prices the shop already has once the workbook before it is imported.
  // What is new by then is the stock: 40 becomes 47.
  const counted = dearer(1).map((row, at) => (at ? row.with(stock, String(Number(row[stock]) + 7)) : row));
  const workbooks = {
    "5,000 new items": await workbookOf(newItems(5000)),
    "all known items, a new price for one in twenty": await workbookOf(dearer(20)),
    "all known items, a new price for each": await workbookOf(dearer(1)),
    "all known items, a new stock for each": await workbookOf(counted),
  };
  for (const [what, file] of Object.entries(workbooks)) {
    await time.work(`preview of ${what} (aim: under 1,000)`, previewOf(file));
    const counts = preview.getByRole("radio", { name: "The stock in the file is right" });
    // The choice about stock is not offered for each file, and isVisible answers at once instead
    // of waiting for it.
    if (await counts.isVisible()) await counts.check();
    await confirmRow(page);
    await time.work("importing them, onto the disk (aim: under 1,000)", async () => {
      await preview.getByRole("button", { name: /^Import \d+ rows/ }).click();
      await page.waitForFunction(() => !document.querySelector("[aria-label=Preview]"));
    });
    await pause();
  }
  return [...readers, ...rows];
}

/**
 * Item 7 is "Fresh goods 7" with the code FG7, bought at 1.75 and sold at 3.5. The stock starts
 * again from 0 after 899.
 */
const newItems = (count: number) => [
  ["Item name", "Item code", "Unit", "GST %", "Purchase price", "Sale price", "Stock"],
  ...Array.from({ length: count }, (_, at) => [`Fresh goods ${at}`, `FG${at}`, "kg", 18, at / 4, at / 2, at % 900]),
];

async function workbookOf(rows: (string | number)[][]): Promise<SheetFile> {
  return { name: "items.xlsx", buffer: Buffer.from(await buildXlsx([{ name: "items", rows }]).arrayBuffer()) };
}

async function compareReaders({ openPage }: Tools): Promise<Row[]> {
  const page = await openPage();
  await page.addScriptTag({ content: await standalone("src/documents/sheets/readXlsx.ts") });
  await page.addScriptTag({ path: "node_modules/exceljs/dist/exceljs.min.js" });
  // Playwright sends the source of timeReaders to the page, where the constants of this module are
  // out of reach; the number of turns therefore goes along as an argument.
  const [ours, theirs] = await page.evaluate(timeReaders, TURNS);
  await page.close();
  return [
    { what: "readXlsx, 50,000 rows of 8 columns", value: ours, unit: "ms" },
    { what: "exceljs, the same file", value: theirs, unit: "ms" },
    { what: "readXlsx is faster by (aim: over 1)", value: theirs / ours, unit: "times" },
  ];
}

/** Runs in the browser. By turns, so that whatever else the machine does slows both alike. */
async function timeReaders(turns: number): Promise<number[]> {
  const written = new ExcelJS.Workbook();
  // Every fifth name, from row 0 on, is in Devanagari, so the readers meet text beyond ASCII as
  // well.
  const rowOf = (at: number) => [
    `${at % 5 ? "Toor Dal" : "चावल"} ${at}`,
    `S${at}`,
    `Group ${at % 40}`,
    "kg",
    5,
    at / 4,
    at / 2,
    at % 900,
  ];
  written.addWorksheet("Items").addRows(Array.from({ length: 50_000 }, (_, at) => rowOf(at)));
  const bytes = new Uint8Array(await written.xlsx.writeBuffer());

  // Both readers get the same bytes and answer with the number of rows. The sheet has no heading,
  // so that must be exactly 50,000.
  const readers = [
    async () => own.readXlsx(bytes).length,
    async () => (await new ExcelJS.Workbook().xlsx.load(bytes.buffer)).worksheets[0].rowCount,
  ];
  const times: number[][] = [[], []];
  for (let turn = 0; turn < turns; turn++)
    for (const [which, read] of readers.entries()) {
      const start = performance.now();
      // A reader that loses rows stops the run here, rather than passing for a fast one.
      if ((await read()) !== 50_000) throw new Error("Rows are missing.");
      times[which].push(performance.now() - start);
    }
  // Takes the median: of 3 sorted times, the one at index (3 - 1) / 2 = 1. The number of turns
  // must be odd, since 4 would give the index 1.5 and so undefined.
  return times.map((all) => all.sort((a, b) => a - b)[(turns - 1) / 2]);
}
