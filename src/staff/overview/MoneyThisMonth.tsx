import { useMemo } from "react";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { StackedBar } from "@/kit/StackedBar";
import { Stat } from "@/kit/Stat";
import type { Payroll } from "@/store/staff/payroll";
import { advanceTotals } from "../advances/advances";
import { useStaffT } from "../language/useStaffT";
import type { StaffTab } from "../screen/tabs";
import { useAdvances, useOwnerView, usePayText } from "../screen/useTeam";

interface MoneyThisMonthProps {
  payroll: Payroll;
  onSwitchTab: (tab: StaffTab) => void;
}

/** How much of the month's payroll is paid, and what is out as advances. */
export function MoneyThisMonth({ payroll, onSwitchTab }: MoneyThisMonthProps) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const pay = usePayText();
  const advances = useAdvances();
  const { due, open } = useMemo(() => advanceTotals(advances), [advances]);
  const { paidAmount, net } = payroll;
  return (
    <Card as="section" aria-label={t("money_month")}>
      <SectionHead title={t("money_month")} />
      <div className="grid grid-cols-1 gap-4">
        <Stat className="p-0" label={t("paid_so_far")} value={pay(paidAmount)} suffix={isOwner && `/ ${inr(net)}`}>
          <StackedBar parts={[{ value: paidAmount, color: "var(--chart-1)" }]} total={net} />
        </Stat>
        <Stat
          className="p-0"
          label={t("advances_out")}
          value={pay(due)}
          tone="amber"
          suffix={isOwner && t("n_open_adv", { n: open })}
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
