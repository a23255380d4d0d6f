import { useCallback, useMemo, useState } from "react";
import { indexById } from "@/base/lists";
import { round2 } from "@/base/money";
import { getEffectiveBankAccounts } from "@/documents/invoice/bankAccounts";
import { useNewDay } from "@/kit/useNewDay";
import { useSteady } from "@/kit/useSteady";
import { invoiceTotals, sellerWhenSold, showGstOnDocs } from "@/store/gst/gst";
import { isNobody, nameKey } from "@/store/parties/matching";
import { isJewelleryBiz } from "@/store/profile/businessType";
import type { Business } from "@/store/records/business";
import type { InvoiceItem, Sale } from "@/store/records/sales";
import { withOwnTax } from "@/store/sales/orders";
import { expiredGoods, overStock } from "@/store/stock/inventory";
import { useBiz } from "@/store/useBiz";
import type { CustomerDetails } from "../shared/customers/QuickAdd";
import { addParty, partyNoted, partyOn } from "../shared/keepBuyer";
import { linesToSave, typedOver } from "../shared/lines/draftLine";
import { blankInvoiceLine, withoutGst } from "../shared/lines/lineEdits";
import { gstinMissing, taxSplitOf } from "../shared/taxSplit";
import { useBuyerQuestion } from "../shared/useBuyerQuestion";
import { usePartyHolder } from "../shared/usePartyHolder";
import { type Buyer, isOverLimit, NEW_CUSTOMER, numbered, soldTo, soldToTyped } from "../shared/whoBuys";
import { asPaid, billedElsewhere, linesOfSale } from "./convertedSale";
import { editedLines } from "./handOffs";
import {
  aboveTotal,
  emptyDraft,
  type InvoiceDraft,
  invoiceOf,
  saleOptionsOf,
  toUdhar,
  whatIsMissing,
  withoutOrder,
  withoutSale,
} from "./invoiceDraft";
import type { FormHabits } from "./useFormHabits";

const { partiesOf } = useBiz.books;

/** What keeps a bill from being saved, whatever became of its sale or order meanwhile; empty when nothing does. */
const faultOn = (bill: InvoiceDraft, lines: readonly InvoiceItem[], total: number, business: Business) =>
  whatIsMissing(bill, lines, total) || gstinMissing(business);

/** The open invoice form: what is typed, what follows from it, and how it is saved. */
export function useInvoiceForm(start: Partial<InvoiceDraft> | undefined, habits: FormHabits) {
  const business = useBiz((state) => state.business);
  const contacts = useBiz((state) => state.contacts);
  const products = useBiz((state) => state.products);
  const godowns = useBiz((state) => state.godowns);
  // The dues of a party follow the sales.
  const sales = useBiz((state) => state.sales);
  const invoices = useBiz((state) => state.invoices);
  const salesOrders = useBiz((state) => state.salesOrders);
  const isJewellery = isJewelleryBiz(business);
  /** Whether the bill has no GST; that of a sale is as the sale was. */
  const isUntaxed = (sale?: Sale) => !showGstOnDocs(sale ? sellerWhenSold(sale, business) : business);
  const accounts = useMemo(() => getEffectiveBankAccounts(business), [business]);

  const [draft, setDraft] = useState<InvoiceDraft>(() => {
    const noGst = isUntaxed();
    const account = accounts.find((each) => each.isDefault) ?? accounts[0];
    const fresh = { ...emptyDraft(blankInvoiceLine({ isJewellery, noGst }), account?.id), ...start };
    return noGst ? { ...fresh, items: fresh.items.map(withoutGst) } : fresh;
  });
  const patch = useCallback((fields: Partial<InvoiceDraft>) => setDraft((current) => ({ ...current, ...fields })), []);
  const converted = draft.saleId ? sales.find(({ id }) => id === draft.saleId) : undefined;
  const noGst = isUntaxed(converted);
  // Another device may change how the seller stands with GST while the bill is typed.
  const { gstStatus } = business;
  const [formerStatus, setFormerStatus] = useState(gstStatus);
  if (gstStatus !== formerStatus) {
    setFormerStatus(gstStatus);
    const taxed = (lines: readonly InvoiceItem[]) =>
      isUntaxed() ? lines.map(withoutGst) : withOwnTax({ gstStatus: formerStatus }, [...lines], indexById(products));
    if (!draft.saleId) patch({ items: taxed(draft.items) });
  }
  useNewDay({ date: draft.date, isBegun: draft.items.some(({ name }) => name.trim()) }, (date) => patch({ date }));
  const setItems = useCallback(
    (edited: InvoiceItem[]) => setDraft((current) => ({ ...current, items: editedLines(current, edited, products) })),
    [products],
  );

  const goods = { products, noGst };
  const sellTo = (buyer: Partial<Buyer>) => setDraft((current) => soldTo(current, buyer, goods));
  usePartyHolder(draft.party, contacts, (party) => (party ? sellTo({ party }) : patch({ party })));
  const setPhone = (typed: string) => setDraft((current) => ({ ...current, ...numbered(current, typed, partiesOf) }));
  const settleBuyer = () => setDraft((current) => soldToTyped(current, partiesOf, goods));

  const { items, billTo, phone, placeOfSupply, gstin, ownSplit } = draft;
  const split = useMemo(
    () => taxSplitOf({ placeOfSupply, gstin, ownSplit }, business.gstin),
    [placeOfSupply, gstin, ownSplit, business.gstin],
  );
  const { taxType } = split;
  const lines = useMemo(() => linesToSave(items), [items]);
  const { salePaid, saleCharges } = draft;
  const totals = useMemo(
    () => invoiceTotals(asPaid({ items: lines, taxType, ...saleCharges }, salePaid)),
    [lines, taxType, salePaid, saleCharges],
  );

  // A jeweller's stock is counted elsewhere, and a converted sale has moved it already.
  const makesSale = !isJewellery && !draft.saleId;
  // Also one that a cheque pays in full, since that may bounce.
  const onCredit = converted
    ? converted.mode === "credit"
    : makesSale && (draft.pay === "credit" || draft.pay === "part");
  const asked = useBuyerQuestion(draft, onCredit);
  const { party } = asked;
  const godownId = godowns.some((godown) => godown.id === habits.godownId) ? habits.godownId : "";
  const due = useMemo(() => (party && sales ? useBiz.books.due(party) : 0), [party, sales]);
  const udhar = makesSale ? toUdhar(draft, totals.grandTotal) : 0;
  const unrecorded = makesSale ? aboveTotal(draft, totals.grandTotal) : 0;
  const dueAfter = round2(due + udhar);
  const crossesLimit = udhar > 0 && party !== undefined && isOverLimit(party, dueAfter);
  const short = useMemo(() => (makesSale ? overStock(lines, products) : []), [makesSale, lines, products]);
  const { saleId, order, date } = draft;
  const expired = useMemo(
    () => (makesSale ? expiredGoods(lines, products, date) : []),
    [makesSale, lines, products, date],
  );
  const billed = useMemo(
    () => billedElsewhere({ saleId, order }, { sales, invoices, salesOrders }),
    [saleId, order, sales, invoices, salesOrders],
  );
  const isKnown = asked.isOpen || partiesOf({ customer: billTo, custPhone: phone }).length > 0;
  const isNewBuyer = !isNobody(billTo) && !party && (draft.custId === NEW_CUSTOMER || !isKnown);
  const missing = billed || faultOn(draft, lines, totals.total, business);

  const create = (name: string, details: CustomerDetails) => {
    sellTo({ party: addParty(useBiz.getState, partyOn({ billTo: name, ...details })) });
  };

  const convert = (saleId: string) => {
    const sale = sales.find((each) => each.id === saleId);
    if (!sale) return setDraft(withoutSale(draft, sales.find((each) => each.id === draft.saleId)?.date));
    const { customer, custPhone: phone = "", custId } = sale;
    const billTo = isNobody(customer) ? "" : customer;
    const isOnCredit = sale.mode === "credit";
    // Of a sale that was paid nobody had to tell who it is that has the name or the number.
    const isOneOfMany = !isOnCredit && partiesOf({ customer, custPhone: phone }).length > 1;
    // A name that came with a number may be somebody else's at that number.
    const isTyped = isOneOfMany || (phone && billTo && billTo !== phone);
    const party = isTyped ? undefined : contacts.find(({ id }) => id === custId);
    // Whoever alone has the name on it is meant, also with another number since.
    const named = partiesOf({ customer });
    const isNoted = isOnCredit || (named.length === 1 && named[0].id === custId);
    const typed = { billTo, phone, custId: isNoted ? custId : undefined };
    const buyer = party ? { party, phone: party.phone || phone } : typed;
    const open = soldTo({ ...withoutOrder(draft), saleId }, buyer, goods);
    setDraft({
      ...soldToTyped(open, partiesOf, goods),
      beforeSale: draft.beforeSale ?? draft,
      salePaid: sale.amount,
      saleCharges: sale.billed,
      items: linesOfSale(sale, indexById(products), !isUntaxed(sale)).map((line) =>
        typedOver(line, { rate: line.rate }),
      ),
      date: sale.date,
    });
  };

  /** Notes the draft as it stands, and gives the way back to it. */
  const remember = () => () => setDraft(draft);

  /** Saves the bill and all that goes with it; false while something is missing. */
  const save = () => {
    // Ctrl+S may come straight from the name field.
    const bill = soldToTyped(draft, partiesOf, goods);
    setDraft(bill);
    const invoice = invoiceOf(bill, taxSplitOf(bill, business.gstin));
    const store = useBiz.getState();
    if (billedElsewhere(bill, store)) return false;
    if (faultOn(bill, invoice.items, invoiceTotals(invoice).total, store.business)) return false;
    if (asked.isOpen) {
      asked.ask();
      return false;
    }
    // Where its name says no more than that of its sale, it stays with whom that is.
    const isOfSale = nameKey(converted?.customer) === nameKey(bill.billTo);
    const noted = partyNoted(useBiz.getState, bill, habits.savesCustomer && !isNobody(bill.billTo) ? {} : undefined);
    const { prefix, pad } = habits;
    if (store.invoicePrefs?.prefix !== prefix || store.invoicePrefs.pad !== pad) store.setInvoicePrefs({ prefix, pad });
    const saved = store.addInvoice(
      { ...invoice, ...(isOfSale && { custId: converted?.custId }), ...noted },
      makesSale ? saleOptionsOf(bill, godownId) : undefined,
    );
    if (draft.saleId) store.updateSale(draft.saleId, { invoiceId: saved.id });
    if (draft.order) store.supplySalesOrder(draft.order.id, saved.id, saved.items);
    return true;
  };

  return {
    draft,
    patch,
    setItems,
    ...useSteady({ sellTo, setPhone, settleBuyer, create, convert, remember, save }),
    business,
    accounts,
    contacts,
    products,
    isJewellery,
    noGst,
    makesSale,
    godownId,
    split,
    lines,
    totals,
    party,
    asked,
    isNewBuyer,
    udhar,
    unrecorded,
    dueAfter,
    crossesLimit,
    short,
    expired,
    missing,
  };
}

export type InvoiceFormState = ReturnType<typeof useInvoiceForm>;
