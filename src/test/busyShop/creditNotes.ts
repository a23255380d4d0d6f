import { firstBatch } from "@/store/sales/movedGoods";
import { priceReturn } from "@/store/sales/returns";
import { returnCost, soldBill } from "@/store/sales/soldBill";
import { lineFactor } from "@/store/stock/units";
import { moveGoods } from "./goods";
import type { Bill } from "./sales";
import { digits, type Shop } from "./shop";

/** The bill after one unit of its first line came back with the delivery van. */
export function withReturn(shop: Shop, { party, invoice, sale }: Bill): Bill {
  const { creditNotes } = shop.books;
  const bill = soldBill({ invoices: [invoice], sales: [sale], creditNotes: [], products: [] }, { saleId: sale.id })!;
  const { items, total, refund } = priceReturn(bill, [{ ...invoice.items[0], qty: 1 }]);
  const no = `CN-${digits(creditNotes.length + 1, 4)}`;
  creditNotes.push({
    id: shop.id("cn"),
    no,
    date: shop.date,
    saleId: sale.id,
    invoiceId: invoice.id,
    custId: party.id,
    customer: party.name,
    custPhone: party.phone,
    ...(party.gstin && { custGstin: party.gstin }),
    taxType: invoice.taxType,
    items,
    total,
    cost: returnCost(items, sale, []),
    restock: true,
    refund,
    ...(refund > 0 && { refundMode: "cash" }),
    reason: "Not ordered",
  });
  for (const item of items) {
    const from = { godown: sale.godownId, batch: firstBatch(item), exp: item.exp };
    moveGoods(shop, item.productId, {
      delta: item.qty * lineFactor(item),
      reason: "return",
      note: `Return ${no}`,
      ...from,
    });
  }
  return { party, invoice, sale: { ...sale, returned: total, refunded: refund } };
}
