import { APP_SLUG } from "@/base/config";
import { cellText } from "@/base/csv";
import { saleBalance } from "@/store/parties/dues";
import { phoneOf } from "@/store/parties/whose";
import type { Contact } from "@/store/records/parties";
import type { Sale } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import type { ImportKind } from "../columns/fields";
import { billNumbers, buyerToday, owedTo, type Shop } from "../shop";

/** An unpaid bill with what is left of it. */
export interface OpenBill {
  party: string;
  phone?: string;
  billNo?: string;
  date: string;
  amount: number;
}

/** What staff may not see is absent: the `cost` of an item, the `balance` of a supplier. */
export type ExportList =
  | { kind: "items"; recs: Product[] }
  | { kind: "parties" | "suppliers"; recs: (Contact & { balance?: number })[] }
  | { kind: "bills"; recs: OpenBill[] };

const isGoods = (product: Product) => product.kind !== "service";
const isUnpaid = (sale: Sale) => saleBalance(sale) > 0;

/** How long a list is. No balance is worked out for that. */
export function exportCount(kind: ImportKind, shop: Shop): number {
  if (kind === "items") return shop.products.filter(isGoods).length;
  if (kind === "bills") return shop.sales.filter(isUnpaid).length;
  return (kind === "parties" ? shop.contacts : shop.suppliers).length;
}

/** One list of the business, with what is due today. */
export function exportListOf(kind: ImportKind, shop: Shop): ExportList {
  const { products, contacts, suppliers, sales, books, seesCosts } = shop;
  switch (kind) {
    case "items":
      return {
        kind,
        recs: products.filter(isGoods).map((item) => ({ ...item, cost: seesCosts ? (item.cost ?? 0) : undefined })),
      };
    case "parties":
      return { kind, recs: contacts.map((party) => ({ ...party, balance: books.due(party) })) };
    case "suppliers":
      return { kind, recs: suppliers.map((one) => ({ ...one, balance: seesCosts ? owedTo(one, shop) : undefined })) };
    case "bills": {
      const numberOf = billNumbers(shop);
      const billOf = (sale: Sale) => ({
        party: buyerToday(sale, shop),
        phone: phoneOf(books, sale),
        billNo: numberOf(sale),
        date: sale.date,
        amount: saleBalance(sale),
      });
      return { kind, recs: sales.filter(isUnpaid).map(billOf) };
    }
  }
}

type Cell = string | number;

function table<Rec>(recs: readonly Rec[], columns: Record<string, (record: Rec) => Cell | undefined>): Cell[][] {
  const readers = Object.values(columns);
  return [Object.keys(columns), ...recs.map((record) => readers.map((read) => read(record) ?? ""))];
}

/** A list as rows, under headings that the import knows again. */
export function exportRows({ kind, recs }: ExportList): Cell[][] {
  switch (kind) {
    case "items":
      return table(recs, {
        "Item name": (item) => item.name,
        "Item code": (item) => item.sku,
        Barcode: (item) => item.barcode,
        Category: (item) => item.category,
        Unit: (item) => item.unit,
        HSN: (item) => item.hsn,
        "GST %": (item) => item.gstRate,
        "Purchase price": (item) => item.cost,
        "Wholesale price": (item) => item.prices?.wholesale,
        "Sale price": (item) => item.price,
        MRP: (item) => item.mrp,
        Stock: (item) => item.stock,
        "Min stock": (item) => item.lowAt || undefined,
      });
    case "parties":
      return table(recs, {
        "Party name": (party) => party.name,
        Mobile: (party) => party.phone,
        Email: (party) => party.email,
        GSTIN: (party) => party.gstin,
        Address: (party) => party.address,
        Balance: (party) => party.balance,
        "Credit limit": (party) => party.creditLimit,
        "Credit days": (party) => party.creditDays,
      });
    case "suppliers":
      return table(recs, {
        "Supplier name": (supplier) => supplier.name,
        Mobile: (supplier) => supplier.phone,
        GSTIN: (supplier) => supplier.gstin,
        Address: (supplier) => supplier.address,
        Balance: (supplier) => supplier.balance,
      });
    case "bills":
      return table(recs, {
        "Party name": (bill) => bill.party,
        Mobile: (bill) => bill.phone,
        "Bill no": (bill) => bill.billNo,
        "Bill date": (bill) => bill.date.split("-").reverse().join("-"),
        "Pending amount": (bill) => bill.amount,
      });
  }
}

/** Rows as CSV for Excel, which needs the byte-order mark to read Hindi. */
export function listCsv(rows: readonly Cell[][]): string {
  const written = (cell: Cell) => {
    const text = cellText(cell);
    return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
  };
  return `\ufeff${rows.map((row) => `${row.map(written).join(",")}\r\n`).join("")}`;
}

/** The name of an exported list, without its ending. */
export const exportName = (kind: ImportKind, today: string) =>
  `${APP_SLUG}-${kind === "parties" ? "customers" : kind}-${today}`;
