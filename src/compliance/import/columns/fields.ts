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

export type FieldKey =
  | "name"
  | "middleName"
  | "lastName"
  | "sku"
  | "barcode"
  | "category"
  | "size"
  | "colour"
  | "pack"
  | "itemKind"
  | "unit"
  | "hsn"
  | "gstRate"
  | "halfGst"
  | "cost"
  | "wholesale"
  | "mrp"
  | "price"
  | "stock"
  | "lowAt"
  | "value"
  | "per"
  | "phone"
  | "otherPhone"
  | "email"
  | "gstin"
  | "address"
  | "address2"
  | "address3"
  | "city"
  | "state"
  | "pin"
  | "debit"
  | "credit"
  | "balance"
  | "side"
  | "partyKind"
  | "creditLimit"
  | "creditDays"
  | "creditUnit"
  | "party"
  | "billNo"
  | "date"
  | "dueDate"
  | "amount"
  | "paid";

/** Which column of the sheet, counted from 0, each field is read from. */
export type ColumnMap = Partial<Record<FieldKey, number>>;

/** The column of the names, in whatever kind of list. */
export const nameColumn = (map: ColumnMap, kind: ImportKind) => map[IMPORT_FIELDS[kind][0].key];

/** The columns, of which one is read for this field and for no other. */
export const readAs = (map: ColumnMap, key: FieldKey, column: number): ColumnMap => ({
  ...Object.fromEntries(Object.entries(map).filter(([, held]) => held !== column)),
  [key]: column,
});

export interface ImportField {
  key: FieldKey;
  label: string;
  required: boolean;
  /** The headings that mean it, as `normHeader` writes them, the surest first. */
  aliases: readonly string[];
}

const field = (key: FieldKey, label: string, aliases: string): ImportField => ({
  key,
  label,
  required: false,
  aliases: aliases.split(", "),
});
const required: typeof field = (...parts) => ({ ...field(...parts), required: true });

const PHONE_ALIASES =
  "mobile, mobile no, phone, phone no, contact, contact no, whatsapp, whatsapp no, mobile phone, mobilephone, contact mobile, mobile whatsapp no, mobile 1, mobile no 1, phone 1, phone no 1";
const PHONE = field("phone", "Phone", PHONE_ALIASES);
/** Read where the first has no mobile. */
const OTHER_PHONE = field(
  "otherPhone",
  "Other phone",
  `mobile 2, mobile no 2, phone 2, phone no 2, contact 2, contact no 2, alternate mobile, alternate mobile no, alternate phone, alternate phone no, alternate no, parent mobile, parent phone, other phone, landline, landline no, ${PHONE_ALIASES}`,
);
const GSTIN_ALIASES =
  "gstin, gstin uin, gst no, gstin no, gst in, gst registration no, gst identification no gstin, gstin uin recipient";
const GSTIN = field("gstin", "GSTIN", GSTIN_ALIASES);
const ADDRESS = field(
  "address",
  "Address",
  "address, billing address, address 1, address line 1, billing address line 1, mailing address, city, area, town, village, shipping address",
);
/** What stands behind the address in columns of its own. */
const PLACE = [
  field(
    "address2",
    "Address line 2",
    "address 2, address2, address line 2, billing address line 2, street 2, billing street 2",
  ),
  field("address3", "Address line 3", "address 3, address3, address line 3, billing address line 3"),
  field("city", "City", "city, billing city, town, village, area, station"),
  field("state", "State", "state, state name, billing state"),
  field("pin", "PIN code", "pin code, pincode, pin, postal code, zip, zip code, billing zip, billing code"),
];
const SIDE = field("side", "Dr / Cr", "dr cr, balance type, opening balance type");
const PARTY_KIND = field(
  "partyKind",
  "Group or type",
  "under, group, party group, group name, parent group, contact type, type, category",
);
const CREDIT_DAYS = field(
  "creditDays",
  "Credit days",
  "credit days, credit period, credit period days, credit days allowed, cr days",
);
const DEBIT = field(
  "debit",
  "Debit",
  "closing debit, debit, dr, dr amount, debit amount, debit balance, opening debit",
);
const CREDIT = field(
  "credit",
  "Credit",
  "closing credit, credit, cr, cr amount, credit amount, credit balance, opening credit",
);
/** Stands for all other headings that say it, as "Balance to Pay". */
export const WHAT_IS_LEFT = "what is left";
const BALANCE_ALIASES = `closing balance, balance, baki, outstanding, remaining, unpaid, total due, receivable, payable, pending, due, ${WHAT_IS_LEFT}, new balance, new baki, udhar, udhar amount`;
const OLD_DUES = "opening balance, op balance, old balance, previous balance, opening balance dr";
/** From these, what was paid is still to be taken off. */
export const WHOLE_BILL =
  "bill amount, bill value, bill total, opening amount, net amount, total amount, total bill amount, grand total, total, amount";

/**
 * What each kind of list can hold. The first field is the name; an earlier field wins a column that two could take. The
 * headings also stand for those in other words (`words.ts`): "sale price" for "Selling Rate".
 */
export const IMPORT_FIELDS: Record<ImportKind, readonly ImportField[]> = {
  items: [
    required(
      "name",
      "Item name",
      "item name, stock item, main stock item, stock item name, item, particulars, item details, part, medicine name, medicine, name, sku name, article name, title, item title, service name, test name, item description, item desc, part desc, description, item name description, print name, item name print, article, sku description, particulars of stock, service",
    ),
    field(
      "sku",
      "Code / SKU",
      "item code, sku, variant sku, sku code, sku id, code, short code, alias, part no, article no, design no, seller sku, seller sku id, internal ref, plu",
    ),
    field("barcode", "Barcode", "barcode, variant barcode, bar code, ean, upc, barcode no, ean code, isbn"),
    field(
      "category",
      "Category",
      "category, categories, category name, main category, stock group, item group, group, group name, parent group, under, company, company name, brand, brand name, mfr, sub category",
    ),
    field("size", "Size", "size, option1 value"),
    field("colour", "Colour", "colour, color, shade, option2 value"),
    // Only their cells tell these from what a pack holds, and from other types.
    { ...field("pack", "Pack size", ""), aliases: [] },
    { ...field("itemKind", "Goods or service", ""), aliases: [] },
    field("unit", "Unit", "unit, unit of measure, base unit, base unit x, primary unit, main unit, unit name"),
    field("hsn", "HSN", "hsn, hsn code, hsn sac, hsn sac code, sac, hsn no, hsn code no, hs code, hs"),
    field("gstRate", "GST %", "gst, gst rate, gst percent, gst slab, gst category, sale gst, intra state gst rate"),
    field("halfGst", "CGST %", "cgst, cgst rate, sgst, sgst rate"),
    field(
      "cost",
      "Purchase price",
      "purchase price, cost price, cost, p rate, prate, cp, landing cost, landing price, landing, unit cost, valuation rate, pts, price to stockist, stockist price, distributor price",
    ),
    field(
      "wholesale",
      "Wholesale price",
      "wholesale price, wholesale, wsp, w sale price, w sale, ptr, price to retailer, dealer price, dealer price 1, dp, trade price",
    ),
    field("mrp", "MRP", "mrp, max retail price, mrp max retail price, mrp unit"),
    field(
      "price",
      "Sale price",
      "regular price, sale price, sale price mrp, retail price, retailer price, s rate, srate, sp, price, current price, unit price, list price, standard price, customer price, net price, retail, counter price, retail sale price, sale price a, price a, sale price 1, variant price, online sale price, fees, fee, charges",
    ),
    field(
      "stock",
      "Stock qty",
      "closing stock, balance qty, balance stock, remaining stock, remaining qty, baki stock, baki qty, remaining, stock qty, stock, stock in hand, qty in hand, in hand, available stock, available qty, available, good stock, net stock, total stock, total qty, total pcs, total prs, total pairs, pairs, stock count, physical count, physical qty, counted qty, piece, inventory qty, variant inventory qty, qty, inventory, pcs, nag, नग, નંગ, nos, copies, opening stock qty, opening stock, op stock qty, op stock, opening qty, op qty, unrestricted",
    ),
    field(
      "lowAt",
      "Low stock at",
      "min stock qty, min stock, min qty, min stock level, reorder level, re order level, reorder level qty, reorder point, reorder qty, reorder stock, reorder, low stock, low stock alert, low stock amount, low stock qty, low stock limit, low stock level",
    ),
    field(
      "value",
      "Stock value",
      "closing value, stock value, balance value, inventory value, total stock value, total value, stock value cost, asset value, value unrestricted, value, amount, total amount, opening stock value, op stock value, opening value, op value",
    ),
    field("per", "Price per", "per, price per, rate per"),
  ],
  parties: [
    required(
      "name",
      "Party name",
      "party name, customer name, party customer name, party s name, customer s name, party, customer, particulars, name, display name, shop name, shop, store name, retailer, retailer name, firm name, firm, trade name, business name, company name, name address, owner name, owner, member, company, contact name, first name",
    ),
    field("middleName", "Middle name", "middle name"),
    field("lastName", "Last name", "last name, surname"),
    PHONE,
    OTHER_PHONE,
    field("email", "Email", "email, email id, e mail, mail, email address, email id primary"),
    GSTIN,
    ADDRESS,
    ...PLACE,
    DEBIT,
    CREDIT,
    field(
      "balance",
      "Balance (udhar)",
      `receivable balance, ${BALANCE_ALIASES}, to receive, to collect, you ll get, lena, lena baki, lene, ${OLD_DUES}`,
    ),
    SIDE,
    PARTY_KIND,
    field("creditLimit", "Credit limit", "credit limit, limit, cr limit, udhar limit"),
    CREDIT_DAYS,
    field("creditUnit", "Days or months", "credit period unit, credit days unit"),
  ],
  suppliers: [
    required(
      "name",
      "Supplier name",
      "supplier name, party name, party supplier name, party s name, supplier s name, supplier, distributor, distributor name, wholesaler, agency, agency name, company, party, particulars, name, display name, firm name, firm, trade name, business name, company name, name address, member, contact name",
    ),
    PHONE,
    OTHER_PHONE,
    GSTIN,
    ADDRESS,
    ...PLACE,
    DEBIT,
    CREDIT,
    field(
      "balance",
      "Balance (payable)",
      `payable balance, ${BALANCE_ALIASES}, to pay, we owe, you ll give, dena, dena baki, dene, ${OLD_DUES}`,
    ),
    SIDE,
    PARTY_KIND,
  ],
  bills: [
    required(
      "party",
      "Party name",
      "bill to, party s name, party name, customer name, party customer name, party, customer, party customer, shop, shop name, store name, retailer, retailer name, particulars, name, member",
    ),
    PHONE,
    OTHER_PHONE,
    field(
      "billNo",
      "Bill no",
      "bill no, ref no, ref, voucher no, doc no, sale bill no, voucher bill no, bill no date, bill, bill id, num",
    ),
    field(
      "date",
      "Bill date",
      "bill date, voucher date, posting date, date, date created, date created on, billing date, issue date, sale date, ref date, doc date",
    ),
    field("dueDate", "Due date", "due date"),
    CREDIT_DAYS,
    required(
      "amount",
      "Pending amount",
      `pending amount, balance amount, outstanding amount, due amount, ${BALANCE_ALIASES}, lena, lena amount, lena baki, ${WHOLE_BILL}`,
    ),
    SIDE,
    field(
      "paid",
      "Already paid",
      "paid amount, received amount, received, paid, payment received, total received, total paid, jama, jama amount",
    ),
    PARTY_KIND,
  ],
};
