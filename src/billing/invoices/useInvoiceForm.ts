import { useCallback, useMemo, useState } from "react";
import { todayISO } from "@/base/dates";
import { indexById } from "@/base/lists";
import { round2 } from "@/base/money";
import { getEffectiveBankAccounts } from "@/documents/invoice/bankAccounts";
import { useNewDay } from "@/kit/useNewDay";
import { useSteady } from "@/kit/useSteady";
import { invoiceTotals, sellerWhenSold, showGstOnDocs } from "@/store/gst/gst";
import { isJewelleryBiz } from "@/store/profile/businessType";
import { findParty } from "@/store/parties/matching";
import { applyLineRules } from "@/store/parties/pricing";
import type { Contact } from "@/store/records/parties";
import type { InvoiceItem, Sale } from "@/store/records/sales";
import { backAtBookedTerms, withOrderGifts, withOwnTax } from "@/store/sales/orders";
import { overStock } from "@/store/stock/inventory";
import { useBiz } from "@/store/useBiz";
import { hasOwnPrices, keepingTyped, linesAtPricesOf } from "../shared/buyerPrices";
import { WALK_IN } from "../shared/customers/findCustomers";
import type { CustomerDetails } from "../shared/customers/QuickAdd";
import { linesToSave } from "../shared/lines/draftLine";
import { blankInvoiceLine, withoutGst } from "../shared/lines/lineEdits";
import { asPaid, billedElsewhere, linesOfSale } from "./convertedSale";
import { editedLines } from "./handOffs";
import {
  aboveTotal,
  BUYER_FIELDS,
  emptyDraft,
  forParty,
  forTypedParty,
  gstinMissing,
  hasBuyer,
  type InvoiceDraft,
  invoiceOf,
  isOtherBuyer,
  saleOptionsOf,
  toUdhar,
  typedParty,
  whatIsMissing,
  withoutOrder,
  withoutParty,
  withoutSale,
} from "./invoiceDraft";
import type { FormHabits } from "./useFormHabits";
import { taxSplitOf } from "./taxSplit";

const partyOf = (customer: string, custPhone?: string) => useBiz.books.partiesOf({ customer, custPhone })[0];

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
  const party = billTo.trim() ? partyOf(billTo, phone) : undefined;

  // A jeweller's stock is counted elsewhere, and a converted sale has moved it already.
  const makesSale = !isJewellery && !draft.saleId;
  const godownId = godowns.some((godown) => godown.id === habits.godownId) ? habits.godownId : "";
  const due = useMemo(() => (party && sales ? useBiz.books.due(party) : 0), [party, sales]);
  const udhar = makesSale ? toUdhar(draft, totals.grandTotal) : 0;
  const unrecorded = makesSale ? aboveTotal(draft, totals.grandTotal) : 0;
  const dueAfter = round2(due + udhar);
  const crossesLimit = udhar > 0 && Boolean(party?.creditLimit) && dueAfter > party!.creditLimit!;
  const short = useMemo(() => (makesSale ? overStock(lines, products) : []), [makesSale, lines, products]);
  const { saleId, order } = draft;
  const billed = useMemo(
    () => billedElsewhere({ saleId, order }, { sales, invoices, salesOrders }),
    [saleId, order, sales, invoices, salesOrders],
  );
  const missing = billed || whatIsMissing(draft, lines, totals.total) || gstinMissing(business);

  const withGifts = (edited: readonly InvoiceItem[]) =>
    draft.order ? withOrderGifts(draft.order, edited, products, draft.gifts) : applyLineRules(edited, products);

  const itemsAtPricesOf = (buyer?: Contact) => {
    const { order, saleId } = draft;
    // What was sold at the counter has its price.
    if (saleId) return items;
    const priced = linesAtPricesOf(buyer, items, { products, noGst });
    const isOrdered = order && buyer && findParty(contacts, order.customer, order.custPhone)?.id === buyer.id;
    return withGifts(isOrdered ? backAtBookedTerms(order, priced) : priced);
  };
  /** The lines for another buyer whom nobody picked: what was typed on them stays. */
  const itemsFrom = (former?: Contact, buyer?: Contact) =>
    draft.saleId ? items : withGifts(keepingTyped(items, itemsAtPricesOf(former), itemsAtPricesOf(buyer)));
  const choose = (chosen: Contact) => setDraft({ ...forParty(draft, chosen), items: itemsAtPricesOf(chosen) });

  /** The draft for a buyer who is not picked, without anything that the former party supplied, its prices included. */
  const leftParty = (fields: Partial<InvoiceDraft> = {}): InvoiceDraft => {
    const left = { ...withoutParty(draft), ...fields };
    // "Ram", passed on the way to "Ram Traders", has priced nothing.
    const former = typedParty(draft, useBiz.books.partiesOf) ? undefined : party;
    // A phone typed by hand may still be that party's.
    const staysParty = left.isNameTyped && partyOf(left.billTo, left.phone) === party;
    return hasOwnPrices(former) && !staysParty ? { ...left, items: itemsFrom(former) } : left;
  };
  const leaveParty = (fields: Partial<InvoiceDraft>) => setDraft(leftParty(fields));
  const typeName = (name: string) =>
    isOtherBuyer(billTo, name) ? leaveParty({ billTo: name, isNameTyped: true }) : patch({ billTo: name });

  /** Picks the party whose name was typed in full, and gives the draft as it then stands. */
  const settleBuyer = (): InvoiceDraft => {
    const meant = typedParty(draft, useBiz.books.partiesOf);
    if (!meant) return draft;
    // The bill may be saved in the same moment: nobody would see a typed rate change.
    const settled = { ...forTypedParty(draft, meant), items: itemsFrom(undefined, meant) };
    setDraft(settled);
    return settled;
  };

  const create = (name: string, details: CustomerDetails) => {
    const clean = leftParty();
    const own = {
      phone: details.phone ?? clean.phone,
      email: details.email ?? clean.email,
      address: details.address ?? clean.address,
      gstin: details.gstin ?? clean.gstin,
    };
    const record = { name, ...own, tags: "", notes: "", createdDate: todayISO() };
    useBiz.getState().crmAdd("contacts", record);
    setDraft({ ...clean, ...own, billTo: name, fromParty: BUYER_FIELDS });
  };

  const convert = (saleId: string) => {
    const sale = sales.find((each) => each.id === saleId);
    if (!sale) return setDraft(withoutSale(draft, sales.find((each) => each.id === draft.saleId)?.date));
    const byId = new Map(products.map((product) => [product.id, product]));
    const customer = sale.customer === WALK_IN ? "" : sale.customer;
    // A party's GSTIN decides the tax, also on a bill that began at the counter.
    const known = partyOf(customer, sale.custPhone);
    const named = { ...(isOtherBuyer(billTo, customer) ? withoutParty(draft) : draft), billTo: customer };
    const buyer = withoutOrder(!known ? named : known === party ? draft : forParty(draft, known));
    setDraft({
      ...buyer,
      beforeSale: draft.beforeSale ?? draft,
      saleId,
      salePaid: sale.amount,
      saleCharges: sale.billed,
      items: linesOfSale(sale, byId, !isUntaxed(sale)),
      date: sale.date,
    });
  };

  /** Saves the bill and all that goes with it; false while something is missing. */
  const save = () => {
    // Ctrl+S may come straight from the name field.
    const bill = settleBuyer();
    const invoice = invoiceOf(bill, taxSplitOf(bill, business.gstin));
    const store = useBiz.getState();
    if (billedElsewhere(bill, store) || whatIsMissing(bill, invoice.items, invoiceTotals(invoice).total)) return false;
    if (gstinMissing(store.business)) return false;
    if (habits.savesCustomer && !party && hasBuyer(draft)) {
      const { billTo: name, billPhone, billEmail, billGstin, billAddress } = invoice;
      store.crmAdd("contacts", {
        name,
        phone: billPhone,
        email: billEmail,
        tags: "",
        notes: "",
        createdDate: todayISO(),
        ...(billGstin && { gstin: billGstin }),
        ...(billAddress && { address: billAddress }),
      });
    }
    const { prefix, pad } = habits;
    if (store.invoicePrefs?.prefix !== prefix || store.invoicePrefs.pad !== pad) store.setInvoicePrefs({ prefix, pad });
    const saved = store.addInvoice(invoice, makesSale ? saleOptionsOf(bill, godownId) : undefined);
    if (draft.saleId) store.updateSale(draft.saleId, { invoiceId: saved.id });
    if (draft.order) store.supplySalesOrder(draft.order.id, saved.id, saved.items);
    return true;
  };

  return {
    draft,
    setDraft,
    patch,
    setItems,
    ...useSteady({ choose, leaveParty, typeName, settleBuyer, create, convert, save }),
    business,
    accounts,
    contacts,
    products,
    isJewellery,
    noGst,
    makesSale,
    godownId,
    split,
    totals,
    party,
    udhar,
    unrecorded,
    dueAfter,
    crossesLimit,
    short,
    missing,
  };
}

export type InvoiceFormState = ReturnType<typeof useInvoiceForm>;
