import { addDays } from "@/base/dates";
import type { Asset } from "@/store/records/money";
import type { Shop } from "./shop";

/** What the shop owns; the tempo's insurance is nearly due, and one asset was sold. */
export function someAssets({ date, today, later }: Shop): Asset[] {
  const inUse = { boughtOn: date, method: "wdv", status: "active" } as const;
  const papers = { regNo: "MH12AB4821", due: { insurance: addDays(today, 10), puc: addDays(today, 90) } };
  const sold = { status: "sold", disposedOn: later(400), saleAmount: 9000 } as const;
  return [
    { ...inUse, id: "ast_0", name: "Delivery tempo", category: "vehicle", cost: 640_000, rate: 15, ...papers },
    { ...inUse, id: "ast_1", name: "Steel racks", category: "furniture", cost: 85_000, rate: 10 },
    { ...inUse, id: "ast_2", name: "Counter computer", category: "computer", cost: 42_000, rate: 40 },
    { ...inUse, id: "ast_3", name: "Platform scale", category: "machinery", cost: 16_500, rate: 15, ...sold },
  ];
}
