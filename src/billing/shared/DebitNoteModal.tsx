import { useMemo } from "react";
import { useShallow } from "zustand/react/shallow";
import { useDeletedElsewhere } from "@/kit/useDeletedElsewhere";
import { boughtBill } from "@/store/purchases/boughtBill";
import { useBiz } from "@/store/useBiz";
import { ReturnModal } from "./returns/ReturnModal";

interface DebitNoteModalProps {
  billId: string;
  /** Gets the id of the new note, if one was made. */
  onClose: (noteId?: string) => void;
}

/** Sends goods of a purchase bill back to the supplier. Place it only while it is open. */
export function DebitNoteModal({ billId, onClose }: DebitNoteModalProps) {
  const buying = useBiz(
    useShallow(({ purchaseBills, suppliers, supplierPayments, debitNotes, products, billMoves, session }) => ({
      purchaseBills,
      suppliers,
      supplierPayments,
      debitNotes,
      products,
      billMoves,
      session,
    })),
  );
  const bill = useMemo(() => boughtBill(buying, billId), [buying, billId]);
  useDeletedElsewhere(!bill, "This bill was deleted on another device.", onClose);
  if (!bill) return null;

  return (
    <ReturnModal
      title={`Purchase return · bill ${bill.purchase.billNo || "—"}`}
      who={bill.supplier?.name || "Supplier"}
      bill={bill}
      billDate={bill.purchase.date}
      balanceLabel={`Off what you owe ${bill.supplier?.name || "the supplier"}`}
      refundLabel="Supplier pays you back"
      makeNote={(wanted) => useBiz.getState().addDebitNote({ ...wanted, billId })}
      onClose={onClose}
    />
  );
}
