import { expect, it } from "vitest";
import { detectHeader, headerAt } from "./detectHeader";
import type { FieldKey, ImportKind } from "./fields";
import { IMPORT_TEMPLATES } from "./templates";

const gridOf = (...rows: string[]) => rows.map((row) => row.split("|"));

/** Each of these headings names its column alone, whatever else the lists of a program hold. */
const WORDS: Record<ImportKind, Partial<Record<FieldKey, string>>> = {
  items: {
    name: "item name, product name, name of item, stock item, item, product, particulars, item description, description, name",
    sku: "item code, product code, sku, code, alias, part no, part number, article no",
    barcode: "barcode, bar code, ean, upc, barcode no",
    category: "category, item category, stock group, item group, group, under, company, brand, mfr",
    unit: "unit, units, uom, base unit, primary unit, unit name",
    hsn: "hsn, hsn code, hsn sac, hsn sac code, sac, hsn no",
    gstRate: "gst, gst rate, tax rate, tax, igst rate, igst, gst percent, tax slab",
    cost: "purchase price, purchase rate, purc price, purc rate, pur rate, cost price, cost, p rate, landing cost, buy price, cost rate",
    wholesale: "wholesale price, wholesale rate, dealer price, dealer rate, ws price",
    mrp: "mrp, m r p, max retail price",
    price: "sale price, selling price, sales price, sale rate, selling rate, retail price, s rate, rate, price",
    stock:
      "opening stock quantity, opening stock, opening qty, op qty, closing qty, closing stock, closing quantity, current stock, stock qty, stock quantity, balance qty, in stock, stock, quantity, qty",
    lowAt: "minimum stock quantity, minimum stock, min stock, min qty, reorder level, reorder qty, low stock, reorder",
    value: "closing value, stock value, value, amount",
  },
  parties: {
    name: "party name, customer name, ledger name, account name, name of party, party, customer, particulars, name",
    phone:
      "mobile, mobile no, mobile number, phone, phone no, phone number, contact, contact no, contact number, whatsapp, whatsapp no, cell, mob no, mob",
    email: "email, email id, e mail, mail",
    gstin: "gstin, gstin uin, gst no, gst number, gstin no, party gstin, gst in",
    address: "address, billing address, address 1, city, area",
    debit: "debit, dr, dr amount, debit amount",
    credit: "credit, cr, cr amount, credit amount",
    balance:
      "receivable balance, closing balance, balance, outstanding, amount due, due amount, total due, receivable, payable, pending amount, pending, opening balance, op balance, due, current balance",
    creditLimit: "credit limit, limit",
    creditDays: "credit days, credit period, due days",
  },
  suppliers: {
    name: "supplier name, vendor name, party name, ledger name, account name, supplier, vendor, party, particulars, name",
    phone:
      "mobile, mobile no, mobile number, phone, phone no, phone number, contact, contact no, contact number, whatsapp, whatsapp no, cell, mob no, mob",
    gstin: "gstin, gstin uin, gst no, gst number, gstin no, party gstin, gst in",
    address: "address, billing address, address 1, city, area",
    debit: "debit, dr, dr amount, debit amount",
    credit: "credit, cr, cr amount, credit amount",
    balance:
      "payable balance, closing balance, balance, outstanding, amount due, due amount, total due, receivable, payable, pending amount, pending, opening balance, op balance, due, current balance",
  },
  bills: {
    party: "party s name, party name, customer name, ledger name, party, customer, particulars, name",
    phone:
      "mobile, mobile no, mobile number, phone, phone no, phone number, contact, contact no, contact number, whatsapp, whatsapp no, cell, mob no, mob",
    billNo:
      "bill no, invoice no, inv no, bill number, invoice number, ref no, ref, voucher no, vch no, doc no, invoice",
    date: "bill date, invoice date, vch date, voucher date, inv date, date",
    amount:
      "pending amount, balance amount, outstanding amount, due amount, amount due, outstanding, balance, pending, bill amount, invoice amount, opening amount, total amount, total, amount",
    paid: "paid amount, amount received, received, paid",
  },
};

it.each(Object.entries(WORDS))("knows all headings of a list of %s", (kind, fields) => {
  const wrong = Object.entries(fields).flatMap(([key, headings]) =>
    headings.split(", ").filter((heading) => {
      const { map } = detectHeader(gridOf(`${heading}|Remarks`), kind as ImportKind);
      return map[key as FieldKey] !== 0;
    }),
  );
  expect(wrong).toEqual([]);
});

it.each<[ImportKind, string[], object, object?]>([
  [
    "items",
    ["Item Name|Item Code|Tax Rate|Sale Price"],
    { name: 0, sku: 1, gstRate: 2, price: 3 },
    { preset: "Vyapar" },
  ],
  ["items", ["Item|Rate|Purchase Rate|HSN/SAC"], { name: 0, price: 1, cost: 2, hsn: 3 }],
  ["items", ["Item|Closing Stock (Nos)|Opening Stock|Sale Rate (Rs)"], { name: 0, stock: 1, price: 3 }],
  ["items", ["ITEMNAME|SALERATE|PURRATE"], { name: 0, price: 1, cost: 2 }],
  ["items", ["वस्तु|खरीद भाव|बिक्री भाव|बचा हुआ"], { name: 0, cost: 1, price: 2, stock: 3 }],
  ["items", ["Maal ka naam|Kharid daam|Bechne ka rate|Bacha hua maal"], { name: 0, cost: 1, price: 2, stock: 3 }],
  ["items", ["Item|Stock In|Stock Out|Low Stock Alert|Stock"], { name: 0, stock: 4, lowAt: 3 }],
  ["items", ["Item|Opening Stock|Opening Value"], { name: 0, stock: 1, value: 2 }],
  ["items", ["Item|Opening Value|Closing Stock"], { name: 0, stock: 2 }],
  ["parties", ["Name|Party Name|Credit Limit (Rs)"], { name: 1, creditLimit: 2 }],
  ["parties", ["Name|Opening Balance|Debit|Credit|Current Balance"], { name: 0, balance: 4 }],
  ["parties", ["Name|Opening Dr|Opening Cr|Closing Dr|Closing Cr"], { name: 0, debit: 3, credit: 4 }],
  ["parties", ["Naam|Udhar|Jama"], { name: 0, debit: 1, credit: 2 }],
  ["parties", ["Name|Total Amount|You'll Get|You'll Give"], { name: 0, debit: 2, credit: 3 }],
  ["parties", ["Name|You will get|You will give"], { name: 0, debit: 1, credit: 2 }],
  ["suppliers", ["Name|Alias|Group|Balance|Op. Bal."], { name: 0, balance: 4 }, { preset: "Busy" }],
  ["bills", ["Party|Bill Amount|Received"], { party: 0, amount: 1, paid: 2 }],
  ["bills", ["Party|Bill Amount|Received|Balance"], { party: 0, bill: 1, amount: 3 }],
  [
    "bills",
    ["Party|Bill Amount|Received|Balance", "Om|1000|400|600", "Om|500||1100"],
    { party: 0, amount: 1, paid: 2 },
  ],
  [
    "bills",
    ["Party|Bill Amount|Received|Balance", "Om|1000||1000", "Ram|90||90", "Om|500|100|1400"],
    { party: 0, amount: 1, paid: 2 },
  ],
  // The balance of the party, also beside the first of its bills, and freight on top of each bill.
  ["bills", ["Party|Bill Amount|Balance", "Om|500|800", "Om|300|800", "Ram|90|90"], { party: 0, amount: 1 }],
  ["bills", ["Party|Bill Amount|Balance", "Om|500|550", "Ram|90|90", "Sri|50|50"], { party: 0, bill: 1, amount: 2 }],
  // The balance of the party runs on from an old due.
  ["bills", ["Party|Bill Amount|Balance", "Om|500|1500", "Ram|90|450", "Om|200|1700"], { party: 0, amount: 1 }],
  ["bills", ["Party|Bill Amount|Balance", "Om|500|1500", "|200|1700"], { party: 0, amount: 1 }],
  ["bills", ["Party|Bill Amount|Balance", "Ram|90|90", "Om|300|900", "Om|200|900"], { party: 0, amount: 1 }],
  // A balance that a formula works out has dust in its cell.
  [
    "bills",
    ["Party|Bill Amount|Balance", "Om|2540.46|2540.46", "Om|5235.93|7776.389999999999", "Om|2540.46|10316.85"],
    { party: 0, amount: 1 },
  ],
  // One balance runs on over all parties.
  ["bills", ["Party|Bill Amount|Balance", "Om|500|500", "Ram|200|700", "Sri|300|1000"], { party: 0, amount: 1 }],
  // Two like bills: their sum beside both, and the same freight on each.
  ["bills", ["Party|Bill Amount|Balance", "Om|500|1000", "Om|500|1000"], { party: 0, amount: 1 }],
  ["bills", ["Party|Bill Amount|Balance", "Om|500|550", "Om|500|550"], { party: 0, bill: 1, amount: 2 }],
  // Two parties with the same balance.
  ["bills", ["Party|Bill Amount|Balance", "Om|500|1000", "Sri|500|1000"], { party: 0, bill: 1, amount: 2 }],
  // An advance that is partly used, a balance without its paise, and a total.
  [
    "bills",
    ["Party|Bill Amount|Balance", "Om|42000|2000", "Sri|-2500|-500", "Ram|699.60|700", "Total||2200"],
    { party: 0, bill: 1, amount: 2 },
  ],
  [
    "items",
    [
      "Navrangi Traders",
      "Stock Summary",
      "",
      "Particulars|Closing Balance",
      "|Quantity|Rate|Value",
      "Dal|10 Nos|90|900",
    ],
    { name: 0, stock: 1, cost: 2, value: 3 },
    { headerRow: 4, preset: "Tally" },
  ],
  ["items", ["Item|Stock|||", "|Opening|In|Out|Closing", "Lux|10|20|5|25"], { name: 0, stock: 4 }, { headerRow: 1 }],
  [
    "items",
    ["Item|Price||Stock", "|Purchase|Sale|", "Lux|30|33|14"],
    { name: 0, cost: 1, price: 2, stock: 3 },
    { headerRow: 1 },
  ],
  [
    "parties",
    ["You'll Get|1200", "", "Name|Phone|Balance", "Sri|9800000147|1200"],
    { name: 0, phone: 1, balance: 2 },
    { headerRow: 2 },
  ],
  ["parties", ["Party Name|City", "Ravi|Pune"], { name: 0, address: 1 }],
  ["parties", ["S. No.|Name|Number", "1|Ravi|9800000147"], { name: 1, phone: 2 }],
  ["parties", ["Sr.No.|Name|Due", "1|Ravi|500"], { name: 1, balance: 2 }],
  ["parties", ["Name|Balance|X", "Sri|500|Dr", "Om|300|Cr"], { name: 0, balance: 1, side: 2 }],
  [
    "parties",
    ["1|Ramu Halwai|9893011111|1500", "2|Chotu|9893022222|300"],
    { name: 1, phone: 2, balance: 3 },
    { headerRow: -1 },
  ],
  ["parties", ["Balance on 31/3/2026", "1|Sri|700", "2|Om|500"], { name: 1, balance: 2 }],
  ["items", ["|Item|Qty|Rate", "1|Lux|5|40", "2|Dove|7|55"], { name: 1, stock: 2, price: 3 }],
  ["parties", ["Party Name||Address", "Sri|Bakery|Pune", "Om|Cafe|Wakad"], { name: 0, address: 2 }],
  ["parties", ["Particulars|Route|Balance", "Sri||₹ 500", "City Medical|Pune|-₹ 90"], { name: 0, balance: 2 }],
  [
    "parties",
    ["Sri|9893011111|1500.00 Dr", "Om||0 Dr", "Ravi|9893022222|200.00 Cr"],
    { name: 0, phone: 1, balance: 2 },
    { headerRow: -1 },
  ],
])("finds the columns of %s in %j", (kind, rows, map, more = {}) => {
  expect(detectHeader(gridOf(...rows), kind)).toMatchObject({ headerRow: 0, ...more });
  expect(detectHeader(gridOf(...rows), kind).map).toEqual(map);
});

it("finds the columns below a row that the user picks, also where its titles stand above", () => {
  const grid = gridOf("Item|Stock|", "|Opening|Closing", "Lux|10|25");
  expect(headerAt(grid, 1, "items")).toMatchObject({
    headings: ["Item", "Stock Opening", "Stock Closing"],
    map: { name: 0, stock: 2 },
  });
  expect(headerAt(gridOf("Party Name|Balance", "(1)|(2)", "Sri|50"), 1, "parties").map).toEqual({
    name: 0,
    balance: 1,
  });
  expect(headerAt(grid, -1, "items")).toMatchObject({ headings: [], map: { name: 0 } });
});

it.each(Object.entries(IMPORT_TEMPLATES))("reads each column of the template for %s", (kind, rows) => {
  const { headerRow, map } = detectHeader(rows, kind as ImportKind);
  expect([headerRow, Object.values(map).toSorted((a, b) => a - b)]).toEqual([0, [...rows[0].keys()]]);
});
