import { Copy, Link2Off, MessageCircle } from "lucide-react";
import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { waLink } from "@/base/links";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { PartyName } from "@/kit/PartyName";
import { RecordRow, RowActions } from "@/kit/RecordRow";
import { toast } from "@/kit/Toaster";
import { useT } from "@/language/useT";
import type { OrderLink } from "@/store/records/workspace";
import { platform, useBiz } from "@/store/useBiz";
import { orderLinkUrl } from "./shareRequests";
import { linkParties } from "./linkSnapshot";

/** One link: whose it is, its address, and the ways to pass it on. */
export function LinkCard({ link, onTurnOff }: { link: OrderLink; onTurnOff: (link: OrderLink) => void }) {
  const t = useT();
  const contacts = useBiz((state) => state.contacts);
  const parties = linkParties(link, contacts);
  const isParty = link.kind === "retailer";
  const address = orderLinkUrl(link.token);
  const partyFact = parties.length > 0 ? "Party link" : "Party deleted, link shows nothing";

  const copy = async () => {
    if (await platform.clipboard.copy(address)) toast("Link copied");
    else toast("Could not copy. Long-press the link to copy it.", "err");
  };
  const send = () => {
    const { business, staff } = useBiz.getState();
    const holder = isParty ? parties[0] : staff.find(({ id }) => id === link.staffId);
    const text = isParty
      ? `Order from ${business.name || "us"} on your phone: open this link, pick items and send. ${address}`
      : `Your order + collection link for ${business.name || "the shop"}. Book orders and note payments for your parties here: ${address}`;
    void platform.page.openUrl(waLink(holder?.phone, text));
  };

  return (
    <RecordRow
      title={<PartyName of={isParty ? { custId: link.partyId } : undefined}>{link.label}</PartyName>}
      facts={inOneLine(
        isParty ? partyFact : counted(parties.length, "party", "parties"),
        link.pubAt && `updated ${fmtDate(link.pubAt.slice(0, 10))}`,
      )}
      figure={<Badge tone={isParty ? "gray" : "amber"}>{isParty ? "Party" : "Salesman"}</Badge>}
    >
      <p className="small cut font-(family-name:--font-code) select-all" title={address}>
        {address}
      </p>
      <RowActions>
        <Btn tone="quiet" onClick={() => onTurnOff(link)}>
          <Link2Off />
          {t("ai_turn_off")}
        </Btn>
        <Btn tone="quiet" onClick={() => void copy()}>
          <Copy />
          {t("ca_copy")}
        </Btn>
        <Btn tone="quiet" onClick={send}>
          <MessageCircle />
          {t("hlp_wa")}
        </Btn>
      </RowActions>
    </RecordRow>
  );
}
