import { sumOf } from "@/base/lists";
import { round2 } from "@/base/money";
import { lineTotals } from "../gst/gst";
import type { JewelleryLine, JewelleryPayment, JewellerySale, OldGoldExchange } from "../records/jewellery";
import type { TaxType } from "../records/sales";
import { roundQty } from "../stock/units";

/** Reads a number that may have come as text; anything else counts as 0. */
const num = (value: unknown) => {
  const number = Number(value);
  return Number.isFinite(number) ? number : 0;
};
const positive = (value: unknown) => Math.max(0, num(value));

/** Grams rounded to milligrams. */
export function round3(grams: number): number {
  return roundQty(Number(grams), 3);
}

/** The weight of the metal, without its stones. */
export function netWeightOf(grossWt: number, stoneWt: number): number {
  return round3(positive(num(grossWt) - num(stoneWt)));
}

/** What one piece costs: metal, wastage, making and stones, less the discount, with GST. */
export function jewelleryLineTotals(line: JewelleryLine, taxType: TaxType) {
  const netWt = netWeightOf(line.grossWt, line.stoneWt);
  const metalValue = round2(netWt * num(line.metalRate));
  const wastageValue = round2((metalValue * num(line.wastagePct)) / 100);
  const makingCharge = round2(num(line.makingCharge));
  const stoneValue = round2(num(line.stoneValue));
  const gross = round2(metalValue + wastageValue + makingCharge + stoneValue);
  const discount = round2(Math.min(positive(line.discount), Math.abs(gross)));
  const taxable = round2(gross - discount);

  // The line's GST invoice shows it as one piece at this price.
  const { cgst, sgst, igst } = lineTotals({ qty: 1, rate: taxable, gstRate: num(line.gstRate) }, taxType);
  const tax = round2(cgst + sgst + igst);
  return {
    netWt,
    metalValue,
    wastageValue,
    makingCharge,
    stoneValue,
    gross,
    discount,
    taxable,
    cgst,
    sgst,
    igst,
    tax,
    total: round2(taxable + tax),
  };
}

interface Settlement {
  oldGoldValue?: number;
  /** Money that the customer paid before, set against this bill. */
  advance?: number;
  /** Counted as cash when there is no list of payments. */
  paid?: number;
  payments?: readonly Pick<JewelleryPayment, "amount" | "mode">[];
}

/** A jewellery bill: its lines, what old gold and an advance take off, what was paid and the change to give back. */
export function jewellerySaleTotals(lines: JewelleryLine[], taxType: TaxType, settlement: Settlement = {}) {
  const list = Array.isArray(lines) ? lines : [];
  const totals = list.map((line) => jewelleryLineTotals(line, taxType));
  const total = (field: keyof (typeof totals)[number]) => round2(sumOf(totals, (line) => line[field]));
  const invoiceTotal = total("total");

  const oldGold = round2(positive(settlement.oldGoldValue));
  const advanceGiven = round2(positive(settlement.advance));
  const advance = round2(Math.min(advanceGiven, Math.max(0, round2(invoiceTotal - oldGold))));
  const payable = round2(Math.max(0, invoiceTotal - oldGold - advance));

  const { cashPaid, nonCashPaid } = splitPayments(settlement);
  const paid = round2(cashPaid + nonCashPaid);
  const cashDue = round2(payable - nonCashPaid);

  return {
    grossWt: round3(sumOf(list, (line) => num(line.grossWt))),
    netWt: round3(sumOf(totals, (line) => line.netWt)),
    metalValue: total("metalValue"),
    making: total("makingCharge"),
    wastage: total("wastageValue"),
    stoneValue: total("stoneValue"),
    discount: total("discount"),
    taxable: total("taxable"),
    cgst: total("cgst"),
    sgst: total("sgst"),
    igst: total("igst"),
    tax: total("tax"),
    invoiceTotal,
    oldGoldValue: oldGold,
    advance,
    payable,
    paid,
    due: round2(Math.max(0, payable - paid)),
    change: round2(Math.max(0, cashPaid - Math.max(0, cashDue))),
    cashPaid,
    nonCashPaid,
    nonCashOverpaid: round2(Math.max(0, nonCashPaid - payable)),
    excessExchangeCredit: round2(Math.max(0, round2(oldGold + advanceGiven) - invoiceTotal)),
    status: saleStatus(invoiceTotal, payable, paid),
  };
}

const isCash = ({ mode }: Pick<JewelleryPayment, "mode">) => String(mode).trim().toLowerCase() === "cash";

function splitPayments({ payments, paid }: Settlement) {
  if (!payments?.length) return { cashPaid: round2(positive(paid)), nonCashPaid: 0 };
  let cashPaid = 0;
  let nonCashPaid = 0;
  for (const payment of payments) {
    const amount = round2(positive(payment.amount));
    if (isCash(payment)) cashPaid = round2(cashPaid + amount);
    else nonCashPaid = round2(nonCashPaid + amount);
  }
  return { cashPaid, nonCashPaid };
}

/** A bill on which nothing is left to pay, since old gold or an advance covers it, is paid. */
export function saleStatus(invoiceTotal: number, payable: number, paid: number): "unpaid" | "partial" | "paid" {
  if (invoiceTotal > 0 && payable <= 0) return "paid";
  if (paid <= 0) return "unpaid";
  return paid + 0.001 < payable ? "partial" : "paid";
}

/** What is left of old metal after melting. */
export function weightAfterLoss(grossWt: number, deductionPct: number): number {
  return round3(positive(grossWt * (1 - deductionPct / 100)));
}

/** The grams of old metal that the shop pays for. */
export function oldGoldWeight(oldGold: OldGoldExchange): number {
  if (oldGold.netWt !== undefined && oldGold.netWt !== null) return positive(oldGold.netWt);
  const gross = positive(oldGold.grossWt);
  const deduction = num(oldGold.deductionPct);
  return deduction ? weightAfterLoss(gross, deduction) : gross;
}

/** What the shop gives for old metal. The rate is the one for its purity. */
export function oldGoldValue(oldGold?: OldGoldExchange | null): number {
  return oldGold ? round2(positive(oldGoldWeight(oldGold) * num(oldGold.rate))) : 0;
}

/** All that was paid on a bill. */
export function paymentsTotal(payments: readonly Pick<JewelleryPayment, "amount">[] = []): number {
  return round2(sumOf(payments, (payment) => num(payment.amount)));
}

export type SaleTotals = ReturnType<typeof jewellerySaleTotals>;

/** The totals of a stored bill. */
export function deriveSaleTotals(
  sale: Pick<JewellerySale, "lines" | "taxType" | "oldGold" | "advanceAdjusted" | "payments">,
) {
  return jewellerySaleTotals(sale.lines, sale.taxType, {
    oldGoldValue: oldGoldValue(sale.oldGold),
    advance: sale.advanceAdjusted,
    paid: paymentsTotal(sale.payments),
    payments: sale.payments,
  });
}

/** The bill with the status that its payments give it; money paid back counts against them. */
export function withStatus(sale: JewellerySale): JewellerySale {
  const { invoiceTotal, payable } = deriveSaleTotals(sale);
  return { ...sale, status: saleStatus(invoiceTotal, payable, paymentsTotal(sale.payments)) };
}

/** What the shop kept of each payment. The change it gave back came out of the cash, the last of it first. */
export function keptPayments(sale: JewellerySale): JewelleryPayment[] {
  let { change } = deriveSaleTotals(sale);
  if (change === 0) return sale.payments;
  const kept = sale.payments.toReversed().map((payment) => {
    const back = isCash(payment) ? Math.min(change, round2(positive(payment.amount))) : 0;
    change = round2(change - back);
    return back > 0 ? { ...payment, amount: round2(payment.amount - back) } : payment;
  });
  return kept.toReversed().filter(({ amount }) => amount !== 0);
}
