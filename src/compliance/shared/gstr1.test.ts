import { describe, expect, it } from "vitest";
import { createBiz } from "@/store/createBiz";
import type { BusinessDocument } from "@/store/records/document";
import type { InvoiceItem } from "@/store/records/sales";
import { returnRows } from "@/store/sales/returns";
import { soldBill } from "@/store/sales/soldBill";
import { aCreditNote, anInvoice, aProduct, aSale } from "@/test/builders";
import { DAL, PUNE_BUYER, PUNE_SELLER, SOAP, SOAP_AND_DAL, SURAT_BUYER, taxMonth } from "@/test/taxMonth";
import { createTestPlatform } from "@/test/testPlatform";
import { gstr1Json } from "./gstr1";

function july(books: Partial<BusinessDocument>) {
  const { invoices = [], creditNotes = [], sales = [], products = SOAP_AND_DAL, business = PUNE_SELLER } = books;
  return gstr1Json(invoices, creditNotes, business, "2026-07", { sales, products });
}
const soapBill = (fields: Parameters<typeof anInvoice>[0]) => anInvoice({ items: [SOAP], ...fields });
const HEAD = { gstin: PUNE_SELLER.gstin, fp: "072026", version: "GST3.1.6", hash: "hash" };
// The order of the keys counts too.
const expectText = (json: unknown, wanted: unknown) =>
  expect(JSON.stringify(json, null, 1)).toBe(JSON.stringify(wanted, null, 1));

it("files a month as it was worked out by hand", () => {
  const intra = (rt: number, txval: number, half: number) => ({ rt, txval, camt: half, samt: half, csamt: 0 });
  const inter = (txval: number, iamt: number) => [{ num: 1801, itm_det: { rt: 18, txval, iamt, csamt: 0 } }];
  const soap = (qty: number, txval: number, iamt: number, half: number) => ({
    num: 1,
    hsn_sc: "3401",
    desc: "Soap",
    uqc: "NOS",
    qty,
    rt: 18,
    txval,
    iamt,
    camt: half,
    samt: half,
    csamt: 0,
  });
  const dal = (qty: number, txval: number, half: number) => ({
    num: 2,
    hsn_sc: "0713",
    desc: "Dal",
    uqc: "KGS",
    qty,
    rt: 5,
    txval,
    iamt: 0,
    camt: half,
    samt: half,
    csamt: 0,
  });
  const three = (prefix: string) => [
    { num: 1, from: `${prefix}-0001`, to: `${prefix}-0003`, totnum: 3, cancel: 0, net_issue: 3 },
  ];
  const regular = { rchrg: "N", inv_typ: "R" };
  const b2bItems = [
    { num: 501, itm_det: intra(5, 1000, 25) },
    { num: 1801, itm_det: intra(18, 3000, 270) },
  ];
  const note = (nt_num: string, val: number, pos: string) => ({ ntty: "C", nt_num, nt_dt: "20-07-2026", val, pos });

  const { json, warnings } = july(taxMonth());
  expect(warnings).toEqual([]);
  expectText(json, {
    ...HEAD,
    b2b: [
      {
        ctin: PUNE_BUYER,
        inv: [{ inum: "INV-0001", idt: "03-07-2026", val: 4630, pos: "27", ...regular, itms: b2bItems }],
      },
    ],
    b2cl: [
      {
        pos: "24",
        inv: [{ inum: "INV-0002", idt: "05-07-2026", val: 118000, itms: inter(100000, 18000) }],
      },
    ],
    b2cs: [intra(5, 200, 5), intra(18, 800, 72)].map((row) => ({ sply_ty: "INTRA", pos: "27", typ: "OE", ...row })),
    cdnr: [
      {
        ctin: PUNE_BUYER,
        nt: [{ ...note("CN-0001", 1180, "27"), ...regular, itms: [{ num: 1801, itm_det: intra(18, 1000, 90) }] }],
      },
    ],
    cdnur: [{ typ: "B2CL", ...note("CN-0002", 11800, "24"), itms: inter(10000, 1800) }],
    hsn: {
      hsn_b2b: [soap(20, 2000, 0, 180), dal(10.5, 1000, 25)],
      hsn_b2c: [soap(908, 90800, 16200, 72), dal(2, 200, 5)],
    },
    doc_issue: {
      doc_det: [
        { doc_num: 1, docs: three("INV") },
        { doc_num: 5, docs: three("CN") },
      ],
    },
  });
});

it("leaves out the empty sections of a month without documents", () => {
  expectText(july(taxMonth("2026-06")).json, {
    ...HEAD,
    hsn: { hsn_b2b: [], hsn_b2c: [] },
    doc_issue: { doc_det: [] },
  });
});

describe("invoices", () => {
  it.each([
    ["igst", 100000, "INTER"],
    ["igst", 100000.01, undefined],
    ["cgst-sgst", 200000, "INTRA"],
  ] as const)("sums a consumer's %s bill of %d under %s, or else lists it", (taxType, rate, kind) => {
    const { json } = july({ invoices: [anInvoice({ taxType, items: [{ ...SOAP, rate, gstRate: 0 }] })] });
    expect([json.b2cs?.[0].sply_ty, json.b2cl?.[0].inv[0].val]).toEqual([kind, kind ? undefined : rate]);
  });

  it("goes by the place of supply before the buyer's GSTIN", () => {
    const { json, warnings } = july({
      invoices: [
        soapBill({ no: "B", billGstin: SURAT_BUYER, placeOfSupply: "27", reverseCharge: true }),
        soapBill({ no: "A", billGstin: ` ${SURAT_BUYER.toLowerCase()} `, taxType: "igst" }),
      ],
    });
    expect(warnings).toEqual([]);
    expect(json.b2b).toMatchObject([
      {
        ctin: SURAT_BUYER,
        inv: [
          { inum: "A", pos: "24", rchrg: "N" },
          { inum: "B", pos: "27", rchrg: "Y" },
        ],
      },
    ]);
  });

  it("names those that share a number within the year, as two devices may give it", () => {
    const invoices = [
      soapBill({ no: "INV-7", billTo: "Asha", date: "2026-07-02" }),
      soapBill({ no: "inv-7", billTo: "Ravi", date: "2026-05-30" }),
      soapBill({ no: "INV-7", date: "2026-03-31" }),
      ...["2026-04-01", "2026-05-01"].map((date) => soapBill({ no: "INV-8", date })),
    ];
    const creditNotes = ["Asha", ""].map((customer) => aCreditNote({ customer, items: [SOAP] }));
    const once = "The portal takes it once: delete one and make it again.";
    expect(july({ invoices, creditNotes }).warnings.filter((warning) => warning.endsWith(once))).toEqual([
      `INV-7: 2 of this number (Asha, 2 Jul 2026; Ravi, 30 May 2026). ${once}`,
      `CN-0001: 2 of this number (Asha, 18 Jul 2026; no name, 18 Jul 2026). ${once}`,
    ]);
  });

  it("counts each series of numbers from its lowest to its highest", () => {
    const invoices = ["INV-10", "INV-9", "INV-11", "X"].map((no) => soapBill({ no }));
    expect(july({ invoices }).json.doc_issue.doc_det[0].docs).toMatchObject([
      { num: 1, from: "INV-9", to: "INV-11", totnum: 3 },
      { num: 2, from: "X", to: "X", totnum: 1 },
    ]);
  });
});

describe("counter sales", () => {
  it("rounds only the sum of many", () => {
    const sales = Array.from({ length: 100 }, () => aSale({ amount: 10, lines: [{ ...SOAP, price: 10 }] }));
    expect(july({ sales }).json.b2cs).toMatchObject([{ rt: 18, txval: 847.46, camt: 76.27, samt: 76.27 }]);
    expect(july({ sales, business: { ...PUNE_SELLER, gstStatus: "composition" } }).json.b2cs).toBeUndefined();
  });

  it("files the sale of a deleted invoice as it was billed, so that its return cancels it", () => {
    const { getState, setState } = createBiz(createTestPlatform());
    setState({ business: PUNE_SELLER, products: SOAP_AND_DAL });
    const items = [{ ...SOAP, qty: 3, gstRate: 28, cessRate: 12, discount: 50 }];
    const { id, saleId } = getState().addInvoice(anInvoice({ items, shipping: 30 }), { mode: "cash" });
    getState().deleteInvoice(id);
    const asBilled = [{ rt: 28, txval: 250, camt: 35, samt: 35, csamt: 30 }];
    expect(july(getState()).json.b2cs).toMatchObject(asBilled);

    const { id: second } = getState().addInvoice(anInvoice({ items, saleId }));
    getState().updateSale(saleId!, { invoiceId: second });
    getState().undoInvoice(second);
    expect(july(getState()).json.b2cs).toMatchObject(asBilled);

    const [{ line }] = returnRows(soldBill(getState(), { saleId })!);
    getState().addCreditNote({ saleId, date: "2026-07-20", items: [line], restock: true });
    const { json, warnings } = july(getState());
    expect([json.b2cs, warnings]).toEqual([undefined, []]);
    expect(json.hsn.hsn_b2c).toMatchObject([{ qty: 0, rt: 28, txval: 0, camt: 0, csamt: 0 }]);
  });

  it("keeps exempt goods whose invoice is deleted, and goods without a rate, once the dealer turns to composition", () => {
    const { getState, setState } = createBiz(createTestPlatform());
    setState({ business: PUNE_SELLER, products: SOAP_AND_DAL });
    const exempt = { name: "Salt", hsn: "2501", qty: 2, rate: 20, gstRate: 0 };
    getState().deleteInvoice(getState().addInvoice(anInvoice({ items: [exempt] }), { mode: "cash" }).id);
    getState().addSale(aSale({ amount: 30, lines: [{ name: "Jute", qty: 1, price: 30 }] }));
    const before = july(getState()).json;
    getState().setBusiness({ gstStatus: "composition" });
    expect(before.hsn.hsn_b2c).toMatchObject([
      { desc: "Jute", txval: 30 },
      { desc: "Salt", txval: 40 },
    ]);
    expect(july(getState()).json).toEqual(before);
  });

  it("leaves a sale to its invoice of another month, and takes the item's rate where invoice and rates are gone", () => {
    const sales = [aSale({ invoiceId: "i", amount: 118, tax: 18, lines: [{ ...SOAP, price: 100 }] })];
    expect(july({ sales, invoices: [soapBill({ id: "i", date: "2026-08-01" })] }).json.b2cs).toBeUndefined();
    expect(july({ sales }).json.b2cs).toMatchObject([{ rt: 18, txval: 100, camt: 9 }]);
  });
});

describe("credit notes", () => {
  it("follows an invoice of an earlier month, and without one the party's GSTIN", () => {
    const note = { taxType: "igst" as const, items: [SOAP], total: 118 };
    const { json } = july({
      invoices: [
        anInvoice({
          id: "i",
          date: "2026-06-30",
          taxType: "igst",
          placeOfSupply: "9",
          items: [{ ...SOAP, qty: 1000 }],
        }),
      ],
      creditNotes: [aCreditNote({ ...note, invoiceId: "i" }), aCreditNote({ ...note, custGstin: SURAT_BUYER })],
    });
    expect(json).toMatchObject({
      cdnur: [{ pos: "09", val: 118 }],
      cdnr: [{ ctin: SURAT_BUYER, nt: [{ pos: "24" }] }],
    });
  });

  it("follow the invoice that their counter sale got later, to its buyer, its kind of tax and its HSN code", () => {
    const items = [{ ...SOAP, hsn: "", qty: 2, rate: 118, gstRate: 0, soldGst: 18 }];
    const invoice = { id: "i", saleId: "s", billGstin: SURAT_BUYER, taxType: "igst" as const };
    const { json } = july({
      sales: [aSale({ id: "s", invoiceId: "i", amount: 1180 })],
      invoices: [anInvoice({ ...invoice, items: [{ ...SOAP, qty: 10 }] })],
      creditNotes: [
        aCreditNote({ saleId: "s", items, total: 236 }),
        aCreditNote({ saleId: "s", invoiceId: "deleted", items: [{ ...SOAP, hsn: "" }], custGstin: PUNE_BUYER }),
      ],
    });
    const itms = [{ num: 1801, itm_det: { rt: 18, txval: 200, iamt: 36, csamt: 0 } }];
    expect(json.cdnr).toMatchObject([
      { ctin: SURAT_BUYER, nt: [{ val: 236, pos: "24", itms }] },
      { ctin: PUNE_BUYER, nt: [{ pos: "27", itms: [{ itm_det: { rt: 18, txval: 100, camt: 9 } }] }] },
    ]);
    expect(json.b2cs).toBeUndefined();
    expect(json.hsn).toMatchObject({ hsn_b2b: [{ qty: 7, txval: 700, iamt: 144, camt: -9 }], hsn_b2c: [] });
  });
});

it("keeps units apart in the HSN table, and takes a return off in the unit of its invoice", () => {
  const loose: InvoiceItem = { name: "Moong", hsn: "0713", qty: 4, rate: 50, gstRate: 5 };
  const freight = { ...loose, name: "Freight from the yard to the buyer's door", hsn: "996511" };
  const bags = { ...DAL, qty: 2, unit: "bag", packSize: 30 };
  const ofDeleted = { ...bags, productId: "gone", name: "Rice", hsn: "1006" };
  const ring = { ...loose, name: "Ring", hsn: "7113", qty: 1 };
  const { json } = july({
    invoices: [
      anInvoice({
        id: "i",
        items: [
          bags,
          { ...loose, unit: "packet" },
          freight,
          { ...freight, unit: "box" },
          ofDeleted,
          ring,
          { ...ring, unit: "pc" },
        ],
      }),
    ],
    creditNotes: [
      aCreditNote({
        invoiceId: "i",
        items: [
          { ...loose, qty: 1 },
          { ...DAL, qty: 0.5 },
          { ...ofDeleted, qty: 30, unit: "kg", packSize: undefined, rate: 100 / 30 },
        ],
      }),
    ],
  });
  expect(json.hsn.hsn_b2c.map(({ desc, uqc, qty, txval }) => [desc, uqc, qty, txval])).toEqual([
    ["Dal", "KGS", 59.5, 198.33],
    ["Moong", "PAC", 3, 150],
    ["Freight from the yard to the b", "NA", 0, 400],
    ["Rice", "NOS", 30, 100],
    ["Ring", "NOS", 2, 100],
  ]);
});

it("files everything, and says once and in order what the portal will refuse", () => {
  const twice = soapBill({ no: "A1", placeOfSupply: "24" });
  const line = (productId: string) => ({ productId, name: productId, qty: 1, price: 10 });
  const { json, warnings } = july({
    business: { ...PUNE_SELLER, gstin: "27WRONG" },
    products: [aProduct({ id: "salt", gstRate: 0 }), aProduct({ id: "unrated" })],
    invoices: [
      twice,
      twice,
      soapBill({ no: "A2", taxType: "igst" }),
      soapBill({ no: "A3_4567890123456789", billGstin: "27bad" }),
      ...[1, 2, 3, 4, 5, 6, 7].map((n) => soapBill({ no: `B${n}`, items: [{ ...SOAP, hsn: "34011" }] })),
    ],
    sales: [aSale({ amount: 30, lines: ["salt", "unrated", "gone"].map(line) })],
    creditNotes: [aCreditNote({ taxType: "igst", items: [DAL] })],
  });
  expect(warnings).toEqual([
    "Your GSTIN is missing or wrong (Settings > Business). The portal will reject the file.",
    "A1: supplied to state 24 but billed CGST+SGST. The portal rejects this; cancel it with a credit note and bill again (it will be IGST).",
    "A2: supplied in your own state but billed IGST. Cancel it with a credit note and bill again as CGST+SGST.",
    "A3_4567890123456789: buyer GSTIN 27BAD is not valid.",
    "A3_4567890123456789: invoice no is longer than 16 characters, cut to A3_4567890123456.",
    "A3_4567890123456789: invoice no may hold only letters, digits, / and -.",
    "2 counter-sale lines have an item with no GST rate, filed at 0%. Set GST % on those items in Inventory.",
    "Counter sales have items without a valid HSN. Add HSN on the items in Inventory.",
    "7 bills have an item without a valid HSN (4, 6 or 8 digits): B1, B2, B3, B4, B5, B6…. Add HSN on the items in Inventory; the HSN table needs it.",
    "CN-0001: credit note state unknown, counted in your own state.",
    "HSN 0713: returns are more than sales this month, quantity sent as 0.",
  ]);
  expect(json.b2b).toMatchObject([{ ctin: "27BAD", inv: [{ inum: "A3_4567890123456" }] }]);
  expect(json.b2cs?.at(-1)).toMatchObject({ sply_ty: "INTER", pos: "27", rt: 5, txval: -100, iamt: -5 });
  expect(json.hsn.hsn_b2c.at(-1)).toMatchObject({ hsn_sc: "0713", qty: 0, txval: -100 });
});
