import { Undo2 } from "lucide-react";
import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { onFirstClick } from "@/kit/onFirstClick";
import type { Staff } from "@/store/records/staff";
import type { OwedAdvance } from "@/store/staff/wages";
import { useBiz } from "@/store/useBiz";
import { roleLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { useOwnerView } from "../screen/useTeam";
import { WhatsAppLink } from "../screen/WhatsAppLink";
import { Who } from "../screen/Who";
import { advanceText, voucherText } from "./advances";

/** One advance, with the ways to settle it, open it again and send its voucher. */
export function AdvanceLine({ advance, member }: { advance: OwedAdvance; member?: Staff }) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const businessName = useBiz((state) => state.business.name);
  const { id, date, note, due } = advance;
  const settled = due === 0;
  const about = note || (member && roleLabel(t, member.post));
  const turn = () => useBiz.getState().markAdvanceAdjusted(id, !settled);

  return (
    <article className="row flex-wrap gap-y-1">
      <Who member={member}>{inOneLine(fmtDate(date), about)}</Who>
      <p className="record-sum">
        <b className="money">{advanceText(advance)}</b>
        <Badge tone={settled ? "green" : "amber"}>{t(settled ? "settled" : "pending")}</Badge>
      </p>
      <div className="flex w-full justify-end gap-1 sm:w-32">
        {isOwner && (
          <Btn
            tone="quiet"
            onClick={onFirstClick(turn)}
            {...(settled && { "aria-label": t("undo_settle"), title: t("undo_settle") })}
          >
            {settled ? <Undo2 /> : t("settle")}
          </Btn>
        )}
        {member && (
          <WhatsAppLink
            phone={member.phone}
            text={voucherText(advance, member.name, businessName)}
            label={t("send_voucher")}
          />
        )}
      </div>
    </article>
  );
}
