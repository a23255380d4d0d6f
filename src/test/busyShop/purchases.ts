import { addMonths } from "@/base/dates";
import { gstinState, itemsTotal } from "@/store/gst/gst";
import type { Supplier } from "@/store/records/parties";
import type { Product } from "@/store/records/stock";
import { stockIn } from "@/store/stock/inventory";
import { lineFactor } from "@/store/stock/units";
import { GODOWNS, lineOf, moveGoods } from "./goods";
import { paidAfter } from "./payments";
import { aGstin, digits, inTurn, listOf, momentOf, type Shop } from "./shop";

const HOUSES = "Annapurna Balaji Deccan Girnar Jagdamba Konkan Mahalaxmi Narmada Panchganga Vidarbha".split(" ");
const WORKS = "Mills,Foods,Distributors,Agro,Industries,Enterprises,Depot,Products,Brothers,Corporation".split(",");

/** The suppliers, `sup_0` onwards; every third is in Gujarat. */
export const someSuppliers = ({ date }: Shop, count: number) =>
  listOf(count, (at): Supplier => {
    const isFar = at % 3 === 2;
    return {
      id: `sup_${at}`,
      name: `${inTurn(HOUSES, at)} ${inTurn(WORKS, at + at / HOUSES.length)}`,
      phone: String(9_700_000_000 + at * 211),
      gstin: aGstin(isFar ? "24" : "27", "AABCM", at),
      address: `Plot ${at + 1}, ${isFar ? "GIDC, Rajkot 360003" : "MIDC, Latur 413531"}`,
      createdDate: date,
    };
  });

/** The next supplier brings those five of its items that are running lowest, and is paid within 45 days. */
export function buyGoods(shop: Shop): void {
  const { suppliers, products, purchaseBills, supplierPayments, business } = shop.books;
  const { date } = shop;
  const turn = purchaseBills.length;
  const supplier = inTurn(suppliers, turn);
  const godownId = turn % 11 === 4 ? inTurn(GODOWNS, turn).id : undefined;
  const left = (product: Product) => stockIn(product, godownId ?? "") / (product.pack?.size ?? 1);
  const own: Product[] = [];
  for (let at = turn % suppliers.length; at < products.length - 1; at += suppliers.length) own.push(products[at]);

  const items = own
    .sort((one, other) => left(one) - left(other))
    .slice(0, 5)
    .map((product) => ({
      ...lineOf(product, 35 + 5 * shop.roll(6), product.cost ?? 0),
      ...(product.batchTrack && { batch: `B${digits(turn + 1, 4)}`, exp: addMonths(date, 6 + shop.roll(18)) }),
    }));
  const billNo = `${supplier.name[0]}/${digits(turn + 1, 5)}`;
  const total = itemsTotal(items, gstinState(supplier.gstin) === gstinState(business.gstin) ? "cgst-sgst" : "igst");
  const supplierId = supplier.id;
  purchaseBills.push({ id: shop.id("pur"), supplierId, billNo, date, items, total, ...(godownId && { godownId }) });

  const move = { reason: "purchase", note: `${supplier.name} · ${billNo}`, godown: godownId };
  const updatedDate = momentOf(shop);
  for (const item of items) {
    const { productId, qty, batch, exp } = item;
    moveGoods(shop, productId, { ...move, delta: qty * lineFactor(item), batch, exp }, { updatedDate });
  }

  const days = shop.roll(45);
  const amount = shop.later(days) === shop.today ? Math.floor(total / 2) : total;
  supplierPayments.push({
    id: shop.id("spay"),
    supplierId,
    amount,
    ...paidAfter(shop, days, inTurn(["bank", "cheque", "upi"], turn)),
  });
}
