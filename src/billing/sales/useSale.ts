import { useMemo } from "react";
import { useBiz } from "@/store/useBiz";

/** The sale that a dialog is about, for as long as it is in the books. */
export function useSale(saleId: string) {
  const sales = useBiz((state) => state.sales);
  return useMemo(() => sales.find(({ id }) => id === saleId), [sales, saleId]);
}
