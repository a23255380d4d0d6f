import { useMemo } from "react";
import { inr } from "@/base/money";
import { Meter } from "@/kit/Ledger";
import { Row } from "@/kit/Row";
import { Figures, Stat } from "@/kit/Stat";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { Sheet } from "../parts/Sheet";
import { menuFigures, shortageOf } from "./kitchen";

/** What sells and what does not, over all bills, and what the kitchen has run out of. */
export function MenuAnalytics() {
  const t = useT();
  const sales = useBiz((state) => state.sales);
  const products = useBiz((state) => state.products);
  const runOut = useBiz((state) => state.ingredients).filter((ingredient) => shortageOf(ingredient) === "OUT");
  const { revenue, averageBill, best, least } = useMemo(() => menuFigures(sales, products), [sales, products]);

  return (
    <>
      <Figures>
        <Stat label="Menu revenue" value={inr(revenue)} sub={`${sales.length} sales`} />
        <Stat label={t("an_avg_bill")} value={inr(averageBill)} />
      </Figures>
      <div className="grid items-start gap-4 lg:grid-cols-2">
        <Sheet title="Bestsellers" none="बिक्री होते ही रैंकिंग आएगी।">
          {best.length > 0 && (
            <ol className="grid gap-4 p-(--card-pad) pt-2">
              {best.map((dish, place) => (
                <li key={dish.key} className="grid gap-1">
                  <p className="flex flex-wrap items-baseline justify-between gap-x-3">
                    <b className="wrap-anywhere">{`#${place + 1} ${dish.name}`}</b>
                    <span className="small">{`${dish.qty} sold · ${inr(dish.revenue)}`}</span>
                  </p>
                  <Meter share={dish.percent / 100} label={dish.name} />
                </li>
              ))}
            </ol>
          )}
        </Sheet>
        {least.length > 0 && (
          <Sheet title="Needs attention (least sold)">
            <ul className="rows">
              {least.map(({ key, name, qty }) => (
                <Row key={key} as="li" title={name} end={`${qty} sold`} />
              ))}
            </ul>
          </Sheet>
        )}
        {runOut.length > 0 && (
          <Sheet title={t("sh_out_of_stock")}>
            <ul className="neg grid gap-1 p-(--card-pad) pt-2 wrap-anywhere">
              {runOut.map(({ id, name }) => (
                <li key={id}>• {name}</li>
              ))}
            </ul>
          </Sheet>
        )}
      </div>
    </>
  );
}
