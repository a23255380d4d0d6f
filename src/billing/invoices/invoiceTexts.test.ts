import { expect, it } from "vitest";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { anInvoice, anItem } from "@/test/builders";
import { invoiceCsv, invoiceMail, invoiceShareText } from "./invoiceTexts";

const shop = { ...EMPTY_BUSINESS, name: "Navrangi Traders", gstin: "27AAAPN0000A1ZU" };
const bill = anInvoice({
  no: "INV/7",
  fy: "2026-27",
  billGstin: "27AABPR0000B1ZN",
  items: [anItem({ name: 'Soap "Blue"', qty: 2, rate: 100, discount: 10, unit: "box", hsn: "3401" })],
  shipping: 50,
  roundOff: true,
});

it("tells the buyer who bills what", () => {
  expect(invoiceShareText(bill, shop)).toBe(
    "*Tax Invoice INV/7* (17 Jul 2026)\nNavrangi Traders\nGSTIN: 27AAAPN0000A1ZU\nBill to: Sri Traders\nTotal: ₹274 (incl. GST)",
  );
  const mail = invoiceMail(anInvoice({ billTo: "<b>Ram</b>" }), { ...shop, name: "" });
  expect(mail.html).toContain("&lt;b&gt;Ram&lt;/b&gt;");
  expect(mail.html).toContain("Sent by your vendor");
  const card = invoiceMail(bill, shop).html.replace(/(<[^>]+>)+/g, "|");
  expect(card).toContain('|Soap "Blue" × 2|₹224.20|Shipping|₹50|Round off|-₹0.20|Grand total|₹274|');
});

it.each([
  ["composition", 0, "Bill of Supply", "₹200"],
  ["unregistered", 0, "Invoice", "₹200"],
  ["composition", 18, "Tax Invoice", "₹236 (incl. GST)"],
] as const)("calls the bill of a dealer who is %s now, at %i per cent, “%s”", (gstStatus, gstRate, kind, total) => {
  const invoice = anInvoice({ no: "7", items: [anItem({ qty: 2, rate: 100, gstRate })] });
  const lines = invoiceShareText(invoice, { ...shop, gstStatus }).split("\n");
  expect([lines[0], lines.at(-1)]).toEqual([`*${kind} 7* (17 Jul 2026)`, `Total: ${total}`]);
  const { text, html } = invoiceMail(invoice, { ...shop, gstStatus });
  expect(text).toBe(`${kind} 7 (17 Jul 2026)\nNavrangi Traders\nBill to: Sri Traders\nTotal: ${total}`);
  expect(html).toContain(`>${kind} 7 · `);
});

it("gives the accountant every figure, and leaves out charges that there are not", () => {
  expect(invoiceCsv(bill, shop).split("\n")).toEqual([
    '"Invoice","INV/7","Date","2026-07-17","FY","2026-27"',
    '"Seller","Navrangi Traders","GSTIN","27AAAPN0000A1ZU"',
    '"Bill to","Sri Traders","Buyer GSTIN","27AABPR0000B1ZN"',
    "",
    '"Item","HSN","Qty","Unit","Rate","Discount","GST%","Taxable","Total"',
    '"Soap ""Blue""","3401","2","box","100","10","18","190","224.2"',
    "",
    '"Taxable","190"',
    '"CGST","17.1"',
    '"SGST","17.1"',
    '"Shipping","50"',
    '"Round off","-0.2"',
    '"Grand total","274"',
  ]);
});
