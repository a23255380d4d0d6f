import { ClipboardList, Plus } from "lucide-react";
import { useMemo, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { PageHead } from "@/kit/PageHead";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { salesmanScope } from "@/store/parties/salesmanScope";
import type { Contact } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";
import { LinksTab } from "./links/LinksTab";
import { orderBook } from "./orderBook";
import { OrderForm } from "./OrderForm";
import { OrderList } from "./OrderList";
import { pendingSummary } from "./orderTexts";
import { RouteTab } from "./RouteTab";
import { SalesmenTab } from "./SalesmenTab";

type Tab = "pending" | "beat" | "salesmen" | "links" | "done";

/** The page of orders: what parties have asked for, whom to visit today, and how the salesmen do. */
export function OrdersScreen() {
  const t = useT();
  const orders = useBiz((state) => state.salesOrders);
  const contacts = useBiz((state) => state.contacts);
  const session = useBiz((state) => state.session);
  const book = useMemo(
    () => orderBook(orders, contacts, salesmanScope(session, contacts)),
    [orders, contacts, session],
  );
  const { scope, pending } = book;
  const summary = useMemo(() => pendingSummary(pending), [pending]);

  const [chosenTab, setTab] = useState<Tab>("pending");
  const tabs: { value: Tab; label: string }[] = [
    { value: "pending", label: pending.length > 0 ? `${t("pending")} · ${pending.length}` : t("pending") },
    { value: "beat", label: "Today's route" },
    ...(scope
      ? []
      : ([
          { value: "salesmen", label: "Salesmen" },
          { value: "links", label: "Order links" },
        ] as const)),
    { value: "done", label: t("done") },
  ];
  const tab = tabs.some(({ value }) => value === chosenTab) ? chosenTab : "pending";

  const [open, setOpen] = useState<{ party?: Contact } | null>(null);
  const openNew = () => setOpen((current) => current ?? {});
  useShortcut("order.new", openNew);

  return (
    <>
      <PageHead
        title={t("ai_scr_orders")}
        sub={summary}
        action={
          <Btn title="New order (F6)" onClick={openNew}>
            <Plus />
            {t("db_new_order")}
          </Btn>
        }
      />
      <ListTools>
        <Segmented label="Orders view" value={tab} onChange={setTab} options={tabs} />
      </ListTools>
      {tab === "pending" && (
        <OrderList orders={pending} label={t("db_pending_orders")} empty={<NonePending onBook={openNew} />} />
      )}
      {tab === "beat" && <RouteTab book={book} onOrder={(party) => setOpen({ party })} />}
      {tab === "salesmen" && <SalesmenTab />}
      {tab === "links" && <LinksTab />}
      {tab === "done" && <OrderList orders={book.finished} label="Finished orders" empty={<NoneDone />} />}
      {open && <OrderForm parties={book.parties} scope={scope} party={open.party} onClose={() => setOpen(null)} />}
    </>
  );
}

function NonePending({ onBook }: { onBook: () => void }) {
  return (
    <Empty
      icon={<ClipboardList />}
      title="No pending orders"
      sub="When a party orders on the phone or the salesman books it on the route, note it here. Make invoice turns it into a bill in one tap."
      action={
        <Btn tone="ghost" onClick={onBook}>
          Book an order
        </Btn>
      }
    />
  );
}

function NoneDone() {
  return (
    <Empty
      icon={<ClipboardList />}
      title="Nothing delivered yet"
      sub="Orders move here once every line is invoiced, or when you cancel them."
    />
  );
}
