import type { ReactNode } from "react";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { Facts } from "@/kit/DetailSheet";
import { useT } from "@/language/useT";
import { saleBalance } from "@/store/parties/dues";
import type { Sale } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { OwnerMoney } from "./OwnerMoney";
import { soldWhen } from "./saleTexts";

type Fact = readonly [name: string, value: ReactNode, tone?: string];

/** All about one sale: its goods, what it earned, how it was paid. */
export function SaleDetails({ sale, profit }: { sale: Sale; profit: number }) {
  const t = useT();
  const facts: Fact[] = [
    ...useGoods(sale),
    [t("cost_word"), <OwnerMoney key="cost" value={sale.cost} />],
    [t("profit"), <OwnerMoney key="profit" value={profit} isGain />],
    [`${t("date")} & ${t("time")}`, soldWhen(sale)],
    [t("payment_word"), sale.mode.toUpperCase()],
  ];
  if (sale.note) facts.push([t("note"), sale.note]);
  if (sale.mode === "credit") {
    const { collectedDate: date, collectedMode: mode } = sale;
    const collected =
      t("collected_word") + (date ? ` · ${fmtDate(date)}` : "") + (mode ? ` (${mode.toUpperCase()})` : "");
    if (saleBalance(sale) > 0) facts.push([t("status"), t("pending"), "neg"]);
    // Nothing was collected of goods that came back before they were paid.
    else if (sale.collected) facts.push([t("status"), collected, "pos"]);
  }
  return <Facts lines={facts} />;
}

/** The lines of a sale. An older one has none and names one product at most. */
function useGoods({ lines, productId, qty, amount }: Sale): Fact[] {
  const t = useT();
  const name = useBiz(({ products }) => products.find(({ id }) => id === productId)?.name);
  if (lines?.length) return lines.map((line) => [`${line.name} × ${line.qty}`, inr(line.qty * line.price)]);

  const item: Fact = [
    t("item_word"),
    productId ? (name ?? t("deleted_item")) : `${t("manual_word")} ${t("sales_word")}`,
  ];
  return qty ? [item, [`${t("qty")} × ${t("rate")}`, `${qty} × ${inr(amount / qty)}`]] : [item];
}
