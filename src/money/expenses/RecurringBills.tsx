import { Trash2 } from "lucide-react";
import { cn } from "@/base/classNames";
import { recurDue } from "@/base/recurring";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Money } from "@/kit/Money";
import { onFirstClick } from "@/kit/onFirstClick";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useToday } from "@/kit/useToday";
import { useT } from "@/language/useT";
import type { RecurringBill } from "@/store/records/money";
import { useBiz } from "@/store/useBiz";
import { NewRecurringBill } from "./NewRecurringBill";
import { dueLine } from "./recurringDraft";

const LOOKS = {
  overdue: { row: "bg-neg-soft", line: "neg" },
  due: { row: "bg-warn-soft", line: "warn" },
  paid: { row: "", line: "pos" },
  upcoming: { row: "", line: "" },
};

/** Rent, wages and the like: when each is due, and one tap that turns it into an expense. */
export function RecurringBills() {
  const t = useT();
  const bills = useBiz((state) => state.recurring);
  const active = bills.filter((bill) => bill.active).length;
  return (
    <Card as="section" pad="none">
      <SectionHead title={`Recurring bills (${active} active)`} action={<NewRecurringBill />} />
      {bills.length === 0 ? (
        <p className="small px-(--card-pad) pb-4">
          Rent, stock, salaries — set once, get reminded before every due date.
        </p>
      ) : (
        <ul className="rows" aria-label={t("recurring_bills")}>
          {bills.map((bill) => (
            <BillRow key={bill.id} bill={bill} />
          ))}
        </ul>
      )}
    </Card>
  );
}

function BillRow({ bill }: { bill: RecurringBill }) {
  const t = useT();
  const { id, label, freq, amount, active } = bill;
  const { payRecurring, updateRecurring, deleteRecurring } = useBiz.getState();
  const { book, busy } = useBooking();
  const due = useHeld(recurDue(bill, useToday()), busy);
  const look = LOOKS[due.state];

  const write = () => {
    payRecurring(id, due.periodKey, due.dueDate);
    return true;
  };

  return (
    <li className={cn("row", active && look.row)}>
      {active ? (
        <div className="min-w-0 flex-1 items-center justify-between gap-3 sm:flex">
          <p className="wrap-anywhere">
            <b>{label}</b> <span className="text-ink-2">· {freq}</span>
            <span className={cn("block text-xs", look.line || "muted")}>{dueLine(due)}</span>
          </p>
          <Money value={amount} />
        </div>
      ) : (
        <p className="muted flex-1 wrap-anywhere">{label}</p>
      )}
      {/* Pause and Resume share the last place, so that a second tap on one cannot delete the bill.
          The second half of a double click may also land on the bill that has moved up. */}
      <div className="flex items-center justify-end gap-1 sm:min-w-36 sm:gap-2">
        {active && (due.state === "due" || due.state === "overdue") && (
          <Btn tone="ghost" busy={busy} onClick={onFirstClick(() => book({ write }))}>
            {t("pay")}
          </Btn>
        )}
        {!active && (
          <Btn tone="icon" aria-label="Delete recurring" onClick={() => deleteRecurring(id)}>
            <Trash2 />
          </Btn>
        )}
        <Btn tone="quiet" onClick={onFirstClick(() => updateRecurring(id, { active: !active }))}>
          {active ? "Pause" : "Resume"}
        </Btn>
      </div>
    </li>
  );
}
