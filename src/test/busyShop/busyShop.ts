import { byText } from "@/base/lists";
import { EMPTY_BUSINESS, type Business } from "@/store/records/business";
import { EMPTY_STATE, type BusinessDocument } from "@/store/records/document";
import { logBill, LOGGED_BILLS } from "./activity";
import { someAssets } from "./assets";
import { withReturn } from "./creditNotes";
import { payRecurringBills, someRecurringBills, spend } from "./expenses";
import { GODOWNS, someGoods } from "./goods";
import { bookOrder } from "./orders";
import { someParties } from "./parties";
import { leftUnpaid, paidInFull } from "./payments";
import { buyGoods, someSuppliers } from "./purchases";
import { billParty, sellAtCounter } from "./sales";
import { aGstin, anyOf, newShop, type Shop } from "./shop";
import { someStaff } from "./staff";
import { keepTeam } from "./team";

/** How much of everything a shop with so many bills has. The comments give the figures for 50,000. */
const sizeFor = (bills: number) => ({
  /** Invoices, each with its sale; they bring about as many payments. */
  bills,
  /** The last day of the books. */
  today: new Date().toLocaleDateString("en-CA", { timeZone: "Asia/Kolkata" }),
  /** Three years. */
  days: Math.min(1096, Math.ceil(bills / 3)),
  /** 5,000 */
  items: Math.max(40, Math.round(bills / 10)),
  /** 3,000 */
  parties: Math.max(12, Math.round(bills * 0.06)),
  /** 100 */
  suppliers: Math.max(3, Math.round(bills / 500)),
  /** 10,000 of the bills; a quarter of them at most. */
  unpaid: Math.round(bills / 5),
  /** 5,000, besides the bills. */
  counterSales: Math.round(bills / 10),
  /** 500 */
  creditNotes: Math.ceil(bills / 100),
  /** 2,000 */
  orders: Math.ceil(bills / 25),
  /** 5,000, each with a payment. */
  purchaseBills: Math.ceil(bills / 10),
  /** 20,000, besides the monthly ones. */
  expenses: Math.round(bills * 0.4),
  /** Members with attendance, leave, advances and salaries. Only when asked for: 200 have 190,000 marks. */
  team: 0,
});

export type ShopSize = Partial<ReturnType<typeof sizeFor>>;

const BUSINESS: Business = {
  ...EMPTY_BUSINESS,
  name: "Navrangi Traders",
  owner: "Asha Navrangi",
  type: "Wholesale",
  sells: "products",
  phone: "9500000147",
  addrLine: "14, Market Yard, Gultekdi",
  city: "Pune",
  state: "Maharashtra",
  pin: "411037",
  gstin: aGstin("27", "AAAPN", 0),
  gstStatus: "registered",
  upiId: "navrangi@example",
  upiName: "Navrangi Traders",
};

/** The books of a wholesaler, the same for the same size and day. `{ bills: 200 }` is a small shop with some of everything. */
export function busyShop(wanted: ShopSize = {}): BusinessDocument {
  const size = { ...sizeFor(wanted.bills ?? 50_000), ...wanted };
  const books = structuredClone(EMPTY_STATE);
  const { shop, moveOn } = newShop(books, size.today, size.days);
  books.business = { ...BUSINESS, buyersImported: shop.date };
  books.godowns = [...GODOWNS];
  books.staff = someStaff(shop);
  books.suppliers = someSuppliers(shop, size.suppliers);
  books.contacts = someParties(shop, size.parties);
  books.products = someGoods(shop, size.items);
  books.recurring = someRecurringBills(shop);
  books.assets = someAssets(shop);

  for (let turn = 0; turn < size.bills; turn++) {
    moveOn((turn + 0.5) / size.bills);
    trade(shop, size, turn);
  }

  if (size.team > 0) keepTeam(shop, size.team, size.days);

  books.supplierPayments.sort((one, other) => byText(one.date, other.date));
  const { sales, invoices, creditNotes, salesOrders, purchaseBills, supplierPayments, expenses, auditLogs } = books;
  for (const list of [sales, invoices, creditNotes, salesOrders, purchaseBills, supplierPayments, expenses, auditLogs])
    list.reverse();
  return books;
}

/** One bill, and whatever else happens until the next. */
function trade(shop: Shop, size: Required<ShopSize>, turn: number) {
  const { books } = shop;
  /** How many of `count` fall to this turn. They are spread evenly, or with a higher power ever closer towards today. */
  const share = (count: number, power = 1) =>
    Math.round(count * ((turn + 1) / size.bills) ** power) - Math.round(count * (turn / size.bills) ** power);

  for (let left = share(size.purchaseBills); left > 0; left--) buyGoods(shop);
  for (let left = share(size.counterSales); left > 0; left--) sellAtCounter(shop);
  for (let left = share(size.expenses); left > 0; left--) spend(shop);
  payRecurringBills(shop);

  const isUnpaid = share(size.unpaid, 4) > 0;
  const party = turn % 49 === 0 ? books.contacts[0] : anyOf(shop, books.contacts);
  let bill = billParty(shop, party, isUnpaid || shop.roll(8) > 0 ? "credit" : anyOf(shop, ["cash", "upi"]));
  if (turn >= size.bills - LOGGED_BILLS) logBill(shop, bill);
  if (share(size.orders) > 0) bookOrder(shop, bill, turn >= size.bills - Math.max(75, size.bills / 20));
  if (share(size.creditNotes) > 0) bill = withReturn(shop, bill);
  if (bill.sale.mode === "credit") bill = isUnpaid ? leftUnpaid(shop, bill) : paidInFull(shop, bill);
  books.invoices.push(bill.invoice);
  books.sales.push(bill.sale);
}
