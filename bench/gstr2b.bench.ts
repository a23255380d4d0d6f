import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { type BookDoc, bookDocs } from "@/stock/purchases/gstr2b/bookDocs";
import { matchGstr2b } from "@/stock/purchases/gstr2b/matchGstr2b";
import { parseGstr2b } from "@/stock/purchases/gstr2b/parseGstr2b";
import { openBusyShop, timeOf } from "./stopwatch";

/** All the purchases of the busy shop; its sales play no part here. */
const SIZE = { bills: 2000, purchaseBills: 5000, suppliers: 100 };

/** What the suppliers would file for these bills, every other one under another number. */
function statementOf(bills: readonly BookDoc[]): string {
  const b2b = bills.map(({ ctin, supplier, no, date, total, tax }, at) => ({
    ctin,
    trdnm: supplier,
    inv: [
      { inum: at % 2 ? no : `X${at}`, dt: date.split("-").reverse().join("-"), val: total, items: [{ igst: tax }] },
    ],
  }));
  const [year, month] = bills[0].date.split("-");
  return JSON.stringify({ data: { rtnprd: month + year, docdata: { b2b } } });
}

/** A GSTR-2B of 5,000 documents is matched against as many bills within 500 ms. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows, add } = await openBusyShop(tools, SIZE);
  const bills = bookDocs(tools.busyShop(SIZE));
  const tab = page.getByRole("tab", { name: "GSTR-2B match" });

  await time.page("opening the purchases (aim: under 300)", "/purchases", tab);
  await time.press("the tab (aim: under 300)", tab, page.getByText("Upload 2B"));
  add("documents filed", bills.length, "");
  const file = { name: "2b.json", mimeType: "application/json", buffer: Buffer.from(statementOf(bills)) };
  const pick = () => page.locator("input[type=file]").setInputFiles(file);
  await time.press("reading, matching and showing them (aim: under 500)", pick, page.getByRole("article"));
  await time.press("showing all", page.getByRole("button", { name: /^All/ }));
  await time.scrolling("the results");

  // Here no index helps: each document is tried against every bill.
  const alike = bills.map((bill) => ({ ...bill, ctin: "27AABPR0000B1ZN", total: 5000 }));
  const filed = parseGstr2b(statementOf(alike.map((bill) => ({ ...bill, no: "", date: "2001-01-01" }))));
  add(
    "matching in Node when all have one supplier and one amount, and none pairs",
    timeOf(() => matchGstr2b(filed, alike)),
  );
  return rows;
}
