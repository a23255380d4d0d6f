import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { resolveInvoiceBankAccount } from "../invoice/bankAccounts";
import { asksForMoney } from "../invoice/bill";
import { bankLines, grey, upiIdText } from "../page/blocks";
import { returnRows } from "../page/returnRows";
import { esc } from "../page/shell";
import { box, type Sheet } from "./sheet";
import { afterExchange, paymentState } from "./sums";

const named = (name: string, value?: string | number) => (value ? `${name}: <b>${esc(value)}</b>` : "");
const aside = (text: string) => `<span class="aside muted">· ${esc(text)}</span>`;

/** The old goods that the buyer gave in part payment. */
export function exchangeBox({ invoice, totals }: Sheet): string {
  const { credit } = afterExchange(invoice, totals);
  if (credit <= 0) return "";
  const { metal, purity, grossWt, rate, note } = invoice.exchange ?? {};
  return box("Old Goods Exchange / Buyback", [
    invoice.exchange && named("Item / Metal", metal || "Old Goods") + (purity ? ` (${esc(purity)})` : ""),
    named("Gross Weight", grossWt && `${grossWt}g`),
    named("Valuation Rate", rate && `${inr(rate)}/g`),
    named("Exchange Value", inr(credit)),
    note && grey(esc(note)),
  ]);
}

const STATUS = new Map([
  ["paid", "Paid"],
  ["partial", "Partially paid"],
  ["overdue", "Overdue"],
]);

/** What is paid and what is due; nothing for a bill that says nothing of it, as one paid in cash. */
export function paymentsBox({ invoice, totals }: Sheet): string {
  const { paidAmount, paymentStatus, paymentTerms } = invoice;
  const { payments, advance, paid, status, balance } = paymentState(invoice, totals);
  if (!(Number.isFinite(paidAmount) || payments.length || paymentStatus || paymentTerms || advance > 0)) return "";
  return box("Payments", [
    named("Status", STATUS.get(status) ?? "Unpaid"),
    paid > 0 && `Paid: ${inr(paid)}`,
    advance > 0 && aside(`Advance adjusted: ${inr(advance)}`),
    ...payments.map(({ mode, amount, ref, date }) =>
      aside(`${mode || "Payment"}: ${inr(amount)}${ref ? ` (Ref: ${ref})` : ""}${date ? ` on ${fmtDate(date)}` : ""}`),
    ),
    ...returnRows(invoice).map(([name, amount]) => `${name}: ${amount}`),
    named(balance >= 0 ? "Balance due" : "Advance received", inr(Math.abs(balance))),
    paymentTerms && grey(esc(paymentTerms)),
  ]);
}

/** Where to send the money. */
export function bankBox({ invoice, business }: Sheet): string {
  const lines = asksForMoney(invoice) ? bankLines(business, invoice.bankAccountId) : [];
  const upiId = resolveInvoiceBankAccount(business, invoice.bankAccountId)?.upiId || business.upiId;
  return lines.length ? box("Bank details", [...lines, upiId && `UPI ID: <b>${upiIdText(upiId)}</b>`]) : "";
}
