import { Trash2 } from "lucide-react";
import { fmtDate } from "@/base/dates";
import { dotted } from "@/base/dotted";
import { inr } from "@/base/money";
import { asOptions } from "@/kit/asOptions";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { DetailLine } from "@/kit/DetailSheet";
import { ListField } from "@/kit/fields";
import { sayWhenStored } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import type { Deal } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { PAY_MODES, type PayMode } from "./deals";

interface DealPaymentsProps {
  deal: Deal;
  /** How the next payment is collected, be it the advance or a milestone. */
  mode: PayMode;
  onMode: (mode: PayMode) => void;
}

const MODES = asOptions(PAY_MODES);

/** The advance and the milestones of a deal, each paid or ready to be collected. */
export function DealPayments({ deal, mode, onMode }: DealPaymentsProps) {
  const t = useT();
  const { payAdvance, payMilestone, deleteMilestone } = useBiz.getState();
  const { advance = 0, advancePaid, advanceDate, milestones } = deal;
  const isAdvanceOpen = !advancePaid && advance > 0;

  const collect = (amount: number, pay: () => void) => (
    <Btn
      tone="quiet"
      className="bg-accent-soft px-3 font-semibold text-accent"
      onClick={() => {
        pay();
        void sayWhenStored(`${inr(amount)} collected · ${mode}`);
      }}
    >
      {t("collect")}
    </Btn>
  );

  return (
    <>
      {(isAdvanceOpen || milestones.some(({ paid }) => !paid)) && (
        <ListField label={t("dl_pay_mode")} className="pt-3 sm:w-40" options={MODES} value={mode} onChange={onMode} />
      )}
      <ul className="rows border-y" aria-label="Payments">
        <DetailLine
          title={
            <b>
              {t("st_advance")} {inr(advance)}
            </b>
          }
        >
          {advancePaid && (
            <Badge tone="green">
              {t("paid")}
              {advanceDate && ` · ${fmtDate(advanceDate)}`}
            </Badge>
          )}
          {isAdvanceOpen && collect(advance, () => payAdvance(deal.id, mode))}
          {!advancePaid && advance <= 0 && <span className="small">No advance set</span>}
        </DetailLine>
        {milestones.map(({ id, label, amount, dueDate, paid, paidMode }) => (
          <DetailLine
            key={id}
            title={<b className="wrap-anywhere">{label}</b>}
            sub={dotted([dueDate && fmtDate(dueDate), inr(amount), paid && paidMode])}
          >
            {paid ? (
              <Badge tone="green">{t("paid")}</Badge>
            ) : (
              <>
                {collect(amount, () => payMilestone(deal.id, id, mode))}
                <Btn tone="quiet" aria-label={t("dl_delete_milestone")} onClick={() => deleteMilestone(deal.id, id)}>
                  <Trash2 />
                </Btn>
              </>
            )}
          </DetailLine>
        ))}
      </ul>
    </>
  );
}
