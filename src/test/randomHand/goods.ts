import { expect } from "vitest";
import { aParty, aProduct } from "../builders";
import { button, find, key, labelled, press, scan, select, type Step, type, typeFigure } from "./hand";

// Figures of which no percentage leaves a part of a paisa, so that the sums below need no rounding.
export const GOODS = [
  { name: "Rice", code: "8901030865275", gst: 5, price: [400, 360], slab: 0, cost: 300 },
  { name: "Soap", code: "8901030865282", gst: 18, price: [200, 160], slab: 120, cost: 100, box: 10 },
  { name: "Pen", code: "8901030865299", gst: 12, price: [80, 80], slab: 0, cost: 40 },
];
export const PARTIES = [
  { name: "Ram Traders", phone: "9800000147", state: "29", list: 0, percent: 0 },
  { name: "Raj Depot", phone: "9800000003", state: "", list: 1, percent: 10 },
  { name: "Jai Agency", phone: "", state: "27", list: 0, percent: 5 },
];
export type PartyOfList = (typeof PARTIES)[number];

export const products = GOODS.map(({ name, code, gst, price: [retail, wholesale], slab, cost, box }) =>
  aProduct({
    id: name,
    name,
    barcode: code,
    gstRate: gst,
    price: retail,
    prices: { wholesale },
    ...(slab && { slabs: [{ minQty: 10, price: slab }] }),
    ...(box && { unit: "pcs", pack: { unit: "box", size: box } }),
    cost,
    stock: 9999,
  }),
);
export const contacts = PARTIES.map(({ name, phone, state, list, percent }) =>
  aParty({
    id: name,
    name,
    phone,
    gstin: state && `${state}AABCS1429B1ZB`,
    priceTier: list ? "wholesale" : undefined,
    extraDiscount: percent || undefined,
  }),
);

/** A line as it was typed; what is absent follows the item and the buyer. */
export interface Line {
  item: number;
  qty: number;
  rate?: number;
  discount?: number;
  gst?: number;
  isFree?: boolean;
  /** Counted in boxes. */
  isBoxed?: boolean;
  /** The terms on which it was ordered. */
  booked?: { qty: number; rate: number; discount: number };
}

/** What an item costs a buyer who takes so many of it. */
export function sellingPrice(item: number, qty: number, buyer?: PartyOfList): number {
  const { price, slab } = GOODS[item];
  return slab && qty >= 10 ? slab : price[buyer?.list ?? 0];
}

/** What a line counts, a piece or a box, costs at this price for so many pieces. */
export function unitPrice({ item, qty, isBoxed }: Line, priceOf: (item: number, pieces: number) => number): number {
  const { box = 1 } = isBoxed ? GOODS[item] : {};
  return box * priceOf(item, qty * box);
}

/** What a bill comes to, worked out on fingers: by what each line costs, and the discount that it gets by itself. */
export const sumOf = (
  lines: readonly Line[],
  usual: (line: Line) => { rate: number; discount: (gross: number) => number },
) =>
  lines.reduce((sum, line) => {
    const { item, qty, rate = usual(line).rate, gst = GOODS[item].gst, isFree } = line;
    const gross = qty * rate;
    const less = Math.min(gross, line.discount ?? usual(line).discount(gross));
    return isFree ? sum : sum + ((gross - less) * (100 + gst)) / 100;
  }, 0);

/**
 * All that can be done to the lines of an invoice, an order or a purchase. Adding an item comes first: the trade gets it
 * by the box.
 */
export function lineSteps(lines: Line[], roll: (sides: number) => number, isTrade: () => boolean): Step<Line>[] {
  const newLine = (item: number): Line => ({ item, qty: 1, isBoxed: isTrade() && GOODS[item].box !== undefined });
  const field = async (place: number, label: string) => {
    const row = `[data-line="${place}"]`;
    if (!find(`${row} .line-more`)) press(find(`${row} .line-fold`));
    await expect.poll(() => find(`${row} .line-more`)).toBeTruthy();
    return labelled(label, find(row));
  };
  return [
    [
      "adds an item",
      () => {
        const item = roll(3);
        const place = lines.length;
        if (place > 0) press(button("Add item"));
        type(find(`[data-line="${place}"] .line-name`), GOODS[item].name);
        key("Enter");
        lines.push(newLine(item));
      },
    ],
    [
      "scans an item",
      async (place) => {
        const item = roll(3);
        (await field(place, "Qty")).focus();
        scan(GOODS[item].code);
        const known = lines.find((line) => line.item === item && !line.isFree);
        if (known) known.qty += 1;
        else lines.push(newLine(item));
      },
    ],
    [
      "types a quantity",
      async (place, line) => {
        line.qty = 1 + roll(15);
        typeFigure(await field(place, "Qty"), line.qty);
      },
    ],
    [
      "counts in boxes, or in pieces",
      async (place, line) => {
        if (!GOODS[line.item].box) return;
        line.isBoxed = !line.isBoxed;
        select(await field(place, "Unit"), line.isBoxed ? "pack" : "own");
      },
    ],
    [
      "types a rate",
      async (place, line) => {
        line.rate = 40 + 40 * roll(9);
        line.isFree = false;
        typeFigure(await field(place, "Rate"), line.rate);
      },
    ],
    [
      "types a discount",
      async (place, line) => {
        if (line.isFree) return;
        line.discount = 2 * roll(20);
        typeFigure(await field(place, "Discount"), line.discount);
      },
    ],
    [
      "chooses a tax",
      async (place, line) => {
        line.gst = [0, 5, 28][roll(3)];
        select(await field(place, "GST"), `${line.gst}`);
      },
    ],
    [
      "ticks Free, or takes it back",
      async (place, line) => {
        line.isFree = !line.isFree;
        press(await field(place, "Free"));
      },
    ],
    [
      "removes a line",
      (place) => {
        if (lines.length === 1) return;
        press(find(`[aria-label="Remove item ${place + 1}"]`));
        lines.splice(place, 1);
      },
    ],
  ];
}
