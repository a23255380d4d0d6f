import { MessageCircle, Trash2 } from "lucide-react";
import { fmtDate, todayISO } from "@/base/dates";
import { dotted, inOneLine } from "@/base/dotted";
import { NEW_WINDOW, urlText, waLink, websiteLink } from "@/base/links";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Chip } from "@/kit/Chip";
import { onFirstClick } from "@/kit/onFirstClick";
import { RecordRow } from "@/kit/RecordRow";
import { useToday } from "@/kit/useToday";
import { nameKey, partyWithPhone } from "@/store/parties/matching";
import { salesmanScope } from "@/store/parties/salesmanScope";
import type { Lead } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";
import { customerOf, customValue, isOpenLead, LEAD_STAGES } from "./leads";

/** One prospect: how to reach it, where it stands, what to do next. */
export function LeadCard({ lead }: { lead: Lead }) {
  const { id, name, phone, source, note, status, followUp } = lead;
  const followUpText = `Hi ${name}! Following up — are you still interested? Let me know how I can help.`;

  function makeCustomer() {
    const { session, contacts, crmAdd, crmUpdate } = useBiz.getState();
    // Whoever has bought already is a party since the first bill.
    const known = nameKey(partyWithPhone(contacts, phone)?.name) === nameKey(name);
    // A salesman would not see a party that is not his.
    const salesmanId = salesmanScope(session, contacts);
    if (!known) crmAdd("contacts", { ...customerOf(lead, todayISO()), ...(salesmanId && { salesmanId }) });
    crmUpdate("leads", id, { status: "won" });
  }

  return (
    <RecordRow
      title={
        <>
          {name} {followUp && isOpenLead(lead) && <FollowUp date={followUp} />}
        </>
      }
      facts={inOneLine(phone, source, note)}
      end={
        <Btn tone="icon" aria-label="Delete lead" onClick={() => useBiz.getState().crmDelete("leads", id)}>
          <Trash2 />
        </Btn>
      }
      actions={
        <>
          {phone && (
            <a className="btn btn-quiet" href={waLink(phone, followUpText)} {...NEW_WINDOW}>
              <MessageCircle />
              Follow up
            </a>
          )}
          {status !== "won" && (
            <Btn tone="quiet" onClick={makeCustomer}>
              Make customer
            </Btn>
          )}
        </>
      }
    >
      <Particulars lead={lead} />
      <div className="flex flex-wrap gap-1">
        {LEAD_STAGES.map((stage) => (
          <Chip
            key={stage}
            active={stage === status}
            className={stage === status ? CLOSED[stage] : undefined}
            onClick={onFirstClick(() => useBiz.getState().crmUpdate("leads", id, { status: stage }))}
          >
            {stage[0].toUpperCase() + stage.slice(1)}
          </Chip>
        ))}
      </div>
    </RecordRow>
  );
}

const CLOSED: Record<string, string> = { won: "text-pos bg-(--pos-soft)", lost: "text-neg bg-(--neg-soft)" };

function FollowUp({ date }: { date: string }) {
  const today = useToday();
  if (date < today) return <Badge tone="red">! {fmtDate(date)}</Badge>;
  return <Badge tone={date === today ? "amber" : "gray"}>{fmtDate(date)}</Badge>;
}

function Particulars({ lead }: { lead: Lead }) {
  const properties = useBiz((state) => state.leadCustom);
  const known = properties.filter((property) => customValue(lead, property));
  const website = lead.website && websiteLink(lead.website);
  return (
    <p className="small mb-2 flex flex-wrap gap-x-3 wrap-anywhere empty:hidden">
      {lead.email && (
        <a className="link" href={`mailto:${urlText(lead.email).replace("%40", "@")}`}>
          {lead.email}
        </a>
      )}
      {website && (
        <a className="link" href={website.href} {...NEW_WINDOW}>
          {website.text} ↗
        </a>
      )}
      {known.length > 0 && (
        <span className="w-full">
          {dotted(known.map((property) => `${property.label}: ${customValue(lead, property)}`))}
        </span>
      )}
    </p>
  );
}
