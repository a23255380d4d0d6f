export type ImportKind = "items" | "parties" | "suppliers" | "bills";

export const IMPORT_KINDS: readonly { value: ImportKind; label: string; hint: string }[] = [
  { value: "items", label: "Items", hint: "Stock Summary / item list: name, code, prices, stock, HSN, GST" },
  { value: "parties", label: "Customers", hint: "Party list with phone, GSTIN and the udhar they owe today" },
  { value: "suppliers", label: "Suppliers", hint: "Supplier list with what you owe them today" },
  { value: "bills", label: "Pending bills", hint: "Bills Receivable / outstanding: party, bill no, date, amount" },
];

/** The label and the hint of a kind of list. */
export const textsOfKind = (kind: ImportKind) => IMPORT_KINDS.find(({ value }) => value === kind)!;

/** What an import wrote, in words. */
export const labelOf = (kind: ImportKind, count: number) => `${count} ${textsOfKind(kind).label.toLowerCase()}`;

export type PriceKey = "price" | "cost" | "wholesale";
type ItemKey =
  "sku" | "barcode" | "category" | "unit" | "hsn" | "gstRate" | "mrp" | "taxIn" | "stock" | "lowAt" | "value";
type PartyKey = "phone" | "email" | "gstin" | "address" | "creditLimit" | "creditDays";
type DueKey = "debit" | "credit" | "balance" | "side";
type BillKey = "party" | "billNo" | "date" | "amount" | "bill" | "paid";
export type FieldKey = "name" | PriceKey | ItemKey | PartyKey | DueKey | BillKey;

/** Which column of the sheet, counted from 0, each field is read from. */
export type ColumnMap = Partial<Record<FieldKey, number>>;

/** The column of the names, in whatever kind of list. */
export const nameColumn = (map: ColumnMap, kind: ImportKind) => map[IMPORT_FIELDS[kind][0].key];

export interface ImportField {
  key: FieldKey;
  label: string;
  required: boolean;
  aliases: readonly string[];
}

/** "num" is short, so it is a heading of its own and not a part of "S. No.". */
const PHONE =
  "phone | Phone | mobile, mobile no, mobile number, phone, phone no, phone number, contact, contact no, contact number, whatsapp, whatsapp no, cell, mob no, mob, num";
const GSTIN = "gstin | GSTIN | gstin, gstin uin, gst no, gst number, gstin no, party gstin, gst in";
const ADDRESS = "address | Address | address, billing address, address 1, city, area, village, station";
const DEBIT =
  "debit | Debit | closing dr, closing debit, debit, dr, dr amount, debit amount, you gave, gave, you ll get, opening dr";
const CREDIT =
  "credit | Credit | closing cr, closing credit, credit, cr, cr amount, credit amount, you got, got, you ll give, opening cr";
/** What is left today comes before what was left at the start, and the sum of all dues before a part of them. */
const BALANCE =
  "closing balance, current balance, new balance, new due, total due, total outstanding, total balance, net due, net balance, net payable, balance, outstanding, amount due, due amount, receivable, payable, pending amount, pending, due, closing, opening balance, op balance, total amount, total, amount";
/** It is known by its cells, "Dr" and "Cr": the opening balance may have such a column, too. */
const SIDE = "side | Dr / Cr | ";

/**
 * What each kind of list can hold, and the headings that mean it, the surest first, in the words of `words.ts`. The first field
 * is the name; an earlier field wins a column that two could take; "*" stands at those that no list can do without. A new name
 * of a column goes in here, and nowhere else.
 */
const TABLES: Record<ImportKind, string> = {
  items: `
    name* | Item name | item name, product name, name of item, stock item, item, product, particulars, item description, description, name, item details, part description, title, medicine, service, model
    sku | Code / SKU | item code, product code, sku, code, alias, part no, part number, article no, design no
    barcode | Barcode | barcode, bar code, ean, upc, barcode no, isbn
    category | Category | category, item category, stock group, item group, group, under, company, brand, mfr
    unit | Unit | unit, uom, base unit, primary unit, unit name, measuring unit
    hsn | HSN | hsn, hsn code, hsn sac, hsn sac code, sac, hsn no
    gstRate | GST % | gst, gst rate, tax rate, tax, igst rate, igst, gst percent, tax slab, sales tax
    cost | Purchase price | purchase price, purchase rate, purc price, purc rate, pur rate, cost price, cost, p rate, landing cost, buy price, cost rate, closing balance rate, closing rate, purchase cost, supply price, purchase price incl gst, purchase price excl gst, dp, ndp, pts
    wholesale | Wholesale price | wholesale price, wholesale price incl gst, wholesale rate, dealer price, dealer rate, ws price, wholesale
    mrp | MRP | new mrp, mrp, mrp incl gst, max retail price, एम आर पी
    price | Sale price | new sale price, new price, sale price, sale price mrp, selling price, sales price, sale rate, selling rate, retail price, s rate, sp, rp, ptr, basic price, rate, price, price excl gst, price incl gst, retail
    taxIn | GST in the price | sale price tax, inclusive of tax, tax inclusive, price includes gst, with tax, tax type, gst included
    stock | Stock qty | closing qty, closing stock, closing balance qty, closing quantity, current stock, stock in hand, stock qty, stock quantity, balance qty, balance stock, in stock, bacha stock, bacha, available stock, available qty, physical qty, physical count, qoh, total stock, stock, closing balance, closing, balance, quantity, qty, pcs, nag, opening stock quantity, opening stock, opening qty, op qty, opening balance
    lowAt | Low stock at | minimum stock quantity, minimum stock, min stock, min qty, reorder level, reorder qty, low stock, low stock alert, min stock level, reorder
    value | Stock value | closing value, closing balance value, stock value, total cost, value, amount`,
  parties: `
    name* | Party name | party name, customer name, ledger name, account name, name of party, party, customer, particulars, name, display name, shop name, shop, dukan, firm name, trade name, contact name, company name, first name
    ${PHONE}
    email | Email | email, email id, e mail, mail
    ${GSTIN}
    ${ADDRESS}
    ${DEBIT}, udhar, udhar amount
    ${CREDIT}, jama
    balance | Balance (udhar) | receivable balance, to receive, you ll get, lena, ${BALANCE}
    ${SIDE}
    creditLimit | Credit limit | credit limit, limit, udhar limit
    creditDays | Credit days | credit days, credit period, due days`,
  suppliers: `
    name* | Supplier name | supplier name, vendor name, party name, ledger name, account name, supplier, vendor, party, particulars, name, display name, firm name, trade name, contact name, company name
    ${PHONE}
    ${GSTIN}
    ${ADDRESS}
    ${DEBIT}, jama
    ${CREDIT}, udhar, udhar amount
    balance | Balance (payable) | payable balance, to pay, you ll give, dena, dena amount, ${BALANCE}
    ${SIDE}`,
  // From the "bill amount", what was paid is still to be taken off. Without a pending amount, it is read for one.
  bills: `
    party* | Party name | party s name, party name, customer name, ledger name, party, customer, particulars, name, bill to, shop name, shop
    ${PHONE}
    billNo | Bill no | bill no, invoice no, inv no, bill number, invoice number, ref no, ref, voucher no, vch no, doc no, invoice
    date | Bill date | bill date, invoice date, vch date, voucher date, inv date, date, doc date
    amount* | Pending amount | pending amount, balance amount, outstanding amount, due amount, amount due, outstanding, balance due, balance, pending, due, sale due, lena, lena amount
    bill | Bill amount | bill amount, invoice amount, bill total, bill value, opening amount, udhar, total amount, total, amount
    ${SIDE}
    paid | Already paid | paid amount, amount received, received, paid, jama`,
};

function fieldsIn(table: string): ImportField[] {
  return table
    .trim()
    .split("\n")
    .map((line) => {
      const [key, label, headings] = line.trim().split(/ \| ?/);
      const aliases = headings.split(", ").filter(Boolean);
      return { key: key.replace("*", "") as FieldKey, label, required: key.endsWith("*"), aliases };
    });
}

export const IMPORT_FIELDS: Record<ImportKind, readonly ImportField[]> = {
  items: fieldsIn(TABLES.items),
  parties: fieldsIn(TABLES.parties),
  suppliers: fieldsIn(TABLES.suppliers),
  bills: fieldsIn(TABLES.bills),
};

/** Words beside which a figure is another one: what came in, what is left out, what was there before, a limit or a date. */
export const OTHER_FIGURES =
  "opening old last in inward inwards out outward outwards aaya gaya sold issued return returned damaged free transactions limit days period date type group code rack location alert discount usd incl excl";
