import { Boxes, CalendarClock, ChevronRight, Handshake, ReceiptIndianRupee, Users, UserX } from "lucide-react";
import { Btn } from "@/kit/Btn";
import { useBooking, useHeld } from "@/kit/useBooking";
import { onFirstClick } from "@/kit/onFirstClick";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { mayOpen } from "@/navigation/routePermissions";
import { useBiz } from "@/store/useBiz";
import { type AttentionItem, attentionList, type Day } from "./attention";
import { HomeCard } from "./HomeCard";

const SHOWN = 4;
const ICONS: Record<string, typeof Boxes> = {
  stock: Boxes,
  nosales: ReceiptIndianRupee,
  absent: UserX,
  unmarked: Users,
  deals: Handshake,
};

/** What should be seen to today; nothing when all is well. */
export function AttentionCard(day: Omit<Day, "deals" | "recurring">) {
  const t = useT();
  const deals = useBiz((state) => state.deals);
  const runningCosts = useBiz((state) => state.recurring);
  const session = useBiz((state) => state.session);
  // "Pay" books an expense.
  const recurring = mayOpen(session, "/expenses") ? runningCosts : [];
  const { book, busy } = useBooking();
  const items = useHeld(attentionList({ ...day, deals, recurring }, t), busy);
  if (items.length === 0) return null;

  function pay({ billId, periodKey, dueDate }: Extract<AttentionItem, { pay: unknown }>["pay"]) {
    const write = () => {
      useBiz.getState().payRecurring(billId, periodKey, dueDate);
      return true;
    };
    book({ write });
  }

  return (
    <HomeCard pad="none" title={t("db_needs_attention")} count={items.length}>
      <ul className="rows">
        {items.slice(0, SHOWN).map((item) => (
          <li key={item.id}>
            {"to" in item ? (
              <PermittedLink keepsText className="row" to={item.to}>
                <Told {...item} />
                {mayOpen(session, item.to) && <ChevronRight />}
              </PermittedLink>
            ) : (
              <div className="row">
                <Told {...item} />
                {/* The next bill moves up under the finger: the second half of a double click must not pay it. */}
                <Btn tone="ghost" busy={busy} onClick={onFirstClick(() => pay(item.pay))}>
                  {t("sh_pay")}
                </Btn>
              </div>
            )}
          </li>
        ))}
        {items.length > SHOWN && (
          <li className="row small">{fill(t("sh_more_waiting"), { n: items.length - SHOWN })}</li>
        )}
      </ul>
    </HomeCard>
  );
}

function Told({ id, tone, title, sub }: AttentionItem) {
  const Icon = ICONS[id] ?? CalendarClock;
  return (
    <>
      <span className="home-sign" data-tone={tone}>
        <Icon />
      </span>
      <span className="grow wrap-anywhere">
        <b className="block">{title}</b>
        <span className="small block">{sub}</span>
      </span>
    </>
  );
}
