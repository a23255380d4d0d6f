import { Users } from "lucide-react";
import { useMemo } from "react";
import { cn } from "@/base/classNames";
import { monthISO } from "@/base/dates";
import { inr } from "@/base/money";
import { Card } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { Ledger } from "@/kit/Ledger";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { salesmanName } from "./orderBook";
import { salesmenSummary } from "./salesmen";

/** This month of every salesman, side by side. */
export function SalesmenTab() {
  const t = useT();
  const contacts = useBiz((state) => state.contacts);
  const sales = useBiz((state) => state.sales);
  const salesOrders = useBiz((state) => state.salesOrders);
  const staff = useBiz((state) => state.staff);
  const month = monthISO();
  const rows = useMemo(
    () => salesmenSummary({ contacts, sales, salesOrders }, useBiz.books, month),
    [contacts, sales, salesOrders, month],
  );
  if (rows.length === 0) {
    return (
      <Empty
        icon={<Users />}
        title="No salesman set yet"
        sub="In CRM → Khata, open a party and choose its salesman. Their orders, billing and collection then add up here."
      />
    );
  }

  const orders = `Orders (${month.slice(5)}/${month.slice(0, 4)})`;
  const figures = ["Parties", orders, t("db_billed"), t("collected_word"), "Due now", t("db_pending_orders")];
  return (
    <>
      <Card pad="none">
        <Ledger
          label="Salesmen"
          columns={[{ label: "Salesman" }, ...figures.map((label) => ({ label, figure: true }))]}
        >
          {rows.map((row) => (
            <tr key={row.id}>
              <td className="font-semibold whitespace-nowrap">
                {row.id ? (salesmanName(staff, row.id) ?? "Former staff") : "No salesman"}
              </td>
              <td className="n">{row.parties || "–"}</td>
              <td className="n">{row.orders > 0 ? `${row.orders} · ${inr(row.orderValue)}` : "–"}</td>
              <td className="n">{inr(row.billed)}</td>
              <td className="n pos">{inr(row.collected)}</td>
              <td className={cn("n", row.due > 0 && "neg")}>{inr(row.due)}</td>
              <td className="n">{row.pending || "–"}</td>
            </tr>
          ))}
        </Ledger>
      </Card>
      <p className="small">Billed and collected are this month, for the parties each salesman looks after.</p>
    </>
  );
}
