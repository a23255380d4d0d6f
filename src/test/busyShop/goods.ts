import type { InvoiceItem } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { isExpired, stockIn } from "@/store/stock/inventory";
import { applyMoveTaken, type StockMoveRequest } from "@/store/stock/stockMoves";
import { digits, inTurn, listOf, momentOf, type Shop } from "./shop";

/** The last item of the list. Nobody ever bought it. */
export const UNSOLD_ITEM = "Loose Poha";

export const GODOWNS = [
  { id: "gd_0", name: "Market Yard" },
  { id: "gd_1", name: "Hadapsar" },
];

const KINDS: [name: string, category: string, hsn: string, gstRate: number, unit: string, price: number][] = [
  ["Toor Dal", "Pulses", "07136000", 5, "bag", 140],
  ["Basmati Rice", "Grains", "10063020", 5, "bag", 110],
  ["Bath Soap", "Personal care", "34011190", 18, "pcs", 28],
  ["Sunflower Oil", "Oils", "15121910", 5, "pcs", 135],
  ["Tea", "Beverages", "09023020", 5, "packet", 120],
  ["Jaggery", "Sugar and salt", "17011410", 0, "kg", 52],
  ["Biscuits", "Snacks", "19053100", 18, "packet", 18],
  ["Moong Dal", "Pulses", "07133110", 5, "bag", 115],
  ["Washing Powder", "Cleaning", "34025000", 18, "packet", 64],
  ["Ghee", "Dairy", "04059020", 12, "pcs", 290],
  ["Chakki Atta", "Flours", "11010000", 5, "bag", 46],
  ["Turmeric", "Spices", "09103030", 5, "packet", 42],
  ["Toothpaste", "Personal care", "33061020", 18, "pcs", 48],
  ["Cashews", "Dry fruits", "08013220", 5, "kg", 620],
  ["Agarbatti", "Pooja", "33074100", 5, "packet", 24],
  ["Mango Pickle", "Snacks", "20019000", 12, "pcs", 75],
  ["Besan", "Flours", "11061000", 5, "packet", 58],
  ["Salt", "Sugar and salt", "25010010", 0, "packet", 16],
  ["Hair Oil", "Personal care", "33059011", 18, "pcs", 85],
  ["Coffee", "Beverages", "21011120", 18, "pcs", 160],
];
const BRANDS = "Navrang Kesari Suvarna Godavari Mayur Sahyadri Tulsi Neelam Chandan Koyna Palash Gulmohar Varsha"
  .concat(" Hansa Kamal Nilgiri Sarang Utsav Bhoomi Kiran Megha Jharna Shravan Padma Ketaki")
  .split(" ");
const GRADES = "Regular Premium Gold Select Classic Economy Special Super Family Jumbo".split(" ");

/** The catalogue on the first morning, `p_0` onwards: with barcodes and price lists, some in cases, batches or schemes. */
export function someGoods(shop: Shop, count: number): Product[] {
  const { date, time, books } = shop;
  const added = momentOf(shop);
  return listOf(count, (at): Product => {
    const [kind, category, hsn, gstRate, unit, usual] = inTurn(KINDS, at);
    const brand = inTurn(BRANDS, at / KINDS.length + at);
    const grade = Math.floor(at / (KINDS.length * BRANDS.length));
    const price = Math.round(usual * (1 + grade / 4)) + (at % 9);
    const pack = at % 7 === 2 && unit !== "kg" ? { unit: "case", size: 12 } : undefined;
    const stock = 30 * (pack?.size ?? 1);
    const supplier = inTurn(books.suppliers, at);
    return {
      id: `p_${at}`,
      kind: "product",
      status: "active",
      name: at === count - 1 ? UNSOLD_ITEM : `${brand} ${kind} ${inTurn(GRADES, grade)}`,
      sku: `SKU-${digits(at + 1, 4)}`,
      barcode: aBarcode(at),
      category,
      hsn,
      gstRate,
      unit,
      price,
      prices: { wholesale: Math.round(price * 95) / 100, distributor: Math.round(price * 92) / 100 },
      cost: Math.round(price * 78) / 100,
      mrp: Math.ceil(price * 1.3),
      ...(pack && { pack }),
      ...(at % 11 === 3 && { batchTrack: true, batches: [] }),
      ...(at % 13 === 0 && { scheme: { buy: 10, free: 1 } }),
      stock,
      stockLog: [{ date, time, delta: stock, reason: "opening", after: stock }],
      lowAt: stock / 3,
      supplier: supplier.name,
      supplierPhone: supplier.phone,
      createdDate: added,
      updatedDate: added,
    };
  });
}

function aBarcode(at: number): string {
  const start = `8904${digits(at, 8)}`;
  const sum = start.split("").reduce((total, digit, place) => total + Number(digit) * (place % 2 ? 3 : 1), 0);
  return start + ((10 - (sum % 10)) % 10);
}

const placeOf = (productId = "") => Number(productId.slice("p_".length));

/** The items that some lines name. The store's rules search the list that they are given, so they get only these. */
export const goodsOf = ({ books }: Shop, lines: readonly { productId?: string }[]) =>
  lines.map((line) => books.products[placeOf(line.productId)]);

/** Moves goods in or out, now, and tells which batches gave them. */
export function moveGoods(shop: Shop, productId: string | undefined, move: StockMoveRequest, noted?: Partial<Product>) {
  const { products } = shop.books;
  const place = placeOf(productId);
  const { taken, ...stock } = applyMoveTaken(products[place], { date: shop.date, time: shop.time, ...move });
  products[place] = { ...products[place], ...stock, ...noted };
  return taken;
}

/** A line of a bill, in cases where the item comes in cases. */
export function lineOf({ id, name, hsn, gstRate = 0, unit, pack }: Product, qty: number, price: number): InvoiceItem {
  const rate = Math.round(price * (pack?.size ?? 1) * 100) / 100;
  return {
    productId: id,
    name,
    hsn,
    qty,
    unit: pack?.unit ?? unit,
    ...(pack && { packSize: pack.size }),
    rate,
    gstRate,
  };
}

/** Up to `count` different items that lie in a godown, each with a quantity that leaves enough for its free goods. */
export function goodsInStock(shop: Shop, count: number, godownId = "") {
  const { products } = shop.books;
  const found = new Map<Product, number>();
  for (let tries = 0; found.size < count && tries < 200; tries++) {
    const product = products[shop.roll(products.length - 1)];
    const expired = product.batches?.reduce((sum, batch) => sum + (isExpired(batch, shop.date) ? batch.qty : 0), 0);
    const most = Math.floor((stockIn(product, godownId) - (expired ?? 0)) / (product.pack?.size ?? 1) / 1.1);
    if (most > 0) found.set(product, Math.min(most, 1 + shop.roll(12)));
  }
  return [...found].map(([product, qty]) => ({ product, qty }));
}
