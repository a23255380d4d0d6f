import { perPage } from "@/base/perPage";
import type { Sale } from "../records/sales";
import { saleBalance } from "./dues";

/** The bills that are not paid, page by page of the list, each with what is open on it. */
export const openBills = perPage((page: readonly Sale[]) =>
  page.map((sale) => ({ sale, balance: saleBalance(sale) })).filter(({ balance }) => balance > 0),
);
