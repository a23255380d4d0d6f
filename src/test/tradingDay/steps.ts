import { round2 } from "@/base/money";
import { UNDOABLE } from "@/store/activity/undo";
import { itemsTotal } from "@/store/gst/gst";
import { saleBalance } from "@/store/parties/dues";
import { boughtBill } from "@/store/purchases/boughtBill";
import type { InvoiceItem } from "@/store/records/sales";
import { orderPending } from "@/store/sales/orders";
import { returnRows, type ReturnableBill } from "@/store/sales/returns";
import { soldBill } from "@/store/sales/soldBill";
import { anInvoice, aSale } from "../builders";
import { aBuyer, aDate, aGodown, aQty, someItems, someLines, someMoney, someOf, type Day } from "./day";

/** Does one thing in the shop. A step that makes a record returns how to delete it again. */
export type Step = (day: Day) => void | (() => void);

/** A step on one record of a list; nothing happens while the list is empty. */
export const onAny =
  <T>(list: (day: Day) => readonly T[], step: (record: T, day: Day) => ReturnType<Step>): Step =>
  (day) => {
    const record = day.pick(list(day));
    return record && step(record, day);
  };

const sales = ({ get }: Day) => get().sales;
const unpaid = (day: Day) => sales(day).filter((sale) => saleBalance(sale) > 0);
const invoices = ({ get }: Day) => get().invoices;
const parties = ({ get }: Day) => get().contacts;
const products = ({ get }: Day) => get().products.filter((product) => product.kind === "product");
const suppliers = ({ get }: Day) => get().suppliers;
const purchases = ({ get }: Day) => get().purchaseBills;
const orders = ({ get }: Day) => get().salesOrders;
const cheques = (day: Day) =>
  [
    ...sales(day).flatMap((sale) => sale.payments ?? []),
    ...parties(day).flatMap((party) => party.openingPayments ?? []),
    ...day.get().supplierPayments,
  ].flatMap((payment) => (payment.cheque ? [("group" in payment && payment.group) || payment.id] : []));

function invoice(day: Day, items: InvoiceItem[], { customer, custPhone } = aBuyer(day)) {
  const { get, pick, oneIn } = day;
  const terms = { taxType: pick(["cgst-sgst", "igst"] as const), shipping: pick([0, 0, 50]), roundOff: oneIn(2) };
  return get().addInvoice(anInvoice({ date: aDate(day), billTo: customer, billPhone: custPhone, items, ...terms }), {
    mode: pick(["cash", "credit", "credit"]),
    paidNow: pick([0, 0, 100]),
    godownId: aGodown(day),
  });
}

/** What is typed into a return: all that is left, or something on some lines. */
function someBack(day: Day, bill: ReturnableBill) {
  const isAll = day.oneIn(3);
  return returnRows(bill).map(({ line, left }) => ({ ...line, qty: isAll ? left : day.pick([0, left, aQty(day)]) }));
}

function takeBack(day: Day, source: { invoiceId?: string; saleId?: string }) {
  const items = someBack(day, soldBill(day.get(), source)!);
  const id = day.get().addCreditNote({ ...source, date: aDate(day), items, restock: !day.oneIn(4) });
  return () => day.get().deleteCreditNote(id);
}

/** What happens in a day, and how often compared with the others. */
export const STEPS: [what: string, often: number, step: Step][] = [
  [
    "purchase",
    4,
    onAny(suppliers, ({ id: supplierId }, day) => {
      const items = someItems(day).map((item) => ({ ...item, batch: day.pick([undefined, "B1", "B2"]) }));
      const total = itemsTotal(items);
      const bill = { supplierId, date: aDate(day), items, total, paidNow: someOf(day, total), godownId: aGodown(day) };
      const id = day.get().addPurchaseBill(bill);
      return () => day.get().deletePurchaseBill(id);
    }),
  ],
  [
    "purchase return",
    3,
    onAny(purchases, ({ id: billId }, day) => {
      const items = someBack(day, boughtBill(day.get(), billId)!);
      const id = day.get().addDebitNote({ billId, date: aDate(day), items });
      return () => day.get().deleteDebitNote(id);
    }),
  ],
  [
    "supplier payment",
    1,
    onAny(suppliers, ({ id }, day) => day.get().addSupplierPayment({ ...someMoney(day, 700), supplierId: id })),
  ],
  [
    "counter sale",
    4,
    (day) => {
      const lines = someLines(day);
      const sum = (of: "price" | "cost") => round2(lines.reduce((total, line) => total + line.qty * line[of]!, 0));
      const money = { amount: sum("price"), cost: sum("cost"), mode: day.pick(["cash", "credit", "credit"]) };
      const id = day.get().addSale(aSale({ ...aBuyer(day), date: aDate(day), lines, ...money }));
      return () => day.get().deleteSale(id);
    },
  ],
  [
    "invoice",
    4,
    (day) => {
      const { id } = invoice(day, someItems(day));
      return () => day.get().deleteInvoice(id, true);
    },
  ],
  [
    "invoice of a counter sale",
    2,
    onAny(
      (day) => sales(day).filter(({ invoiceId }) => !invoices(day).some(({ id }) => id === invoiceId)),
      ({ id: saleId, customer, lines = [] }, day) => {
        const { get } = day;
        const buyer = day.pick([{ customer, custPhone: "" }, aBuyer(day)]);
        const items = lines.map(({ productId, name, qty, price, gst, free }) => {
          const rate = gst ? round2((price * 100) / (100 + gst)) : price;
          return { productId, name, qty, rate, gstRate: gst ?? 18, free };
        });
        const { id } = get().addInvoice(
          anInvoice({ saleId, billTo: buyer.customer, billPhone: buyer.custPhone, items }),
        );
        get().updateSale(saleId, { invoiceId: id });
        return () => get().undoInvoice(id);
      },
    ),
  ],
  [
    "order",
    1,
    (day) => {
      const { id } = day.get().addSalesOrder({ ...aBuyer(day), date: aDate(day), items: someItems(day) });
      return () => day.get().deleteSalesOrder(id);
    },
  ],
  [
    "delivery of an order",
    2,
    onAny(
      (day) => orders(day).filter((order) => orderPending(order).length > 0),
      (order, day) => {
        const items = orderPending(order).map((line) => ({ ...line, qty: day.pick([line.qty, line.qty, 1]) }));
        const { id } = invoice(day, items, { customer: order.customer, custPhone: order.custPhone ?? "" });
        day.get().supplySalesOrder(order.id, id, items);
        return () => day.get().deleteInvoice(id, true);
      },
    ),
  ],
  [
    "payment on a bill",
    3,
    onAny(unpaid, (sale, day) => {
      day.get().addSalePayment(sale.id, someMoney(day, someOf(day, saleBalance(sale))));
      const paid = sales(day).find(({ id }) => id === sale.id)!.payments?.[sale.payments?.length ?? 0];
      return paid && (() => day.get().removeSalePayment(sale.id, paid.id));
    }),
  ],
  [
    "payment from a party",
    2,
    onAny(parties, (party, day) => {
      day.get().receivePartyPayment(party.id, someMoney(day, someOf(day, day.books.due(party) + 10)));
    }),
  ],
  ["cheque cleared", 1, onAny(cheques, (key, day) => void day.get().setChequeStatus(key, "cleared", aDate(day)))],
  ["cheque bounced", 2, onAny(cheques, (key, day) => void day.get().setChequeStatus(key, "bounced", aDate(day)))],
  ["return on an invoice", 4, onAny(invoices, ({ id }, day) => takeBack(day, { invoiceId: id }))],
  ["return on a sale", 4, onAny(sales, ({ id }, day) => takeBack(day, { saleId: id }))],
  ["delete a sale", 1, onAny(sales, ({ id }, { get }) => get().deleteSale(id))],
  ["delete an invoice", 2, onAny(invoices, ({ id }, { get, oneIn }) => get().deleteInvoice(id, oneIn(3)))],
  ["delete a purchase", 1, onAny(purchases, ({ id }, { get }) => get().deletePurchaseBill(id))],
  [
    "delete a credit note",
    2,
    onAny(
      ({ get }) => get().creditNotes,
      ({ id }, { get }) => get().deleteCreditNote(id),
    ),
  ],
  [
    "delete a debit note",
    1,
    onAny(
      ({ get }) => get().debitNotes,
      ({ id }, { get }) => get().deleteDebitNote(id),
    ),
  ],
  [
    "undo",
    2,
    onAny(
      ({ get }) => get().auditLogs.filter((entry) => UNDOABLE.includes(entry.action)),
      ({ id }, { get }) => void get().undoActivity(id),
    ),
  ],
  ["merge", 1, onAny(parties, ({ id }, day) => day.get().mergeContacts(id, day.pick(parties(day)).id))],
  [
    "transfer",
    2,
    onAny(products, ({ id }, day) => void day.get().transferStock(id, aGodown(day), aGodown(day), aQty(day))),
  ],
  [
    "stock count",
    1,
    onAny(products, ({ id, stock }, { get, below }) =>
      get().adjustStock(id, below(60) - stock, "adjust", "Stock count"),
    ),
  ],
];
