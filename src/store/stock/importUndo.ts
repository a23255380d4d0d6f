import { indexById, type WithId } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { isOwed } from "../jewellery/cancelled";
import { sumPaid } from "../parties/dues";
import { supplierLedger } from "../parties/ledger";
import { partyFinder } from "../parties/matching";
import { changeOwners, type PartyBooks, withParties } from "../parties/owners";
import type { AuditEntry, ImportUndo } from "../records/activity";
import type { BusinessDocument } from "../records/document";
import type { Contact, Supplier } from "../records/parties";
import type { Sale } from "../records/sales";
import type { Product } from "../records/stock";
import type { Session } from "../session/sessionFields";
import { beforeImport, withoutLog } from "./productRecords";

/** The note of the one payment that an old bill brings along from its file. */
export const PAID_BEFORE_IMPORT = "Paid before import";

/** What is left of a party's old balance once so much of it stands on bills. What was paid on it stays covered. */
export function openingWithout(billed: number, { openingBalance = 0, openingPayments }: Contact): number {
  return Math.min(openingBalance, Math.max(sumPaid(openingPayments), roundPaise(openingBalance - billed)));
}

type Lists = PartyBooks & Pick<BusinessDocument, "products" | "suppliers">;

/** The books, as far as whoever is working sees them. */
type SeenBooks = BusinessDocument & { session?: Session | null };

/** The lists without an import. What was booked since stays, with the party, the bill or the item that it is booked on. */
export function withoutImport(undo: ImportUndo, books: SeenBooks): Lists & { auditLogs: AuditEntry[] } {
  const { added, prev, stockMoved = {} } = undo;
  const kept = keptOfImport(undo, books);
  const bought = boughtSince(undo, books);
  const billed = billedBy(
    books.sales.filter(({ id }) => kept.has(id)),
    books,
  );
  const gone = (ids: string[]) => ids.filter((id) => !kept.has(id));
  const parties = new Set(gone(added.contacts));
  const khata = withParties(
    { ...books, sales: takeBack(books.sales, gone(added.sales), []) },
    takeBack(
      books.contacts,
      [...parties],
      prev.contacts.filter(({ id }) => !kept.has(id)),
      (old, now) => withReceiptsOf(withoutBilled(old, billed.get(old.id)), now),
    ),
  );
  const lists: Lists = {
    products: takeBack(books.products, gone(added.products), prev.products, (old, now) =>
      beforeImport(old, now, stockMoved[old.id] ?? 0, bought.has(old.id)),
    ),
    suppliers: takeBack(books.suppliers, gone(added.suppliers), prev.suppliers, (old, now) =>
      withPaidBalance(old, now, books),
    ),
    // What a party of the file has bought is a stranger's again, and his once he comes back.
    ...changeOwners(khata, ({ custId }) => (custId && parties.has(custId) ? undefined : custId)),
    contacts: khata.contacts,
  };
  return { ...lists, auditLogs: books.auditLogs.map((entry) => forgetting(undo, entry, lists)) };
}

/** The ids of what an import added or changed and its undo must leave, since money or goods were booked on it. */
export function keptOfImport(undo: ImportUndo, books: SeenBooks): Set<string> {
  const { added, prev } = undo;
  const { contacts, sales, jewellerySales, purchaseBills, supplierPayments, debitNotes } = books;
  const parties = new Set(added.contacts);
  const merged = mergedSince(undo, books);
  const buyerOf = partyFinder(contacts.filter(({ id }) => parties.has(id)));
  const oldBills = new Set(added.sales);
  const owed = parties.size
    ? sales.filter((sale) => sale.mode === "credit" && (!oldBills.has(sale.id) || isWorkedOn(sale)))
    : [];
  const inUse = new Set([
    ...(added.products.length ? itemsOnBills(books) : []),
    ...contacts.filter((party) => party.openingPayments?.length).map(({ id }) => id),
    ...merged,
    // Without its party, an udhar would stand in nobody's khata.
    ...owed.map((sale) => buyerOf(sale)?.id),
    ...(parties.size ? jewellerySales.filter(isOwed).map((bill) => buyerOf(bill)?.id) : []),
    ...(added.sales.length ? sales.filter(isWorkedOn).map(({ id }) => id) : []),
    // The old balance that these bills were a part of is in another party's account by now.
    ...(added.sales.length && prev.contacts.length ? billsOf(merged, books) : []),
    ...[...purchaseBills, ...supplierPayments, ...debitNotes].map(({ supplierId }) => supplierId),
  ]);
  const changed = prev.contacts.map(({ id }) => id).filter((id) => merged.has(id));
  const all = [added.products, added.contacts, added.suppliers, added.sales, changed].flat();
  return new Set(all.filter((id) => inUse.has(id)));
}

/** The ids of what the log tells of such actions since the import. */
const loggedSince = ({ at }: ImportUndo, { auditLogs }: BusinessDocument, wanted: string) =>
  new Set(
    auditLogs.filter(({ action, timestamp }) => action === wanted && timestamp >= at).map(({ entityId }) => entityId),
  );

function billsOf(parties: ReadonlySet<string>, { sales, contacts }: BusinessDocument): string[] {
  const buyerOf = partyFinder(contacts);
  return sales.filter((sale) => parties.has(buyerOf(sale)?.id ?? "")).map(({ id }) => id);
}

/** What each party owed on old bills when they came in. */
function billedBy(oldBills: readonly Sale[], { contacts }: BusinessDocument): Map<string | undefined, number> {
  const buyerOf = partyFinder(contacts);
  const billed = new Map<string | undefined, number>();
  for (const sale of oldBills) {
    const paidBefore = sumPaid(sale.payments?.filter(({ note }) => note === PAID_BEFORE_IMPORT));
    const buyer = buyerOf(sale)?.id;
    billed.set(buyer, (billed.get(buyer) ?? 0) + sale.amount - paidBefore);
  }
  return billed;
}

/** The party as if only the bills had come in that stay: else it would owe them twice. */
const withoutBilled = (old: Contact, billed = 0): Contact =>
  billed > 0 ? { ...old, openingBalance: openingWithout(billed, old) } : old;

/** Parties that have taken in another one since, whose udhar and details are nowhere else. */
const mergedSince = (undo: ImportUndo, books: BusinessDocument) => loggedSince(undo, books, "crm.contacts_merge");

/** Items that were paid for since, be it at the cost that the import gave them. */
function boughtSince(undo: ImportUndo, books: BusinessDocument) {
  const bills = loggedSince(undo, books, "purchase.create");
  const lines = books.purchaseBills.filter(({ id }) => bills.has(id)).flatMap(({ items }) => items);
  return new Set(lines.filter(({ free, rate }) => !free && rate > 0).map(({ productId }) => productId));
}

const itemsOnBills = ({ sales, invoices, purchaseBills, products, session }: SeenBooks) => [
  ...sales.flatMap(({ productId, lines = [] }) => [productId, ...lines.map((line) => line.productId)]),
  ...[...invoices, ...purchaseBills].flatMap(({ items }) => items.map((item) => item.productId)),
  // Staff do not see the owner's purchases, but the goods that came in with them.
  ...(session?.kind === "staff" ? products.filter(cameFromSupplier).map(({ id }) => id) : []),
];

const cameFromSupplier = ({ stockLog }: Product) => stockLog?.some(({ reason }) => reason === "purchase");

const isWorkedOn = ({ collected, returned, invoiceId, payments }: Sale) =>
  collected || returned || invoiceId || payments?.some(({ note }) => note !== PAID_BEFORE_IMPORT);

/** Receipts are no edit of a party: they stay, with the old udhar that they were paid against. */
function withReceiptsOf(old: Contact, { openingBalance, openingPayments }: Contact): Contact {
  if (!old.openingPayments?.length && !openingPayments?.length) return old;
  // Only what is more than the party owed before the import was paid against the file's udhar.
  const coversAll = (old.openingBalance || 0) >= sumPaid(openingPayments);
  return { ...old, openingBalance: coversAll ? old.openingBalance : openingBalance, openingPayments };
}

/** What was paid against the file's balance since is no advance to the supplier: the balance stays with it. */
function withPaidBalance(old: Supplier, { openingBalance = 0 }: Supplier, books: BusinessDocument): Supplier {
  if (openingBalance <= (old.openingBalance || 0)) return old;
  const { purchaseBills, supplierPayments, debitNotes } = books;
  const owed = supplierLedger(old, purchaseBills, supplierPayments, debitNotes).at(-1)?.balance ?? 0;
  return owed < 0 ? { ...old, openingBalance } : old;
}

/** The list without what the import added and with the old records back in their places. */
function takeBack<T extends WithId>(
  list: T[],
  added: string[],
  old: T[],
  restore = (before: T, _now: T) => before,
): T[] {
  if (!added.length && !old.length) return list;
  const gone = new Set(added);
  const before = indexById(old);
  return list
    .filter((record) => !gone.has(record.id))
    .map((record) => (before.has(record.id) ? restore(before.get(record.id)!, record) : record));
}

/** A later import remembers records with the undone one's figures in them, which its own undo would bring back. */
function forgetting(undone: ImportUndo, entry: AuditEntry, lists: Lists): AuditEntry {
  const later = entry.undo?.importData;
  if (!later || later.at <= undone.at) return entry;
  function renewed<T extends WithId>(remembered: T[], restored: T[], now: T[]): T[] {
    const [wasRestored, current] = [indexById(restored), indexById(now)];
    return remembered.map((record) => (wasRestored.has(record.id) && current.get(record.id)) || record);
  }
  const prev = {
    products: renewed(later.prev.products, undone.prev.products, lists.products).map(withoutLog),
    contacts: renewed(later.prev.contacts, undone.prev.contacts, lists.contacts),
    suppliers: renewed(later.prev.suppliers, undone.prev.suppliers, lists.suppliers),
  };
  return { ...entry, undo: { importData: { ...later, prev } } };
}
