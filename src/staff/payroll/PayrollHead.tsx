import { addMonths } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { StackedBar } from "@/kit/StackedBar";
import { Figures } from "@/kit/Stat";
import type { Payroll } from "@/store/staff/payroll";
import { useBiz } from "@/store/useBiz";
import { monthTitle } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { PastMonthStepper } from "../screen/DateStepper";
import { MoneyStat } from "../screen/MoneyStat";
import { useOwnerView } from "../screen/useTeam";
import { lessText } from "./payment";
import { usePayroll } from "./usePayroll";

interface PayrollHeadProps {
  payroll: Payroll;
  month: string;
  onMonth: (month: string) => void;
}

/** The month, how far it is paid, and its four figures. */
export function PayrollHead({ payroll, month, onMonth }: PayrollHeadProps) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const lang = useBiz((state) => state.lang);
  const { rows, net, advance, paidAmount, paidCount, dueAmount, dueCount } = payroll;
  return (
    <>
      <Card className="grid grid-cols-1 gap-2">
        <div className="flex justify-between gap-2 max-sm:flex-col sm:items-center">
          <div>
            <p className="cap">{t("payroll_for")}</p>
            <h2 className="title">{monthTitle(month, lang)}</h2>
          </div>
          <PastMonthStepper value={month} onChange={onMonth} />
        </div>
        {isOwner && (
          <>
            <p className="small flex flex-wrap justify-between gap-x-3">
              <span>{t("n_of_paid", { a: paidCount, b: rows.length })}</span>
              <span>
                <b className="text-ink">{inr(paidAmount)}</b> / {inr(net)}
              </span>
            </p>
            <StackedBar parts={[{ value: paidAmount, color: "var(--chart-1)" }]} total={net} />
            <LeftBefore month={addMonths(month, -1)} onMonth={onMonth} />
          </>
        )}
      </Card>
      <Figures>
        <MoneyStat label={t("net_payout")} value={net} sub={t("n_staff", { n: rows.length })} />
        <MoneyStat
          label={t("paid")}
          value={paidAmount}
          tone="green"
          sub={t("n_people", { n: rows.filter(({ payments }) => payments.length > 0).length })}
        />
        <MoneyStat
          label={t("to_pay")}
          value={dueAmount}
          tone={dueAmount > 0 ? "amber" : "ink"}
          sub={t("n_people", { n: dueCount })}
        />
        <AdvanceCut value={advance} />
      </Figures>
    </>
  );
}

/** Leads to wages that are left from the month before: a week may end in the next one. */
function LeftBefore({ month, onMonth }: Pick<PayrollHeadProps, "month" | "onMonth">) {
  const t = useStaffT();
  const lang = useBiz((state) => state.lang);
  const { rows, dueAmount, dueCount } = usePayroll(month);
  const unearned = roundPaise(sumOf(rows, (row) => row.unearned.amount));
  // An advance may take all of them: unpaid, they would not lower it.
  if (dueCount === 0 && unearned === 0) return null;
  return (
    <Btn tone="quiet" className="warn justify-self-start bg-warn-soft" onClick={() => onMonth(month)}>
      {inOneLine(
        monthTitle(month, lang),
        dueCount > 0 && `${t("to_pay")} ${inr(dueAmount)}`,
        unearned !== 0 && `${t("adv_deducted")} ${lessText(unearned)}`,
      )}
    </Btn>
  );
}

/** All advances that a month's salaries are cut by. */
export function AdvanceCut({ value }: { value: number }) {
  const t = useStaffT();
  return (
    <MoneyStat label={t("adv_deducted")} value={value} tone={value > 0 ? "red" : "ink"} sub={t("auto_from_pay")} />
  );
}
