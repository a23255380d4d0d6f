import { expect, it } from "vitest";
import { EMPTY_BUSINESS, type Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import type { InvoiceDesign } from "@/store/records/settings";
import { withReturns } from "@/store/sales/invoiceSale";
import { aSale, anInvoice, anItem } from "@/test/builders";
import { textOf } from "@/test/textOf";
import { invoiceHTML } from "../invoice/invoiceHtml";
import { prefsOn, sellerOn } from "../invoice/sellerOn";
import { INV_BLOCKS, INV_COLUMNS } from "./choices";
import { INV_DESIGN_DEFAULTS, INV_JEWELLERY_DEFAULTS } from "./defaults";
import { invoiceDesignPreview } from "./designHtml";
import { INV_INDUSTRY_TEMPLATES } from "./templates";

const shop: Business = { ...EMPTY_BUSINESS, name: "Titli Traders", gstin: "07AABCS1429B1Z5", bankName: "State Bank" };
const page = (bill: Partial<Invoice>, design: Partial<InvoiceDesign> = {}, business = shop) =>
  invoiceHTML(anInvoice(bill), business, { invoiceDesign: { ...INV_DESIGN_DEFAULTS, ...design } }, "<svg></svg>");
/** What the page reads like, with a slash for the end of each line. */
const read = (...given: Parameters<typeof page>) =>
  textOf(page(...given))
    .replace(/\n \|/g, " |")
    .replace(/( \| )?\n/g, " / ");

const ring = anItem({
  name: "Ring",
  qty: 2,
  rate: 27_500,
  gstRate: 3,
  grossWt: 4.3,
  stoneWt: 0.1,
  metalRate: 6000,
  wastagePct: 2.5,
  makingCharge: 1200,
  stoneValue: 470,
});

it("prints the figures of a GST bill", () => {
  const items = [
    anItem({ name: "Dal", hsn: "0713", qty: 3, unit: "bag", discount: 100, gstRate: 5 }),
    anItem({ name: "Mix", hsn: "0713", rate: 100.1, cessRate: 12 }),
    anItem({ name: "Gram", hsn: "0713", rate: 200, gstRate: 5 }),
  ];
  const text = read({ items, shipping: 50, roundOff: true, placeOfSupply: "27" });
  for (const part of [
    "Place of supply: Maharashtra (27)",
    "1 | Dal / HSN 0713 / Disc: ₹100 | 3 bag | ₹1,000 | 5% | ₹2,900 | ₹3,045 /",
    "Discount | - ₹100 / Taxable value | ₹3,200.10 / CGST | ₹86.51 / SGST | ₹86.51 / Cess | ₹12.01 / Shipping | ₹50 / Round off | - ₹0.13 / Grand Total | ₹3,435 /",
    "0713 @ 5% | ₹3,100 | ₹77.50 | ₹77.50 / 0713 @ 18% | ₹100.10 | ₹9.01 | ₹9.01 / Total | ₹3,200.10 | ₹86.51 | ₹86.51",
  ])
    expect(text).toContain(part);
  expect(text).not.toMatch(/Payments|Pay via UPI/);
});

it("prints the rate of a gram as it counts", () => {
  const text = read({ items: [anItem({ name: "Dal", qty: 3000, unit: "g", rate: 0.0625, gstRate: 0 })] });
  expect(text).toContain("1 | Dal | 3000 g | ₹0.0625 | 0% | ₹187.50 |");
});

it("prints an HSN code once: in its column, else below the name", () => {
  const text = read({ items: [anItem({ hsn: "0713" })] }, { columns: ["item", "hsn", "amount"], blocks: ["items"] });
  expect(text).toContain("30 kg | 0713 | ₹1,180");
});

it("shows discount and cess only on a bill that has them, and shares the width among the rest", () => {
  const design: Partial<InvoiceDesign> = { columns: ["item", "disc", "cess", "amount"], colWidth: { amount: "wide" } };
  expect(page({}, design)).toContain('<colgroup><col style="width:55.6%"><col style="width:44.4%"></colgroup>');
  expect(read({ items: [anItem({ discount: 100, cessRate: 1 })] }, design)).toContain("30 kg | ₹100 | 1% | ₹1,071 /");
});

it("counts every piece of a jeweller's line, who needs no saved design", () => {
  const html = invoiceHTML(anInvoice({ items: [ring] }), { ...shop, workshop: "jewellery" });
  expect(html).toContain("#7c2d12");
  const text = read({ items: [ring] }, INV_JEWELLERY_DEFAULTS);
  expect(text).toContain("1 | Ring / 2 pcs × ₹27,500 | 4.3 g | 4.2 g | ₹6,000 | ₹1,200 | 2.5% | ₹470 | 3% | ₹56,650 /");
  expect(text).toContain("Total (2 pcs) | 8.6 g | 8.4 g |  |  |  |  |  | ₹56,650 /");
  expect(text).toContain(
    "Metal value | ₹50,400 / Wastage | ₹1,260 / Making charges | ₹2,400 / Stone value | ₹940 / Taxable value | ₹55,000",
  );
});

it.each([
  ["a price in whole rupees", [{ ...ring, metalRate: 5999.95 }], "Other amounts | ₹0.44 / Taxable value | ₹55,000"],
  ["a bargain", [{ ...ring, rate: 27_000 }], "Other amounts | - ₹1,000 / Taxable value | ₹54,000"],
  [
    "a gift box",
    [ring, anItem({ rate: 300, discount: 50 })],
    "Other amounts | ₹300 / Discount | - ₹50 / Taxable value | ₹55,250",
  ],
])("comes from the metal to the taxable value: %s", (_, items, said) => {
  expect(read({ items }, INV_JEWELLERY_DEFAULTS)).toContain(`Stone value | ₹940 / ${said}`);
});

it("prints the quantity and rate of goods that are not weighed, also once the shop deals in jewellery", () => {
  const text = read({ items: [anItem({ name: "Soap", qty: 5, rate: 100 })] }, INV_JEWELLERY_DEFAULTS);
  expect(text).toContain("1 | Soap | 5 | ₹100 | 18% | ₹590 /");
});

it("keeps the weight totals under their columns in any order", () => {
  const text = read({ items: [ring] }, { columns: ["net", "sr", "amount", "item", "gross"] });
  expect(text).toContain("/ 8.4 g |  | ₹56,650 | Total (2 pcs) | 8.6 g /");
});

it.each<[Partial<Invoice>, string]>([
  [{ paidAmount: 0 }, "Unpaid / Balance due: ₹1,180"],
  [{ paidAmount: 1000, exchangeCredit: 180 }, "Paid / Paid: ₹1,000 / Balance due: ₹0"],
  [{ paidAmount: 80, returned: 100 }, "Partially paid / Paid: ₹80 / Returned: ₹100 / Balance due: ₹1,000"],
  [{ paidAmount: 0, returned: 1180 }, "Paid / Returned: ₹1,180 / Balance due: ₹0"],
  [
    { paidAmount: 1180, returned: 590, refunded: 500 },
    "Paid / Paid: ₹1,180 / Returned: ₹590 / Refunded: ₹500 / Advance received: ₹90",
  ],
  [
    withReturns(anInvoice({ saleId: "s1" }), [
      aSale({ id: "s1", mode: "cash", amount: 1180, returned: 590, refunded: 590 }),
    ]),
    "Paid / Paid: ₹1,180 / Returned: ₹590 / Refunded: ₹590 / Balance due: ₹0",
  ],
  [{ paidAmount: 50, exchangeCredit: 2000 }, "Paid / Paid: ₹50 / Advance received: ₹50"],
  [
    { advanceAdjusted: 80, payments: [{ mode: "UPI", amount: 100.5, ref: "77", date: "2026-07-18" }] },
    "Partially paid / Paid: ₹180.50 / · Advance adjusted: ₹80 / · UPI: ₹100.50 (Ref: 77) on 18 Jul 2026 / Balance due: ₹999.50",
  ],
])("says how far a bill is paid: %j", (bill, said) => {
  expect(read(bill)).toContain(`Payments / Status: ${said} /`);
});

it("takes old goods off what is to pay, but not off the amount in words", () => {
  const text = read({ exchange: { metal: "Gold", grossWt: 0.25, purity: "22K", rate: 6000, value: 1500 } });
  expect(text).toContain(
    "Less: Exchange Credit (Gold (0.25g 22K @ ₹6000/g)) | - ₹1,500 / Net Payable | ₹0 / Excess Credit (Refund / Customer Ledger) | ₹320 /",
  );
  expect(text).toContain("One Thousand One Hundred Eighty Rupees Only");
});

it.each<[Partial<InvoiceDesign>, string]>([
  [{}, "Buyback,Payments,Bank details,Taxable value,Grand Total,Net Payable,Amount in words"],
  [{ layout: "center" }, "Taxable value,Grand Total,Net Payable,Amount in words,Bank details,Payments,Buyback"],
  [{ blocks: ["items", "words", "bank", "exchange"] }, "Grand Total,Net Payable,Amount in words,Bank details,Buyback"],
])("prints the total and each box once: %j", (design, order) => {
  const blocks: InvoiceDesign["blocks"] = ["items", "summary", "words", "bank", "paystatus", "exchange"];
  const text = read({ paidAmount: 0, exchangeCredit: 100 }, { blocks, ...design });
  expect(
    text.match(/Buyback|Payments|Bank details|Taxable value|Grand Total|Net Payable|Amount in words/g)!.join(),
  ).toBe(order);
});

it("says where the goods go in every design", () => {
  const shipTo = "Godown 7, Bhiwandi";
  const designs = [{}, ...INV_INDUSTRY_TEMPLATES.map(({ patch }) => patch)];
  expect(designs.filter((design) => !read({ shipTo }, design).includes(`Ship to / ${shipTo}`))).toEqual([]);
});

it("sets boxes side by side across an empty block, but not across the table", () => {
  expect(page({}, { blocks: ["docmeta", "note", "billto", "items"] })).toMatch(/class="run".*Invoice details.*Bill To/);
  expect(page({}, { blocks: ["docmeta", "shipto", "items", "billto"] })).not.toContain('class="run"');
});

it("lets a composition dealer issue no tax invoice, but keeps one that charged GST", () => {
  const dealer: Business = { ...shop, gstStatus: "composition" };
  const bill = anInvoice({ billGstin: "09AAACH7409R1ZZ" });
  const shown = textOf(invoiceDesignPreview(bill, dealer, {}, INV_JEWELLERY_DEFAULTS));
  expect(shown).toMatch(/BILL OF SUPPLY.*Subtotal.*Composition taxable person/s);
  expect(shown.match(/GST.*|TAX|Taxable/g)).toEqual([`GSTIN: ${shop.gstin}`, "GSTIN: 09AAACH7409R1ZZ"]);
  expect(read(bill, { title: "CASH MEMO", blocks: ["header", "items"] }, dealer)).toMatch(
    /CASH MEMO.*Composition taxable/,
  );
  expect(read(bill, {}, sellerOn(bill, dealer))).toMatch(/TAX INVOICE.*CGST \| ₹90/);
});

it.each([
  [18, "TAX INVOICE"],
  [0, "Bill of Supply"],
])("heads a former bill at %i%% of a dealer who now issues bills of supply: %s", (gstRate, title) => {
  const dealer: Business = { ...shop, gstStatus: "composition" };
  const bill = anInvoice({ items: [anItem({ gstRate })] });
  const prefs = prefsOn(bill, dealer, {
    invoiceDesign: { ...INV_DESIGN_DEFAULTS, title: "Bill of Supply", tagline: "" },
  });
  expect(textOf(invoiceHTML(bill, sellerOn(bill, dealer), prefs))).toContain(`${title}\nInvoice details`);
});

it("heads a note with its own title", () => {
  const html = page({ no: "CN-0007", title: "CREDIT NOTE" }, { title: "CASH MEMO" });
  expect(html).toContain("<title>Note CN-0007</title>");
  expect(textOf(html)).toMatch(/CREDIT NOTE\nInvoice details\nNo\.: CN-0007/);
});

it("prints the tagline under the title of a bill, and not on a note", () => {
  const tagline = "DUPLICATE FOR TRANSPORTER";
  expect(read({})).toContain("TAX INVOICEORIGINAL FOR RECIPIENT / Invoice details");
  expect(read({}, { tagline })).toContain(`TAX INVOICE${tagline} / `);
  expect(read({ title: "CREDIT NOTE" }, { tagline })).not.toContain(tagline);
});

it.each<[InvoiceDesign["blocks"], taxes: boolean, code: boolean]>([
  [["items", "hsn", "qr"], true, true],
  [["items", "hsn"], true, false],
  [["items", "qr"], false, true],
])("sums up the tax of each HSN code with or without a payment code: %j", (blocks, taxes, code) => {
  const html = page({ items: [anItem({ hsn: "0713" })] }, { blocks }, { ...shop, upiId: "titli@bank" });
  const shown = ["0713<span", "Pay via UPI", '<div class="code-row">'].map((part) => html.includes(part));
  expect(shown).toEqual([taxes, code, taxes && code]);
});

it("prints on the paper of the design, with the program's own Hindi font behind the design's", () => {
  const design = { paper: "a5", orientation: "landscape", margin: "wide", font: "serif", title: "बिल" } as const;
  const html = page({}, design);
  expect(html).toContain("@page{size:210mm 148mm;margin:16mm}");
  expect(html).toContain('Times,serif,"Noto Sans Devanagari"}');
  expect(html).toContain('letter-spacing:0px">बिल');
  expect(invoiceDesignPreview(anInvoice(), shop, {}, design)).not.toContain("<script>");
});

it("lets nothing from an imported backup become part of the page", () => {
  const evil = `"></style><img src=x onerror=alert(1)><script>alert(2)</script>`;
  const spoilt = (fields: string) => Object.fromEntries(fields.split(" ").map((field) => [field, evil]));
  const item = spoilt(
    "name desc hsn qty unit rate gstRate cessRate metal purity huid grossWt netWt metalRate makingCharge wastagePct stoneValue",
  );
  const bill = {
    ...spoilt(
      "no fy date dueDate placeOfSupply billTo billPhone billEmail billAddress billGstin shipTo note irn paymentTerms paymentStatus",
    ),
    items: [{ ...anItem(), ...item }, anItem({ cessRate: 1 })],
    payments: [{ mode: "", amount: 0, ...spoilt("mode amount ref date") }],
    exchange: { ...spoilt("metal grossWt purity rate note"), value: 100 },
  };
  const design = {
    ...spoilt("layout table font accent scale title logoPos signatureLabel footer terms"),
    blocks: [...INV_BLOCKS],
    columns: INV_COLUMNS.map(({ id }) => id),
    showLogo: true,
    showPan: true,
    showCin: true,
  };
  const owner = spoilt(
    "name legalName address phone email gstin pan cin logo signatureImage upiId bankName bankAccount bankIfsc bankBranch",
  );
  const html = page(bill, design, { ...shop, ...owner });
  expect(html.match(/&lt;script&gt;/g)!.length).toBeGreaterThan(40);
  expect(html.match(/<script>|<\/style>|<img src=x/g)).toEqual(["</style>", "<script>"]);
  expect(html).not.toContain("NaN");
});
