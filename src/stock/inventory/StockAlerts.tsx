/*
 * Warns above the list about goods that are out or low and about batches that have expired or soon
 * will. Both halves read figures that useInventory has worked out from all products, so the chosen
 * filter doesn't change them. The reorder half answers a click by switching the list's status, the
 * expiry half by opening the product.
 */
import { CalendarClock, TriangleAlert } from "lucide-react";
import { useState } from "react";
import { counted } from "@/base/counted";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { onFirstClick } from "@/kit/onFirstClick";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { fmtExpiry } from "@/store/stock/expiry";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import type { Inventory } from "./useInventory";

const SHOWN = 6;

interface StockAlertsProps {
  inventory: Inventory;
  onOpen: (productId: string) => void;
}

/** What to reorder, and what to sell before it expires. */
export function StockAlerts({ inventory, onOpen }: StockAlertsProps) {
  const { value, expiring } = inventory;
  const isShort = value.out + value.low > 0;
  // With nothing to warn of, not even the empty card is drawn.
  if (!isShort && expiring.length === 0) return null;
  // The "|| undefined" leaves data-both off altogether; React would write a false out as the text
  // "false", and a selector for the bare attribute would still match.
  return (
    <div className="card pad-none alerts" data-both={(isShort && expiring.length > 0) || undefined}>
      {isShort && <ReorderAlert inventory={inventory} />}
      {expiring.length > 0 && <ExpiryAlert expiring={expiring} onOpen={onOpen} />}
    </div>
  );
}

function ReorderAlert({ inventory: { value, change } }: { inventory: Inventory }) {
  const t = useT();
  const { out, low, blockedCost } = value;
  // A count of 0 drops both its part of the heading and its button. The buttons change just the
  // status, so a search or category stays in force.
  return (
    <section>
      <TriangleAlert />
      <div>
        <b>{inOneLine(out > 0 && fill(t("sh_out_of_n"), { n: out }), low > 0 && fill(t("sh_low_of_n"), { n: low }))}</b>
        <p>{blockedCost > 0 ? fill(t("sh_at_reorder"), { amount: inr(blockedCost) }) : t("iv_reorder_tip")}</p>
        <p className="alerts-see">
          {out > 0 && (
            <button type="button" onClick={() => change({ status: "out" })}>
              {t("sh_see_out")}
            </button>
          )}
          {low > 0 && (
            <button type="button" onClick={() => change({ status: "low" })}>
              {t("sh_see_low")}
            </button>
          )}
        </p>
      </div>
    </section>
  );
}

function ExpiryAlert({ expiring, onOpen }: { expiring: Inventory["expiring"]; onOpen: (productId: string) => void }) {
  // Opens one way: nothing sets it back while the alert stays mounted.
  const [showsAll, setShowsAll] = useState(false);
  const gone = expiring.filter(({ expired }) => expired).length;
  // Everything not yet expired counts as soon. The 30 days in the text below are mere words;
  // expiringBatches decides which batches come in, so the two have to agree.
  const soon = expiring.length - gone;
  const seesCosts = useSeesCosts();
  // Covers all batches, also those behind the button, and takes a missing cost as 0. Seven batches
  // of 5 at a cost of 10 come to 350.
  const worth = expiring.reduce((sum, { p, b }) => sum + b.qty * (p.cost ?? 0), 0);
  // The button for the rest needs more than SHOWN batches: six show without it, seven show six and
  // "See all 7".
  return (
    <section>
      <CalendarClock />
      <div>
        <b>
          {inOneLine(
            gone > 0 && `${counted(gone, "batch", "batches")} expired`,
            soon > 0 && `${soon} expire within 30 days`,
          )}
        </b>
        <p>
          {seesCosts && `${inr(worth)} of stock at cost. `}Sell it first, return it to the supplier, or write it off.
        </p>
        <ul className="alerts-lots">
          {expiring.slice(0, showsAll ? expiring.length : SHOWN).map(({ p, b, expired }) => (
            <li key={`${p.id} ${b.no}`}>
              <button type="button" onClick={onFirstClick(() => onOpen(p.id))}>
                <b>{p.name}</b> · {b.no} {expired ? <b className="neg">expired</b> : "exp"} {fmtExpiry(b.exp!)} ·{" "}
                {b.qty}
              </button>
            </li>
          ))}
          {!showsAll && expiring.length > SHOWN && (
            <li className="sticky end-0 bg-surface ps-2">
              <button type="button" onClick={() => setShowsAll(true)}>
                <b className="text-accent">See all {expiring.length}</b>
              </button>
            </li>
          )}
        </ul>
      </div>
    </section>
  );
}
