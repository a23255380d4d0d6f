import { addDays } from "@/base/dates";
import type { SalesOrder } from "@/store/records/sales";
import { supplyOrder } from "@/store/sales/orders";
import type { Bill } from "./sales";
import { digits, type Shop } from "./shop";

/** Books an order for the goods of a bill. An old one was supplied by that bill or cancelled; a recent one still waits. */
export function bookOrder(shop: Shop, { party, invoice }: Bill, isRecent: boolean): void {
  const { salesOrders } = shop.books;
  const turn = salesOrders.length;
  const isPart = isRecent && turn % 3 === 0;
  const order: SalesOrder = {
    id: shop.id("so"),
    no: `SO-${digits(turn + 1, 4)}`,
    status: "open",
    date: shop.date,
    custId: party.id,
    customer: party.name,
    custPhone: party.phone,
    salesmanId: party.salesmanId,
    deliverBy: addDays(shop.date, 3),
    items: invoice.items.flatMap(({ batch: _batch, exp: _exp, desc: _desc, ...line }) => {
      const twice = { qty: line.qty * 2, ...(line.discount && { discount: line.discount * 2 }) };
      return line.scheme ? [] : [{ ...line, ...(isPart && twice) }];
    }),
  };
  if (isRecent && !isPart) salesOrders.push(order);
  else if (!isRecent && turn % 20 === 1) salesOrders.push({ ...order, status: "cancelled" });
  else salesOrders.push(supplyOrder(order, invoice.items, invoice.id));
}
