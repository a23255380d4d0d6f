import type { ReactNode } from "react";
import { expect, it } from "vitest";
import { qrSvg } from "@/kit/qr";
import { loadDecoder } from "@/platform/barcodeDecoder";
import { elementPicture } from "@/platform/elementPicture";
import { type Business, EMPTY_BUSINESS } from "@/store/records/business";
import { anInvoice, anItem, aSale } from "@/test/builders";
import { draw } from "@/test/draw";
import { InvoiceCard } from "./InvoiceCard";
import { ReceiptCard } from "./ReceiptCard";
import { SlipCard } from "./SlipCard";

const shop: Business = {
  ...EMPTY_BUSINESS,
  name: "श्री ट्रेडर्स",
  city: "Siliguri",
  country: "",
  dialCode: "+91",
  phone: "9800000147",
  gstin: "19AABCS1429B1Z5",
  upiId: "sri@upi",
};
const prefs = { title: "Cash memo", showQR: true, footer: "Come again" };

const show = (card: ReactNode) => draw(card).firstElementChild as HTMLElement;

const read = (card: ReactNode) => show(card).innerText.replaceAll("\t", " | ").split(/\n+/);

it("ends an invoice on its total, charges and round-off included, and on what came back since", () => {
  const items = [
    anItem({ name: "Toor Dal", unit: "bag", qty: 3, discount: 100, gstRate: 5 }),
    anItem({ name: "Ghee" }),
  ];
  const back = { returned: 1180, paidAmount: 2000 };
  const inv = anInvoice({ items, billGstin: "07AABCS1429B1Z5", shipping: 50.4, roundOff: true, ...back });
  expect(read(<InvoiceCard inv={inv} business={shop} />)).toEqual([
    "श्री ट्रेडर्स",
    "Siliguri · 9800000147 · GSTIN: 19AABCS1429B1Z5",
    "TAX INVOICE",
    "INV-0001",
    "17 Jul 2026",
    "Sri Traders",
    "GSTIN: 07AABCS1429B1Z5",
    "Item | Qty | Rate | GST% | Total",
    "Toor Dal (bag)",
    "Discount: ₹100",
    " | 3 | ₹1,000 | 5% | ₹3,045",
    "Ghee | 1 | ₹1,000 | 18% | ₹1,180",
    "Shipping | ₹50.40",
    "Round off | -₹0.40",
    "Grand Total",
    "₹4,275",
    "Paid | ₹2,000",
    "Returned | ₹1,180",
  ]);
});

it.each([
  ["composition", 0, "BILL OF SUPPLY", 2],
  ["unregistered", 0, "INVOICE", 0],
  ["composition", 18, "TAX INVOICE", 2],
] as const)("a dealer who is %s now calls a bill with GST of %i per cent %s", (gstStatus, gstRate, title, gstins) => {
  const inv = anInvoice({ items: [anItem({ gstRate })], billGstin: "07AABCS1429B1Z5" });
  const lines = read(<InvoiceCard inv={inv} business={{ ...shop, gstStatus }} />);
  expect([lines[2], lines.filter((line) => line.includes("GSTIN")).length]).toEqual([title, gstins]);
  const sentence = "Composition taxable person, not eligible to collect tax on supplies.";
  expect(lines.at(-1) === sentence).toBe(title === "BILL OF SUPPLY");
});

it("shows a receipt with its time and goods", () => {
  const sale = aSale({ id: "sale_abc123", lines: [{ name: "Sugar", qty: 1.5, price: 40.333 }], amount: 60.5 });
  expect(read(<ReceiptCard sale={sale} business={shop} prefs={prefs} />)).toEqual([
    "श्री ट्रेडर्स",
    "Siliguri · +91\u00a09800000147",
    "Cash memo · ABC123",
    "Date | 17 Jul 2026 11:30",
    "Customer | Sri Traders",
    "Payment | CASH",
    "Sugar × 1.5 | ₹60.50",
    "Total",
    "₹60.50",
    "Scan to pay · sri@upi",
    "Come again",
  ]);
});

const ownCode = `data:image/svg+xml,${encodeURIComponent(qrSvg("upi://pay?pa=own@upi"))}`;

it.each([
  ["", undefined, `upi://pay?pa=sri%40upi&pn=${encodeURIComponent("श्री ट्रेडर्स")}&cu=INR`],
  ["", qrSvg("upi://pay?pa=given@upi", 300), "upi://pay?pa=given@upi"],
  [ownCode, undefined, "upi://pay?pa=own@upi"],
  // Too long for any browser at two and a half times its size.
  ["", qrSvg("upi://pay?pa=long@upi"), "upi://pay?pa=long@upi", 1400],
])("a scanner reads the UPI link from the picture of a receipt (%#)", async (qrImage, given, link, count = 0) => {
  const sale = aSale({ lines: Array.from({ length: count }, () => ({ name: "Sugar", qty: 1, price: 40 })) });
  const card = show(<ReceiptCard sale={sale} business={{ ...shop, qrImage }} prefs={prefs} qrSvg={given} />);
  expect(card.querySelector("svg,img")!.clientWidth).toBe(120);
  const decoder = await loadDecoder();
  expect(await decoder.read(await elementPicture(card, 2.5))).toBe(link);
});

it("prefers the shop's own picture of its code", () => {
  const qrImage = "data:image/png;base64,AA";
  const card = show(<ReceiptCard sale={aSale()} business={{ ...shop, qrImage }} prefs={prefs} qrSvg={qrSvg("x")} />);
  expect([card.querySelector("img")!.src, card.querySelector("svg")]).toEqual([qrImage, null]);
});

it("shows a salary slip", () => {
  const rows = [
    ["Gross", "₹12,000"],
    ["Net payable", "₹11,500"],
  ] as const;
  expect(read(<SlipCard name="रमेश" month="July 2026" rows={rows} businessName="Titli" />)).toEqual([
    "Titli",
    "Salary Slip · July 2026",
    "रमेश",
    "Gross | ₹12,000",
    "Net payable | ₹11,500",
  ]);
});
