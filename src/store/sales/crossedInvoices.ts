import { byText, differences, groupBy, idOf, pickByIds } from "@/base/lists";
import { oncePer } from "@/base/remembered";
import type { BusinessDocument } from "../records/document";
import type { Invoice, Sale, SalesOrder } from "../records/sales";
import { roundQty3 } from "./orderProgress";

interface Papers {
  sales: readonly Sale[];
  invoices: readonly Invoice[];
}

/** An invoice of a sale that another device had billed too, and the one that counts. */
export interface DoubledInvoice {
  invoice: Invoice;
  counted: Invoice;
}

const soldSaleId = ({ saleId, deletedSaleId }: Invoice) => saleId ?? deletedSaleId ?? "";

/** The invoices of each sale that has several. */
const billedTwice = oncePer((invoices: readonly Invoice[]) => {
  const [billed, twice] = [new Set<string>(), new Set<string>()];
  for (const invoice of invoices) {
    const saleId = soldSaleId(invoice);
    if (saleId) (billed.has(saleId) ? twice : billed).add(saleId);
  }
  const several = twice.size > 0 ? invoices.filter((invoice) => twice.has(soldSaleId(invoice))) : [];
  return groupBy(several, soldSaleId);
});

/**
 * The invoices beyond the first of their sale, as two devices make them before they hear of each other. One supply is
 * taxed once: by the invoice that the sale names.
 */
export function doubledInvoices({ sales, invoices }: Papers): DoubledInvoice[] {
  const groups = billedTwice(invoices);
  const named = new Set([...pickByIds(sales, groups.keys()).values()].map(({ invoiceId }) => invoiceId));
  return [...groups.values()].flatMap((group) => {
    const [first] = group.toSorted((a, b) => byText(a.id, b.id));
    const counted = group.find(({ id }) => named.has(id)) ?? first;
    return group.filter((invoice) => invoice !== counted).map((invoice) => ({ invoice, counted }));
  });
}

/** What the owner has to hear when a merge brings an invoice whose goods another device has billed too. */
export function crossedInvoices(before: object, after: object): string[] {
  const former: Partial<BusinessDocument> = before;
  const { sales = [], invoices = [], salesOrders = [] }: Partial<BusinessDocument> = after;
  const { gone, come } = differences(former.invoices ?? [], invoices);
  const known = new Set(gone.map(idOf));
  const news = new Set(come.map(idOf).filter((id) => !known.has(id)));
  if (news.size === 0) return [];

  // Mostly their sales have no other invoice, and to sort those of all years by sale would hold up the page.
  const billed = new Set(come.filter(({ id }) => news.has(id)).flatMap((invoice) => soldSaleId(invoice) || []));
  const ofTheseSales = invoices.filter((invoice) => billed.has(soldSaleId(invoice)));
  const doubled = (ofTheseSales.length > billed.size ? doubledInvoices({ sales, invoices }) : [])
    .filter(({ invoice, counted }) => news.has(invoice.id) || news.has(counted.id))
    .map(
      ({ invoice, counted }) =>
        `Two devices made an invoice of one sale: ${counted.no} counts, ${invoice.no} does not. Delete the one that the buyer does not have.`,
    );
  const oversupplied = differences(former.salesOrders ?? [], salesOrders)
    .come.filter((order) => isOversupplied(order) && order.invoiceIds?.some((id) => news.has(id)))
    .map(({ no, invoiceIds }) => {
      const numbers = invoices.filter(({ id }) => invoiceIds?.includes(id)).map((invoice) => invoice.no);
      return `Two devices billed order ${no}: ${numbers.toSorted(byText).join(" and ")} hold more than was ordered. Delete the one whose goods did not leave, with its sale.`;
    });
  return [...doubled, ...oversupplied];
}

/** One device alone never supplies more of an order than is open. */
const isOversupplied = ({ items, invoiceIds = [] }: SalesOrder) =>
  invoiceIds.length > 1 && items.some(({ qty, supplied = 0 }) => roundQty3(supplied - qty) > 0);
