import { Download } from "lucide-react";
import { useMemo, useState } from "react";
import { todayISO } from "@/base/dates";
import { inr } from "@/base/money";
import { tdsByCustomers, tdsOnSuppliers } from "@/compliance/shared/tds";
import { Btn } from "@/kit/Btn";
import { Select } from "@/kit/Select";
import { Figures, Stat } from "@/kit/Stat";
import { toast } from "@/kit/Toaster";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { platform, useBiz } from "@/store/useBiz";
import { TdsCard } from "./TdsCard";
import { byMonth, byQuarter, recentYears, tdsCsv, tdsTotal } from "./tdsYear";
import { Watch194Q } from "./Watch194Q";

/** The tax deducted at source in one financial year: what to claim, and what to deposit. */
export function TdsTab() {
  const sales = useBiz((state) => state.sales);
  const contacts = useBiz((state) => state.contacts);
  const payments = useBiz((state) => state.supplierPayments);
  const suppliers = useBiz((state) => state.suppliers);
  const businessName = useBiz((state) => state.business.name);
  const seesPayments = useSeesCosts();
  const years = recentYears(todayISO());
  const [year, setYear] = useState(years[0]);
  const byCustomers = useMemo(() => tdsByCustomers(sales, contacts, year), [sales, contacts, year]);
  const byUs = useMemo(() => tdsOnSuppliers(payments, suppliers, year), [payments, suppliers, year]);

  function save() {
    platform.files.download(`tds-${year}.csv`, tdsCsv(year, businessName, byCustomers, byUs));
    if (!seesPayments) toast("Saved. The TDS that the owner deducted is missing: only the owner can save it.");
  }

  return (
    <>
      <div className="flex justify-between gap-2">
        <Select
          aria-label="Financial year"
          value={year}
          onChange={setYear}
          options={years.map((value) => ({ value, label: `FY ${value}` }))}
        />
        <Btn tone="ghost" disabled={byCustomers.length + byUs.length === 0} onClick={save}>
          <Download />
          CSV for CA
        </Btn>
      </div>
      <Figures className="max-sm:grid-cols-1">
        <Stat label="Customers deducted" value={inr(tdsTotal(byCustomers))} sub="Claim in your ITR" tone="pos" />
        <Stat
          label="You deducted"
          value={seesPayments ? inr(tdsTotal(byUs)) : "—"}
          sub={seesPayments ? "Deposit to the government" : "Only the owner sees this"}
        />
      </Figures>
      <TdsCard
        title="TDS deducted by your customers"
        lines={byQuarter(byCustomers)}
        note="Match these against Form 26AS / AIS on the income-tax portal. A missing entry means the party has not filed it: ask them before you claim it."
        none='None this year. When a party pays less because they cut TDS, open their khata, take the payment and add "TDS deducted by the party".'
      />
      {seesPayments && (
        <TdsCard
          title="TDS you deducted from suppliers"
          lines={byMonth(byUs)}
          note="Pay with challan ITNS 281 by the date shown, and file Form 26Q every quarter. This app does not track the deposit itself."
          none='None this year. When you pay a supplier and keep back TDS, add "TDS you deducted" on the payment in their khata.'
        />
      )}
      <Watch194Q year={year} />
    </>
  );
}
