import type { Product } from "../records/stock";

/** What a bill of one service sold. Without a line it would be in no GST return and not in the Tally file. */
export const soldService = (name: string, amount: number, productId?: Product["id"]) => {
  const product = productId && { productId };
  return { ...product, qty: 1, lines: [{ ...product, name, qty: 1, price: amount, cost: 0 }], amount, cost: 0 };
};
