import { Search, Users } from "lucide-react";
import { useMemo, useState } from "react";
import { monthISO } from "@/base/dates";
import { ShareSheet, type ShareSpec } from "@/documents/share/ShareSheet";
import { Empty } from "@/kit/Empty";
import { ListTools, PageList } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import { Segmented } from "@/kit/Segmented";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { useStaffT } from "../language/useStaffT";
import { PayDialog } from "./PayDialog";
import { PayHeads, PayLine } from "./PayLine";
import { findPayRows, type PayFilter } from "./payment";
import { PayrollHead } from "./PayrollHead";
import { salarySlipShare } from "./slipShare";
import { usePayroll } from "./usePayroll";

/** A month's salaries: what each member gets, paying it, and the slip. */
export function PayrollTab({ onOpenAdvanceModal }: { onOpenAdvanceModal: (staffId: string) => void }) {
  const t = useStaffT();
  const appT = useT();
  const business = useBiz((state) => state.business);
  const [month, setMonth] = useState(() => monthISO());
  const [search, setSearch] = useState("");
  const [filter, setFilter] = useState<PayFilter>("all");
  const [payeeId, setPayeeId] = useState("");
  const [shared, setShared] = useState<ShareSpec | null>(null);

  const payroll = usePayroll(month);
  const { rows, dueCount, paidCount } = payroll;
  const shown = useMemo(() => findPayRows(rows, search, filter), [rows, search, filter]);
  const paying = rows.find(({ member }) => member.id === payeeId);
  const empty =
    rows.length === 0 ? (
      <Empty icon={<Users />} title={appT("sal_no_staff")} sub={appT("sal_no_staff_sub")} />
    ) : (
      <Empty icon={<Search />} title={t("no_match")} sub={t("no_match_sub")} />
    );

  return (
    <>
      <PayrollHead payroll={payroll} month={month} onMonth={setMonth} />
      <ListTools>
        <Segmented
          label={t("tab_salary")}
          className="seg-light"
          value={filter}
          onChange={setFilter}
          options={[
            { value: "all", label: t("f_all"), badge: rows.length || undefined },
            { value: "unpaid", label: t("to_pay"), badge: dueCount || undefined, urgent: true },
            { value: "paid", label: t("paid"), badge: paidCount || undefined },
          ]}
        />
        <SearchInput placeholder={t("search_staff")} className="scroll-mt-28" value={search} onChange={setSearch} />
      </ListTools>
      <div className="payroll">
        {shown.length > 0 && <PayHeads />}
        <PageList
          label={t("tab_salary")}
          items={shown}
          keyOf={({ member }) => member.id}
          rowHeights={[163, 57]}
          empty={empty}
        >
          {(pay) => (
            <PayLine
              slip={{ month, pay, business }}
              onPay={() => setPayeeId(pay.member.id)}
              onShare={() => setShared(salarySlipShare({ month, pay, business }, t("slip"), appT))}
              onOpenAdvances={() => onOpenAdvanceModal(pay.member.id)}
            />
          )}
        </PageList>
      </div>
      {paying && <PayDialog slip={{ month, pay: paying, business }} onClose={() => setPayeeId("")} />}
      <ShareSheet open={shared !== null} spec={shared} onClose={() => setShared(null)} />
    </>
  );
}
