import { Wallet } from "lucide-react";
import { memo, useMemo, useState } from "react";
import { fmtDate, monthISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { idOf } from "@/base/lists";
import { inr } from "@/base/money";
import { Card, SectionHead } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { Meter } from "@/kit/Ledger";
import { Money } from "@/kit/Money";
import { MonthStepper } from "@/kit/MonthField";
import { PageHead } from "@/kit/PageHead";
import { PageList } from "@/kit/PageList";
import { RecordRow } from "@/kit/RecordRow";
import { RemoveButton } from "@/kit/RemoveButton";
import { Select } from "@/kit/Select";
import { categoryKey } from "@/language/categoryKey";
import { named } from "@/language/named";
import { useT } from "@/language/useT";
import type { Expense } from "@/store/records/money";
import { useBiz } from "@/store/useBiz";
import { NewExpense } from "./NewExpense";
import { RecurringBills } from "./RecurringBills";
import { breakdown, CATEGORY_OPTIONS, latestFirst, spentIn, totalOf } from "./spending";

const FILTERS = [{ value: "All", label: "all" }, ...CATEGORY_OPTIONS];

/** The page of expenses: the bills that come again, and one month of spending. */
export function ExpensesScreen() {
  const t = useT();
  const expenses = useBiz((state) => state.expenses);
  const [month, setMonth] = useState(monthISO);
  const [filter, setFilter] = useState("All");
  const spent = useMemo(() => spentIn(expenses, month), [expenses, month]);
  const shown = useMemo(
    () => latestFirst(spent.filter(({ category }) => filter === "All" || category === filter)),
    [spent, filter],
  );

  return (
    <>
      <PageHead
        title={t("ex_title")}
        sub={`${spent.length} entries · ${inr(totalOf(spent))} this month.`}
        action={<NewExpense month={month} />}
      />
      <RecurringBills />
      <div className="grid grid-cols-[2fr_1fr] items-start gap-2 sm:max-w-sm">
        <MonthStepper label={t("month")} value={month} onChange={setMonth} />
        <Select aria-label={t("category")} value={filter} onChange={setFilter} options={named(FILTERS, t)} />
      </div>
      <div className="flex flex-col gap-4 lg:flex-row-reverse lg:items-start">
        {spent.length > 0 && <WhereItWent month={month} spent={spent} />}
        <div className="min-w-0 flex-1">
          <PageList
            items={shown}
            keyOf={idOf}
            label={t("ex_title")}
            rowHeights={[63, 63]}
            empty={<Empty icon={<Wallet />} title={t("ex_none")} sub={t("ex_none_sub")} />}
          >
            {(expense) => <ExpenseRow expense={expense} />}
          </PageList>
        </div>
      </div>
    </>
  );
}

function WhereItWent({ month, spent }: { month: string; spent: readonly Expense[] }) {
  const t = useT();
  return (
    <Card as="section" className="lg:w-72">
      <SectionHead title={`Where it went · ${month}`} />
      <ul className="grid gap-3 text-sm">
        {breakdown(spent).map(({ category, total, percent }) => (
          <li key={category} className="min-w-0">
            <p className="mb-1 flex justify-between gap-3">
              <span className="cut">{t(categoryKey(category))}</span>
              <Money value={total} />
            </p>
            <Meter label={t(categoryKey(category))} share={percent / 100} />
          </li>
        ))}
      </ul>
    </Card>
  );
}

const ExpenseRow = memo(function ExpenseRow({ expense }: { expense: Expense }) {
  const { id, date, category, amount, mode, note, assetId } = expense;
  const t = useT();
  const assetName = useBiz((state) => assetId && state.assets.find((asset) => asset.id === assetId)?.name);
  return (
    <RecordRow
      title={t(categoryKey(category))}
      facts={inOneLine(fmtDate(date), mode?.toUpperCase(), note || assetName)}
      figure={<b>− {inr(amount)}</b>}
      end={
        <RemoveButton
          tone="icon"
          label={t("ex_delete")}
          question={`Delete the ${inr(amount)} of ${fmtDate(date)}?`}
          onRemove={() => useBiz.getState().deleteExpense(id)}
        />
      }
    />
  );
});
