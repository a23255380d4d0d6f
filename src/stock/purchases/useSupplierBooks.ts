import { useMemo } from "react";
import { useShallow } from "zustand/react/shallow";
import { todayISO } from "@/base/dates";
import { roundPaise } from "@/base/money";
import { fyLabelOf } from "@/compliance/shared/taxYear";
import { watch194Q } from "@/compliance/shared/tds";
import type { Supplier } from "@/store/records/parties";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { useBiz } from "@/store/useBiz";

/** All that a supplier's account is made of; the same record until one of the lists changes. */
const useBuying = () =>
  useBiz(
    useShallow(({ suppliers, purchaseBills, supplierPayments, debitNotes, business }) => ({
      suppliers,
      purchaseBills,
      supplierPayments,
      debitNotes,
      business,
    })),
  );

/** What each supplier is owed, and all of them together. Nothing for staff, from whom bills and payments are hidden. */
export function useSupplierBalances() {
  const buying = useBuying();
  const seesCosts = useSeesCosts();
  return useMemo(() => {
    if (!seesCosts) return undefined;
    const owed = (supplier: Supplier) => useBiz.books.supplierLedger(supplier).at(-1)?.balance ?? 0;
    const byId = new Map(buying.suppliers.map((supplier) => [supplier.id, owed(supplier)]));
    return { byId, toPay: roundPaise([...byId.values()].reduce((sum, balance) => sum + Math.max(balance, 0), 0)) };
  }, [buying, seesCosts]);
}

/** The account of one supplier, and how this year's purchases stand with section 194Q when they are near its limit. */
export function useSupplierAccount(supplier: Supplier) {
  const buying = useBuying();
  return useMemo(() => {
    const { purchaseBills, supplierPayments, business } = buying;
    const bills = purchaseBills.filter(({ supplierId }) => supplierId === supplier.id);
    return {
      rows: useBiz.books.supplierLedger(supplier),
      watched: watch194Q(bills, [supplier], supplierPayments, business, fyLabelOf(todayISO())).at(0),
    };
  }, [buying, supplier]);
}
