import { Check, Share2 } from "lucide-react";
import { cn } from "@/base/classNames";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { EmailButton } from "@/kit/EmailButton";
import { Money } from "@/kit/Money";
import { useT } from "@/language/useT";
import { isDue, type PayRow } from "@/store/staff/payroll";
import { MarkCounts } from "../attendance/Marks";
import { roleLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { WhatsAppLink } from "../screen/WhatsAppLink";
import { Who } from "../screen/Who";
import { salarySlipEmail, salarySlipText, type Slip } from "./slip";

const COLUMNS =
  "grid-cols-[minmax(0,1fr)_auto] items-center gap-x-4 px-(--card-pad) xl:grid-cols-[minmax(0,1fr)_11rem_9rem_18rem]";

/** The names of the columns, where the lines stand in columns. */
export function PayHeads() {
  const t = useStaffT();
  return (
    <div aria-hidden className={cn(COLUMNS, "cap -mb-2 hidden xl:grid")}>
      <span>{t("member")}</span>
      <span>{t("attendance_word")}</span>
      <span className="text-end">{t("net_pay")}</span>
      <span className="text-end">{t("action")}</span>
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
  const { pay } = slip;
  const { member, paid, days, gross, advance, net } = pay;
  const badge = (paid || isDue(pay)) && (
    <Badge tone={paid ? "green" : "amber"} className="xl:hidden">
      {t(paid ? "paid" : "due")}
    </Badge>
  );

  return (
    <article className={cn(COLUMNS, "grid gap-y-2 py-3 xl:py-2")}>
      <div className="col-span-2 xl:col-span-1">
        <Who member={member} badge={badge}>
          {roleLabel(t, member.post)} · {inr(member.salary)}/{t(member.salaryType === "daily" ? "day" : "mo")}
        </Who>
      </div>
      <div>
        <MarkCounts counts={pay} />
        <p className="small">{t("n_days_billed", { n: days })}</p>
      </div>
      <p className="text-end">
        <Money value={net} />
        <span className="small block whitespace-nowrap">
          {inr(gross)}
          {advance > 0 && (
            <>
              {" "}
              <button type="button" className="link" title={t("adv_deducted")} onClick={onOpenAdvances}>
                − {inr(advance)}
              </button>
            </>
          )}
        </span>
      </p>
      <div className="col-span-2 flex items-center gap-1 xl:col-span-1 xl:justify-end">
        <PayState pay={pay} onPay={onPay} />
        <Btn
          tone="quiet"
          className="max-xl:ms-auto"
          aria-label={t("share_slip")}
          title={t("share_slip")}
          onClick={onShare}
        >
          <Share2 />
        </Btn>
        <WhatsAppLink phone={member.phone} text={salarySlipText(slip)} label={t("whatsapp")} />
        {member.email && <EmailButton {...salarySlipEmail(slip, appT)} label="" />}
      </div>
    </article>
  );
}

function PayState({ pay, onPay }: { pay: PayRow; onPay: () => void }) {
  const t = useStaffT();
  const { paid, record, net } = pay;
  if (paid && record)
    return (
      <span className="pos flex items-center gap-1 text-sm font-semibold">
        <Check className="i-s" />
        {record.paidMode} · {record.paidDate && fmtDate(record.paidDate)}
      </span>
    );
  if (!isDue(pay)) return <span className="small">{t("nothing_due")}</span>;
  return (
    <Btn tone="ghost" className="min-w-32" onClick={onPay}>
      {t("pay_amt", { amt: inr(net) })}
    </Btn>
  );
}
