import { afterEach, expect, it } from "vitest";
import { loadDecoder } from "@/platform/barcodeDecoder";
import { drawLetters } from "@/platform/pageLetters";
import { fillSheets } from "@/platform/pageSheets";
import { EMPTY_BUSINESS } from "@/store/records/business";
import type { InvoiceItem } from "@/store/records/sales";
import type { InvoiceDesign } from "@/store/records/settings";
import { anInvoice, anItem } from "@/test/builders";
import { paymentQr } from "../page/paymentQr";
import { INV_COLUMNS, INV_FONTS } from "./choices";
import { invoiceDesignPreview } from "./designHtml";

const shop = { ...EMPTY_BUSINESS, name: "Titli Traders", upiId: "titli@okbank" };
const frame = document.createElement("iframe");
afterEach(() => frame.remove());

async function laidOut(items: InvoiceItem[], design: Partial<InvoiceDesign>): Promise<HTMLElement> {
  const loaded = new Promise((resolve) => frame.addEventListener("load", resolve, { once: true }));
  frame.srcdoc = invoiceDesignPreview(anInvoice({ items }), shop, {}, design, paymentQr(shop));
  document.body.append(frame);
  await loaded;
  return frame.contentDocument!.querySelector<HTMLElement>(".page")!;
}

it("prints a payment code that a scanner reads", async () => {
  const page = await laidOut([anItem()], {});
  const letters = await drawLetters(page, page.offsetWidth, page.offsetHeight);
  const picture = Object.assign(document.createElement("canvas"), { width: letters.width, height: letters.height });
  picture.getContext("2d")!.drawImage(letters, 0, 0);
  expect(await (await loadDecoder()).read(picture)).toBe("upi://pay?pa=titli%40okbank&pn=Titli%20Traders&cu=INR");
});

it.each(INV_FONTS)(
  "keeps all columns, large letters and a long title on a small sheet: $name",
  async ({ id: font }) => {
    const necklace = anItem({
      hsn: "71131910",
      qty: 2,
      unit: "pcs",
      rate: 345_678.55,
      discount: 1250.5,
      cessRate: 1,
      grossWt: 45.255,
      metalRate: 6850,
      makingCharge: 24_500,
      wastageValue: 12_399.87,
    });
    const columns = INV_COLUMNS.map(({ id }) => id);
    const title = "ORIGINAL FOR RECIPIENT ".repeat(3);
    const page = await laidOut([necklace], {
      font,
      columns,
      title,
      layout: "dual",
      paper: "a5",
      margin: "wide",
      scale: 1.3,
    });
    const edge = page.getBoundingClientRect().right - parseFloat(getComputedStyle(page).paddingRight);
    const beyond = [...page.querySelectorAll("*")].filter((part) => part.getBoundingClientRect().right > edge);
    expect(beyond.map(({ className }) => className)).toEqual([]);
  },
);

it("cuts no row of a tax summary that is longer than a sheet of the PDF", async () => {
  const page = await laidOut(
    Array.from({ length: 120 }, (_, at) => anItem({ hsn: `${1000 + at}` })),
    {},
  );
  fillSheets(page);
  const sheetAt = (y: number) => Math.floor(y / ((page.offsetWidth * 297) / 210));
  const rows = [...page.querySelectorAll(".hsn tr:has(.num)")].map((row) => row.getBoundingClientRect());
  expect(sheetAt(rows.at(-1)!.top)).toBeGreaterThan(sheetAt(rows[0].top));
  // Printers leave the edge of a sheet blank.
  expect(rows.filter(({ top, bottom }) => sheetAt(top - 40) !== sheetAt(bottom + 40))).toEqual([]);
});
