import { useState } from "react";
import { todayISO } from "@/base/dates";
import { idOf } from "@/base/lists";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Meter } from "@/kit/Ledger";
import { PageList } from "@/kit/PageList";
import { Unsaved } from "@/kit/Unsaved";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import type { Deal } from "@/store/records/workspace";
import { DealButtons } from "./DealButtons";
import { DealPayments } from "./DealPayments";
import { type MilestoneDraft, type PayMode, standingOf } from "./deals";
import { MilestoneForm } from "./MilestoneForm";

/** The deals, one of them unfolded at most. The payment mode and a half-typed milestone go along to the next one. */
export function DealList({ deals }: { deals: readonly Deal[] }) {
  const t = useT();
  const [expandedId, setExpandedId] = useState<string | null>(null);
  const [mode, setMode] = useState<PayMode>("UPI");
  const milestone = useDraft<MilestoneDraft>({ label: "", amount: undefined, dueDate: todayISO() });
  const { label, amount } = milestone.draft;

  return (
    <>
      <Unsaved draft={{ label, amount }} question="Discard this milestone?" />
      <PageList label={t("deals")} items={deals} keyOf={idOf} rowHeights={[81, 81]}>
        {(deal) => {
          const isExpanded = deal.id === expandedId;
          return (
            <article aria-label={deal.title}>
              <DealHead
                deal={deal}
                isExpanded={isExpanded}
                onToggle={() => setExpandedId(isExpanded ? null : deal.id)}
              />
              {isExpanded && (
                <div className="grid grid-cols-1 gap-3 px-(--card-pad) pb-(--card-pad)">
                  <DealPayments deal={deal} mode={mode} onMode={setMode} />
                  {deal.status === "open" && <MilestoneForm deal={deal} {...milestone} />}
                  <DealButtons deal={deal} />
                  {deal.note && <p className="small wrap-anywhere">{deal.note}</p>}
                </div>
              )}
            </article>
          );
        }}
      </PageList>
    </>
  );
}

function DealHead({ deal, isExpanded, onToggle }: { deal: Deal; isExpanded: boolean; onToggle: () => void }) {
  const t = useT();
  const { received, progress } = standingOf(deal);
  const isClosed = deal.status === "closed";
  return (
    <button
      type="button"
      className="row grid grid-cols-[minmax(0,1fr)_auto] gap-y-2 py-3"
      aria-expanded={isExpanded}
      onClick={onToggle}
    >
      <span className="line-clamp-4 wrap-anywhere">
        <b>{deal.title}</b> <span className="muted">· {deal.client}</span>
      </span>
      <Badge tone={isClosed ? "green" : "amber"}>{isClosed ? "Closed" : "Open"}</Badge>
      <div className="col-span-2" aria-hidden>
        <Meter share={progress / 100} label={t("db_received")} tone={progress === 100 ? "pos" : "gold"} />
      </div>
      <span className="small col-span-2">
        <b className="text-ink">{inr(received)}</b> / {inr(deal.total)} · {progress}% {isClosed && "· closed"}
      </span>
    </button>
  );
}
