import { expect, it } from "vitest";
import { parseRows } from "../rows/parseRows";
import { IMPORT_KINDS, type ImportKind } from "./fields";
import { detectHeader, matchColumns, normHeader } from "./matchColumns";
import { IMPORT_TEMPLATES } from "./templates";

const gridOf = (...rows: string[]) => rows.map((row) => row.split("|"));

it("compares headings by their words", () => {
  const headings = ["GST%", "Tax Rate(%)", "% GST", "Party's Name", "M.R.P.", "UoM", "WhatsApp No.", "GSTNo"];
  expect(headings.map(normHeader)).toEqual([
    "gst",
    "tax rate",
    "% gst",
    "party s name",
    "mrp",
    "uom",
    "whatsapp no",
    "gst no",
  ]);
});

it("joins no heading with the sum of the list above an empty row", () => {
  const lines = gridOf("You'll Get|1200|You'll Give|0", "", "Name|Phone|Amount|Type", "Sri|9800000147|1200|You'll Get");
  expect(detectHeader(lines, "parties")).toMatchObject({
    headerRow: 2,
    map: { name: 0, phone: 1, balance: 2, side: 3 },
  });
});

it.each<[string[], object]>([
  [["Company Name|First Name|Last Name", "|Sri|Rao", "|Om|Das", "VRL|Tara|Shah"], { name: 1, lastName: 2 }],
  [["Shop Name|Owner Name", "Sri Stores|", "VRL|Om", "Devi|Tara"], { name: 0 }],
  [["Customer|Particulars", "Sri|Lux", "|Dove", "|Rin"], { name: 0 }],
  [["Customer #|Name", "101|Sri", "V-7|Om"], { name: 1 }],
])("reads the names of %j where most records have one", (lines, map) => {
  expect(detectHeader(gridOf(...lines), "parties").map).toEqual(map);
});

it.each<[ImportKind, string, object, string?]>([
  ["items", "Item Name|Item Code|Tax Rate|Sale Price", { name: 0, sku: 1, gstRate: 2, price: 3 }, "Vyapar"],
  ["items", "Product Name|Pack|Sale Rate (Rs)|Min Qty", { name: 0, price: 2, lowAt: 3 }, "Marg"],
  ["items", "Item|Rate|Purchase Rate|HSN/SAC", { name: 0, price: 1, cost: 2, hsn: 3 }],
  ["items", "Stock Group|Main Stock Item|Product Code", { category: 0, name: 1, sku: 2 }],
  ["parties", "Name|Party Name|Credit Limit (Rs)", { name: 1, creditLimit: 2 }],
  ["suppliers", "Name|Alias|Group|Balance|Op. Bal.", { name: 0, balance: 4 }, "Busy"],
  ["items", "Item|Closing Stock (Nos)|Opening Stock|Opening Value", { name: 0, stock: 1 }],
  ["items", "Item|OpeningBalance|OpeningValue", { name: 0, stock: 1, value: 2 }],
  ["items", "Name|Opening Balance", { name: 0 }],
  ["items", "Item|Opening|Receipt|Issue|Closing", { name: 0, stock: 4 }],
  ["items", "Item|Purchase Qty|Sold Qty|Balance", { name: 0, stock: 3 }],
  ["items", "Item|Opening Stock|Sales Value|Stock Value", { name: 0, stock: 1, value: 3 }],
  ["parties", "Name|Opening Balance|Debit|Credit|Current Balance", { name: 0, balance: 4 }],
  ["parties", "Name|Opening Dr|Opening Cr|Closing Dr|Closing Cr", { name: 0, debit: 3, credit: 4 }],
  ["suppliers", "Name|Op. Bal. (Dr)|Op. Bal. (Cr)", { name: 0, debit: 1, credit: 2 }],
  ["suppliers", "Vendor|Past Due|Amount|Open Balance", { name: 0, balance: 3 }],
  ["suppliers", "*ContactName|FirstName|MobileNumber", { name: 0, phone: 2 }],
  ["parties", "Company|Contact Name|First Name", { name: 0 }],
  ["parties", "Name|Opening Balance|Dr/Cr|Closing Balance|Dr/Cr", { name: 0, balance: 3, side: 4 }],
  ["parties", "Name|Closing Balance 2024-25|Closing Balance 2025-26", { name: 0, balance: 2 }],
  ["parties", "Name|Balance as on 31-3-2025|Balance as on 31-3-2026", { name: 0, balance: 2 }],
  ["items", "Item|Initial Stock|Stock on Hand", { name: 0, stock: 2 }],
  ["items", "Item|Rate w.e.f. 01-10-26|Rate w.e.f. 01-12-26", { name: 0, price: 2 }],
  ["items", "Item|Book Stock|Physical Stock", { name: 0, stock: 2 }],
  ["parties", "Name|Invoice Balance|Returns Balance|Final Balance", { name: 0, balance: 3 }],
  ["suppliers", "Name|Balance Due|Current Amount|Period 1 Amount", { name: 0, balance: 1 }],
  ["parties", "Name|Opening Balance|Advance Balance|Total Sale Due|Total Sell Return Due", { name: 0, balance: 3 }],
  ["bills", "Customer|Total amount|Total paid|Sell Due|Sell Return Due", { party: 0, amount: 3 }],
  ["parties", "Name|Op. Bal.", { name: 0 }],
  ["parties", "Name|Udhar|Jama|Baki", { name: 0, debit: 1, credit: 2, balance: 3 }],
  ["parties", "Name|You Gave|You Got", { name: 0, debit: 1, credit: 2 }],
  // Since when it is owed.
  ["parties", "Name|Balance|Due (Days)", { name: 0, balance: 1 }],
  ["suppliers", "Name|Udhar|Jama", { name: 0, credit: 1, debit: 2 }],
  ["suppliers", "Name|Udhar|Diye", { name: 0, credit: 1, debit: 2 }],
  ["parties", "Name|Receivable|Payable|Balance", { name: 0, debit: 1, credit: 2 }],
  ["suppliers", "Name|Receivable", { name: 0, balance: 1 }],
  ["bills", "Party|Bill Amount|Received|Balance", { party: 0, amount: 3 }],
  ["items", "Item|Qty|Rate|Amount", { name: 0, stock: 1, price: 2, value: 3 }],
  ["items", "Item|Low Stock Alert|In stock?|Stock In|Avl. Qty", { name: 0, lowAt: 1, stock: 4 }],
  ["items", "Tax Category|Name of Goods|Pur Price|MRP (Rs)|Qty", { gstRate: 0, name: 1, cost: 2, mrp: 3, stock: 4 }],
  ["items", "Item|Shop Stock|Stock Unit|Qty/Box|Qty per Unit|Rate (Excl GST)|Rate (Incl GST)", { name: 0 }],
  ["items", "Item|Opening Stock (01/04/2025)|Purchase|Sales|Stock as on 31/03/2026", { name: 0, stock: 4 }],
  ["items", "सामान का नाम|मात्रा|खरीद भाव|बिक्री भाव", { name: 0, stock: 1, cost: 2, price: 3 }],
  ["items", "Maal ka naam|Kharid daam|Bechne ka rate|Bacha hua maal", { name: 0, cost: 1, price: 2, stock: 3 }],
  ["items", "Maal|Kitna bacha hai|Rate", { name: 0, stock: 1, price: 2 }],
  ["items", "Naam|Bache|Kharidi bhaav|Kitne me bechna hai (rate)", { name: 0, stock: 1, cost: 2, price: 3 }],
  ["items", "नाम|नग|भाव", { name: 0, stock: 1, price: 2 }],
  ["items", "कपड़ा Item|Stock Meter (मीटर)|Qty/Packet", { stock: 1 }],
  ["items", "वस्तु|खरीदने का दाम|बेचने का दाम|बचा हुआ", { name: 0, cost: 1, price: 2, stock: 3 }],
  ["items", "वस्तु|एम.आर.पी.|जीएसटी %|शेष स्टॉक|S.P.", { name: 0, mrp: 1, gstRate: 2, stock: 3, price: 4 }],
  ["items", "Item|Your Selling Price|System Stock Count|Your Stock Count", { name: 0, price: 1, stock: 3 }],
  ["items", "Item|Count|Physical Count", { name: 0, stock: 2 }],
  ["items", "Item|Default Unit of Measure|Rate", { name: 0, unit: 1, price: 2 }],
  ["items", "Item|Min Qty|QOH", { name: 0, lowAt: 1, stock: 2 }],
  ["items", "Item|MRP (Retail)|Rate", { name: 0, mrp: 1, price: 2 }],
  ["items", "वस्तु|खरीद भाव|थोक|फुटकर", { name: 0, cost: 1, wholesale: 2, price: 3 }],
  ["items", "Item|MRP|New MRP|Sale Price|Revised Selling Rate", { name: 0, mrp: 2, price: 4 }],
  ["items", "Item|Old GST|New GST Rate", { name: 0, gstRate: 2 }],
  ["items", "Item|Cost (approx.)|Sale Price (+35%)", { name: 0, cost: 1, price: 2 }],
  ["items", "Item|Purchase Cost|SalesUnitPrice", { name: 0, cost: 1, price: 2 }],
  ["items", "Item|supply_price|Standard Selling Rate|Total Cost", { name: 0, cost: 1, price: 2 }],
  ["items", "Item|GST|Sale Rate + GST|Cost before tax", { name: 0, gstRate: 1, price: 2, cost: 3 }],
  ["items", "Item|Price (old)|Cost (100 pcs)|Selling Price (supplier)|MRP (USD)", { name: 0 }],
  ["items", "Item|Price (Pune)|Price (Nashik)", { name: 0 }],
  ["items", "Item|Available (synced)|In stock [Ram Stores]|Low stock [Ram Stores]", { name: 0, stock: 2, lowAt: 3 }],
  ["items", "Item|Stock (Strip:Tab)|Qty (damaged)|Tax (CGST)", { name: 0 }],
  ["items", "વસ્તુનું નામ|ખરીદ ભાવ|વેચાણ ભાવ|સ્ટોક", { name: 0, cost: 1, price: 2, stock: 3 }],
  ["items", "वस्तु|एचएसएन|भाव प्रति किलो|थोक भाव", { name: 0, hsn: 1, price: 2, wholesale: 3 }],
  ["items", "Title|ISBN|Sales Tax", { name: 0, barcode: 1, gstRate: 2 }],
  ["items", "Part No.|Model|Part Desc.|MRP", { sku: 0, name: 2, mrp: 3 }],
  ["items", "Model|Spare Parts|MRP", { name: 1, mrp: 2 }],
  ["items", "Brand|Model|Desc|Price", { category: 0, name: 1, price: 3 }],
  ["items", "Item|Cost|Selling Price (MRP)|Dealer Price", { name: 0, cost: 1, price: 2, wholesale: 3 }],
  ["items", "Title|Option1 Value|Variant SKU|Variant Price", { name: 0, size: 1, sku: 2, price: 3 }],
  ["parties", "PARTYNAME|MOBILENO|CRLIMIT|CLOSINGBALANCE", { name: 0, phone: 1, creditLimit: 2, balance: 3 }],
  ["items", "ITEMNAME|SALERATE|PURRATE", { name: 0, price: 1, cost: 2 }],
  ["parties", "first_name|zip|store_account_balance", { name: 0, pin: 1, balance: 2 }],
  ["suppliers", "Member Name|Net Payable", { name: 0, balance: 1 }],
  ["parties", "Shop Name|Owner Name|Shop Address", { name: 0, address: 2 }],
  ["parties", "PARTYNAME|ADDRESS1|ADDRESS2|ADDRESS3", { name: 0, address: 1, address2: 2, address3: 3 }],
  ["parties", "ग्राहक का नाम|गाँव|बाकी", { name: 0, address: 1, balance: 2 }],
  ["parties", "ग्राहक का नाम|मोबाइल|बकाया राशि", { name: 0, phone: 1, balance: 2 }],
  ["parties", "ગ્રાહકનું નામ|મોબાઇલ|બાકી રકમ", { name: 0, phone: 1, balance: 2 }],
  ["suppliers", "पुरवठादाराचे नाव|पत्ता|देणे रक्कम", { name: 0, address: 1, balance: 2 }],
  ["bills", "બિલ નં.|તારીખ|વેપારીનું નામ|બિલ રકમ|બાકી રકમ", { billNo: 0, date: 1, party: 2, amount: 4 }],
  // A word that changes what the others say counts, known or not.
  ["parties", "नाम|पिछला बकाया|नया|जमा|कुल बकाया", { name: 0, balance: 4 }],
  ["parties", "गाँव का नाम|किसान का नाम|उधार सीमा|बकाया", { name: 1, creditLimit: 2, balance: 3 }],
  ["parties", "Dukan ka Naam|Malik ka Naam|Baki", { name: 0, balance: 2 }],
  ["suppliers", "सप्लायर का नाम|हमें देना है", { name: 0, balance: 1 }],
  ["suppliers", "आपूर्तिकर्ता|देय राशि", { name: 0, balance: 1 }],
  ["parties", "Legal Name|Trade Name|GSTIN", { name: 1, gstin: 2 }],
  ["bills", "Customer|Doc No|Doc Date|Balance", { party: 0, billNo: 1, date: 2, amount: 3 }],
  ["items", "नाम|पुराना स्टॉक|कुल स्टॉक", { name: 0, stock: 2 }],
  ["suppliers", "નામ / Name|Balance / બાકી", { name: 0, balance: 1 }],
  ["parties", "Customer Phone|Customer Name|Old Due|Paid|Net Due", { phone: 0, name: 1, balance: 4 }],
  ["parties", "Naam|Lena|Dena", { name: 0, debit: 1, credit: 2 }],
  ["parties", "Name|Balance Due (minus = advance received)", { name: 0, balance: 1 }],
  ["parties", "Name|Old Bal|Total Coll.|New Bal", { name: 0, balance: 3 }],
  ["suppliers", "Naam|Purana Baki|Maal Aaya|Abhi Dena Hai", { name: 0, balance: 3 }],
  ["parties", "Name|Due Received|Pending Bills|Balance Limit|Old Due|New Due", { name: 0 }],
  ["suppliers", "Vendor|Total Purchase|Balance to Pay", { name: 0, balance: 2 }],
  ["bills", "Party|Invoice Value|Amount Received|Balance Receivable", { party: 0, amount: 3 }],
  ["bills", "Party|Bill Amount|Net Payable|Received", { party: 0, amount: 1, paid: 3 }],
  ["bills", "Party|Amount|Open Balance", { party: 0, amount: 2 }],
  ["bills", "Party|Bill Amount|Received", { party: 0, amount: 1, paid: 2 }],
  ["bills", "Party|Bill Amt|Recd", { party: 0, amount: 1, paid: 2 }],
  ["bills", "Party|Udhar|Jama", { party: 0, amount: 1, paid: 2 }],
  ["bills", "Party|Total|Jama|Udhar", { party: 0, amount: 3 }],
  ["bills", "Party|Amount|Jama", { party: 0, amount: 1, paid: 2 }],
  ["parties", "Name|Opening Amount|Pending Amount|Due on", { name: 0, balance: 2 }],
  ["parties", "FirmName|GSTNo|CreditLimit|MRPs", { name: 0, gstin: 1, creditLimit: 2 }],
  ["parties", "Roll No|Student Name|Father's Name|Fee Due", { name: 1, balance: 3 }],
  ["parties", "Company|Company Name|First Name|Last Name", { name: 1 }],
])("finds the columns of %s in %s", (kind, headings, map, preset) => {
  expect(detectHeader(gridOf(headings), kind)).toEqual({ headerRow: 0, map, preset });
});

it("finds a heading of two rows below the titles of a stock summary, whose rate is the cost", () => {
  const grid = gridOf(
    "Navrangi Traders",
    "Stock Summary",
    "",
    "Particulars|Closing Balance",
    "|Quantity|Rate|Value",
    "Dal|10 Nos|90|900",
  );
  expect(detectHeader(grid, "items")).toEqual({
    headerRow: 4,
    map: { name: 0, stock: 1, cost: 2, value: 3 },
    preset: "Tally",
  });
});

it.each([
  ["Item|Qty|Rate", "||Old|New", "Lux|14|30|33", { name: 0, stock: 1, price: 3 }],
  ["Item|Price||Stock", "|Purchase|Sale|Good|Damaged", "Lux|30|33|14|2", { name: 0, cost: 1, price: 2, stock: 3 }],
  ["Item|Purchase||Sale||Balance", "|Qty|Rate|Qty|Rate|", "Lux|9|30|5|33|4", { name: 0, cost: 2, price: 4, stock: 5 }],
  ["Item|Purchase||Sale|", "|Qty|Rate|Qty|Rate", "Lux|9|30|5|33", { name: 0, cost: 2, price: 4 }],
  ["Item|Colour|Size||MRP", "||38|40", "Shirt|Red|4|9|900", { name: 0, colour: 1, mrp: 4 }, 0],
  ["Item|MRP|", "|1 Ltr|4 Ltr", "Paint|345|1290", { name: 0 }, 0],
  ["Item|Rate|", "|1-9|10-49", "Box|60|55", { name: 0, price: 1 }, 0],
  ["Item|Price||Stock", "|Dealer|Market|Good|Damaged", "Lux|30|33|14|2", { name: 0, wholesale: 1, stock: 3 }],
])("reads nothing from a word that stands over several others: %s, %s", (upper, lower, row, map, headerRow = 1) => {
  expect(detectHeader(gridOf(upper, lower, row), "items")).toEqual({ headerRow, map });
});

it("takes no title for the name of the column below it, whose own is no word", () => {
  const grid = gridOf("Outstanding Report", "क्र.|Party|Debit|Credit", "1|Sri|500|");
  expect(detectHeader(grid, "parties")).toEqual({ headerRow: 1, map: { name: 1, debit: 2, credit: 3 } });
});

it.each<[ImportKind, string[], object]>([
  ["items", ["Item|Bori/Packet|Stock", "DAP|Bori|40", "Seed|Packet|36"], { name: 0, unit: 1, stock: 2 }],
  ["items", ["Item|Nag/Kg|Packing", "Rod|kg|Box", "Spade|nag|Bag", "Wire|roll|Box"], { name: 0, unit: 1 }],
  ["items", ["Item|Sold in|Kept in", "Rod|Kg|Kg", "Wire|Roll|Roll", "Spade|Nos|Nos"], { name: 0, unit: 1 }],
  ["items", ["Item|Sold in|Kept in", "Rod|Kg|Kg", "Spade|Nos|Box"], { name: 0 }],
  ["items", ["Item|Customer Taxes", "Lux|GST 5%", "Milk|No Tax"], { name: 0, gstRate: 1 }],
  [
    "items",
    ["Item|Purchase/Doz|W.Sale/Doz|Retail/Doz", "Cup|108|132|168"],
    { name: 0, cost: 1, wholesale: 2, price: 3 },
  ],
  [
    "items",
    ["Item|PurchasesTaxRate|SalesTaxRate", "Lux|No GST|GST 18%", "Dove|GST 5%|GST 18%"],
    { name: 0, gstRate: 2 },
  ],
  ["items", ["Item|Tax 1 Percent|Tax 2 Percent", "Iron|9.000|9.000", "Pot|2.5|2.5"], { name: 0, halfGst: 1 }],
  ["parties", ["Name|கைபேசி|Due", "Sri|98000 00147|200", "Om|+91 9800000258|90"], { name: 0, phone: 1, balance: 2 }],
  [
    "parties",
    ["Name|Phone|Owner Cell", "Sri|0141-2370045|9800000147", "Om||9800000258"],
    { name: 0, phone: 1, otherPhone: 2 },
  ],
  [
    "suppliers",
    ["Name|Cell Phone|Office Phone", "Sri|Mobile: +91 98000 00147|079-25831122", "Om|9800000258|"],
    { name: 0, phone: 1, otherPhone: 2 },
  ],
  ["parties", ["Name|Balance|Type", "Sri|500|Credit", "Om|300|Credit", "Devi|20|Cash"], { name: 0, balance: 1 }],
  ["parties", ["Name|Route|Due", "Sri|9800000147|200", "Om|9800000147|90"], { name: 0, balance: 2 }],
  [
    "parties",
    ["Name|Phon|Due", "Sri|9800000147|200", "Om|033 2551 8890|90", "Devi|98000 00258|"],
    { name: 0, phone: 1, balance: 2 },
  ],
  [
    "parties",
    ["First Name|Middle Name|Last Name|E-mail 1 - Value", "Anitha|K|Nair|anitha@x.in", "Biju||Thomas|"],
    { name: 0, middleName: 1, lastName: 2, email: 3 },
  ],
  ["parties", ["Name|Salesman Ph|Due", "Sri|9800000147|200", "Om|9800000258|90"], { name: 0, balance: 2 }],
  ["suppliers", ["Name|Salesman Ph|Due", "Sri|9800000147|200", "Om|9800000258|90"], { name: 0, phone: 1, balance: 2 }],
  [
    "bills",
    ["Challan No|Challan Date|Party|Last Date|Due", "C-1|1-4-26|Sri|9-4-26|20", "C-2|2-4-26|Om|9-4-26|5"],
    { billNo: 0, date: 1, party: 2, amount: 4 },
  ],
  [
    "bills",
    ["Party|Buyer Cell|Due", "Sri|9800000147|20", "Sri|9800000147|9", "Om|9800000258|5"],
    { party: 0, phone: 1, amount: 2 },
  ],
  ["items", ["Item|Sz|Returnable", "Lux|M|No", "Dove|L|No"], { name: 0 }],
  ["items", ["Material|Material Description", "40012877|HEX BOLT", "40012878|HEX NUT"], { name: 1, sku: 0 }],
  ["items", ["Item|Description", "BRG-6203|Ball bearing", "GRS-MP3|Grease 1 kg"], { name: 1, sku: 0 }],
  ["items", ["Cat. No.|Item", "SWITCHES", "EM1|One way", "EM2|Two way"], { sku: 0, name: 1 }],
  ["items", ["Rack|Item", "A1|One way", "A2|Two way"], { name: 1 }],
  ["items", ["D.No|Item", "4411|Shirt", "K-15|Pant"], { sku: 0, name: 1 }],
  ["items", ["Item No|Item", "1|Shirt", "2|Pant"], { name: 1 }],
  ["items", ["Bill No|Item", "4411|Shirt", "4415|Pant"], { name: 1 }],
  ["items", ["GTIN, UPC, EAN, or ISBN|Name", "8906012340016|Honey", "|Ghee"], { barcode: 0, name: 1 }],
  ["items", ["Brand Name|Composition", "Vitapan|Pantoprazole", "Vitacet|Levocetirizine"], { name: 0 }],
  ["items", ["Brand Name|Composition", "Vita|Pantoprazole", "Vita|Levocetirizine"], { category: 0 }],
  ["items", ["Description|Name|Sale Price|Price", "|Lux||30", "|Dove||45"], { name: 1, price: 3 }],
  ["items", ["Description|Title|Price", "Soft soap|Lux|30"], { name: 1, price: 2 }],
  ["items", ["Item|Description", "6203|Ball bearing", "6204|Ball bearing", "6205|Ball bearing"], { name: 0 }],
  [
    "bills",
    ["Challan No|Date|Party|Due", "1|5-4-26|Sri|200", "2|6-4-26|Om|90"],
    { billNo: 0, date: 1, party: 2, amount: 3 },
  ],
  [
    "bills",
    ["Num|Date|Party|Due", "S-1|5-4-26|Sri|200", "S-2|6-4-26|Sri|90"],
    { billNo: 0, date: 1, party: 2, amount: 3 },
  ],
  ["bills", ["Party|Bill No|Invoiced On|Promise Date", "Sri|7|1-12-26|9-12-26"], { party: 0, billNo: 1, date: 2 }],
  ["bills", ["Party|Bill No|Entry Date|Posted On", "Sri|7|1-12-26|9-12-26"], { party: 0, billNo: 1 }],
  ["bills", ["Party|Bill No|Delivery Date", "Sri|7|1-12-26"], { party: 0, billNo: 1 }],
  ["bills", ["Invoice ID|Bill to|Client|Due", "7|VRL|Sri|500", "8|Om||90"], { billNo: 0, party: 1, amount: 3 }],
  ["bills", ["Bill No|Bill to|Client|Due", "7|4 Ring Road, Surat|Sri|500"], { billNo: 0, party: 2, amount: 3 }],
  ["bills", ["Party|Joining Date|Balance", "Sri|1-12-26|500"], { party: 0, amount: 2 }],
  ["parties", ["Name|Payment Terms", "Sri|Net 30", "Om|Advance", "VRL|45 Days"], { name: 0, creditDays: 1 }],
  [
    "parties",
    ["Name|Pay term|Pay term period", "Sri|15|days", "Om|1|months"],
    { name: 0, creditDays: 1, creditUnit: 2 },
  ],
  ["parties", ["Name|Terms & Conditions", "Sri|1", "Om|2"], { name: 0 }],
  [
    "bills",
    ["Party|Bill No|Due paid on|Payment due on|Balance", "Sri|1|5-4-26|6-5-26|200"],
    { party: 0, billNo: 1, dueDate: 3, amount: 4 },
  ],
  ["parties", ["Name|Payment Terms", "Sri|50% advance", "Om|Cash"], { name: 0 }],
  ["parties", ["Name|Tax ID", "Sri|27AAPFU0939F1ZV", "Om|URD", "VRL|24AAGFS7719E1Z6"], { name: 0, gstin: 1 }],
  ["bills", ["Member|Date|Party|Due", "S-1|5-4-26|Sri|200", "S-2|6-4-26|Om|90"], { date: 1, party: 2, amount: 3 }],
])("knows columns of %s by their cells: %j", (kind, lines, map) => {
  expect(detectHeader(gridOf(...lines), kind).map).toEqual(map);
});

it("takes amounts below a title of debtors for what they owe", () => {
  expect(detectHeader(gridOf("List of debtors", "Account|Amount", "Sri|500"), "parties").map).toEqual({
    name: 0,
    balance: 1,
  });
});

it("takes no date for money, and a bill with a date below it for that date", () => {
  const grid = gridOf("Party|Bill|Invoice|Due", "Sri|7|2026-12-05|2026-12-20", "Om|8|05/12/26|20 Dec 2026", "Total||");
  expect(detectHeader([...grid, ["31-12-2026"]], "bills").map).toEqual({ party: 0, billNo: 1, date: 2, dueDate: 3 });
});

it("takes no record for a heading, though it has a word of one", () => {
  expect(detectHeader(gridOf("Sri|500|Dr", "Om|300|Cr"), "parties")).toEqual({ headerRow: -1, map: {} });
});

it("does not look below row 25", () => {
  expect(detectHeader(gridOf(...Array<string>(26).fill("x"), "Item|Rate"), "items")).toEqual({ headerRow: 0, map: {} });
});

it.each(IMPORT_KINDS)("reads every column of the template for $label, without a note", ({ value: kind }) => {
  const grid = IMPORT_TEMPLATES[kind];
  const { headerRow, map } = detectHeader(grid, kind);
  expect(new Set(Object.values(map))).toEqual(new Set(grid[0].keys()));
  expect(parseRows(grid, headerRow, map, kind, "2026-12-26")).toMatchObject({ rows: [2], errors: [], warnings: [] });
});

it.each([
  ["Marathi", "ग्राहकाचे नाव|मोबाईल|येणे बाकी रु.", "मालाचे नाव|साठा|विक्री किंमत|खरेदी किंमत"],
  ["Gujarati", "ગ્રાહકનું નામ|મોબાઇલ નંબર|લેવાના બાકી", "વસ્તુનું નામ|સ્ટોક|વેચાણ ભાવ|ખરીદી ભાવ"],
  ["Punjabi", "ਗਾਹਕ ਦਾ ਨਾਮ|ਮੋਬਾਈਲ ਨੰਬਰ|ਬਾਕੀ ਰਕਮ", "ਸਮਾਨ ਦਾ ਨਾਂ|ਸਟਾਕ|ਵਿਕਰੀ ਰੇਟ|ਖਰੀਦ ਰੇਟ"],
  ["Bengali", "খরিদ্দারের নাম|ফোন নম্বর|বাকি টাকা", "মালের নাম|স্টক|বিক্রয় মূল্য|ক্রয় মূল্য"],
  ["Tamil", "வாடிக்கையாளர் பெயர்|கைபேசி எண்|நிலுவைத் தொகை", "பொருளின் பெயர்|இருப்பு|விற்பனை விலை|கொள்முதல் விலை"],
  ["Telugu", "కస్టమర్ పేరు|మొబైల్ నంబర్|బాకీ మొత్తం", "వస్తువు పేరు|స్టాక్|అమ్మకం ధర|కొనుగోలు ధర"],
  ["Kannada", "ಗ್ರಾಹಕರ ಹೆಸರು|ಮೊಬೈಲ್ ಸಂಖ್ಯೆ|ಬಾಕಿ ಮೊತ್ತ", "ವಸ್ತುವಿನ ಹೆಸರು|ದಾಸ್ತಾನು|ಮಾರಾಟ ದರ|ಖರೀದಿ ದರ"],
  ["Malayalam", "ഉപഭോക്താവിന്റെ പേര്|മൊബൈൽ നമ്പർ|ബാക്കി തുക", "സാധനത്തിന്റെ പേര്|സ്റ്റോക്ക്|വിൽപ്പന വില|വാങ്ങിയ വില"],
])("reads lists in %s", (_, customers, items) => {
  expect(matchColumns(customers.split("|"), "parties")).toEqual({ name: 0, phone: 1, balance: 2 });
  expect(matchColumns(items.split("|"), "items")).toEqual({ name: 0, stock: 1, price: 2, cost: 3 });
});
