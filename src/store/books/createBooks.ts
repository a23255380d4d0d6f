import { sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { meantByCode, stockIn } from "../stock/inventory";
import { holdsStock } from "../stock/stockMoves";
import { openingDue, saleBalance } from "../parties/dues";
import { partyLedger, supplierLedger, type LedgerRow } from "../parties/ledger";
import { buyerKeys, type Named, oncePerBuyer, ownerFirst, partyKeys } from "../parties/matching";
import type { BusinessDocument } from "../records/document";
import type { Contact, DebitNote, PurchaseBill, Supplier, SupplierPayment } from "../records/parties";
import type { CreditNote, Sale } from "../records/sales";
import type { Product } from "../records/stock";
import { createMarkIndex, type MarkIndex } from "../staff/markIndex";
import { createRecordIndex } from "./recordIndex";
import { createSumIndex } from "./sumIndex";

/**
 * Answers about the open business that would otherwise walk all bills. They are those of `partyDue`, `partyLedger` and
 * the like over the whole lists, always up to date.
 */
export interface Books {
  /** All that a party owes. */
  due(party: Contact): number;
  /** The sales of a party, newest first. */
  salesOf(party: Contact): Sale[];
  /** Those of them that are not paid, in no order: all that `collectionOf` and `ageing` need. */
  unpaidOf(party: Contact): Sale[];
  /** The party that a record notes, else those that its name and phone may mean, the one that `findParty` finds first. */
  partiesOf(buyer: Named): Contact[];
  /** A party's account. */
  ledger(party: Contact): LedgerRow[];
  /** A supplier's account. */
  supplierLedger(supplier: Supplier): LedgerRow[];
  /** The item that a scanned code belongs to; a barcode goes before a code of the shop's own. */
  itemByCode(code: string): Product | undefined;
  /** The goods of which a godown has any; an empty id is the main stock. */
  goodsIn(godownId: string): Product[];
  /** The attendance of a day, a month or a period. */
  marks: MarkIndex;
  /** Does a part of the work that the first question would wait for, so many records of it; true when none is left. */
  prepare(count: number): boolean;
  /** Lets go of all records. */
  forget(): void;
}

/** What the books remember of the lists. */
const newIndexes = () => ({
  sales: createRecordIndex<Sale>({
    keysOf: buyerKeys,
    labelOf: ({ custId, custPhone, customer }) => custId ?? `${custPhone}\n${customer}`,
  }),
  // Paise are summed as whole numbers, so that nothing is lost however many bills come and go.
  duePaise: createSumIndex<Sale>(oncePerBuyer(buyerKeys), balanceInPaise),
  creditNotes: createRecordIndex<CreditNote>({
    keysOf: (note) => [...buyerKeys(note), saleKey(note.saleId)],
  }),
  parties: createRecordIndex<Contact>({
    keysOf: partyKeys,
    labelOf: (party) => `${party.id}\n${party.phone}\n${party.name}`,
  }),
  bills: bySupplier<PurchaseBill>(),
  payments: bySupplier<SupplierPayment>(),
  debitNotes: bySupplier<DebitNote>(),
  codes: createRecordIndex<Product>({ keysOf: (item) => [code(item.barcode), code(item.sku)] }),
  godowns: createRecordIndex<Product>({ keysOf: godownsOf }),
  marks: createMarkIndex(),
});

export function createBooks(state: () => BusinessDocument): Books {
  let known = newIndexes();

  const partiesOf = (buyer: Named) => ownerFirst(known.parties.find(state().contacts, buyerKeys(buyer)), buyer);
  /** Tells which of the bills that a party fits are another one's. What is nobody's is that of a buyer without an id. */
  const isOthers = (party: Contact) =>
    oncePerBuyer((sale) => (sale.custId ?? partiesOf(sale).at(0)?.id ?? "") !== party.id);
  const without = (found: Sale[], isGone: (sale: Sale) => boolean) => found.filter((sale) => !isGone(sale));
  const salesOf = (party: Contact) => without(known.sales.find(state().sales, partyKeys(party)), isOthers(party));
  const unpaid = (party: Contact) => known.duePaise.summed(state().sales, partyKeys(party));
  return {
    due(party) {
      const ofOthers = sumOf(unpaid(party).filter(isOthers(party)), balanceInPaise);
      return roundPaise(openingDue(party) + (known.duePaise.sum(state().sales, partyKeys(party)) - ofOthers) / 100);
    },
    salesOf,
    unpaidOf: (party) => without(unpaid(party), isOthers(party)),
    partiesOf,
    ledger(party) {
      const own = salesOf(party);
      const keys = [...partyKeys(party), ...own.map((sale) => saleKey(sale.id))];
      return partyLedger(party, own, known.creditNotes.find(state().creditNotes, keys));
    },
    supplierLedger(supplier) {
      const document = state();
      return supplierLedger(
        supplier,
        known.bills.find(document.purchaseBills, [supplier.id]),
        known.payments.find(document.supplierPayments, [supplier.id]),
        known.debitNotes.find(document.debitNotes, [supplier.id]),
      );
    },
    itemByCode(scanned) {
      const wanted = code(scanned);
      const items = meantByCode(wanted ? known.codes.find(state().products, [wanted]) : []);
      return items.findLast((item) => code(item.barcode) === wanted) ?? items[0];
    },
    goodsIn: (godownId) => known.godowns.find(state().products, [godownId]),
    get marks() {
      return known.marks;
    },
    // The names and codes that are typed into a form first, since they are few.
    prepare: (count) =>
      known.parties.prepare(state().contacts, count) &&
      known.codes.prepare(state().products, count) &&
      known.duePaise.prepare(state().sales, count) &&
      known.sales.prepare(state().sales, count),
    forget: () => void (known = newIndexes()),
  };
}

const balanceInPaise = (sale: Sale) => Math.round(saleBalance(sale) * 100);
const saleKey = (saleId: string | undefined) => `sale ${saleId}`;
const code = (text: string | undefined) => text?.trim() ?? "";
const bySupplier = <T extends { supplierId?: string }>() =>
  createRecordIndex<T>({ keysOf: (record) => [record.supplierId ?? ""] });

function godownsOf(item: Product): string[] {
  if (!holdsStock(item)) return [];
  return ["", ...Object.keys(item.stockAt ?? {})].filter((godownId) => stockIn(item, godownId) !== 0);
}
