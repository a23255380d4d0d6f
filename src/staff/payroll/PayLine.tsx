import { Check, Share2 } from "lucide-react";
import { monthISO, monthLabel } from "@/base/dates";
import { inr, roundPaise } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { EmailButton } from "@/kit/EmailButton";
import { onFirstClick } from "@/kit/onFirstClick";
import { toast } from "@/kit/Toaster";
import { useT } from "@/language/useT";
import { awaitsPay, type PayRow } from "@/store/staff/payroll";
import { useBiz } from "@/store/useBiz";
import { MarkCounts } from "../attendance/Marks";
import { roleLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { useOwnerView, usePayText } from "../screen/useTeam";
import { WhatsAppLink } from "../screen/WhatsAppLink";
import { Who } from "../screen/Who";
import { lessText, waysPaid } from "./payment";
import { salarySlipEmail, salarySlipText, type Slip } from "./slip";
import "./payroll.css";

/** The names of the columns, where the lines stand in columns. */
export function PayHeads() {
  const t = useStaffT();
  return (
    <div aria-hidden className="pay-line pay-heads cap">
      <span>{t("member")}</span>
      <span>{t("attendance_word")}</span>
      <span className="text-end">{t("net_pay")}</span>
      <span>{t("action")}</span>
    </div>
  );
}

interface PayLineProps {
  slip: Slip;
  onPay: () => void;
  onShare: () => void;
  onOpenAdvances: () => void;
}

/** One member's month: the days, the pay, and the ways to pay it and to send the slip. */
export function PayLine({ slip, onPay, onShare, onOpenAdvances }: PayLineProps) {
  const t = useStaffT();
  const appT = useT();
  const isOwner = useOwnerView();
  const payText = usePayText();
  const { pay } = slip;
  const { member, paid, days, gross, advance, net } = pay;
  const badge = (paid || awaitsPay(pay)) && <Badge tone={paid ? "green" : "amber"}>{t(paid ? "paid" : "due")}</Badge>;

  return (
    <article className="pay-line">
      <Who member={member} badge={badge}>
        {roleLabel(t, member.post)} · {payText(member.salary)}/{t(member.salaryType === "daily" ? "day" : "mo")}
      </Who>

      <div>
        <MarkCounts counts={pay} />
        <p className="small">{t("n_days_billed", { n: days })}</p>
        {/* Until a month is over, its next wages even this out. */}
        {isOwner && slip.month < monthISO() && <Unearned slip={slip} />}
      </div>
      <p className="text-end">
        <b className="money">{payText(net)}</b>
        <span className="small block whitespace-nowrap">
          {isOwner && inr(gross)}
          {advance !== 0 && (
            <>
              {" "}
              <button type="button" className="link -m-2 p-2" title={t("adv_deducted")} onClick={onOpenAdvances}>
                {lessText(advance)}
              </button>
            </>
          )}
        </span>
        {awaitsPay(pay) && pay.payments.length > 0 && (
          <span className="small pos block whitespace-nowrap">
            {t("paid")} {inr(roundPaise(net - pay.next.net))}
          </span>
        )}
      </p>
      {isOwner && (
        <div className="pay-acts">
          <PayState pay={pay} onPay={onPay} />
          <Btn tone="quiet" aria-label={t("share_slip")} title={t("share_slip")} onClick={onShare}>
            <Share2 />
          </Btn>
          <WhatsAppLink phone={member.phone} text={salarySlipText(slip)} label={t("whatsapp")} />
          {member.email && <EmailButton {...salarySlipEmail(slip, appT)} label="" />}
        </div>
      )}
    </article>
  );
}

/** Has the next wages cut by what was paid for days that were marked otherwise since. */
function Unearned({ slip: { month, pay } }: { slip: Slip }) {
  const t = useStaffT();
  const { id, amount } = pay.unearned;
  if (amount === 0) return null;
  const note = () => {
    const about = `Wages for ${monthLabel(month)}, marked otherwise since`;
    useBiz.getState().addAdvance(pay.member.id, amount, about, id);
    toast(t("toast_advance", { amt: inr(amount) }));
  };
  return (
    <Btn
      tone="quiet"
      className="warn h-auto min-h-(--control-sm) bg-warn-soft text-start whitespace-normal"
      title={t("advance_hint")}
      onClick={onFirstClick(note)}
    >
      {t("paid")} {t("n_days", { n: pay.next.daysBefore })} · {t("adv_deducted")} {lessText(amount)}
    </Btn>
  );
}

function PayState({ pay, onPay }: { pay: PayRow; onPay: () => void }) {
  const t = useStaffT();
  if (awaitsPay(pay))
    return (
      <Btn tone="ghost" onClick={onPay}>
        {t("pay_amt", { amt: inr(pay.next.net) })}
      </Btn>
    );
  if (!pay.paid) return <span className="small">{t("nothing_due")}</span>;
  return (
    <ul className="pos text-sm font-semibold">
      {waysPaid(pay.payments).map((way, at) => (
        // Payments keep their order.
        <li key={at} className="flex items-center gap-1">
          <Check className="i-s" />
          {way}
        </li>
      ))}
    </ul>
  );
}
