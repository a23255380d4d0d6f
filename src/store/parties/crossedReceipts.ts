import { changeEach, differences, dropWhere } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { Cheque, Payment, Sale } from "../records/sales";
import { paidOnInvoice } from "../sales/invoiceSale";
import { owingAgain, saleBalance } from "./dues";

type Payments = Pick<BusinessDocument, "contacts" | "sales">;
type Books = Payments & Pick<BusinessDocument, "invoices">;

/** A receipt that two devices have spread over different dues. */
interface CrossedReceipt {
  gone: Payment[];
  /** What is known of its cheque, on whichever part it was noted. */
  cheque?: Cheque;
  bankDate?: string;
}

const CHEQUE_STEPS = ["pending", "cleared", "bounced"];

const placingOf = ({ placing = "" }: Payment) => placing;

/** Every device picks the same placing, the first by name: `receivePartyPayment` tells what the names are made of. */
function settled(parts: Payment[]): CrossedReceipt {
  const [placing] = parts.map(placingOf).sort();
  const cheques = parts.flatMap(({ cheque }) => cheque ?? []);
  const [bankDate] = parts.flatMap((part) => part.bankDate ?? []).sort();
  return {
    gone: parts.filter((part) => placingOf(part) !== placing),
    cheque: cheques.sort((a, b) => CHEQUE_STEPS.indexOf(b.status) - CHEQUE_STEPS.indexOf(a.status))[0],
    bankDate,
  };
}

const paymentsIn = ({ contacts, sales }: Payments): Payment[] => [
  ...contacts.flatMap(({ openingPayments = [] }) => openingPayments),
  ...sales.flatMap(({ payments = [] }) => payments),
];

/** Whether other devices may have placed this money too. */
const isShared = ({ group, placing }: Payment) => Boolean(group && placing);

/** The receipts, by their group, that are in the books twice since these were as `before`. */
export function crossedReceipts(books: Payments, before: Payments): Map<string, CrossedReceipt> {
  const news = {
    contacts: differences(before.contacts, books.contacts).come,
    sales: differences(before.sales, books.sales).come,
  };
  const parts = new Map<string, Payment[]>(
    paymentsIn(news)
      .filter(isShared)
      .map(({ group }) => [group!, []]),
  );
  if (parts.size === 0) return new Map();
  for (const payment of paymentsIn(books)) parts.get(payment.group ?? "")?.push(payment);
  const areCrossed = ([first, ...others]: Payment[]) => others.some((other) => placingOf(other) !== placingOf(first));
  return new Map([...parts].flatMap(([group, each]) => (areCrossed(each) ? [[group, settled(each)]] : [])));
}

/** The books with one placing of each of these receipts; a bill that owes again is open again. */
export function countedOnce(books: Books, receipts: ReadonlyMap<string, CrossedReceipt>): Books {
  const receiptOf = ({ group = "" }: Payment) => receipts.get(group);
  const isGone = (payment: Payment) => receiptOf(payment)?.gone.includes(payment) ?? false;
  const withNews = (payment: Payment): Payment => {
    const { cheque = payment.cheque, bankDate = payment.bankDate } = receiptOf(payment) ?? {};
    if (cheque?.status === payment.cheque?.status && bankDate === payment.bankDate) return payment;
    return { ...payment, ...(cheque && { cheque }), ...(bankDate && { bankDate }) };
  };
  const once = (payments: Payment[]) => changeEach(dropWhere(payments, isGone), withNews);

  function onSale(sale: Sale): Sale {
    const payments = once(sale.payments ?? []);
    const crossed = sale.payments?.find(receiptOf);
    if (!crossed || payments === sale.payments) return sale;
    const open = owingAgain(sale, crossed.group!);
    const owing = { ...open, payments: once(open.payments!) };
    return saleBalance(owing) > 0 ? owing : { ...sale, payments };
  }

  const sales = changeEach(books.sales, onSale);
  const contacts = changeEach(books.contacts, (party) => {
    const openingPayments = party.openingPayments && once(party.openingPayments);
    return openingPayments === party.openingPayments ? party : { ...party, openingPayments };
  });
  const changed = sales.filter((sale, at) => sale !== books.sales[at]);
  return { sales, contacts, invoices: changed.reduce(paidOnInvoice, books.invoices) };
}
