import { useCallback, useEffect, useMemo, useState } from "react";
import { useToday } from "@/kit/useToday";
import { whenIdle } from "@/platform/whenIdle";
import { ordersInScope, salesmanScope } from "@/store/parties/salesmanScope";
import { useBiz } from "@/store/useBiz";
import { duesWithin, pendingOrders, recentSales, reorderList } from "./lists";
import { weekOf } from "./week";

/** What the dashboard shows. Each figure is worked out again only when its own records, or the date, have changed. */
export function useDashboard() {
  const today = useToday();
  const sales = useBiz((state) => state.sales);
  const creditNotes = useBiz((state) => state.creditNotes);
  const invoices = useBiz((state) => state.invoices);
  const expenses = useBiz((state) => state.expenses);
  const contacts = useBiz((state) => state.contacts);
  const salesOrders = useBiz((state) => state.salesOrders);
  const products = useBiz((state) => state.products);
  const business = useBiz((state) => state.business);
  const staff = useBiz((state) => state.staff);
  const attendance = useBiz((state) => state.attendance);
  const scope = useBiz((state) => salesmanScope(state.session, state.contacts));

  const week = useLagging(
    useCallback(
      () => weekOf({ sales, expenses, creditNotes, invoices, products, business }, today),
      [sales, expenses, creditNotes, invoices, products, business, today],
    ),
  );
  const dues = useLagging(useCallback(() => duesWithin(sales, contacts, scope), [sales, contacts, scope]));
  const recent = useLagging(useCallback(() => recentSales(sales), [sales]));
  const orders = useMemo(
    () => pendingOrders(ordersInScope(salesOrders, contacts, scope)),
    [salesOrders, contacts, scope],
  );
  const reorder = useMemo(() => reorderList(products), [products]);
  const team = useMemo(() => staff.filter(({ status }) => status === "active"), [staff]);
  const marks = useMemo(() => useBiz.books.marks.on(attendance, today), [attendance, today]);
  const absent = marks.filter(({ status }) => status === "absent").length;

  return {
    today,
    week,
    dues,
    recent,
    orders,
    reorder,
    team,
    roster: { size: team.length, marked: marks.length, absent },
    isEmpty: [sales, products, team, dues].every((list) => list.length === 0),
  };
}

/** A figure of all bills. When those of another device come in, the page takes them in first, then each such figure. */
function useLagging<T>(workOut: () => T): T {
  const [known, setKnown] = useState(() => ({ by: workOut, figure: workOut() }));
  useEffect(() => {
    if (known.by === workOut) return;
    let isWanted = true;
    void whenIdle().then(() => isWanted && setKnown({ by: workOut, figure: workOut() }));
    return () => void (isWanted = false);
  }, [known.by, workOut]);
  return known.figure;
}
