import { inr } from "@/base/money";
import type { Sale } from "@/store/records/sales";

/** What came back of a bill, and what was paid back for it: a bill printed after a return names both. */
export function returnRows({ returned = 0, refunded = 0 }: Pick<Sale, "returned" | "refunded">) {
  const rows: [name: string, amount: number][] = [
    ["Returned", returned],
    ["Refunded", refunded],
  ];
  return rows.filter(([, amount]) => amount > 0).map(([name, amount]): [string, string] => [name, inr(amount)]);
}
