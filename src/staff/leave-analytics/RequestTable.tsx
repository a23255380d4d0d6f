import { ArrowUpDown } from "lucide-react";
import { memo } from "react";
import { cn } from "@/base/classNames";
import { fmtDate } from "@/base/dates";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Ledger } from "@/kit/Ledger";
import type { TextKey } from "@/language/texts";
import { useT } from "@/language/useT";
import { leaveTone } from "../screen/statuses";
import type { LeaveRow, SortKey } from "./leaveRows";

export interface Order {
  key: SortKey;
  dir: "asc" | "desc";
}

const ON_A_PAGE = 25;
const SORTABLE: readonly [SortKey, TextKey][] = [
  ["name", "la_col_employee"],
  ["department", "la_col_department"],
  ["type", "lv_type"],
  ["startDate", "la_col_dates"],
  ["days", "la_col_days"],
  ["appliedOn", "lv_applied"],
  ["status", "la_col_status"],
];

interface RequestTableProps {
  rows: readonly LeaveRow[];
  order: Order;
  onOrder: (order: Order) => void;
  /** Counted from 0. Beyond the last page, the last one shows. */
  page: number;
  onPage: (page: number) => void;
}

/** The requests, a page at a time. A column's head sorts by it. */
export function RequestTable({ rows, order, onOrder, page, onPage }: RequestTableProps) {
  const t = useT();
  const pages = Math.ceil(rows.length / ON_A_PAGE);
  const current = Math.min(page, pages - 1);
  const isRising = order.dir === "asc";

  const columns = SORTABLE.map(([key, label]) => ({
    figure: key === "days",
    ...(key === order.key && { sorted: isRising ? ("ascending" as const) : ("descending" as const) }),
    label: (
      <button
        type="button"
        className="-my-2 inline-flex min-h-(--control) items-center gap-1 [text-transform:inherit] hover:text-ink"
        onClick={() => onOrder({ key, dir: key === order.key && isRising ? "desc" : "asc" })}
      >
        {t(label)}
        {key === order.key && <ArrowUpDown className={cn("i-s", isRising && "-scale-y-100")} />}
      </button>
    ),
  }));

  return (
    <>
      <div className="-mx-(--card-pad) whitespace-nowrap">
        <Ledger label={t("la_detail")} columns={[...columns, { label: t("la_col_decided_by") }]}>
          {rows.slice(current * ON_A_PAGE, (current + 1) * ON_A_PAGE).map((row) => (
            <Line key={row.request.id} row={row} />
          ))}
        </Ledger>
      </div>
      {pages > 1 && (
        <div className="mt-3 flex items-center justify-between gap-3 sm:justify-end">
          <Btn tone="ghost" disabled={current === 0} onClick={() => onPage(current - 1)}>
            {t("la_prev")}
          </Btn>
          <output className="small">{`${current + 1} / ${pages}`}</output>
          <Btn tone="ghost" disabled={current === pages - 1} onClick={() => onPage(current + 1)}>
            {t("la_next")}
          </Btn>
        </div>
      )}
    </>
  );
}

/** A key in the search draws only the lines that are new. */
const Line = memo(function Line({ row }: { row: LeaveRow }) {
  const t = useT();
  return (
    <tr>
      <td className="font-semibold">{row.name}</td>
      <td>{row.department}</td>
      <td>{t(`lv_${row.type}`)}</td>
      <td>{fmtDate(row.startDate) + (row.endDate === row.startDate ? "" : ` – ${fmtDate(row.endDate)}`)}</td>
      <td className="n">{row.daysInWindow}</td>
      <td>{fmtDate(row.appliedOn)}</td>
      <td>
        <Badge tone={leaveTone(row.status)}>{t(`lv_${row.status}`)}</Badge>
      </td>
      <td>{row.decidedByName || "-"}</td>
    </tr>
  );
});
