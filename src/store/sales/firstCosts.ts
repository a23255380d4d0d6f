import { byText, changeEach, differences, indexById } from "@/base/lists";
import type { BizState } from "../bizState";
import { costOnBill, costToday } from "../purchases/unitCost";
import type { BusinessDocument } from "../records/document";
import type { PurchaseBill } from "../records/parties";
import type { Sale } from "../records/sales";
import type { Product } from "../records/stock";
import type { Slice } from "../slice";
import { isStaffSession } from "../staff/staffLog";
import { productsOf } from "../stock/inventory";
import { holdsStock } from "../stock/stockMoves";
import { countsToday } from "../stock/units";
import { costedNote, costedSale, isUncosted, type SoldGoods } from "./saleCosts";

type Buying = Pick<BusinessDocument, "products" | "purchaseBills">;

/** What one unit of an item, as it is counted now, cost at first. */
interface FirstCost {
  item: Product;
  cost: number;
}

/** The ids of the items on a bill; none on a damaged one, which no page shows. */
const itemsOn = ({ items }: PurchaseBill) => items?.map(({ productId = "" }) => productId) ?? [];

/** The oldest of the bills that tells what an item cost, for each of these items that has one. */
function firstBills(bills: readonly PurchaseBill[], wanted: ReadonlyMap<string, unknown>): Map<string, PurchaseBill> {
  const firsts = new Map<string, PurchaseBill>();
  const isOlder = (bill: PurchaseBill, other: PurchaseBill | undefined) =>
    !other || (byText(bill.date, other.date) || byText(bill.id, other.id)) < 0;
  let latest = "";
  // The last ones were entered first: once these have told of all items, few others are worth a look.
  for (const bill of bills.toReversed()) {
    if (firsts.size === wanted.size && bill.date > latest) continue;
    for (const id of itemsOn(bill)) {
      if (!wanted.has(id) || !isOlder(bill, firsts.get(id)) || costOnBill(bill, id) === 0) continue;
      firsts.set(id, bill);
      if (bill.date > latest) latest = bill.date;
    }
  }
  return firsts;
}

/**
 * What the books tell of the cost of items that were sold before anybody knew it: that of the oldest purchase bill that
 * still stands, and while there is none, what the item costs now. Nothing of an item that is gone.
 */
function firstCosts({ products, purchaseBills }: Buying, wanted: ReadonlySet<string>): Map<string, FirstCost> {
  const items = indexById(products.filter(({ id }) => wanted.has(id)));
  const bills = firstBills(purchaseBills, items);
  return new Map(
    [...items].map(([id, item]) => {
      const bill = bills.get(id);
      return [id, { item, cost: bill ? costToday(bill, item) : item.cost || 0 }];
    }),
  );
}

const isCostedLater = (goods: SoldGoods) => Boolean(goods.costLater) || isUncosted(goods);
const goodsIn = (sale: Sale): SoldGoods[] => (sale.lines?.length ? sale.lines : [sale]);

/** These sales, with what the books tell of the goods that were sold before their cost was known. */
function atFirstCosts(sales: readonly Sale[], books: Buying): Sale[] {
  const later = sales.flatMap((sale) => goodsIn(sale).filter(isCostedLater));
  const costs = firstCosts(books, new Set(later.map(({ productId = "" }) => productId)));
  return sales.map((sale) =>
    costedSale(sale, (goods) => {
      const first = isCostedLater(goods) && costs.get(goods.productId ?? "");
      const cost = first ? first.cost * countsToday(first.item, goods) : 0;
      return first && (cost > 0 || goods.costLater) ? { cost, costLater: true } : undefined;
    }),
  );
}

/**
 * A new sale notes of which goods nobody knows the cost yet. Staff see no costs, so an owner's device finds that out for
 * them.
 */
export function notingCosts(sale: Sale, books: BizState): Sale {
  const later = goodsIn(sale).filter(isCostedLater);
  if (isStaffSession(books) || later.length === 0) return sale;
  const items = productsOf(books.products, later);
  const noted = costedSale(sale, (goods) => {
    const item = isUncosted(goods) ? items.get(goods.productId) : undefined;
    if (item?.cost) return { cost: item.cost };
    return item && holdsStock(item) ? { cost: 0, costLater: true } : undefined;
  });
  return atFirstCosts([noted], books)[0]!;
}

/**
 * Goods that were sold before anybody knew what they cost follow the books, once these tell anything else of it than
 * `before`, or such a sale has come in. So do their returns. Later costs leave them alone.
 */
export function costSoldGoods(
  { get, set }: Pick<Slice, "get" | "set">,
  before: Buying & Pick<BusinessDocument, "sales" | "creditNotes">,
): void {
  const books = get();
  if (isStaffSession(books)) return;
  const { products, sales, creditNotes } = books;
  const returned = differences(before.creditNotes, creditNotes).come;
  const sold = differences(before.sales, sales).come;
  const come = new Set([...sold.map(({ id }) => id), ...returned.map(({ saleId }) => saleId)]);
  const anew = toldAnew(before, books);

  // Mostly a few sales have come and nothing else has, and a walk through all of them would hold up the page.
  const touched = anew.size === 0 && returned.length === 0 ? sold : sales;
  const later = touched.filter((sale) => {
    const isCome = come.has(sale.id);
    // Nor does a return of one sale need a look at the goods of all.
    if (!isCome && anew.size === 0) return false;
    return goodsIn(sale).some((goods) => (isCome || anew.has(goods.productId)) && isCostedLater(goods));
  });
  if (later.length === 0) return;
  const costed = indexById(atFirstCosts(later, books));
  const after = {
    sales: changeEach(sales, (sale) => costed.get(sale.id) ?? sale),
    creditNotes: changeEach(creditNotes, (note) => {
      const sale = costed.get(note.saleId ?? "");
      return sale ? costedNote(note, sale, products) : note;
    }),
  };
  if (after.sales !== sales || after.creditNotes !== creditNotes) set(after);
}

/** The ids of the items of which the books tell another first cost than before. Without any, nobody has to walk all sales. */
function toldAnew(before: Buying, books: Buying): ReadonlySet<string | undefined> {
  const items = differences(before.products, books.products);
  const bills = differences(before.purchaseBills, books.purchaseBills);
  const known = indexById(items.gone);
  const isNews = (item: Product) => {
    const former = known.get(item.id);
    return !former || former.cost !== item.cost || former.recounts !== item.recounts;
  };
  const touched = new Set([
    ...items.come.filter(isNews).map(({ id }) => id),
    ...[...bills.gone, ...bills.come].flatMap(itemsOn),
  ]);
  if (touched.size === 0) return touched;
  const was = firstCosts(before, touched);
  const news = [...firstCosts(books, touched)].filter(([id, { item, cost }]) => {
    const former = was.get(id);
    return former?.cost !== cost || former.item.recounts !== item.recounts;
  });
  return new Set(news.map(([id]) => id));
}
