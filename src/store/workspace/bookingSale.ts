import { changeWhere } from "@/base/lists";
import type { BillMove } from "../records/stock";
import type { Appointment } from "../records/workspace";
import { deletesBill } from "../stock/billMoves";

const firstSaleId = (bookingId: string) => `sale_${bookingId}`;

/**
 * The id that the sale of a booking gets, the same on every device. Billed again after its sale was deleted, a booking
 * has a new one: the old id belongs to the deletion.
 */
export function bookingSaleId(bookingId: string, billMoves: readonly BillMove[]): string {
  const deleted = new Set(billMoves.filter(deletesBill).map(({ billId }) => billId));
  const first = firstSaleId(bookingId);
  let id = first;
  for (let bill = 2; deleted.has(id); bill++) id = `${first}_${bill}`;
  return id;
}

/** The bookings after a sale is gone: the one that it had billed can be billed again. */
export function openAgain(bookings: Appointment[], saleId: string): Appointment[] {
  const first = saleId.replace(/_\d+$/, "");
  return changeWhere(
    bookings,
    ({ id, status }) => status === "done" && [saleId, first].includes(firstSaleId(id)),
    (booking) => ({ ...booking, status: "upcoming" }),
  );
}
