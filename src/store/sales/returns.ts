import { roundPaise } from "@/base/money";
import { itemsTotal, lineTotals } from "../gst/gst";
import { nameKey } from "../parties/matching";
import type { InvoiceItem, MovedItem, ReturnedItem, TaxType } from "../records/sales";
import type { Product } from "../records/stock";
import { lineFactor, measuredThen, roundQty } from "../stock/units";
import { setOff, type GoodsQty } from "./setOff";

interface GoodsBack {
  items: readonly ReturnedItem[];
  restock?: boolean;
}

/** What was billed, and what of it came back. */
interface BilledGoods {
  lines: ReturnableBill["lines"];
  notes: readonly GoodsBack[];
}

/** A sale, invoice or purchase bill of which goods go back. */
export interface ReturnableBill {
  lines: readonly MovedItem[];
  /** Its earlier returns. */
  notes: readonly (GoodsBack & { total: number })[];
  /** The items on its lines. */
  products: ReadonlyMap<string | undefined, Product>;
  taxType: TaxType;
  /** What it came to, where that may be rounded off. Absent: as much as its lines. */
  total?: number;
  /** Still to be paid; a return comes off this before money goes back. */
  balance: number;
  /** Lists every line in base units, not only those with an opened pack. */
  inPieces?: boolean;
  /** How much of a return's total counts as money, where that may be less than all. */
  creditOf?(total: number, isLast: boolean): number;
}

/** A line of a bill as a return lists it, and how much of it can still go back, in that line's unit. */
export interface ReturnRow {
  line: ReturnedItem;
  left: number;
}

/** The lines and the money of a note. */
export interface PricedReturn {
  items: ReturnedItem[];
  total: number;
  /** What counts in the khata: `offBalance` and `refund` together. */
  credited: number;
  offBalance: number;
  refund: number;
}

/** Goods are sold with up to four decimals, such as 0.125 kg. */
export const roundQty4 = (qty: number) => roundQty(qty, 4);
/** The quantity of a line in base units. */
export const pieces = (line: InvoiceItem) => (line.qty || 0) * lineFactor(line);

/** Names goods whatever their packing; free goods are told apart, since they come back without money. */
export const goodsKey = (line: Pick<InvoiceItem, "productId" | "name" | "free">) =>
  `${line.productId || nameKey(line.name)}${line.free ? "|free" : ""}`;

/** The part of a line's discount that belongs to a part of its goods. */
export const shareOfDiscount = (line: InvoiceItem, share: number) =>
  line.discount ? { discount: roundPaise(line.discount * share) } : {};

/** Goods belong to the line that they name, else to one of their rate per piece, else to one of their packing. */
function goodsQtyOf(line: ReturnedItem, place = line.billLine): GoodsQty {
  const pack = lineFactor(line);
  const rate = roundQty(line.rate / pack, 6);
  const likeness = [place, `${rate}|${pack}`, rate, pack];
  return { goods: goodsKey(line), qty: pieces(line), likeness, slack: 0.000051 * pack };
}

/** So many pieces of a line that came back with one return. */
export interface ReturnedPart<Item extends ReturnedItem = ReturnedItem> {
  item: Item;
  qty: number;
  /** The place on the bill of the line that they belong to. Absent: the bill, as it stands now, has no such goods. */
  place?: number;
  /** How much of that line they are. */
  share: number;
}

/** What each return took of which line of its bill, as that stands now: an invoice may have come or gone since. */
export function returnedParts<Item extends ReturnedItem>(
  lines: readonly MovedItem[],
  notes: readonly { items: readonly Item[] }[],
): ReturnedPart<Item>[][] {
  const back = notes.flatMap(({ items }, note) => items.map((item) => ({ item, note })));
  const { shares, open } = setOff(
    lines.map(goodsQtyOf),
    back.map(({ item }) => goodsQtyOf(item)),
  );
  const parts = notes.map((): ReturnedPart<Item>[] => []);
  const unknown = open.flatMap((qty, from) => (qty > 1e-6 ? { from, qty, to: undefined } : []));
  for (const { from, qty, to: place } of [...shares, ...unknown].sort((a, b) => a.from - b.from)) {
    const { item, note } = back[from];
    parts[note].push({ item, qty, place, share: place === undefined ? 0 : qty / pieces(lines[place]) });
  }
  return parts;
}

/** The pieces of each line that have not come back. */
function piecesLeft({ lines, notes }: BilledGoods): number[] {
  const back = notes.flatMap((note) => note.items.map((item) => goodsQtyOf(item)));
  return setOff(lines.map(goodsQtyOf), back).left.map(roundQty4);
}

/** How much of each sold line can still be returned after earlier returns, in the line's own unit. */
export function returnableQty(lines: BilledGoods["lines"], notes: BilledGoods["notes"]): number[] {
  return piecesLeft({ lines, notes }).map((left, place) => roundQty4(left / lineFactor(lines[place])));
}

/** Tells whether earlier returns left a part of a pack. */
const isOpened = (line: InvoiceItem, left: number) =>
  left < roundQty4(pieces(line)) && !Number.isInteger(roundQty(left / lineFactor(line), 9));

/** A line of packs as a line of base units, worth the same. */
function unpacked(line: InvoiceItem, { products }: ReturnableBill): InvoiceItem {
  const pack = lineFactor(line);
  if (pack === 1) return line;
  const { packSize: _size, unit: _unit, ...rest } = line;
  const item = products.get(line.productId);
  const unit = item && measuredThen(item, line).unit;
  return { ...rest, qty: roundQty4(pieces(line)), rate: line.rate / pack, ...(unit && { unit }) };
}

/** The lines that a return offers, one for each line of the bill. Ask for some of one with `{ ...row.line, qty }`. */
export function returnRows(bill: ReturnableBill): ReturnRow[] {
  return piecesLeft(bill).map((left, billLine) => {
    const sold = bill.lines[billLine];
    const line = bill.inPieces || isOpened(sold, left) ? unpacked(sold, bill) : sold;
    return { line: { ...line, billLine }, left: roundQty4(left / lineFactor(line)) };
  });
}

/** The wanted goods, cut to what can still go back, each at the price, GST and discount with which it was billed. */
function clampReturn(bill: ReturnableBill, wanted: readonly ReturnedItem[]): ReturnedItem[] {
  const before = piecesLeft(bill);
  const { left, shares } = setOff(
    bill.lines.map((line, place) => ({ ...goodsQtyOf(line, place), qty: before[place] })),
    wanted.map((line) => goodsQtyOf(line)),
  );
  return shares
    .sort((one, other) => one.from - other.from)
    .flatMap(({ from, to, qty: taken }) => {
      const sold = bill.lines[to];
      const pack = lineFactor(sold);
      // 29 kg of a bag of 30 are no number of bags that four decimals can hold.
      const staysPacked =
        lineFactor(wanted[from]) === pack &&
        Math.abs(roundQty4(taken / pack) * pack - taken) < 1e-9 &&
        !(isOpened(sold, before[to]) && roundQty4(left[to]) === 0);
      const {
        discount: _discount,
        discPct: _percent,
        moved: _moved,
        ...line
      }: MovedItem = staysPacked ? sold : unpacked(sold, bill);
      const qty = roundQty4(taken / lineFactor(line));
      return qty > 0 ? [{ ...line, qty, billLine: to, ...shareOfDiscount(sold, taken / pieces(sold)) }] : [];
    });
}

/** Whether nothing is left to return that was billed with money. */
function takesTheLast({ lines, notes, taxType }: ReturnableBill, items: readonly ReturnedItem[]): boolean {
  const left = piecesLeft({ lines, notes: [...notes, { items }] });
  return lines.every((line, place) => left[place] === 0 || lineTotals(line, taxType).total === 0);
}

/** The last return of a bill makes up for its round-off, and for the paise by which parts round otherwise than the whole. */
function totalOfLast(
  { lines, notes, taxType, total = itemsTotal(lines, taxType) }: ReturnableBill,
  worth: number,
): number {
  const before = notes.reduce((sum, note) => sum + note.total, 0);
  const rest = roundPaise(total - before);
  return Math.abs(rest - worth) < 1 ? rest : worth;
}

/** The note that returning these goods makes: its lines, its value, what comes off the balance and what is paid back. */
export function priceReturn(bill: ReturnableBill, wanted: readonly ReturnedItem[]): PricedReturn {
  const items = clampReturn(bill, wanted);
  const isLast = takesTheLast(bill, items);
  const worth = itemsTotal(items, bill.taxType);
  const total = isLast ? totalOfLast(bill, worth) : worth;
  const credited = bill.creditOf?.(total, isLast) ?? total;
  const offBalance = Math.min(credited, bill.balance);
  return { items, total, credited, offBalance, refund: roundPaise(credited - offBalance) };
}
