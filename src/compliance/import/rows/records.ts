import { addDays } from "@/base/dates";
import { joined } from "@/base/dotted";
import { cleanGstin } from "@/base/gstin";
import { roundPaise } from "@/base/money";
import { latinDigits } from "@/base/typed";
import { UNIT_BY_ID } from "@/store/stock/units";
import type { ImportKind } from "../columns/fields";
import { isService } from "../columns/toldByCells";
import {
  asCode,
  asHsn,
  isCutShort,
  isNoCode,
  normName,
  normPhone,
  parseBillDate,
  parseDays,
  parseGstRate,
} from "./cells";
import { itemFigures } from "./itemFigures";
import type { SheetRow } from "./sheetRow";
import type { Valuation } from "./valuation";

export interface ParsedItem {
  name: string;
  /** Its size, colour and pack, as far as the name does not have them. They tell it from others of its name. */
  variant?: string;
  /** Whether that is more than a colour. */
  isSized?: boolean;
  /** Only what has no stock can be one. */
  isService?: boolean;
  /** These three are what a new item gets. */
  price: number;
  cost: number;
  stock: number;
  /** What the row itself says of them. Only that may change a known item. */
  given: { price?: number; cost?: number; stock?: number };
  unit?: string;
  /** What its figures are for, also where the app has no such unit: "kg", "tin". */
  countedIn?: string;
  /** The size of what is sold, as "500 gm", where it was written behind the name. */
  pack?: string;
  sku?: string;
  barcode?: string;
  category?: string;
  hsn?: string;
  gstRate?: number;
  mrp?: number;
  wholesale?: number;
  lowAt?: number;
}

/** A customer or a supplier. */
export interface ParsedParty {
  name: string;
  phone?: string;
  gstin?: string;
  email?: string;
  address?: string;
  /** Owed by the customer, or to the supplier; below 0 for an advance, and 0 where the file says that nothing is. */
  balance?: number;
  creditLimit?: number;
  creditDays?: number;
}

export interface ParsedBill {
  party: string;
  date: string;
  dueDate?: string;
  amount: number;
  phone?: string;
  billNo?: string;
  paid?: number;
}

/** What is said of a row without a sale price. */
export const PRICE_NOTES = {
  none: "No price",
  asWholesale: "No sale price, used wholesale price",
  asCost: "No sale price, used purchase price",
};

/** What is said of a bare price beside "3 bags". */
export const PRICE_OF_PACK = "Price taken for what the stock is counted in";

/** What is said of a row whose name got the size of a pack. */
export const PACK_NOTE = "taken for the size of a pack, written behind the name";

const ADVANCE = "Advance / credit balance left out";

const aboveZero = (n: number | undefined) => (n !== undefined && n > 0 ? n : undefined);

function codeIn(row: SheetRow, label: string, code: string): string | undefined {
  if (!isCutShort(code)) return isNoCode(code) ? undefined : code;
  row.warn(`${label} "${code}" was cut short by Excel, left out`);
  return undefined;
}

/** What online shops write where an item has but one size. */
const NO_SIZE = "Default Title";

/** Whether a name has these words: "Coffee (50 gm)" has "50g", but "Polo Men" has no "M". */
function hasWords(name: string, text: string): boolean {
  const words = name.split(/[\s(),]+/);
  const runs = words.flatMap((word, at) => [word, `${word} ${words[at + 1] ?? ""}`]);
  return runs.some((run) => normName(run) === normName(text));
}

/** A row of a list of items. */
export function readItem(row: SheetRow, valuation: Valuation): ParsedItem | undefined {
  const { stock, price, cost, wholesale, value, pack, unit, countedIn, isForPack } = itemFigures(row, valuation);
  if (isForPack) row.warn(PRICE_OF_PACK);
  if (price === undefined)
    row.warn(PRICE_NOTES[aboveZero(wholesale) ? "asWholesale" : cost === undefined ? "none" : "asCost"]);
  if (value && (stock === 0 || !row.cell("stock"))) row.warn("A value without a quantity, left out", Math.abs(value));

  const half = row.cell("halfGst");
  const gst = row.cell("gstRate") || (half && `${half}+${half}`);
  const gstRate = parseGstRate(gst);
  if (gstRate === undefined && gst) row.warn(`GST "${gst}" not understood`);
  if ((price ?? 0) < 0 || (cost ?? 0) < 0) return row.refuse("Negative price", stock ? true : undefined);

  const name = row.cell("name");
  // What is sold by the kilogram has no packs of 50 kg.
  const isLoose = countedIn && UNIT_BY_ID[countedIn]?.group === UNIT_BY_ID[row.read("pack").unit ?? ""]?.group;
  const [size, colour, packing] = [row.cell("size"), row.cell("colour"), isLoose ? "" : row.cell("pack")].map((text) =>
    text === NO_SIZE || isNoCode(text) || hasWords(name, text) ? "" : text,
  );
  const isInName = pack !== undefined && normName(name).includes(normName(pack));
  if (pack && !isInName) row.warn(`"${pack}" ${PACK_NOTE}`);

  return {
    name: pack && !isInName ? `${name} ${pack}` : name,
    variant: [size, colour, packing].filter(Boolean).join(" ") || undefined,
    isSized: Boolean(size || packing) || undefined,
    isService: (isService(row.cell("itemKind")) && !stock) || undefined,
    price: price ?? aboveZero(wholesale) ?? cost ?? 0,
    cost: cost ?? 0,
    stock: stock ?? 0,
    given: { price, cost, stock },
    unit,
    countedIn,
    pack: isInName ? undefined : pack,
    sku: codeIn(row, "Code", row.cell("sku")),
    barcode: codeIn(row, "Barcode", asCode(row.cell("barcode"))),
    category: row.cell("category") || undefined,
    hsn: asHsn(row.cell("hsn")) || undefined,
    gstRate,
    mrp: aboveZero(row.read("mrp").n),
    wholesale: aboveZero(wholesale),
    lowAt: aboveZero(row.read("lowAt").n),
  };
}

const phoneIn = (row: SheetRow) =>
  normPhone([row.cell("phone"), row.cell("otherPhone")].filter((text) => normPhone(text)).join(" / "));

function creditDaysIn(row: SheetRow): number | undefined {
  const term = `${row.cell("creditDays")} ${row.cell("creditUnit")}`.trim();
  const days = parseDays(term);
  if (days === undefined && /\p{Nd}/u.test(term)) row.warn(`Credit days "${term}" not understood`, true);
  return aboveZero(days);
}

/** The address with what stands behind it in columns of its own, each place once. */
function addressIn(row: SheetRow): string {
  const lines = (["address", "address2", "address3", "city", "state"] as const).map((key) => row.cell(key));
  // "MP" is not in "Camp".
  const asWords = (text: string) => ["", ...(text.toLowerCase().match(/[\p{L}\p{M}\p{N}]+/gu) ?? []), ""].join(" ");
  return [...lines, asCode(row.cell("pin"))].reduce(
    (address, text) => (asWords(address).includes(asWords(text)) ? address : joined(", ", address, text)),
    "",
  );
}

/** A row of a list of customers or suppliers. */
export function readParty(row: SheetRow, isSupplier: boolean): ParsedParty {
  const phone = phoneIn(row);
  if (!phone && (row.cell("phone") || /\p{Nd}/u.test(row.cell("otherPhone"))))
    row.warn("Phone not 10 digits, left out");
  const gstin = cleanGstin(latinDigits(row.cell("gstin")));
  const isGstin = /^\d{2}[A-Z\d]{13}$/.test(gstin);
  if (gstin && !isGstin) row.warn("GSTIN looks wrong, left out");

  const owed = owedIn(row, isSupplier);
  return {
    name: [row.cell("name"), row.cell("middleName"), row.cell("lastName")].filter(Boolean).join(" "),
    phone: phone || undefined,
    gstin: isGstin ? gstin : undefined,
    email: row.cell("email") || undefined,
    address: addressIn(row) || undefined,
    balance: owed && roundPaise(owed),
    creditLimit: aboveZero(row.read("creditLimit").n),
    creditDays: creditDaysIn(row),
  };
}

// In account books, what is owed to a supplier is a credit. A bare balance in a list of suppliers is simply owed.
function owedIn(row: SheetRow, isSupplier: boolean): number | undefined {
  const [debit, credit, balance] = [row.figure("debit"), row.figure("credit"), row.figure("balance")];
  if (balance.n !== undefined && !balance.side) return balance.n;
  // Some write "Cr" behind the amounts of the credit column too.
  const paid = credit.side ? -credit.n! : credit.n;
  const isOpen = debit.n === undefined && paid === undefined;
  const owed = balance.n ?? (isOpen ? undefined : roundPaise((debit.n ?? 0) - (paid ?? 0)));
  return owed && owed * (isSupplier ? -1 : 1);
}

/** The figures of a row under the fields that `SUMMED` has. */
export function summedIn(row: SheetRow, kind: ImportKind): (number | undefined)[] {
  if (kind === "items") return [row.figure("stock").n, row.read("value").n];
  return [kind === "bills" ? row.figure("amount").n : owedIn(row, kind === "suppliers")];
}

/** "12-Jun", as Excel shows the days of this year, in each of the years. */
const daysOf = (text: string, years: readonly number[]) =>
  /^\d{1,2}[-/. ]?[a-z]{3,9}\.?$/i.test(text) ? years.flatMap((year) => parseBillDate(`${text}-${year}`) ?? []) : [];

/** A row of a list of unpaid bills. */
export function readBill(row: SheetRow, today: string, dateIn: typeof parseBillDate): ParsedBill | undefined {
  const { n } = row.figure("amount");
  const amount = roundPaise(n ?? 0);
  if (amount < 0) return row.refuse(ADVANCE, -amount);
  if (n === undefined && /\p{Nd}/u.test(row.cell("amount")))
    return row.refuse(`Amount "${row.cell("amount")}" not understood`, true);
  const paid = roundPaise(row.figure("paid").n ?? 0);
  if (paid > amount) return row.refuse(ADVANCE, roundPaise(paid - amount));
  if (amount === 0) return row.refuse("No pending amount");
  const year = Number(today.slice(0, 4));
  const written = dateIn(row.cell("date")) ?? daysOf(row.cell("date"), [year, year - 1]).find((day) => day <= today);
  // No old bill is of a day to come: "2052" is a slip.
  const date = written && written <= today ? written : undefined;
  if (!date && row.cell("date"))
    row.warn(`Date "${row.cell("date")}" ${written ? "is still to come" : "not understood"}, used today`);
  const creditDays = creditDaysIn(row);
  const due = row.cell("dueDate");

  return {
    party: row.cell("party"),
    date: date ?? today,
    dueDate:
      dateIn(due) ??
      daysOf(due, [year - 1, year, year + 1]).find((day) => date && day >= date) ??
      (date && creditDays ? addDays(date, creditDays) : undefined),
    amount,
    phone: phoneIn(row) || undefined,
    billNo: asCode(row.cell("billNo")) || undefined,
    paid: aboveZero(paid),
  };
}
