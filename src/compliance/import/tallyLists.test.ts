import { expect, it } from "vitest";
import { type TallyCell, tallyWorkbook } from "@/test/tallyWorkbook";
import type { ImportKind } from "./columns/fields";
import { testShop } from "./testShop";

it.each<[string, ImportKind, TallyCell[][], Record<string, unknown>]>([
  [
    "a list of dues below the sum of their group, in which Kesar has paid in advance",
    "parties",
    [
      ["Particulars", "Closing Balance"],
      ["Sundry Debtors", [9500, "Dr"]],
      ["Sri", [12500, "Dr"]],
      ["Kesar", [3000, "Cr"]],
    ],
    { Sri: 12500, Kesar: 0 },
  ],
  [
    "a trial balance, of which the closing balance counts",
    "parties",
    [
      ["", "Navrangi Traders"],
      ["Particulars", "1-Apr-26 to 31-Jul-26"],
      ["", "Opening", "Transactions", "", "Closing"],
      ["", "Balance", "Debit", "Credit", "Balance"],
      ["Sri", [900, "Cr"], [5900, ""], [1000, ""], [4000, "Dr"]],
      ["Kesar", [500, "Cr"], [500, ""], "", ""],
    ],
    { Sri: 4000, Kesar: 0 },
  ],
  [
    "a trial balance with debit and credit below each title",
    "suppliers",
    [
      ["Particulars", "Opening Balance", "", "Closing Balance", ""],
      ["", "Debit", "Credit", "Debit", "Credit"],
      ["Latur Mills", "", [700, ""], "", [4000, ""]],
      ["Akash Mills", "", [900, ""], [50, ""], ""],
    ],
    { "Latur Mills": 4000, "Akash Mills": 0 },
  ],
  [
    "a list with the side in a column of its own",
    "parties",
    [
      ["Name", "Balance", "Type"],
      ["Sri", "12,500.00", "Dr"],
      ["Kesar", "3,000.00", "Cr"],
    ],
    { Sri: 12500, Kesar: 0 },
  ],
  [
    "unpaid bills, of which one is an advance",
    "bills",
    [
      ["Date", "Ref. No.", "Party's Name", "Pending", "Due on", "Overdue"],
      ["", "", "", "Amount", "", "by days"],
      ["1-Jul-26", "17", "Sri", [5000, "Dr"]],
      ["2-Jul-26", "18", "Sri", [1200, "Cr"]],
    ],
    { Sri: 5000 },
  ],
  [
    "a stock summary, with the unit in the format and the closing stock last",
    "items",
    [
      ["Particulars", "1-Apr-26 to 31-Jul-26"],
      ["", "Opening Balance", "", "", "Closing Balance", "", ""],
      ["", "Quantity", "Rate", "Value", "Quantity", "Rate", "Value"],
      ["Sugar", [300, "Kgs"], [39, ""], [11700, ""], [250.5, "Kgs"], [40, ""], [10020, ""]],
    ],
    { Sugar: "250.5 kg at 40" },
  ],
])("reads %s", (_, kind, rows, expected) => {
  const { biz, shop, bringIn, dues } = testShop({});
  bringIn(kind, tallyWorkbook(...rows));
  const { products, suppliers } = biz.getState();
  const read = {
    items: products.map(({ name, stock, unit, cost }) => [name, `${stock} ${unit} at ${cost}`]),
    suppliers: suppliers.map((one) => [one.name, shop().books.supplierLedger(one).at(-1)?.balance ?? 0]),
    parties: dues(),
    bills: dues(),
  }[kind];
  expect(Object.fromEntries(read)).toEqual(expected);
});
