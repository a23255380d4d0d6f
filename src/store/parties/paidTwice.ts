import { differences, groupBy, indexById, sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import type { BusinessDocument } from "../records/document";
import type { Contact } from "../records/parties";
import type { Sale } from "../records/sales";
import { countedOnce, crossedReceipts } from "./crossedReceipts";
import { saleWorth, sumPaid } from "./dues";
import { partyFinder } from "./matching";

type Books = Pick<BusinessDocument, "contacts" | "sales">;

/** What a party owed at the start, as one more bill. */
const openingBill = ({ id, name: customer, openingBalance = 0, openingPayments: payments }: Contact) =>
  ({ id, custId: id, customer, mode: "credit", amount: Math.max(0, openingBalance), payments }) as Sale;

/** What the owner has to hear when a merge brings money for credit bills that was taken here too. */
export function billsPaidTwice(before: object, after: object): string[] {
  const former: Books = { contacts: [], sales: [], ...before };
  const arrived = { contacts: [], sales: [], invoices: [], ...after };
  // A collection that two devices have placed on different dues is about to be counted once.
  const receipts = crossedReceipts(arrived, former);
  const books: Books = receipts.size > 0 ? countedOnce(arrived, receipts) : arrived;
  const [sales, parties] = [differences(former.sales, books.sales), differences(former.contacts, books.contacts)];
  const known = indexById([...sales.gone, ...parties.gone.map(openingBill)]);
  const twice = [...sales.come, ...parties.come.map(openingBill)].flatMap((sale) => {
    // One that this device has not known was not paid yet.
    const was = known.get(sale.id) ?? { ...sale, payments: [] };
    const [had, has] = [sumPaid(was.payments), sumPaid(sale.payments)];
    // Goods that came back are no money, nor is a corrected amount: one device alone may have taken all that was owed.
    if (sale.mode !== "credit" || has <= Math.max(sale.amount, was.amount)) return [];
    const beyond = has - saleWorth(sale) - Math.max(0, had - saleWorth(was));
    const amount = roundPaise(Math.min(has - had, beyond));
    return amount > 0 ? { name: partyFinder(books.contacts)(sale)?.name ?? sale.customer, amount } : [];
  });
  return [...groupBy(twice, ({ name }) => name)].map(([name, bills]) => {
    const more = inr(sumOf(bills, ({ amount }) => amount));
    return `Two devices took money for the same dues of ${name}: ${more} more than they came to. If a payment was entered twice, undo one in Activity Logs.`;
  });
}
