import { todayISO } from "@/base/dates";
import { faultIn, numberOf, TOO_LARGE, type Typed } from "@/base/figures";
import { roundPaise } from "@/base/money";
import { dateFault } from "@/base/typed";
import { fyLabel, fyOf } from "@/store/assets/depreciation";
import type { Books } from "@/store/books/createBooks";
import { showGstOnDocs } from "@/store/gst/gst";
import { findParty, nameKey } from "@/store/parties/matching";
import type { Business } from "@/store/records/business";
import type { Contact } from "@/store/records/parties";
import type { BillCharges, Cheque, Invoice, InvoiceItem, SalesOrder, TaxType } from "@/store/records/sales";
import type { NewInvoice } from "@/store/sales/invoiceActions";
import type { InvoiceSaleOptions } from "@/store/sales/invoiceSale";
import { blankCheque, type ChequeForm, chequeOf } from "../shared/cheque";
import { WALK_IN } from "../shared/customers/findCustomers";
import { linesToSave } from "../shared/lines/draftLine";
import { asPaid } from "./convertedSale";

/** How a bill is paid, as the form asks it. */
export type PayChoice = "cash" | "upi" | "credit" | "part";

export const INVOICE_PAY_OPTIONS: readonly { value: PayChoice; label: string }[] = [
  { value: "cash", label: "Paid · Cash" },
  { value: "upi", label: "Paid · UPI" },
  { value: "credit", label: "Credit (udhar)" },
  { value: "part", label: "Part paid" },
];

/** What a party may fill in on a bill. */
export const BUYER_FIELDS = ["phone", "address", "gstin", "email"] as const;
export type BuyerField = (typeof BUYER_FIELDS)[number];
type PartyField = BuyerField | "pay";

/** Everything typed into the open invoice form. */
export interface InvoiceDraft extends Record<BuyerField, string> {
  date: string;
  billTo: string;
  /** The name came from the keys, not from a party, an order or a sale. */
  isNameTyped?: boolean;
  /** Fields that still hold what the chosen party supplied. One that the user changes leaves this list. */
  fromParty: readonly PartyField[];
  /** Two-digit state code; empty for not chosen. */
  placeOfSupply: string;
  shipTo: string;
  items: readonly InvoiceItem[];
  note: string;
  /** Counts only while nobody's state decides the tax split. */
  ownSplit: TaxType;
  bankAccountId: string;
  pay: PayChoice;
  partAmount: Typed;
  partMode: string;
  partCheque: ChequeForm;
  /** The counter sale that becomes this invoice. */
  saleId?: string;
  /** What was paid for it at the counter. */
  salePaid?: number;
  /** The freight and other charges in that. */
  saleCharges?: BillCharges;
  /** The form before that sale filled it in. */
  beforeSale?: InvoiceDraft;
  /** The order that this invoice supplies. */
  order?: SalesOrder;
  /** The free pieces that its other invoices brought, by item. */
  gifts?: ReadonlyMap<string, number>;
}

/** A form in which nothing is typed yet. */
export const emptyDraft = (firstLine: InvoiceItem, bankAccountId = ""): InvoiceDraft => ({
  date: todayISO(),
  billTo: "",
  phone: "",
  address: "",
  gstin: "",
  email: "",
  fromParty: [],
  placeOfSupply: "",
  shipTo: "",
  items: [firstLine],
  note: "",
  ownSplit: "cgst-sgst",
  bankAccountId,
  pay: "cash",
  partAmount: undefined,
  partMode: "cash",
  partCheque: blankCheque(),
});

/** The draft without what its former party supplied, which is wrong for any other buyer. What was typed stays. */
export function withoutParty(draft: InvoiceDraft): InvoiceDraft {
  const emptied = Object.fromEntries(draft.fromParty.map((field) => [field, field === "pay" ? "cash" : ""]));
  return { ...draft, ...emptied, fromParty: [], isNameTyped: false };
}

/** The draft for a party of the register. */
export function forParty(draft: InvoiceDraft, party: Contact): InvoiceDraft {
  const clean = withoutParty(draft);
  const supplied: Partial<InvoiceDraft> = {
    phone: party.phone ?? "",
    email: party.email ?? "",
    ...(party.address && { address: party.address }),
    ...(party.gstin && { gstin: party.gstin }),
    // Whoever has a limit or a price list of its own buys on udhar, unless another payment is typed already.
    ...((party.creditLimit || party.priceTier) && clean.pay === "cash" && { pay: "credit" }),
  };
  return { ...clean, ...supplied, billTo: party.name, fromParty: Object.keys(supplied) as PartyField[] };
}

/** The note on the invoice of an order. */
export const orderNote = ({ no }: Pick<SalesOrder, "no">) => `Against order ${no}`;

/** The draft without its order, which a sale from the counter does not supply. */
export function withoutOrder(draft: InvoiceDraft): InvoiceDraft {
  const { order, note } = draft;
  return order ? { ...draft, order: undefined, note: note === orderNote(order) ? "" : note } : draft;
}

/** The draft without the sale of this date: the lines from before are back, with their order and whom they are for. */
export function withoutSale(draft: InvoiceDraft, saleDate: string | undefined): InvoiceDraft {
  const { beforeSale: before } = draft;
  if (!before) return draft;
  const { items, order, billTo, isNameTyped, phone, address, gstin, email, fromParty, pay } = before;
  const date = draft.date === saleDate ? before.date : draft.date;
  const noSale = { saleId: undefined, salePaid: undefined, saleCharges: undefined, beforeSale: undefined };
  const open = { ...draft, ...noSale, date, items };
  if (!items.some(({ name }) => name.trim())) return open;
  const note = order && !draft.note ? before.note : draft.note;
  return { ...open, order, note, billTo, isNameTyped, phone, address, gstin, email, fromParty, pay };
}

/** The draft after the user changed a field that a party may fill in. */
export function withTyped(draft: InvoiceDraft, field: PartyField, text: string): InvoiceDraft {
  return { ...draft, [field]: text, fromParty: draft.fromParty.filter((other) => other !== field) };
}

/** Whether a changed name means another buyer; capitals and outer blanks do not. */
export const isOtherBuyer = (before: string, name: string) => nameKey(before) !== nameKey(name);

/** The party whose name was typed in full but not picked, unless two share the name or the phone is another. */
export function typedParty(
  { isNameTyped, billTo, phone }: InvoiceDraft,
  partiesOf: Books["partiesOf"],
): Contact | undefined {
  const named = isNameTyped ? partiesOf({ customer: billTo }) : [];
  return named.length === 1 ? findParty(named, billTo, phone) : undefined;
}

/** The draft for such a party. Nobody asked for its details, so a typed phone or e-mail stays. */
export function forTypedParty(draft: InvoiceDraft, party: Contact): InvoiceDraft {
  const typed = (["phone", "email"] as const).filter((field) => draft[field] !== "");
  return typed.reduce((next, field) => withTyped(next, field, draft[field]), forParty(draft, party));
}

/** Whether the bill names a buyer whom the register could hold. */
export const hasBuyer = ({ billTo }: InvoiceDraft) => billTo.trim() !== "" && billTo.trim() !== WALK_IN;

/** Asks a seller who charges GST for the GSTIN, which decides how the tax is split; empty when it is there. */
export const gstinMissing = (business: Business) =>
  showGstOnDocs(business) && !business.gstin?.trim() ? "Add your GSTIN in Settings to continue." : "";

/** What keeps a bill from being saved; empty when nothing does. */
export function whatIsMissing(draft: InvoiceDraft, lines: readonly InvoiceItem[], total: number): string {
  const fault = faultIn([draft.items, draft.pay === "part" && !draft.saleId && draft.partAmount]);
  if (fault) return fault;
  if (!draft.billTo.trim()) return "Add a customer name to continue.";
  if (lines.length === 0) return "Add at least one item with a name.";
  if (!(total > 0)) return "The total is still zero — add a quantity and rate.";
  if (total >= TOO_LARGE) return "The total is too large — check the quantities and rates.";
  return dateFault(draft.date) || (!draft.saleId && chequeWith(draft).error) || "";
}

/** The financial year of a date, such as "2026-27"; empty without a sound one. */
export const financialYear = (date: string) => (dateFault(date) ? "" : fyLabel(fyOf(date)));

const paidNow = (partAmount: Typed) => roundPaise(numberOf(partAmount));

/** The cheque that comes with the bill, or why it cannot be stored; neither when nothing is paid by cheque. */
function chequeWith({ pay, partMode, partAmount, partCheque }: InvoiceDraft): { cheque?: Cheque; error?: string } {
  return pay === "part" && partMode === "cheque" && paidNow(partAmount) > 0 ? chequeOf(partCheque) : {};
}

/** What a bill of this total leaves to be collected. */
export function toUdhar({ pay, partAmount }: InvoiceDraft, total: number): number {
  if (pay === "credit") return total;
  return pay === "part" ? Math.max(0, total - paidNow(partAmount)) : 0;
}

/** What a part payment brings above a bill of this total. It pays nothing, so it is recorded nowhere. */
export function aboveTotal({ pay, partAmount }: InvoiceDraft, total: number): number {
  return pay === "part" && total > 0 ? Math.max(0, roundPaise(paidNow(partAmount) - total)) : 0;
}

/** How the sale behind the bill was paid, and where its goods leave from. */
export function saleOptionsOf(draft: InvoiceDraft, godownId: string): InvoiceSaleOptions {
  const { pay, partAmount, partMode } = draft;
  if (pay === "cash" || pay === "upi") return { mode: pay, godownId };
  const { cheque } = chequeWith(draft);
  const paid = { paidNow: pay === "part" ? paidNow(partAmount) : 0, paidMode: partMode, ...(cheque && { cheque }) };
  return { mode: "credit", ...paid, godownId };
}

/** The invoice that a draft becomes. */
export function invoiceOf(draft: InvoiceDraft, tax: { taxType: TaxType; supply: string }): NewInvoice {
  const { date, note, bankAccountId, saleId } = draft;
  const shipTo = draft.shipTo.trim();
  const invoice: NewInvoice = {
    date,
    billTo: draft.billTo.trim(),
    billPhone: draft.phone.trim(),
    billAddress: draft.address.trim(),
    billGstin: draft.gstin.trim().toUpperCase(),
    billEmail: draft.email.trim(),
    items: linesToSave(draft.items),
    taxType: tax.taxType,
    note,
    fy: financialYear(date),
    ...(shipTo && { shipTo }),
    ...(tax.supply && { placeOfSupply: tax.supply }),
    ...(bankAccountId && { bankAccountId }),
    ...(saleId && { saleId }),
    ...draft.saleCharges,
  };
  return asPaid(invoice, draft.salePaid);
}

/** The invoice that the preview shows of a draft: it has a line as soon as that has a name. */
export function previewOf(draft: InvoiceDraft, tax: { taxType: TaxType; supply: string }, no: string): Invoice {
  const invoice = invoiceOf(draft, tax);
  const items = draft.items.filter(({ name }) => name.trim());
  const shown = { id: "preview", no, billTo: invoice.billTo || "Customer", note: draft.note.trim() };
  return { ...asPaid({ ...invoice, items }, draft.salePaid), ...shown };
}
