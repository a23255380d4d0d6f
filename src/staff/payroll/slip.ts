import { APP_NAME } from "@/base/config";
import { toCSV } from "@/base/csv";
import { fmtDate, monthLabel } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import type { TextKey } from "@/language/texts";
import { prettyEmail } from "@/platform/prettyEmail";
import type { Business } from "@/store/records/business";
import type { SalaryPayment } from "@/store/records/staff";
import type { PayRow } from "@/store/staff/payroll";

/** What a salary slip is made of. It is never stored. */
export interface Slip {
  month: string;
  pay: PayRow;
  business: Pick<Business, "name" | "email">;
}

export type Translate = (key: TextKey) => string;

/** Who pays, as the slip names them. */
export const employerOn = ({ business }: Slip) => business.name || APP_NAME;

/** The slip as a WhatsApp message, in English whatever the language. */
export function salarySlipText(slip: Slip): string {
  const { member, present, half, leave, absent, gross, advance, net, payments } = slip.pay;
  return [
    `*Salary Slip — ${monthLabel(slip.month)}*`,
    employerOn(slip),
    "",
    `Employee: ${member.name}`,
    `Present: ${present} · Half: ${half} · Leave: ${leave} · Absent: ${absent}`,
    `Gross: ${inr(gross)}`,
    `Advance deducted: ${inr(advance)}`,
    `*Net payable: ${inr(net)}*`,
    ...payments.map((payment) => `Paid ${wayOf(payment)}: ${inr(payment.net)}`),
  ].join("\n");
}

/** The day and the way of a payment: "4 Jul 2026 · Cash". */
const wayOf = ({ paidDate, paidMode }: SalaryPayment) => inOneLine(paidDate && fmtDate(paidDate), paidMode);

/** The slip, and how the rest of it is being paid now. */
export function paymentConfirmation(slip: Slip, mode: string): string {
  const { payments, next } = slip.pay;
  const now = payments.length > 0 ? `Paid now via ${mode}: ${inr(next.net)}` : `Paid via ${mode}.`;
  return `${salarySlipText(slip)}\n${now}`;
}

/** The name of the slip's files, without an ending. */
export const slipFileName = ({ month, pay }: Slip) => `salary-slip-${month}-${pay.member.name.replace(/\s+/g, "-")}`;

/** The slip for a spreadsheet, with plain numbers. */
export function slipCsv(slip: Slip, t: Translate): string {
  const { pay } = slip;
  return toCSV([
    [t("sal_salary_slip"), monthLabel(slip.month)],
    [t("sal_business"), employerOn(slip)],
    [t("sal_employee"), pay.member.name],
    [t("att_present"), pay.present],
    [t("att_half"), pay.half],
    [t("att_leave"), pay.leave],
    [t("att_absent"), pay.absent],
    [t("sal_gross"), pay.gross],
    [t("sal_advance_deducted"), pay.advance],
    [t("sal_net_payable"), pay.net],
    ...pay.payments.map((payment) => [`${t("paid")} · ${wayOf(payment)}`, payment.net]),
  ]);
}

const NET_LINE = 3;

/** The lines of the slip's card. */
export function slipLines({ pay }: Slip, t: Translate): [label: string, value: string][] {
  return [
    [t("sal_attendance_basis"), `${pay.present} / ${pay.half} / ${pay.leave}`],
    [t("sal_gross"), inr(pay.gross)],
    [t("sal_advance_deducted"), inr(pay.advance)],
    [t("sal_net_payable"), inr(pay.net)],
    ...pay.payments.map((payment): [string, string] => [`${t("paid")} · ${wayOf(payment)}`, inr(payment.net)]),
  ];
}

/** The slip as an e-mail to the member. */
export function salarySlipEmail(slip: Slip, t: Translate) {
  const { business, pay } = slip;
  const month = monthLabel(slip.month);
  const lines = slipLines(slip, t);
  const { html } = prettyEmail({
    brand: employerOn(slip),
    title: `Salary Slip — ${month}`,
    intro: `Employee: ${pay.member.name}`,
    rows: lines.toSpliced(NET_LINE, 1),
    highlight: lines[NET_LINE],
    footer: `Sent by ${business.name || "your employer"}`,
  });
  return {
    to: pay.member.email ?? "",
    subject: `Salary slip — ${pay.member.name} (${month})`,
    text: salarySlipText(slip),
    html,
    replyTo: business.email || undefined,
  };
}
