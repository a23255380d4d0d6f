import { numberOf, type Typed } from "@/base/figures";
import { uid } from "@/base/ids";
import { inrRate, round2 } from "@/base/money";
import { priceFor } from "@/store/parties/pricing";
import { packOf } from "@/store/stock/units";
import type { Product } from "@/store/records/stock";
import type { CatalogueHit } from "@/store/stock/catalogue";

/** What lies on the counter: an item of the stock, or something known only by its code. */
export interface CartLine {
  key: string;
  item?: Product;
  name: string;
  /** Packs while it is sold by pack, else pieces. */
  qty: number;
  /** Typed for what is no item. */
  price: Typed;
  barcode?: string;
  image?: string;
  /** Set while it is sold by pack. */
  packSize?: number;
}

export type Cart = readonly CartLine[];

/** A line in pieces. */
export const piecesOf = ({ qty, packSize = 1 }: CartLine) => qty * packSize;
/** The price of one piece: an item's own for so many of it, however they came into the cart. */
export const piecePrice = (line: CartLine) =>
  line.item ? priceFor(line.item, "retail", piecesOf(line)) : numberOf(line.price);
/** The price of what a line counts: a piece or a pack. */
export const unitPrice = (line: CartLine) => piecePrice(line) * (line.packSize ?? 1);
/** What a line comes to. */
export const lineAmount = (line: CartLine) => piecesOf(line) * piecePrice(line);
/** What the customer pays. */
export const cartTotal = (cart: Cart) => round2(cart.reduce((sum, line) => sum + lineAmount(line), 0));
/** How many things lie on the counter; a pack is one. */
export const cartCount = (cart: Cart) => cart.reduce((sum, line) => sum + line.qty, 0);

/** An amount as the counter shows it, without commas: "₹1200", "₹12.50". */
export function plainRupees(amount: number): string {
  const rupees = round2(amount);
  return `₹${Number.isInteger(rupees) ? rupees : rupees.toFixed(2)}`;
}

/** The price of one, as the counter shows it. */
export const plainRate = (rate: number) => (rate < 1 ? inrRate(rate) : plainRupees(rate));

/** The line of a scanned item: its own with one more, else a new one. */
export function scannedLine(cart: Cart, item: Product): CartLine {
  const line = cart.find((other) => other.item?.id === item.id);
  if (line) return { ...line, qty: line.qty + 1 };
  const { name, barcode, image } = item;
  return { key: uid("line"), item, name, qty: 1, price: undefined, barcode, image };
}

/** A new line for a code that the stock does not know. It has no price yet. */
export function unknownLine(code: string): CartLine {
  return { key: uid("line"), name: `Item ${code.slice(-6)}`, qty: 1, price: undefined, barcode: code };
}

/** The line that was made for an unknown code. */
const lineOfUnknown = (cart: Cart, code: string) => cart.find(({ item, barcode }) => !item && barcode === code);

/** The same after one more of it was scanned: a line without a price at first. */
export function scannedUnknown(cart: Cart, code: string): CartLine {
  const line = lineOfUnknown(cart, code);
  return line ? { ...line, qty: line.qty + 1 } : unknownLine(code);
}

/** The line of an unknown code, named and pictured as a catalogue has it. */
export function namedLine(cart: Cart, code: string, { name, image }: Pick<CatalogueHit, "name" | "image">): CartLine {
  const line = lineOfUnknown(cart, code) ?? unknownLine(code);
  return { ...line, name, image: image || line.image };
}

/** A line sold by pack in place of by piece, or the other way round. The count stays. */
export const otherPacking = (line: CartLine): CartLine => ({
  ...line,
  packSize: line.packSize || !line.item ? undefined : packOf(line.item)?.size,
});

/** The cart with a line changed or added at its end. A line counted down to 0 leaves. */
export function withLine(cart: Cart, line: CartLine): Cart {
  if (line.qty <= 0) return cart.filter(({ key }) => key !== line.key);
  const at = cart.findIndex(({ key }) => key === line.key);
  return at < 0 ? [...cart, line] : cart.with(at, line);
}
