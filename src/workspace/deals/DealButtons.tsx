import { MessageCircle, Trash2 } from "lucide-react";
import { waLink } from "@/base/links";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { RemoveButton } from "@/kit/RemoveButton";
import { onFirstClick } from "@/kit/onFirstClick";
import { useT } from "@/language/useT";
import type { Deal } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { reminderText, standingOf } from "./deals";

/** What can be done with a deal as a whole. */
export function DealButtons({ deal }: { deal: Deal }) {
  const t = useT();
  const { updateDeal, deleteDeal } = useBiz.getState();
  const isOpen = deal.status === "open";
  const { received } = standingOf(deal);
  return (
    <div className="-mx-2 flex flex-wrap">
      {deal.phone && (
        <a className="btn btn-quiet" href={waLink(deal.phone, reminderText(deal))} target="_blank" rel="noreferrer">
          <MessageCircle />
          Remind balance
        </a>
      )}
      <Btn tone="quiet" onClick={onFirstClick(() => updateDeal(deal.id, { status: isOpen ? "closed" : "open" }))}>
        {t(isOpen ? "dl_close" : "dl_reopen")}
      </Btn>
      <RemoveButton
        label={t("delete")}
        className="neg ms-auto"
        question={received > 0 ? `Delete this deal, on which ${inr(received)} was collected?` : undefined}
        onRemove={() => deleteDeal(deal.id)}
      >
        <Trash2 />
        {t("delete")}
      </RemoveButton>
    </div>
  );
}
