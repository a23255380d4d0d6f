/*
 * Draws one order as a row whose footer depends on isOpenOrder: a pending order can be cancelled
 * or invoiced, a finished one shows its invoices and can be deleted only while it has none. The
 * card changes no order itself. Both callbacks hand the order to the owner of the list, which asks
 * and acts. Salesman names come from the staff in the store, looked up by the id on the order.
 */
import { Trash2, X } from "lucide-react";
import { counted } from "@/base/counted";
import { cn } from "@/base/classNames";
import { todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Money } from "@/kit/Money";
import { PartyName } from "@/kit/PartyName";
import { RecordRow } from "@/kit/RecordRow";
import { useT } from "@/language/useT";
import type { SalesOrder } from "@/store/records/sales";
import { isOpenOrder } from "@/store/sales/orders";
import { useBiz } from "@/store/useBiz";
import { salesmanName } from "./orderBook";
import { isLate, orderFacts, pendingValue, qtyText } from "./orderTexts";

/**
 * The status texts go through t before they are shown. A status without an entry here gets no
 * badge, while the rest of the row is still drawn.
 */
const STATUS_BADGES = {
  open: { tone: "amber", status: "Open" },
  part: { tone: "blue", status: "Part sent" },
  done: { tone: "green", status: "or_delivered" },
  cancelled: { tone: "gray", status: "ap_cancelled" },
} as const;

interface OrderCardProps {
  order: SalesOrder;
  /**
   * Only the footer of a pending order calls this.
   */
  onInvoice: (order: SalesOrder) => void;
  /** Cancels a pending order, deletes a finished one. */
  onRemove: (order: SalesOrder) => void;
}

/** One order of a list: for whom, what is left of each line, and what can be done with it. */
export function OrderCard(props: OrderCardProps) {
  const t = useT();
  const { order } = props;
  const staff = useBiz((state) => state.staff);
  // A member at the browser's console can write any other status.
  const badge = (STATUS_BADGES as Partial<typeof STATUS_BADGES>)[order.status];
  return (
    <RecordRow
      title={
        <>
          <PartyName of={order}>{order.customer}</PartyName>{" "}
          <span className="muted">
            · <span className="whitespace-nowrap">{order.no}</span>
          </span>
        </>
      }
      facts={orderFacts(order, salesmanName(staff, order.salesmanId))}
      figure={
        <span className="flex flex-col items-end gap-1 sm:flex-row">
          {isLate(order, todayISO()) && <Badge tone="red">Late</Badge>}
          {badge && <Badge tone={badge.tone}>{t(badge.status)}</Badge>}
        </span>
      }
    >
      <OrderLines order={order} />
      {order.note && <p className="small mt-1 wrap-anywhere">{order.note}</p>}
      <footer className="mt-2 flex items-center gap-2">
        {isOpenOrder(order) ? <PendingFoot {...props} /> : <FinishedFoot {...props} />}
      </footer>
    </RecordRow>
  );
}

function OrderLines({ order }: { order: SalesOrder }) {
  // Scheme lines are left out, so an order of two lines of which one is a scheme line shows a
  // single entry.
  const ordered = order.items.filter((line) => !line.scheme);
  return (
    <ul className="max-w-md text-sm">
      {ordered.map((line, place) => {
        // A line that was never supplied counts as 0. With qty 3, supplied 2 stays plain and
        // supplied 3 is struck through. Finished orders are never struck through, however much was
        // supplied.
        const isSent = isOpenOrder(order) && (line.supplied ?? 0) >= line.qty;
        return (
          // The lines of a booked order keep their places.
          <li key={place} className={cn("flex justify-between gap-3", isSent && "muted line-through")}>
            <span className="wrap-anywhere">{inOneLine(line.name, line.desc)}</span>
            <span className="whitespace-nowrap">{qtyText(line)}</span>
          </li>
        );
      })}
    </ul>
  );
}

function PendingFoot({ order, onInvoice, onRemove }: OrderCardProps) {
  const t = useT();
  return (
    <>
      <p className="grow">
        <span className="small">{t("pending")}</span> <Money value={pendingValue(order)} />
      </p>
      <Btn tone="icon" aria-label={`Cancel order ${order.no}`} title="Cancel order" onClick={() => onRemove(order)}>
        <X />
      </Btn>
      <Btn tone="ghost" onClick={() => onInvoice(order)}>
        Make invoice
      </Btn>
    </>
  );
}

function FinishedFoot({ order, onRemove }: OrderCardProps) {
  // An order without a list of invoices counts as having none. The delete button depends on this
  // count, and the confirmation relies on it when it says that the order was never invoiced.
  const invoices = order.invoiceIds?.length ?? 0;
  return (
    <>
      <p className="small grow">{counted(invoices, "invoice")}</p>
      {invoices === 0 && (
        <Btn tone="icon" aria-label={`Delete order ${order.no}`} onClick={() => onRemove(order)}>
          <Trash2 />
        </Btn>
      )}
    </>
  );
}
