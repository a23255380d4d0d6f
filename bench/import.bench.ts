import type { readXlsx } from "@/compliance/import/read/readXlsx";
import { choose, saved, type SheetFile } from "../e2e/pages/import";
import type { Row, Tools } from "../scripts/bench.mjs";
import { standalone } from "./standalone";
import { openBusyShop } from "./stopwatch";

declare const own: { readXlsx: typeof readXlsx };
declare const ExcelJS: typeof import("exceljs");

const TURNS = 3;

/** Reading a workbook, and bringing the shop's own 5,000 items and its unpaid bills back in. */
export async function measure(tools: Tools): Promise<Row[]> {
  const readers = await compareReaders(tools);
  const { page, time, rows } = await openBusyShop(tools, { bills: 2000 });
  const preview = page.getByRole("region", { name: "Preview" });
  const previewOf = (file: SheetFile) => async () => (await choose(page, file)).waitFor();

  await time.page("opening the page (aim: under 300)", "/import", page.getByText("Drop your file here"));
  await page.getByRole("tab", { name: "Pending bills" }).click();
  await time.work("preview of all unpaid bills", previewOf(await saved(page, "Excel")));
  await page.getByRole("button", { name: "Change" }).click();

  await page.getByRole("tab", { name: "Items" }).click();
  await time.work("preview of a workbook of all items (aim: under 1,000)", previewOf(await saved(page, "Excel")));
  await time.work("importing them over the old ones, onto the disk (aim: under 1,000)", async () => {
    await preview.getByRole("button", { name: /^Import \d+ rows/ }).click();
    await page.getByText(/^Imported \d+ items/).waitFor();
  });
  return [...readers, ...rows];
}

async function compareReaders({ openPage }: Tools): Promise<Row[]> {
  const page = await openPage();
  await page.addScriptTag({ content: await standalone("src/compliance/import/read/readXlsx.ts") });
  await page.addScriptTag({ path: "node_modules/exceljs/dist/exceljs.min.js" });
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

  const readers = [
    async () => own.readXlsx(bytes).length,
    async () => (await new ExcelJS.Workbook().xlsx.load(bytes.buffer)).worksheets[0].rowCount,
  ];
  const times: number[][] = [[], []];
  for (let turn = 0; turn < turns; turn++)
    for (const [which, read] of readers.entries()) {
      const start = performance.now();
      if ((await read()) !== 50_000) throw new Error("Rows are missing.");
      times[which].push(performance.now() - start);
    }
  return times.map((all) => all.sort((a, b) => a - b)[(turns - 1) / 2]);
}
