import { Bell, BellOff, Boxes, CalendarClock, type LucideIcon, Package, UserX, Wallet } from "lucide-react";
import { useDeferredValue, useEffect, useId, useMemo, useRef, useState } from "react";
import { Link, useLocation } from "react-router";
import { useShallow } from "zustand/react/shallow";
import { Count } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { popIn } from "@/kit/motion";
import { useToday } from "@/kit/useToday";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { PageErrorBoundary } from "../frame/PageErrorBoundary";
import { type Alert, alertsOf } from "./alerts";
import { NoticeSwitch } from "./NoticeSwitch";

const ICONS: Readonly<Record<Alert["kind"], LucideIcon>> = {
  stock: Boxes,
  credit: Wallet,
  absent: UserX,
  bill: CalendarClock,
  asset: Package,
};

const GAP = 8;

/**
 * The bell of the header: what needs the owner now, each with the way to the page that deals with it. It reads all the
 * books, so a damaged record may silence it, but not take the page away.
 */
export function NotificationBell() {
  const { pathname } = useLocation();
  const silent = (
    <Btn tone="icon" disabled aria-label="Notifications could not be read">
      <BellOff />
    </Btn>
  );
  return (
    <PageErrorBoundary path={pathname} instead={silent}>
      <OpenBell />
    </PageErrorBoundary>
  );
}

function OpenBell() {
  const alerts = useAlerts();
  const { key } = useLocation();
  const id = useId();
  const bell = useRef<HTMLButtonElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  const [isOpen, setIsOpen] = useState(false);

  useEffect(() => panel.current?.hidePopover(), [key]);

  return (
    <>
      <Btn
        ref={bell}
        tone="icon"
        className="bell"
        popoverTarget={id}
        aria-expanded={isOpen}
        aria-label={alerts.length > 0 ? `${alerts.length} notifications` : "Notifications"}
      >
        <Bell />
        {alerts.length > 0 && <Count urgent>{alerts.length}</Count>}
      </Btn>
      <div
        ref={panel}
        id={id}
        popover="auto"
        className="pop bell-panel"
        onBeforeToggle={({ newState }) => {
          setIsOpen(newState === "open");
          // Messages above the header push the bell down.
          panel.current!.style.top = `${bell.current!.getBoundingClientRect().bottom + GAP}px`;
        }}
        onToggle={({ newState }) => {
          if (newState === "open") popIn(panel.current);
        }}
      >
        {isOpen && <AlertList alerts={alerts} onChoose={() => panel.current?.hidePopover()} />}
      </div>
    </>
  );
}

function AlertList({ alerts, onChoose }: { alerts: readonly Alert[]; onChoose: () => void }) {
  return (
    <>
      <h2 className="title px-3 pt-2 pb-1">Notifications</h2>
      {alerts.length === 0 && <p className="px-3 pt-1 pb-4 text-muted">All caught up. Nothing needs you right now.</p>}
      {alerts.map(({ id: alert, kind, urgent, title, sub, href }) => {
        const Icon = ICONS[kind];
        return (
          <Link key={alert} className="opt" to={href} onClick={onChoose}>
            <span className={urgent ? "alert-icon neg" : "alert-icon warn"}>
              <Icon />
            </span>
            <span className="min-w-0">
              <b className="cut block font-semibold">{title}</b>
              <span className="small cut block">{sub}</span>
            </span>
          </Link>
        );
      })}
      <NoticeSwitch />
    </>
  );
}

function useAlerts(): Alert[] {
  const t = useT();
  const today = useToday();
  const session = useBiz((state) => state.session);
  const records = useBiz(
    useShallow(({ sales, contacts, products, staff, attendance, recurring, assets }) => ({
      sales,
      contacts,
      products,
      staff,
      attendance,
      recurring,
      assets,
    })),
  );
  // A long list of sales is gone through when nothing else is to be drawn.
  const settled = useDeferredValue(records);
  return useMemo(
    () => alertsOf({ ...settled, attendance: useBiz.books.marks.on(settled.attendance, today) }, session, today, t),
    [settled, session, today, t],
  );
}
