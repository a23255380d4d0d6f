import { type ReactNode, useMemo } from "react";
import { fmtDate, monthISO, todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { DetailLine } from "@/kit/DetailSheet";
import { Figures, Stat } from "@/kit/Stat";
import type { Staff } from "@/store/records/staff";
import { latestOfEach } from "@/store/staff/latest";
import { balances } from "@/store/staff/leave";
import { paidIn } from "@/store/staff/payroll";
import { type OwedAdvance, paymentsOf } from "@/store/staff/wages";
import { useBiz } from "@/store/useBiz";
import { advanceText, advanceTotals } from "../advances/advances";
import { leaveTypeLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { ATTENDANCE_ORDER, ATTENDANCE_TONE, leaveTone } from "../screen/statuses";
import { useAdvances, useLeaveRequests, useOwnerView, usePayText } from "../screen/useTeam";

/** One member's records of a list, in the order of that list. */
function useOwn<T extends { staffId: string }>(records: readonly T[], staffId: string): T[] {
  return useMemo(() => records.filter((record) => record.staffId === staffId), [records, staffId]);
}

/** The pay, and every payment. */
export function ProfileSalary({ member }: { member: Staff }) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const pay = usePayText();
  const months = useOwn(
    useBiz((state) => state.salaries),
    member.id,
  );
  const { salary, salaryType } = paidIn(member, monthISO());
  const paid = months.flatMap((record) => paymentsOf([record]).map((payment) => ({ ...payment, month: record.month })));
  return (
    <>
      <Figures>
        <Stat label={t(salaryType === "daily" ? "per_day" : "per_month")} value={pay(salary)} />
        <Stat label={t("pay_method")} value={(member.payMethod || "upi").toUpperCase()} />
      </Figures>
      <CompactList title={t("past_payouts")} empty={isOwner ? t("no_payouts") : "—"}>
        {paid.map(({ id, month, paidDate, paidMode, net }) => (
          <DetailLine key={id} title={<b>{month}</b>} sub={`${paidDate ? fmtDate(paidDate) : ""} · ${paidMode}`}>
            <span className="money pos">{inr(net)}</span>
          </DetailLine>
        ))}
      </CompactList>
    </>
  );
}

/** All marks counted, and the ten that were written last. */
export function ProfileAttendance({ staffId }: { staffId: string }) {
  const t = useStaffT();
  const written = useOwn(
    useBiz((state) => state.attendance),
    staffId,
  );
  const marks = useMemo(() => latestOfEach(written, ({ date }) => date), [written]);
  return (
    <>
      <Figures>
        {ATTENDANCE_ORDER.map((status) => (
          <Stat
            key={status}
            label={t(`att_${status}`)}
            value={marks.filter((mark) => mark.status === status).length}
            tone={ATTENDANCE_TONE[status]}
          />
        ))}
      </Figures>
      <CompactList title={t("recent_days")} empty={t("no_attendance")}>
        {marks
          .slice(-10)
          .toReversed()
          .map(({ id, date, status }) => (
            <DetailLine key={id} title={fmtDate(date)}>
              <Badge tone={ATTENDANCE_TONE[status]}>{t(`att_${status}`)}</Badge>
            </DetailLine>
          ))}
      </CompactList>
    </>
  );
}

/** What is left of this year's leave, and every request. */
export function ProfileLeave({ staffId }: { staffId: string }) {
  const t = useStaffT();
  const requests = useOwn(useLeaveRequests(), staffId);
  return (
    <>
      <ul className="grid grid-cols-2 gap-2 sm:grid-cols-3">
        {balances(requests, staffId, Number(todayISO().slice(0, 4))).map(
          ({ type, uncapped, available, used, pending }) => (
            <li key={type} className="rounded-lg bg-soft px-3 py-2">
              <p className="cap">{leaveTypeLabel(t, type)}</p>
              <b>{uncapped ? t("unlimited") : t("n_days_left", { n: available })}</b>
              <p className="small">
                {t("used_n", { n: used })}
                {pending > 0 && ` · ${t("pending_n", { n: pending })}`}
              </p>
            </li>
          ),
        )}
      </ul>
      <CompactList title={t("applications")} empty={t("no_applications")}>
        {requests.map(({ id, type, status, startDate, endDate, reason }) => (
          <DetailLine
            key={id}
            title={
              <>
                <b>{leaveTypeLabel(t, type)}</b> · {fmtDate(startDate)} – {fmtDate(endDate)}
              </>
            }
            sub={reason}
          >
            <Badge tone={leaveTone(status)}>{t(`ls_${status}`)}</Badge>
          </DetailLine>
        ))}
      </CompactList>
    </>
  );
}

/** What the member still has to give back, and every advance. */
export function ProfileAdvances({ staffId, onAdvance }: { staffId: string; onAdvance: () => void }) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const pay = usePayText();
  const advances = useOwn(useAdvances(), staffId);
  const { due } = advanceTotals(advances);

  function stateOf({ id, due: left }: OwedAdvance) {
    if (left === 0) return <Badge tone="green">{t("settled")}</Badge>;
    if (!isOwner) return <Badge tone="amber">{t("pending")}</Badge>;
    return (
      <Btn tone="quiet" className="bg-soft" onClick={() => useBiz.getState().markAdvanceAdjusted(id, true)}>
        {t("mark_settled")}
      </Btn>
    );
  }

  return (
    <>
      <div className="stat-box flex items-center justify-between pe-(--card-pad)">
        <Stat label={t("advance_due")} value={pay(due)} tone={due > 0 ? "amber" : "ink"} />
        {isOwner && <Btn onClick={onAdvance}>{t("give_advance")}</Btn>}
      </div>
      <CompactList title={t("pt_advances")} empty={isOwner ? t("no_advances") : "—"}>
        {advances.map((advance) => (
          <DetailLine
            key={advance.id}
            title={<span className="money">{advanceText(advance)}</span>}
            sub={inOneLine(fmtDate(advance.date), advance.note)}
          >
            {stateOf(advance)}
          </DetailLine>
        ))}
      </CompactList>
    </>
  );
}

/** A list that scrolls by itself once it is long, so that the tabs above it stay in reach. */
function CompactList({ title, empty, children }: { title: string; empty: string; children: ReactNode[] }) {
  return (
    <section>
      <SectionHead title={title} />
      {children.length === 0 ? (
        <p className="empty py-6">{empty}</p>
      ) : (
        <ul
          tabIndex={0}
          aria-label={title}
          className="rows max-h-64 overflow-y-auto rounded-lg border px-3 wrap-anywhere"
        >
          {children}
        </ul>
      )}
    </section>
  );
}
