import { fmtDate } from "@/base/dates";
import { dotted } from "@/base/dotted";
import { inr } from "@/base/money";
import { tierName } from "@/billing/shared/buyerPrices";
import { countedIn } from "@/billing/shared/lines/lineTexts";
import type { Contact } from "@/store/records/parties";
import type { InvoiceItem, SalesOrder } from "@/store/records/sales";
import { isOpenOrder, orderPending, orderValue, qtyLeft } from "@/store/sales/orders";
import { lineFactor } from "@/store/stock/units";

/** What is still to go out on an order, in rupees. */
export const pendingValue = (order: SalesOrder) => orderValue(orderPending(order));

/** The line under the page's title. */
export function pendingSummary(pending: readonly SalesOrder[]): string {
  if (pending.length === 0) return "Book a party's order now, bill it when the goods go.";
  const value = pending.reduce((sum, order) => sum + pendingValue(order), 0);
  return `${pending.length} pending · ${inr(value)} to deliver`;
}

/** Whether the promised day has passed with goods still to go. */
export const isLate = (order: SalesOrder, today: string) => isOpenOrder(order) && (order.deliverBy || today) < today;

/** The second line of an order: when it was booked, by whom, and for when. */
export const orderFacts = ({ date, deliverBy }: SalesOrder, salesman: string | undefined) =>
  dotted([fmtDate(date), salesman, deliverBy && `deliver by ${fmtDate(deliverBy)}`]);

/** How much of a line is ordered, or left once a part has gone: "× 10 box", "6 of 10 left box". */
export function qtyText(line: InvoiceItem): string {
  const { qty, supplied = 0 } = line;
  const amount = supplied > 0 && supplied < qty ? `${qtyLeft(line)} of ${qty} left` : `× ${qty}`;
  return lineFactor(line) === 1 ? amount : `${amount} ${countedIn({ unit: "box", ...line })}`;
}

/** The terms on which a party orders; empty for one that has none of its own. */
export function ratesText({ priceTier, extraDiscount }: Contact): string {
  if (!priceTier && !extraDiscount) return "";
  return `Rates: ${tierName(priceTier)}${extraDiscount ? ` · ${extraDiscount}% extra discount` : ""}`;
}
