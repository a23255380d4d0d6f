import type { buildXlsx } from "@/documents/xlsx/buildXlsx";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { standalone } from "./standalone";

declare const own: { buildXlsx: typeof buildXlsx };
declare const ExcelJS: typeof import("exceljs");

const TURNS = 5;

/** The program's writer should be at least twice as fast as exceljs. Both write the same sales in the same browser. */
export async function measure({ openPage }: Tools): Promise<Row[]> {
  const page = await openPage();
  await page.addScriptTag({ content: await standalone("src/documents/xlsx/buildXlsx.ts") });
  await page.addScriptTag({ path: "node_modules/exceljs/dist/exceljs.min.js" });
  // By turns, so that whatever else the machine does slows both alike.
  const turns: Record<"own" | "exceljs", number>[] = [];
  while (turns.length < TURNS)
    turns.push({ own: await page.evaluate(timeWriter, "own"), exceljs: await page.evaluate(timeWriter, "exceljs") });
  await page.close();
  const middle = (writer: "own" | "exceljs") =>
    turns.map((turn) => turn[writer]).sort((a, b) => a - b)[(TURNS - 1) / 2];
  const [ours, theirs] = [middle("own"), middle("exceljs")];
  return [
    { what: "buildXlsx, 50,000 rows of 9 columns", value: ours, unit: "ms" },
    { what: "exceljs, the same rows", value: theirs, unit: "ms" },
    { what: "buildXlsx is faster by", value: theirs / ours, unit: "times" },
  ];
}

/** Runs in the browser. */
async function timeWriter(writer: string): Promise<number> {
  const rows = Array.from({ length: 50_000 }, (_, at) => {
    const amount = ((at * 7919) % 5_000_000) / 100;
    const [month, day] = [1 + (at % 12), 1 + (at % 28)].map((part) => String(part).padStart(2, "0"));
    const customer = `${at % 5 ? "Sri Traders & Sons" : "श्री ट्रेडर्स"} ${at % 3000}`;
    return [
      `2026-${month}-${day}`,
      `${month}:${day}`,
      customer,
      1 + (at % 40),
      amount,
      at % 9000,
      at / 4,
      "Cash",
      `Invoice INV-${at}`,
    ];
  });
  const start = performance.now();
  if (writer === "own") own.buildXlsx([{ name: "Sales", rows }]);
  else {
    const workbook = new ExcelJS.Workbook();
    workbook.addWorksheet("Sales").addRows(rows);
    await workbook.xlsx.writeBuffer();
  }
  return performance.now() - start;
}
