import { numberOf, type Typed } from "@/base/figures";
import { uid } from "@/base/ids";
import { round2 } from "@/base/money";
import type { Product } from "@/store/records/stock";
import type { CatalogueHit } from "@/store/stock/catalogue";

/** What lies on the counter: an item of the stock, or something known only by its code. */
export interface CartLine {
  key: string;
  productId?: string;
  name: string;
  /** Packs while it is sold by pack, else pieces. */
  qty: number;
  /** Of one piece, also while it is sold by pack: so going there and back changes no paisa. */
  price: Typed;
  /** Of one piece. */
  cost: number;
  barcode?: string;
  image?: string;
  /** The pack that it can be sold by. */
  pack?: Product["pack"];
  /** Set while it is sold by pack. */
  packSize?: number;
}

export type Cart = readonly CartLine[];

/** A line in pieces. */
export const piecesOf = ({ qty, packSize = 1 }: CartLine) => qty * packSize;
/** The price of what a line counts: a piece or a pack. */
export const unitPrice = ({ price, packSize = 1 }: CartLine) => numberOf(price) * packSize;
/** What a line comes to. */
export const lineAmount = (line: CartLine) => piecesOf(line) * numberOf(line.price);
/** What the customer pays. */
export const cartTotal = (cart: Cart) => round2(cart.reduce((sum, line) => sum + lineAmount(line), 0));
/** How many things lie on the counter; a pack is one. */
export const cartCount = (cart: Cart) => cart.reduce((sum, line) => sum + line.qty, 0);

/** An amount as the counter shows it, without commas: "₹1200", "₹12.50". */
export function plainRupees(amount: number): string {
  const rupees = round2(amount);
  return `₹${Number.isInteger(rupees) ? rupees : rupees.toFixed(2)}`;
}

/** The line of a scanned item: its own with one more, else a new one. */
export function scannedLine(cart: Cart, { id, name, price, cost = 0, barcode, image, pack }: Product): CartLine {
  const line = cart.find(({ productId }) => productId === id);
  if (line) return { ...line, qty: line.qty + 1 };
  const packed = pack && pack.size > 1 && { pack };
  return { key: uid("line"), productId: id, name, qty: 1, price, cost, barcode, image, ...packed };
}

/** A new line for a code that the stock does not know. It has no price yet. */
export function unknownLine(code: string): CartLine {
  return { key: uid("line"), name: `Item ${code.slice(-6)}`, qty: 1, price: undefined, cost: 0, barcode: code };
}

/** The line of an unknown code, named and pictured as a catalogue has it. */
export function namedLine(cart: Cart, code: string, { name, image }: Pick<CatalogueHit, "name" | "image">): CartLine {
  const line = cart.find(({ productId, barcode }) => !productId && barcode === code) ?? unknownLine(code);
  return { ...line, name, image: image || line.image };
}

/** A line sold by pack in place of by piece, or the other way round. The count stays. */
export const otherPacking = (line: CartLine): CartLine => ({
  ...line,
  packSize: line.packSize ? undefined : line.pack?.size,
});

/** The cart with a line changed or added at its end. A line counted down to 0 leaves. */
export function withLine(cart: Cart, line: CartLine): Cart {
  if (line.qty <= 0) return cart.filter(({ key }) => key !== line.key);
  const at = cart.findIndex(({ key }) => key === line.key);
  return at < 0 ? [...cart, line] : cart.with(at, line);
}
