/*
 * Lists orders and carries out what their cards ask for. An invoice is made on another page, which
 * is told the order's id through session storage. Removal goes through a dialog that cancels or
 * deletes, depending on whether the order is still open.
 */
import { type ReactNode, useState } from "react";
import { useNavigate } from "react-router";
import { idOf } from "@/base/lists";
import { ORDER_TO_INVOICE } from "@/billing/shared/orderToInvoice";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { PageList } from "@/kit/PageList";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import type { SalesOrder } from "@/store/records/sales";
import { isOpenOrder, orderToday } from "@/store/sales/orders";
import { platform, useBiz } from "@/store/useBiz";
import { OrderCard } from "./OrderCard";

interface OrderListProps {
  orders: readonly SalesOrder[];
  label: string;
  empty: ReactNode;
}

/** Orders, the newest first, and the ways in which one leaves the list. */
export function OrderList({ orders, label, empty }: OrderListProps) {
  const navigate = useNavigate();
  // orderToday needs the products to restate an order whose item has since changed its unit.
  const products = useBiz((state) => state.products);
  // The order that the dialog asks about; null while there is no dialog.
  const [leaving, setLeaving] = useState<SalesOrder | null>(null);

  const makeInvoice = (order: SalesOrder) => {
    // The page changes only once the id is stored, since otherwise the invoice page would open
    // without knowing the order.
    if (platform.session.set(ORDER_TO_INVOICE, order.id) === "ok") void navigate("/invoices");
    else toast("Could not open the invoice. Turn off private browsing and try again.", "err");
  };

  return (
    <>
      <PageList items={orders} keyOf={idOf} rowHeights={[220, 160]} label={label} empty={empty}>
        {(order) => <OrderCard order={orderToday(order, products)} onInvoice={makeInvoice} onRemove={setLeaving} />}
      </PageList>
      {leaving && <RemoveOrder order={leaving} onClose={() => setLeaving(null)} />}
    </>
  );
}

/** Asks before a pending order is cancelled, or a finished one deleted. */
function RemoveOrder({ order, onClose }: { order: SalesOrder; onClose: () => void }) {
  const t = useT();
  const { book, busy } = useBooking();
  const { id, no, customer } = order;
  // Decides both the wording and the action, so what is confirmed is what happens.
  const cancels = isOpenOrder(order);
  const texts = cancels
    ? {
        title: `Cancel order ${no}?`,
        body: `What is still pending for ${customer} will not be delivered. Invoices already made stay as they are.`,
        confirmLabel: "Cancel order",
        cancelLabel: "Keep order",
      }
    : {
        title: `Delete order ${no}?`,
        body: "It was never invoiced, so nothing else changes.",
        confirmLabel: t("delete"),
      };

  const remove = () =>
    book({
      write() {
        const { updateSalesOrder, deleteSalesOrder } = useBiz.getState();
        if (cancels) updateSalesOrder(id, { status: "cancelled" });
        else deleteSalesOrder(id);
        // Tells book that the write was made; neither action's result is used.
        return true;
      },
      close: onClose,
      // Only a cancellation is announced; a deletion ends without a message.
      stored: () => cancels && toast(`Order ${no} cancelled`),
    });
  return <ConfirmDialog open danger busy={busy} onClose={onClose} onConfirm={remove} {...texts} />;
}
