import { MessageCircle, Trash2 } from "lucide-react";
import { waLink } from "@/base/links";
import { Btn } from "@/kit/Btn";
import { onFirstClick } from "@/kit/onFirstClick";
import { useT } from "@/language/useT";
import type { Deal } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { reminderText } from "./deals";

/** What can be done with a deal as a whole. */
export function DealButtons({ deal }: { deal: Deal }) {
  const t = useT();
  const { updateDeal, deleteDeal } = useBiz.getState();
  const isOpen = deal.status === "open";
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
      <Btn tone="quiet" className="neg ms-auto" icon={<Trash2 />} onClick={() => deleteDeal(deal.id)}>
        Delete
      </Btn>
    </div>
  );
}
