import { cleanGstin } from "@/base/gstin";
import { inr, roundPaise } from "@/base/money";
import { latinDigits } from "@/base/typed";
import { unitOf } from "@/documents/sheets/unitWords";
import { dateReader, type Figure, parseNum, sideOf } from "@/documents/sheets/values";
import type { Contact } from "@/store/records/parties";
import type { Product } from "@/store/records/stock";
import { roundQty4 } from "@/store/sales/returns";
import { type ColumnMap, type FieldKey, IMPORT_FIELDS, type ImportKind } from "../columns/fields";
import { asCode, asHsn, isCutShort, isNoCode, normPhone, parseBillDate, parseGstRate } from "./cells";
import { type ListRow, type ReadColumns, refuse, remark, type RowNote } from "./listRows";

type ItemField =
  "price" | "cost" | "stock" | "unit" | "sku" | "barcode" | "category" | "hsn" | "gstRate" | "mrp" | "lowAt";

/** What the row itself says of an item. Only that may change a known one. */
export interface ParsedItem extends ListRow, Partial<Pick<Product, ItemField>> {
  /** What its figures are for, also where the app has no such unit: "kg", "tin". */
  countedIn?: string;
  wholesale?: number;
  /** Whether its prices have GST in them, where a column says it. */
  hasTax?: boolean;
}

type PartyField = "id" | "phone" | "gstin" | "email" | "address" | "creditLimit" | "creditDays";

/** A customer or a supplier; with the `id` of one here where the user said who it is. */
export interface ParsedParty extends ListRow, Partial<Pick<Contact, PartyField>> {
  /** Owed by the customer, or to the supplier; below 0 for an advance, and 0 where the file says that nothing is. */
  balance?: number;
}

/** An unpaid bill. `name` is its party. */
export interface ParsedBill extends ListRow {
  date: string;
  /** Below 0 for what the party has too much. */
  amount: number;
  phone?: string;
  billNo?: string;
  paid?: number;
}

type Columns = Pick<ReadColumns, "headings" | "map">;

const aboveZero = (n: number | undefined) => (n !== undefined && n > 0 ? n : undefined);

/** "300 advance" is no due, and "1.5 L" no rupee and a half. */
const WORD_BEHIND = /\d[^\p{L}\d]*(?!(?:[cd]r|rs|inr)\b)\p{L}/iu;

/** The cells of a row by their fields. What is in a cell and can't be read gets a note. */
function rowReader(row: ListRow, kind: ImportKind, map: ColumnMap, notes: RowNote[] = []) {
  const cell = (key: FieldKey) => (map[key] === undefined ? "" : (row.cells[map[key]] ?? ""));
  const warn = (msg: string, lost?: true) => remark(notes, row, msg, lost);
  /** Without the dust of a formula, which leaves 232.20000000000002 in its cell. */
  function figure(key: FieldKey): Figure {
    const text = cell(key);
    if (!text) return {};
    const isOwed = ["balance", "amount", "debit", "credit"].includes(key);
    const side = key === "balance" || key === "amount" ? sideOf(cell("side")) : undefined;
    const isOdd = isOwed && WORD_BEHIND.test(text);
    const read = isOdd ? {} : parseNum(side && !/[a-z]/i.test(text) ? `${text} ${side[0]}r` : text);
    if (read.n === undefined && text !== "-") {
      const { label } = IMPORT_FIELDS[kind].find((field) => field.key === key)!;
      warn(`${label} "${text}" not understood`, true);
    }
    return { ...read, n: read.n && roundQty4(read.n) };
  }
  const code = (key: FieldKey, label: string) => {
    const text = asCode(cell(key));
    const isSeveral = /\d{8}[\s,;/|]+\d{8}/.test(text);
    if (isCutShort(text)) warn(`${label} "${text}" was cut short by Excel, left out`);
    else if (isSeveral) warn(`${label} "${text}" is more than one, left out`);
    return isCutShort(text) || isSeveral || isNoCode(text) ? undefined : text;
  };
  return { cell, figure, code, warn };
}

/** "Without Tax", "Exclusive" or "N" below "GST in the price". */
function saysTax(text: string): boolean | undefined {
  if (/without|excl|extra|^(?:no?|false|0)$/i.test(text)) return false;
  return /with|incl|^(?:y|yes|true|1)$/i.test(text) || undefined;
}

/** "Stock (kg)" names the unit for all rows. */
const unitAbove = ({ headings, map }: Columns) =>
  unitOf(/\(([^()]+)\)$/.exec(headings[map.stock ?? -1] ?? "")?.[1] ?? "");

export function readItem(row: ListRow, columns: Columns, notes: RowNote[]): ParsedItem | undefined {
  const { map } = columns;
  const { cell, figure, code, warn } = rowReader(row, "items", map, notes);
  const [stock, value] = [figure("stock"), figure("value").n];
  const figures = { price: figure("price"), cost: figure("cost"), wholesale: figure("wholesale") };
  // "500 gm" is the size of what is sold, and no unit of the stock.
  const named = /\p{Nd}/u.test(cell("unit")) ? undefined : unitOf(cell("unit"));
  // In the cell of the stock, it is one. But pieces are said of anything.
  const stockUnit = [stock.unit, named].includes("pcs") || stock.unit === named ? undefined : stock.unit;
  const unit = stockUnit ?? named ?? stock.unit ?? unitAbove(columns) ?? figures.price.unit ?? figures.cost.unit;
  const countedIn = stock.otherUnit ?? unit ?? (cell("unit").toLowerCase() || figures.price.otherUnit);
  /** The price of a kilogram is none of a gram, and 0 is none at all. */
  function priceIn(key: keyof typeof figures): number | undefined {
    const { n, unit: own = stockUnit && named, otherUnit = own } = figures[key];
    const isOther = otherUnit !== undefined && otherUnit !== countedIn;
    if (n && isOther) warn("A price is for another unit than the stock, left out", true);
    return isOther ? undefined : n || undefined;
  }
  const [price, wholesale] = [priceIn("price"), aboveZero(priceIn("wholesale"))];
  const cost = priceIn("cost") ?? (value && stock.n ? roundPaise(value / stock.n) : undefined);
  if ((price ?? 0) < 0 || (cost ?? 0) < 0) return refuse(notes, row, "Negative price", stock.n ? true : undefined);
  const gstRate = parseGstRate(cell("gstRate"));
  if (gstRate === undefined && cell("gstRate")) warn(`GST "${cell("gstRate")}" not understood`);
  return {
    ...row,
    price,
    cost,
    stock: stock.n,
    unit,
    countedIn,
    sku: code("sku", "Code"),
    barcode: code("barcode", "Barcode"),
    category: cell("category") || undefined,
    hsn: asHsn(cell("hsn")) || undefined,
    gstRate,
    mrp: aboveZero(figure("mrp").n),
    wholesale,
    lowAt: aboveZero(figure("lowAt").n),
    hasTax: saysTax(cell("taxIn")),
  };
}

export function readParty(row: ListRow, kind: "parties" | "suppliers", map: ColumnMap, notes: RowNote[]): ParsedParty {
  const reader = rowReader(row, kind, map, notes);
  const { cell, figure, warn } = reader;
  const phone = normPhone(cell("phone"));
  if (!phone && cell("phone")) warn("Phone not 10 digits, left out");
  const gstin = cleanGstin(latinDigits(cell("gstin")));
  const isGstin = /^\d{2}[A-Z\d]{13}$/.test(gstin);
  if (gstin && !isGstin) warn("GSTIN looks wrong, left out");
  return {
    ...row,
    phone: phone || undefined,
    gstin: isGstin ? gstin : undefined,
    email: cell("email") || undefined,
    address: cell("address") || undefined,
    balance: owedIn(reader, kind),
    creditLimit: aboveZero(figure("creditLimit").n),
    creditDays: aboveZero(figure("creditDays").n),
  };
}

/** In account books, what is owed to a supplier is a credit. A bare balance in a list of suppliers is simply owed. */
function owedIn({ figure }: Pick<ReturnType<typeof rowReader>, "figure">, kind: ImportKind): number | undefined {
  const balance = figure("balance");
  if (balance.n !== undefined && !balance.side) return roundPaise(balance.n);
  const [debit, credit] = [figure("debit"), figure("credit")];
  const isOpen = debit.n === undefined && credit.n === undefined;
  // Some write "Cr" behind the amounts of the credit column too.
  const owed = balance.n ?? (isOpen ? undefined : (debit.n ?? 0) - (credit.n ?? 0) * (credit.side ? -1 : 1));
  return owed && roundPaise(kind === "suppliers" ? -owed : owed);
}

/** Reads the bills of a list, each with its row. */
export function billReader(rows: readonly ListRow[], map: ColumnMap, today: string) {
  const dateIn = dateReader(rows.map(({ cells }) => cells[map.date ?? -1] ?? ""));
  return (row: ListRow, notes: RowNote[]): ParsedBill => {
    const { cell, figure, code, warn } = rowReader(row, "bills", map, notes);
    const date = parseBillDate(cell("date"), dateIn);
    if (!date && cell("date")) warn(`Date "${cell("date")}" not understood, used today`, true);
    const amount = roundPaise(figure("amount").n ?? 0);
    const paid = roundPaise(figure("paid").n ?? 0);
    if (amount > 0 && paid > amount) remark(notes, row, "More paid than its bill has, left out", paid - amount);
    return {
      ...row,
      date: date ?? today,
      amount,
      phone: normPhone(cell("phone")) || undefined,
      billNo: code("billNo", "Bill no"),
      paid: aboveZero(Math.min(paid, amount)),
    };
  };
}

/** What the rows of a list add up to: the value of a stock, or else its quantity, and dues. */
export function summedBy(kind: ImportKind, map: ColumnMap): (row: ListRow) => number | undefined {
  return (row) => {
    const reader = rowReader(row, kind, map);
    if (kind === "items") return reader.figure(map.value === undefined ? "stock" : "value").n;
    return kind === "bills" ? reader.figure("amount").n : owedIn(reader, kind);
  };
}

export const quantityShown = (quantity: number) => quantity.toLocaleString("en-IN");

/** Writes what a list adds up to: rupees, or a quantity. */
export const sumShown = ({ kind, map }: Pick<ReadColumns, "kind" | "map">) =>
  kind === "items" && map.value === undefined ? quantityShown : inr;
