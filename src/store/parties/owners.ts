import { perPage } from "@/base/perPage";
import type { Books } from "../books/createBooks";
import type { BusinessDocument } from "../records/document";
import type { Contact } from "../records/parties";
import type { Invoice, Sale } from "../records/sales";
import { isNobody, type Named, partyFinder, phoneKey } from "./matching";

/** The records that note whose they are. */
export type OwnedRecords = Pick<
  BusinessDocument,
  "sales" | "invoices" | "salesOrders" | "creditNotes" | "jewellerySales"
>;
export type PartyBooks = OwnedRecords & Pick<BusinessDocument, "contacts">;

/** An owned record of any list: an invoice has names of its own for its buyer, and a sale may go back to a former one. */
type Owned = Named & Partial<Pick<Invoice, "billTo" | "billPhone">> & Pick<Partial<Sale>, "beforeInvoice" | "mode">;

/** Tells the id of the party that a record is to note; none where it is to note nobody. */
type OwnerId = (buyer: Named) => string | undefined;

/** The buyer on an invoice. */
export const billedTo = ({ custId, billTo, billPhone }: Owned): Named => ({ custId, customer: billTo, custPhone: billPhone }); // prettier-ignore

const buyerOn = (record: Owned): Named => (record.billTo === undefined ? record : billedTo(record));

/** What a new record notes of its party: the one that its form tells, else the one that its name and phone mean. */
export function ownerOf({ partiesOf }: Pick<Books, "partiesOf">, buyer: Named): Pick<Named, "custId"> {
  const custId = buyer.custId ?? partiesOf(buyer).at(0)?.id;
  return custId ? { custId } : {};
}

/** What a changed record notes. Another name or phone means another party, unless its form tells him. */
export function newOwnerOf(
  books: Pick<Books, "partiesOf">,
  record: Named,
  change: Named,
): Partial<Pick<Named, "custId">> {
  const isRetold = ("customer" in change || "custPhone" in change) && !("custId" in change);
  return isRetold ? { custId: ownerOf(books, { ...record, ...change, custId: undefined }).custId } : {};
}

function owned<T extends Named>(record: T, custId: string | undefined): T {
  if (record.custId === custId) return record;
  const { custId: _, ...rest } = record;
  return (custId ? { ...rest, custId } : rest) as T;
}

function changeOwner<T extends Owned>(record: T, ownerId: OwnerId): T {
  const now = owned(record, ownerId(buyerOn(record)));
  const before = now.beforeInvoice && owned(now.beforeInvoice, ownerId(now.beforeInvoice));
  return before === now.beforeInvoice ? now : { ...now, beforeInvoice: before };
}

/**
 * Has each record note the party that `ownerId` tells. Of long lists, only those are looked at that `among` picks. What
 * notes it already stays the same.
 */
export function changeOwners(
  books: OwnedRecords,
  ownerId: OwnerId,
  among: <T extends Owned>(records: T[], list: keyof OwnedRecords) => readonly T[] = (records) => records,
): OwnedRecords {
  function change<T extends Owned>(list: keyof OwnedRecords, records: T[]): T[] {
    const changes = new Map<T, T>();
    for (const record of among(records, list)) {
      const now = changeOwner(record, ownerId);
      if (now !== record) changes.set(record, now);
    }
    return changes.size > 0 ? records.map((record) => changes.get(record) ?? record) : records;
  }
  return {
    sales: change("sales", books.sales),
    invoices: change("invoices", books.invoices),
    salesOrders: change("salesOrders", books.salesOrders),
    creditNotes: change("creditNotes", books.creditNotes),
    jewellerySales: change("jewellerySales", books.jewellerySales),
  };
}

/** Whether a record names somebody, and does not note who that is. The udhar of a walk-in buyer is that of his phone. */
const isUnnoted = (buyer: Named | undefined, mode?: string) =>
  buyer !== undefined &&
  !buyer.custId &&
  (!isNobody(buyer.customer) || (mode === "credit" && phoneKey(buyer.custPhone) !== ""));

/** The records that may be found by name and phone alone. Most note their party, and those of old pages were looked at before. */
const unnoted = perPage((page: readonly Owned[]) =>
  page.filter((record) => isUnnoted(buyerOn(record), record.mode) || isUnnoted(record.beforeInvoice, record.mode)),
);

/** Has the records that are found by name and phone alone note the party that these mean now. */
export function withOwners(books: PartyBooks): PartyBooks {
  const partyOf = partyFinder(books.contacts);
  const ownerId: OwnerId = (buyer) => buyer.custId ?? partyOf(buyer)?.id;
  return {
    contacts: books.contacts,
    ...changeOwners(books, ownerId, <T extends Owned>(records: T[]) => unnoted(records).flat() as T[]),
  };
}

/**
 * The books with new, changed or fewer parties. Parties change in no other way: what was found by name and phone notes its
 * party before, and so stays with it whatever that is called next. What a new one has bought as a stranger is his.
 */
export const withParties = (books: PartyBooks, contacts: Contact[]): PartyBooks =>
  withOwners({ ...withOwners(books), contacts });
