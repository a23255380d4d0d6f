/*
 * Decides whether a logged action can still be taken back, and takes it back. The check picks a
 * rule by the entry's action and holds the entry against the document as it is now, changing
 * nothing. The reversal then calls the state's ordinary delete and remove actions. It asserts that
 * the records exist, so it must run only after a check that passed on the same state. An action
 * needs both a rule and a case in the switch: with a rule alone it would pass the check and then
 * nothing would happen.
 */
import type { BizState } from "../bizState";
import { openingDue } from "../parties/dues";
import { isPartySale } from "../parties/matching";
import { holderOf } from "../parties/partyPaymentActions";
import { paymentIn, receiptOf } from "../parties/receipts";
import type { AuditEntry } from "../records/activity";
import type { BusinessDocument } from "../records/document";
import type { Session } from "../session/sessionFields";

export interface UndoCheck {
  ok: boolean;
  /** Dictionary key of why not. */
  why?: string;
  /** Dictionary key of what to tell the user first. */
  warn?: string;
}

/**
 * One object shared by the rules that pass without a warning, so a caller must not write to it.
 */
const YES: UndoCheck = { ok: true };
const no = (why: string): UndoCheck => ({ ok: false, why });
/**
 * Takes the result of `condition && key`: false passes, a key refuses with that key.
 */
const unless = (why: string | false): UndoCheck => (why ? no(why) : YES);
const GONE = "und_why_gone";

/**
 * Each id is tested for being there first. Without that, a sale that has no invoice would match
 * every note that has none either, as undefined equals undefined.
 */
const hasReturns = ({ creditNotes }: BusinessDocument, saleId?: string, invoiceId?: string) =>
  creditNotes.some((note) => (saleId && note.saleId === saleId) || (invoiceId && note.invoiceId === invoiceId));

type Rule = (entry: AuditEntry, document: BusinessDocument) => UndoCheck;

/**
 * Builds a rule for records that nothing else in the document holds back: being in their list is
 * the whole condition.
 */
const whileThere =
  (list: "expenses" | "creditNotes" | "debitNotes" | "salesOrders" | "supplierPayments"): Rule =>
  ({ entityId }, document) =>
    unless(!document[list].some((record) => record.id === entityId) && GONE);

/** For each action that can be undone: whether nothing built on it since. */
const RULES: Readonly<Record<string, Rule>> = {
  "data.import": ({ undo }) => (undo?.importData ? { ok: true, warn: "und_warn_import" } : no("und_why_old")),

  "sale.create"({ entityId }, document) {
    const sale = document.sales.find((candidate) => candidate.id === entityId);
    if (!sale) return no(GONE);
    if (hasReturns(document, sale.id, sale.invoiceId)) return no("und_why_returns");
    // Payments don't block the undo, they only call for a warning, because they go together with
    // the sale.
    return sale.payments?.length ? { ok: true, warn: "und_warn_payments" } : YES;
  },

  "invoice.create"({ entityId }, document) {
    const invoice = document.invoices.find((candidate) => candidate.id === entityId);
    if (!invoice) return no(GONE);
    // The jewellery bill would stay, owed and untaxed. It is taken back as a whole at its counter.
    if (document.jewellerySales.some((bill) => bill.invoiceId === invoice.id)) return no("und_why_kind");
    // An invoice may have no sale to be found. The returns are then looked up by the invoice's id
    // alone.
    const sale = document.sales.find((candidate) => candidate.id === invoice.saleId);
    if (hasReturns(document, sale?.id, invoice.id)) return no("und_why_returns");
    // A counter sale that was invoiced later stays, and so does its money.
    const goesToo = sale?.madeWith === invoice.id;
    // The warning is for money that would vanish. A sale with a payment that was made before its
    // invoice has another madeWith or none, so it passes without one.
    return goesToo && sale.payments?.length ? { ok: true, warn: "und_warn_payments" } : YES;
  },

  "sale.payment"({ entityId, undo }, { sales }) {
    // The entry's entityId names the sale, which can hold several payments, so without the
    // payment's own id there is no telling which one to take back.
    if (!undo?.paymentId) return no("und_why_old");
    const sale = sales.find((candidate) => candidate.id === entityId);
    // A missing sale, a sale without payments and a missing payment all end in the same answer
    // through the optional chaining.
    return unless(!sale?.payments?.some((payment) => payment.id === undo.paymentId) && GONE);
  },

  "party.payment": ({ entityId }, { contacts }) => unless(!holderOf(contacts, entityId) && GONE),
  "supplier.payment": whileThere("supplierPayments"),

  "purchase.create"({ entityId }, { purchaseBills, debitNotes }) {
    if (!purchaseBills.some((bill) => bill.id === entityId)) return no(GONE);
    return unless(debitNotes.some((note) => note.billId === entityId) && "und_why_returns");
  },

  "expense.create": whileThere("expenses"),
  "creditnote.create": whileThere("creditNotes"),
  "debitnote.create": whileThere("debitNotes"),
  "salesorder.create": whileThere("salesOrders"),

  "inventory.product_create"({ entityId }, { products, sales, invoices, purchaseBills }) {
    if (!products.some((product) => product.id === entityId)) return no(GONE);
    const used = (lines?: readonly { productId?: string }[]) => lines?.some((line) => line.productId === entityId);
    // A sale can name its product directly or in its lines, so both places count.
    const isUsed =
      sales.some((sale) => sale.productId === entityId || used(sale.lines)) ||
      invoices.some((invoice) => used(invoice.items)) ||
      purchaseBills.some((bill) => used(bill.items));
    return unless(isUsed && "und_why_item_used");
  },

  "crm.contacts_create"({ entityId }, { contacts, sales, jewellerySales }) {
    const party = contacts.find((candidate) => candidate.id === entityId);
    if (!party) return no(GONE);
    const isUsed =
      sales.some((sale) => isPartySale(party, sale)) ||
      jewellerySales.some((bill) => bill.custId === party.id || isPartySale(party, bill));
    if (isUsed) return no("und_why_party_used");
    // Its old udhar would go with it, and what was paid of that.
    if (openingDue(party) > 0) return no("udhar_pending");
    // Reached when nothing of the opening balance is due. A balance that was paid off, or payments
    // left after it was cleared, still hold the party back, since deleting it would lose them.
    // Boolean turns a number or undefined into what `unless` accepts.
    return unless(Boolean(party.openingBalance || party.openingPayments?.length) && "pos_payment_taken");
  },
};

/** The actions whose entries can be undone. */
export const UNDOABLE: readonly string[] = Object.keys(RULES);

/** Whether an entry of the log can still be undone, and what that takes along. */
export function undoCheck(entry: AuditEntry, document: BusinessDocument): UndoCheck {
  // Looks at own keys only, else an action called "toString" would find the method that every
  // object inherits. A failed action changed nothing that could be taken back.
  if (!Object.hasOwn(RULES, entry.action) || entry.outcome !== "success") return no("und_why_kind");
  // Asked before the rule, so a second try hears that it was undone and not that the record is
  // gone.
  if (entry.undoneAt) return no("und_why_done");
  return RULES[entry.action]!(entry, document);
}

/** Whether somebody may undo: the owner, and staff whom the owner allows. */
export function canUndoAs(session: Session | null | undefined): boolean {
  return session?.kind !== "staff" || session.perms.includes("undo");
}

/** Reverses what an entry recorded, with the ordinary actions, so that stock, khata and links follow. */
export function reverse(entry: AuditEntry, state: BizState): void {
  const { entityId: id, undo } = entry;
  switch (entry.action) {
    case "data.import":
      // The rule for this action passes only where importData is set, which is what the assertions
      // lean on.
      return state.undoImport(undo!.importData!);
    case "sale.create": {
      const { invoiceId } = state.sales.find((sale) => sale.id === id)!;
      const invoiced = state.invoices.some((invoice) => invoice.id === invoiceId);
      // While the invoice stands, the sale is removed by way of it, so that no invoice is left
      // behind without its sale. If the invoice was deleted since, only the sale is left to
      // delete.
      return invoiced ? state.deleteInvoice(invoiceId!, true) : state.deleteSale(id);
    }
    case "invoice.create":
      return state.undoInvoice(id);
    case "sale.payment":
    case "party.payment":
    case "supplier.payment":
      // Undoing one payment takes back all that came in or went out with it, which can be spread
      // over several bills. A part with a sale comes off that sale, one with a supplier off the
      // supplier's payments, and one with neither off the party's opening balance.
      for (const { payment, saleId, supplierId } of receiptOf(state, paymentIn(entry)!))
        if (saleId) state.removeSalePayment(saleId, payment.id);
        else if (supplierId) state.deleteSupplierPayment(payment.id);
        else state.removeOpeningPayment(payment.id);
      return;
    case "purchase.create":
      return state.deletePurchaseBill(id);
    case "expense.create":
      return state.deleteExpense(id);
    case "creditnote.create":
      return state.deleteCreditNote(id);
    case "debitnote.create":
      return state.deleteDebitNote(id);
    case "salesorder.create":
      return state.deleteSalesOrder(id);
    case "inventory.product_create":
      return state.deleteProduct(id);
    case "crm.contacts_create":
      return state.crmDelete("contacts", id);
  }
}
