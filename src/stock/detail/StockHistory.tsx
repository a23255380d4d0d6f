import { ArrowDown, ArrowUp } from "lucide-react";
import { fmtDate } from "@/base/dates";
import { SectionHead } from "@/kit/Card";
import { DetailLine } from "@/kit/DetailSheet";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { STOCK_LOG_LIMIT } from "@/store/stock/stockMoves";
import { fmtQty, measuredThen } from "@/store/stock/units";
import { moveLabel } from "./itemHistory";

/** Why the stock of an item is what it is, the newest move first. */
export function StockHistory({ item }: { item: Product }) {
  const t = useT();
  const moves = (item.stockLog ?? []).toReversed();
  const isFull = moves.length >= STOCK_LOG_LIMIT;

  return (
    <section>
      <SectionHead title={t("dt_stock_history")} sub={isFull && `Last ${STOCK_LOG_LIMIT} movements`} />
      {moves.length === 0 && <p className="small">{t("dt_no_moves")}</p>}
      <ul className="rows">
        {moves.map((move, at) => (
          // A log only grows at its front; two moves of one minute may be alike.
          <DetailLine
            key={moves.length - at}
            start={move.delta > 0 ? <ArrowUp className="i-s pos" /> : <ArrowDown className="i-s neg" />}
            title={
              <b>
                {t(moveLabel(move))}
                {move.delta !== 0 &&
                  ` ${move.delta > 0 ? "+" : "−"}${fmtQty(Math.abs(move.delta), measuredThen(item, move))}`}
              </b>
            }
            sub={`${fmtDate(move.date)} ${move.time ?? ""}${move.note ? ` · ${move.note}` : ""}`}
          >
            <span className="muted">→ {fmtQty(move.after, measuredThen(item, move))}</span>
          </DetailLine>
        ))}
      </ul>
      {isFull && (
        <p className="small mt-2">
          Only the last {STOCK_LOG_LIMIT} movements are kept on each item, so older ones are not shown here. Full sales
          history is always in Sales.
        </p>
      )}
    </section>
  );
}
