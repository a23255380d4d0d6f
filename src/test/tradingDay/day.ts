import { round2 } from "@/base/money";
import { createBiz } from "@/store/createBiz";
import type { InvoiceItem, Payment, SaleLine } from "@/store/records/sales";
import { aParty, aProduct } from "../builders";
import { dice } from "../dice";
import { createTestPlatform } from "../testPlatform";

const NAMES = ["Sri Traders", "sri traders ", "Ganesh Stores", "Asha Kirana", "Walk-in"];
const PHONES = ["", "", "9800000147", "+91 98000 00147", "9811111111", "9822222222"];

/** What the shop has in the morning. */
export const morningBooks = () => ({
  godowns: [
    { id: "shop", name: "Shop" },
    { id: "yard", name: "Yard" },
  ],
  suppliers: [
    { id: "mill", name: "Akash Mills", openingBalance: 500 },
    { id: "soaps", name: "Bharat Soaps" },
  ],
  contacts: [aParty({ openingBalance: 250.5 }), aParty({ name: "Ganesh Stores", phone: "" })],
  products: [
    aProduct({ id: "soap", name: "Soap", unit: "pcs", gstRate: 18, pack: { unit: "box", size: 12 } }),
    aProduct({ id: "dal", name: "Dal", unit: "kg", gstRate: 0, pack: { unit: "bag", size: 30 } }),
    aProduct({ id: "syrup", name: "Syrup", gstRate: 12, batchTrack: true, pack: { unit: "case", size: 7 } }),
    aProduct({ id: "cola", name: "Cola", gstRate: 28, cessRate: 12 }),
    aProduct({ id: "cartage", name: "Cartage", kind: "service" }),
  ],
});

/** A shop in the morning, with the dice that decide its day. */
export function openDay(seed: number) {
  const store = createBiz(createTestPlatform());
  const roll = dice(seed);
  store.setState({
    cloudOff: true,
    business: { ...store.getState().business, counterGodownId: roll.pick([undefined, "shop"]) },
    ...morningBooks(),
  });
  return { ...roll, get: store.getState, books: store.books };
}

export type Day = ReturnType<typeof openDay>;

export const aDate = ({ below }: Day) => `2026-07-1${below(10)}`;
export const aGodown = ({ pick }: Day) => pick(["", "shop", "yard"]);
export const aBuyer = ({ pick }: Day) => ({ customer: pick(NAMES), custPhone: pick(PHONES) });
export const aQty = ({ below, pick }: Day) =>
  pick([1, 1 + below(12), 1 + below(12), 2.5, (1 + below(30_000)) / 10_000]);
const aPrice = ({ below, pick }: Day) => pick([80, 100, (1 + below(50_000)) / 100]);
const several = <T>({ below }: Day, make: () => T) => Array.from({ length: 1 + below(4) }, make);

/** All of an amount, or a part of it. */
export const someOf = ({ below, oneIn }: Day, amount: number) =>
  oneIn(3) ? amount : round2((amount * below(100)) / 100);

/** Money that comes in or goes out, every other time by cheque. */
export function someMoney(day: Day, amount: number): Omit<Payment, "id"> {
  const paid = { date: aDate(day), amount };
  if (day.oneIn(2)) return { ...paid, mode: day.pick(["cash", "upi"]) };
  return { ...paid, mode: "cheque", cheque: { no: "004512", status: "pending" } };
}

/** The lines of an invoice, order or purchase bill; the same item often stands on two of them. */
export function someItems(day: Day): InvoiceItem[] {
  return several(day, () => {
    const { id, name, gstRate = 5, cessRate, pack } = day.pick(day.get().products);
    const free = day.oneIn(8);
    return {
      name,
      qty: aQty(day),
      rate: free ? 0 : aPrice(day),
      gstRate: day.oneIn(6) ? 5 : gstRate,
      cessRate,
      ...(!day.oneIn(10) && { productId: id }),
      ...(pack && day.oneIn(2) && { unit: pack.unit, packSize: pack.size }),
      ...(free ? { free } : day.oneIn(3) && { discount: day.below(5000) / 100 }),
    };
  });
}

/** The lines of a counter sale. */
export function someLines(day: Day): SaleLine[] {
  return several(day, () => {
    const { id: productId, name, cost = 0 } = day.pick(day.get().products);
    return { productId, name, qty: aQty(day), price: aPrice(day), cost };
  });
}
