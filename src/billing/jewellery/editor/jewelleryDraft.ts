import { clockTime, todayISO } from "@/base/dates";
import { faultIn, numberOf, TOO_LARGE, type Typed } from "@/base/figures";
import { round2 } from "@/base/money";
import { billDays, dateFault } from "@/base/typed";
import { gstinState, showGstOnDocs } from "@/store/gst/gst";
import { puritiesFor, rateFor, suggestMaking } from "@/store/jewellery/config";
import { blankJewelleryLine, validateJewelleryLine } from "@/store/jewellery/lines";
import { deriveSaleTotals, keptPayments, weightAfterLoss } from "@/store/jewellery/totals";
import type { BusinessDocument } from "@/store/records/document";
import type {
  JewelleryConfig,
  JewelleryLine,
  JewelleryPayment,
  JewellerySale,
  OldGoldExchange,
} from "@/store/records/jewellery";
import type { Contact } from "@/store/records/parties";
import type { TaxType } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { taxSplitOf } from "../../shared/taxSplit";
import { type Bought, type Buyer, NOBODY } from "../../shared/whoBuys";

/** A record as a form holds it: these of its numbers may be empty or unreadable. */
export type WithTyped<Stored, Field extends keyof Stored> = Omit<Stored, Field> & Record<Field, Typed>;

const LINE_FIGURES = ["grossWt", "stoneWt", "metalRate", "makingCharge", "wastagePct", "stoneValue", "discount", "gstRate"] as const; // prettier-ignore
type LineFigure = (typeof LINE_FIGURES)[number] | "pieces";
export interface DraftLine extends WithTyped<JewelleryLine, LineFigure> {
  /** The making charge is the shop's own, and follows the weights and the rate until somebody types one. */
  hasShopMaking?: boolean;
}

const EXCHANGE_FIGURES = ["grossWt", "netWt", "deductionPct", "rate"] as const;
export type DraftExchange = WithTyped<OldGoldExchange, (typeof EXCHANGE_FIGURES)[number]>;

/** Everything typed into the open editor. Its `ownSplit` is the tax of the bill. */
export interface JewelleryDraft extends Bought {
  date: string;
  time: string;
  salespersonId: string;
  lines: DraftLine[];
  oldGold?: DraftExchange;
  advanceAdjusted: Typed;
  payments: WithTyped<JewelleryPayment, "amount">[];
  note: string;
}

export const BLANK_EXCHANGE: DraftExchange = { metal: "Gold", purity: "22K", grossWt: 0, netWt: 0, deductionPct: 0, rate: 0, value: 0 }; // prettier-ignore

/** Whether a bill has GST: a saved one as its seller stood when he made it, a new one as he stands now. */
export function hasGst({ invoices, business }: Pick<BusinessDocument, "invoices" | "business">, saved?: JewellerySale) {
  const invoice = saved && invoices.find(({ id }) => id === saved.invoiceId);
  return showGstOnDocs(invoice ? { gstStatus: invoice.gstStatus } : business);
}

/** A line at the day's rate, of the same metal as another. A shop outside GST charges none. */
export const newLine = (config: JewelleryConfig, gst: boolean, like?: DraftLine): JewelleryLine => ({
  ...blankJewelleryLine(config, like?.metal, like?.purity),
  ...(!gst && { gstRate: 0 }),
});

/** The lines with a piece for a scanned tag: on the line where nothing stands yet, else on one of its own. */
export function withTag(
  lines: readonly DraftLine[],
  code: string,
  { fresh, item }: { fresh: DraftLine; item?: Product },
) {
  const tagged = (line: DraftLine) => ({ ...line, code, name: item?.name ?? line.name, hsn: item?.hsn || line.hsn });
  const empty = lines.findIndex(({ name, code: tag, grossWt }) => !name.trim() && !tag && !grossWt);
  return empty < 0 ? [...lines, tagged(fresh)] : lines.with(empty, tagged(lines[empty]));
}

/** A bill in which nothing is typed yet. */
export const blankJewelleryDraft = (config: JewelleryConfig, gst: boolean, date = todayISO()): JewelleryDraft => ({
  ...NOBODY,
  date,
  time: clockTime(),
  salespersonId: "",
  lines: [newLine(config, gst)],
  advanceAdjusted: 0,
  payments: [],
  note: "",
});

/** A saved bill, to be changed. Change that was given back is no longer there to pay for more. */
export function draftOf(sale: JewellerySale, contacts: readonly Contact[]): JewelleryDraft {
  const { date, time = "", salespersonId = "", lines, oldGold, advanceAdjusted = 0, note = "" } = sale;
  const payments = keptPayments(sale);
  const { deductionPct = 0, grossWt = 0 } = oldGold ?? {};
  const exchange = oldGold && {
    ...oldGold,
    deductionPct,
    netWt: oldGold.netWt ?? weightAfterLoss(grossWt, deductionPct),
  };
  const bill = { date, time, salespersonId, lines, oldGold: exchange, advanceAdjusted, payments, note };
  return { ...buyerOfSale(sale, contacts), ...bill };
}

/** The buyer as a saved bill has him. His party may be gone by now, and stays on the bill. */
function buyerOfSale(sale: JewellerySale, contacts: readonly Contact[]): Buyer {
  const { customer: billTo, custPhone: phone = "", custEmail: email = "", taxType: ownSplit, custId } = sale;
  const { custAddress: address = "", custGstin: gstin = "", placeOfSupply = "" } = sale;
  const gone = custId ? { id: custId, name: billTo, phone, email, tags: "", notes: "", createdDate: "" } : undefined;
  const party = contacts.find(({ id }) => id === custId) ?? gone;
  return { ...NOBODY, party, custId, billTo, phone, email, address, gstin, placeOfSupply, ownSplit };
}

/** The bill after a change of its buyer, whose GSTIN proposes how the tax is split. */
export function withHisTax(before: JewelleryDraft, now: JewelleryDraft, ownGstin: string): JewelleryDraft {
  // With a place of supply he brings back what was chosen for him before his name was typed over.
  const isBack = now.placeOfSupply && now.placeOfSupply !== before.placeOfSupply;
  if (now.gstin === before.gstin || isBack) return now;
  const open = { ...now, placeOfSupply: "", ownSplit: "cgst-sgst" as const };
  return { ...open, ownSplit: taxSplitOf(open, ownGstin).taxType };
}

/** The bill with a tax chosen by hand. Without IGST it is a supply within the shop's state, whoever buys. */
export const taxedAs = (draft: JewelleryDraft, ownSplit: TaxType, ownGstin: string): JewelleryDraft => ({
  ...draft,
  ownSplit,
  placeOfSupply: ownSplit === "igst" ? "" : gstinState(ownGstin),
});

/** Whether somebody has to say to which other state the goods go, as the buyer's GSTIN names none. */
export const asksPlace = ({ ownSplit, gstin }: JewelleryDraft, ownGstin: string) =>
  ownSplit === "igst" && ["", gstinState(ownGstin)].includes(gstinState(gstin));

function withNumbers<Field extends string, Held extends Record<Field, Typed>>(held: Held, fields: readonly Field[]) {
  const numbers = Object.fromEntries(fields.map((field) => [field, numberOf(held[field])]));
  return { ...held, ...numbers } as Omit<Held, Field> & Record<Field, number>;
}

/** The line that a typed one becomes. */
export const lineOf = ({ hasShopMaking: _, ...line }: DraftLine): JewelleryLine => ({
  ...withNumbers(line, LINE_FIGURES),
  pieces: numberOf(line.pieces) || 1,
});

/** The bill that a draft becomes. What is empty is undefined, which also takes it off an edited bill. */
export function billOf(draft: JewelleryDraft) {
  const filled = (text: string) => text.trim() || undefined;
  return {
    date: draft.date,
    time: filled(draft.time),
    customer: draft.billTo.trim(),
    custPhone: filled(draft.phone),
    custEmail: filled(draft.email),
    custId: draft.custId,
    custGstin: filled(draft.gstin),
    custAddress: filled(draft.address),
    placeOfSupply: filled(draft.placeOfSupply),
    salespersonId: filled(draft.salespersonId),
    taxType: draft.ownSplit,
    lines: draft.lines.map(lineOf),
    oldGold: draft.oldGold && withNumbers(draft.oldGold, EXCHANGE_FIGURES),
    advanceAdjusted: numberOf(draft.advanceAdjusted) || undefined,
    // A row that was emptied again is no payment: the paper would say that money was received.
    payments: draft.payments
      .map((payment) => ({ ...payment, amount: round2(numberOf(payment.amount)) }))
      .filter(({ amount }) => amount !== 0),
    note: filled(draft.note),
  };
}

/**
 * What keeps a bill from being saved; empty when nothing does. On a `saved` bill, more than was due may have been taken
 * already: the counter asks for whole rupees.
 */
export function whatIsMissing(draft: JewelleryDraft, saved?: JewellerySale, ownGstin = ""): string {
  const fault = faultIn(draft);
  if (fault) return fault;
  const bill = billOf(draft);
  if (bill.customer.length < 2) return "Customer name (2+ letters) needed to save.";
  if (asksPlace(draft, ownGstin) && !bill.placeOfSupply) return "IGST needs a place of supply — choose the state.";
  if (bill.lines.length === 0 || !bill.lines.every((line) => validateJewelleryLine(line).valid))
    return "Check item weights: gross weight > 0 and stone weight cannot exceed gross weight.";
  const { nonCashOverpaid, invoiceTotal } = deriveSaleTotals(bill);
  if (nonCashOverpaid > (saved ? deriveSaleTotals(saved).nonCashOverpaid : 0))
    return "Non-cash payment exceeds payable — adjust payment before saving.";
  if (invoiceTotal >= TOO_LARGE) return "The total is too large — check the weights and rates.";
  return dateFault(draft.date, billDays());
}

/** The purities that a metal comes in. */
export const purityLabels = (config: JewelleryConfig, metal: string) =>
  puritiesFor(config, metal).map(({ label }) => label);

/** A line after a change, with its making charge worked out anew where that is the shop's own. */
export const withMaking = (config: JewelleryConfig, line: DraftLine): DraftLine =>
  line.hasShopMaking ? { ...line, makingCharge: suggestMaking(config, lineOf(line)) } : line;

/** A line of another metal or purity, at its rate. Where the board has none, the line keeps its own. */
export function ofMetal(config: JewelleryConfig, line: DraftLine, metal: string, chosen?: string): DraftLine {
  const purity = chosen ?? purityLabels(config, metal)[0] ?? "";
  return { ...line, metal, purity, metalRate: rateFor(config, metal, purity) || line.metalRate };
}

/** Old metal after a change of its gross weight or the deduction, which its net weight follows. */
export function weighedAgain(exchange: DraftExchange): DraftExchange {
  const deductionPct = numberOf(exchange.deductionPct) > 100 ? 100 : exchange.deductionPct;
  return { ...exchange, deductionPct, netWt: weightAfterLoss(numberOf(exchange.grossWt), numberOf(deductionPct)) };
}
