import { ArrowRight, MessageCircle } from "lucide-react";
import { useMemo } from "react";
import { todayISO } from "@/base/dates";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import { ensureSavedParty } from "@/money/shared/savedParty";
import { PermittedLink } from "@/navigation/PermittedLink";
import type { Contact } from "@/store/records/parties";
import { platform, useBiz } from "@/store/useBiz";
import { partiesWithin, reminderFor, resolveAction } from "./actions";
import type { ActionTag } from "./tags";

/** What a reply offers to do: open a screen or a khata, or remind a party. */
export function ActionButtons({ tags, onNote }: { tags: ActionTag[]; onNote: (text: string) => void }) {
  const t = useT();
  const session = useBiz((state) => state.session);
  const contacts = useBiz((state) => state.contacts);
  const sales = useBiz((state) => state.sales);
  const parties = useMemo(() => partiesWithin({ session, contacts, sales }), [session, contacts, sales]);
  const actions = useMemo(() => tags.flatMap((tag) => resolveAction(tag, parties, t) ?? []), [tags, parties, t]);
  if (actions.length === 0) return null;

  function remind(party: Contact) {
    const reminder = reminderFor(party, useBiz.getState(), t);
    if ("note" in reminder) return onNote(reminder.note);
    void platform.page.openUrl(reminder.link);
    ensureSavedParty(party, { remindedAt: todayISO() });
  }

  return (
    <div className="flex flex-wrap gap-2">
      {actions.map((action, at) =>
        "to" in action ? (
          <PermittedLink
            key={at}
            to={action.to}
            className="btn btn-ghost max-w-full"
            onClick={() => action.party && ensureSavedParty(action.party)}
          >
            <span className="cut">{action.label}</span>
            <ArrowRight />
          </PermittedLink>
        ) : (
          <Btn key={at} tone="ghost" className="max-w-full" onClick={() => remind(action.remind)}>
            <MessageCircle />
            <span className="cut">{action.label}</span>
          </Btn>
        ),
      )}
    </div>
  );
}
