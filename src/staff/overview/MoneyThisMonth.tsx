import { useMemo } from "react";
import { inr, roundPaise } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { StackedBar } from "@/kit/StackedBar";
import { Stat } from "@/kit/Stat";
import type { SalaryRecord } from "@/store/records/staff";
import { useBiz } from "@/store/useBiz";
import { advanceTotals } from "../advances/advances";
import { useStaffT } from "../language/useStaffT";
import type { StaffTab } from "../screen/tabs";

interface MoneyThisMonthProps {
  /** This month's payments. */
  paid: readonly SalaryRecord[];
  /** What the month comes to so far. */
  projected: number;
  onSwitchTab: (tab: StaffTab) => void;
}

/** How much of the month's payroll is paid, and what is out as advances. */
export function MoneyThisMonth({ paid, projected, onSwitchTab }: MoneyThisMonthProps) {
  const t = useStaffT();
  const advances = useBiz((state) => state.advances);
  const { due, open } = useMemo(() => advanceTotals(advances), [advances]);
  const paidSum = roundPaise(paid.reduce((sum, { net }) => sum + net, 0));
  return (
    <Card as="section" aria-label={t("money_month")}>
      <SectionHead title={t("money_month")} />
      <div className="grid grid-cols-1 gap-4">
        <Stat className="p-0" label={t("paid_so_far")} value={inr(paidSum)} suffix={`/ ${inr(projected)}`}>
          <StackedBar parts={[{ value: paidSum, color: "var(--chart-1)" }]} total={Math.max(projected, paidSum)} />
        </Stat>
        <Stat
          className="p-0"
          label={t("advances_out")}
          value={inr(due)}
          tone="amber"
          suffix={t("n_open_adv", { n: open })}
        />
        <div className="grid grid-cols-2 gap-2">
          <Btn tone="ghost" onClick={() => onSwitchTab("advances")}>
            {t("give_advance")}
          </Btn>
          <Btn tone="ghost" onClick={() => onSwitchTab("salary")}>
            {t("run_payroll")}
          </Btn>
        </div>
      </div>
    </Card>
  );
}
