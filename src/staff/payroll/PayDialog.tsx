import { Check, Copy } from "lucide-react";
import { useEffect, useState } from "react";
import { inr, roundPaise } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { ChoiceField } from "@/kit/Choice";
import { Form, FormFoot } from "@/kit/Form";
import { Sums } from "@/kit/Ledger";
import { Modal } from "@/kit/Modal";
import { Money } from "@/kit/Money";
import { InfoNote } from "@/kit/Note";
import { QrBox } from "@/kit/QrBox";
import { toast } from "@/kit/Toaster";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import type { Staff } from "@/store/records/staff";
import { awaitsPay } from "@/store/staff/payroll";
import { platform, useBiz } from "@/store/useBiz";
import { monthTitle } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { WhatsAppLink } from "../screen/WhatsAppLink";
import { Who } from "../screen/Who";
import { lessText, paymentOf, PAY_MODES, upiIdOf, usualMode } from "./payment";
import { paymentConfirmation, type Slip } from "./slip";

const COPIED_MS = 1500;

/** Pays a member's month, or the days that were marked since the last payment, less what advances still owe. */
export function PayDialog({ slip, onClose }: { slip: Slip; onClose: () => void }) {
  const t = useStaffT();
  const appT = useT();
  const lang = useBiz((state) => state.lang);
  const { book, busy } = useBooking();
  const [mode, setMode] = useState(() => usualMode(slip.pay));
  const held = useHeld(slip, busy);
  const { month, pay } = held;
  const { member } = pay;
  const { days, gross, keptBack, net } = pay.next;
  const advance = roundPaise(gross - net);
  const modes = { UPI: "UPI", Cash: t("cash"), Bank: t("bank") };
  // Another device can pay the same days while this dialog is open: no code may then ask for the money again.
  const isDue = awaitsPay(pay);
  const upiId = mode === "UPI" && isDue && net > 0 && upiIdOf(member);

  const confirm = () =>
    book({
      write() {
        const { salaries, paySalary } = useBiz.getState();
        paySalary(paymentOf(pay, month, mode));
        return useBiz.getState().salaries !== salaries;
      },
      close: onClose,
      stored: () => toast(t("toast_paid", { name: member.name, amt: inr(net) })),
    });

  return (
    <Modal open onClose={onClose} title={t("pay_salary")}>
      <Form onSave={confirm}>
        <div className="flex items-center gap-3">
          <Who member={member} size={44}>
            {monthTitle(month, lang)}
          </Who>
          <Money value={net} size="xl" />
        </div>
        <Sums
          lines={[
            [t("gross_days", { n: days }), inr(gross)],
            ...(keptBack.length > 0 ? [[t("adv_deducted"), lessText(advance)] as const] : []),
          ]}
          total={[t("net_pay"), inr(net)]}
        />
        <PayHandle member={member} />
        <ChoiceField
          label={appT("sal_pay_mode")}
          columns={3}
          value={mode}
          onChange={setMode}
          options={PAY_MODES.map((value) => ({ value, label: modes[value] }))}
        />
        {upiId && (
          <figure className="grid justify-items-center gap-1 text-center">
            <QrBox upiId={upiId} name={member.name} amount={net} size={168} />
            <figcaption className="small wrap-anywhere">
              {upiId}
              <b className="block text-sm text-ink">{t("scan_to_pay", { amt: inr(net) })}</b>
            </figcaption>
          </figure>
        )}
        {advance > 0 && <InfoNote>{t("adv_will_settle", { amt: inr(advance) })}</InfoNote>}
        <WhatsAppLink worded phone={member.phone} text={paymentConfirmation(held, mode)} label={t("send_wa_confirm")} />
        <FormFoot
          label={t("confirm_paid", { mode: modes[mode] })}
          tone="green"
          busy={busy}
          reason={isDue ? undefined : t(pay.paid ? "paid" : "nothing_due")}
        />
      </Form>
    </Modal>
  );
}

/** Where the member wants the money, ready to be copied into the bank's app. */
function PayHandle({ member: { payHandle, payMethod } }: { member: Staff }) {
  const t = useStaffT();
  const appT = useT();
  const [isCopied, setCopied] = useState(false);
  useEffect(() => {
    const timer = isCopied ? setTimeout(() => setCopied(false), COPIED_MS) : undefined;
    return () => clearTimeout(timer);
  }, [isCopied]);
  if (!payHandle) return <p className="small">{t("no_handle")}</p>;

  const copy = async () => {
    const isTaken = await platform.clipboard.copy(payHandle);
    setCopied(isTaken);
    if (!isTaken) toast(appT("ca_copy_failed"), "err");
  };
  const labels: Record<string, string> = { upi: appT("sal_upi_id"), bank: appT("sal_bank_details") };

  return (
    <div className="flex items-center justify-between gap-3">
      <p className="min-w-0 font-semibold wrap-anywhere">
        <span className="cap block">{labels[payMethod || "upi"] ?? t("pay_details")}</span>
        {payHandle}
      </p>
      <Btn tone="ghost" icon={isCopied ? <Check /> : <Copy />} onClick={() => void copy()}>
        {t(isCopied ? "copied" : "copy")}
      </Btn>
    </div>
  );
}
