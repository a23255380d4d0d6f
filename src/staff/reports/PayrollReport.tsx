import { Badge } from "@/kit/Badge";
import { CountStat } from "@/kit/CountUp";
import { Figures } from "@/kit/Stat";
import type { Payroll } from "@/store/staff/payroll";
import { useStaffT } from "../language/useStaffT";
import { lessText, waysPaid } from "../payroll/payment";
import { AdvanceCut } from "../payroll/PayrollHead";
import { MoneyStat } from "../screen/MoneyStat";
import { useOwnerView, usePayText } from "../screen/useTeam";
import { Who } from "../screen/Who";
import { ReportList } from "./ReportParts";

/** What the team got for a month, and who still waits. */
export function PayrollReport({ payroll, period }: { payroll: Payroll; period: string }) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const pay = usePayText();
  const { rows, paidCount } = payroll;
  return (
    <>
      <Figures>
        <MoneyStat label={t("net_payout")} value={payroll.net} sub={period} />
        <MoneyStat label={t("gross")} value={payroll.gross} tone="green" sub={t("from_attendance")} />
        <AdvanceCut value={payroll.advance} />
        {isOwner && (
          <CountStat
            label={t("paid")}
            value={paidCount}
            suffix={`/ ${rows.length}`}
            sub={t("n_people_left", { n: rows.length - paidCount })}
          />
        )}
      </Figures>
      <ReportList
        title={t("payroll_ledger")}
        sub={period}
        rows={rows}
        keyOf={({ member }) => member.id}
        empty={{ title: t("no_data"), sub: t("empty_team_sub") }}
      >
        {({ member, gross, advance, net, paid, payments }) => (
          <div className="row">
            <Who member={member} size={36}>
              {pay(gross)}
              {advance !== 0 && ` ${lessText(advance)}`}
            </Who>
            <div className="flex items-end gap-x-3 max-sm:flex-col sm:items-center">
              <p className="text-end">
                <b className="money">{pay(net)}</b>
                {isOwner && (
                  <span className="small block whitespace-pre-line">
                    {waysPaid(payments).join("\n") || t("not_paid_yet")}
                  </span>
                )}
              </p>
              {isOwner && (
                <Badge className="min-w-11 justify-center" tone={paid ? "green" : "amber"}>
                  {t(paid ? "paid" : "due")}
                </Badge>
              )}
            </div>
          </div>
        )}
      </ReportList>
    </>
  );
}
