import { Trash2 } from "lucide-react";
import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { telLink } from "@/base/links";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { EmailButton } from "@/kit/EmailButton";
import { RowActions } from "@/kit/RecordRow";
import { toast } from "@/kit/Toaster";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import type { Appointment } from "@/store/records/workspace";
import { platform, useBiz } from "@/store/useBiz";
import { setReminder } from "@/store/workspace/bookingReminders";
import { kindOf } from "./kinds";
import { confirmationMail, detailsLink, reminderLinks } from "./messages";

interface BookingRowProps {
  booking: Appointment;
  /** A sale is on its way to the disk. */
  isBilling: boolean;
  onBill: () => void;
}

/** One booking: when, who and what, and all that can be done with it. */
export function BookingRow(props: BookingRowProps) {
  const t = useT();
  const { id, date, time, client, serviceName, amount = 0, place, note, status } = props.booking;
  const kind = kindOf(props.booking);
  const facts = [fmtDate(date), time || "—", amount > 0 && inr(amount), place, note];

  return (
    <article className="grid gap-2 px-(--card-pad) py-3">
      <div className="grid grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-x-3 gap-y-1 wrap-anywhere">
        <DateTile date={date} />
        <h2 className="line-clamp-4 text-base">
          {client} <span className="muted font-medium">· {serviceName}</span>
        </h2>
        <div className="flex items-center gap-1 sm:row-span-2">
          <Badge tone={status === "done" ? "green" : status === "cancelled" ? "red" : "amber"}>
            {t(status === "done" ? "ap_done" : status === "cancelled" ? "ap_cancelled" : "ap_upcoming")}
          </Badge>
          {status !== "upcoming" && (
            <Btn tone="icon" aria-label={t("ap_delete")} onClick={() => useBiz.getState().deleteAppointment(id)}>
              <Trash2 />
            </Btn>
          )}
        </div>
        <p className="small flex flex-wrap items-center gap-x-2 gap-y-1 max-sm:col-span-3">
          {kind && (
            <Badge>
              <kind.Icon />
              {t(kind.label)}
            </Badge>
          )}
          <span className="line-clamp-4">{inOneLine(...facts)}</span>
        </p>
      </div>
      {status === "upcoming" && <OpenActions {...props} />}
    </article>
  );
}

function DateTile({ date }: { date: string }) {
  const [, month] = fmtDate(date).split(" ");
  return (
    <span
      className="grid size-11 flex-none place-content-center rounded-(--r) bg-soft text-center sm:row-span-2"
      aria-hidden
    >
      <b className="leading-tight">{date.slice(8, 10) || "—"}</b>
      <span className="cap">{month}</span>
    </span>
  );
}

function OpenActions({ booking, isBilling, onBill }: BookingRowProps) {
  const t = useT();
  const business = useBiz((state) => state.business);
  const { id, client, serviceName = "", amount = 0, phone, email } = booking;
  const { whatsApp, sms } = reminderLinks(booking, business);
  // The row of a billed booking stands a moment longer, and must not be cancelled meanwhile.
  const end = (status: string) => isBilling || useBiz.getState().updateAppointment(id, { status });

  async function remind() {
    if (!(await platform.notifications.ensureNotifPermission())) return toast(t("ap_notif_hint"), "err");
    if (!setReminder(platform.storage, booking)) return toast(t("ap_reminder_failed"), "err");
    toast(`Alarm set: ${client} — ${serviceName}. Rings even if the tab is open in background.`);
  }

  return (
    <RowActions>
      <Btn tone="quiet" onClick={() => void remind()}>
        {t("ap_remind_me")}
      </Btn>
      <a className="btn btn-quiet" href={detailsLink(booking, business)}>
        {t("ap_email_client")}
      </a>
      {/* Only its envelope tells it from the link before it. */}
      {email && (
        <EmailButton
          className="[&_.lucide]:block"
          label={t("ap_email_client")}
          {...confirmationMail(booking, business, t("ap_confirmed"))}
        />
      )}
      {phone && (
        <>
          <a className="btn btn-quiet" href={whatsApp} target="_blank" rel="noreferrer">
            {t("hlp_wa")}
          </a>
          <a className="btn btn-quiet" href={sms}>
            SMS
          </a>
          <a className="btn btn-quiet" href={telLink(phone)}>
            Call
          </a>
        </>
      )}
      <span className="flex flex-wrap gap-1 sm:ms-auto">
        <Btn tone="quiet" onClick={() => end("done")}>
          {t("ap_done")}
        </Btn>
        <Btn tone="quiet" className="text-pos" busy={isBilling} onClick={onBill}>
          {fill(t("ap_done_bill"), { amount: amount > 0 ? inr(amount) : "" })}
        </Btn>
        <Btn tone="quiet" onClick={() => end("cancelled")}>
          {t("cancel")}
        </Btn>
      </span>
    </RowActions>
  );
}
