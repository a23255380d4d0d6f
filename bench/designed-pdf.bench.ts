import { INV_DESIGN_DEFAULTS } from "@/documents/design/defaults";
import type { buildInvoicePDF } from "@/documents/pdf/pdfWriter";
import { EMPTY_BUSINESS } from "@/store/records/business";
import type { ReceiptPrefs } from "@/store/records/settings";
import { anInvoice, anItem } from "@/test/builders";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { standalone } from "./standalone";

declare const own: { buildInvoicePDF: typeof buildInvoicePDF };

const TURNS = 3;
const shop = { ...EMPTY_BUSINESS, name: "Titli Traders", gstin: "07AABCS1429B1Z5" };
const bill = anInvoice({
  items: Array.from({ length: 200 }, (_, at) =>
    anItem({ name: `Toor Dal ${at}`, hsn: `${1000 + (at % 40)}`, qty: 1 + (at % 12), rate: 118.5 + at }),
  ),
});

/** The PDF of a long bill in the shop's own design should take at most twice as long as the classic one. */
export async function measure({ openPage }: Tools): Promise<Row[]> {
  const page = await openPage();
  // The store opens the device's storage, which an empty page does not have.
  await page.route("**/bare", (route) => route.fulfill({ contentType: "text/html", body: "<body>" }));
  await page.goto("/bare");
  await page.addScriptTag({ content: await standalone("src/documents/pdf/pdfWriter.ts") });
  const time = (prefs: ReceiptPrefs) => page.evaluate(timePdf, JSON.stringify([bill, shop, prefs]));

  // By turns, so that whatever else the machine does slows both alike.
  const turns: number[][] = [];
  while (turns.length < TURNS) turns.push([await time({}), await time({ invoiceDesign: INV_DESIGN_DEFAULTS })]);
  await page.close();
  const [classic, designed] = [0, 1].map(
    (kind) => turns.map((turn) => turn[kind]).sort((a, b) => a - b)[(TURNS - 1) / 2],
  );
  return [
    { what: "PDF of a classic bill of 200 lines", value: classic, unit: "ms" },
    { what: "PDF of the same bill, designed (aim: under 12,000)", value: designed, unit: "ms" },
    { what: "designed against classic (aim: at most 2)", value: designed / classic, unit: "times" },
  ];
}

/** Runs in the browser. */
async function timePdf(given: string): Promise<number> {
  const start = performance.now();
  await own.buildInvoicePDF(...(JSON.parse(given) as Parameters<typeof buildInvoicePDF>));
  return performance.now() - start;
}
