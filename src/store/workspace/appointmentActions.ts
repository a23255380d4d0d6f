import { clockTime, todayISO } from "@/base/dates";
import { recordList, type New } from "../recordList";
import type { Appointment } from "../records/workspace";
import { soldService } from "../sales/serviceSale";
import type { Slice } from "../slice";
import { dropReminder } from "./bookingReminders";
import { bookingSaleId } from "./bookingSale";

export interface AppointmentActions {
  addAppointment(appointment: New<Appointment>): void;
  /** A booking that is done or cancelled loses its reminder on this device, as does one that is deleted. */
  updateAppointment(id: string, patch: Partial<Appointment>): void;
  deleteAppointment(id: string): void;
  /**
   * Finishes a booking with a sale of its amount, paid by UPI. False when it is no longer upcoming; it is again once that
   * sale is deleted.
   */
  billAppointment(id: string): boolean;
}

export const appointmentActions = (slice: Slice): AppointmentActions => {
  const { get, platform } = slice;
  const appointments = recordList(slice, "appointments", "apt");

  return {
    addAppointment: (appointment) => void appointments.add(appointment),

    updateAppointment(id, patch) {
      appointments.update(id, patch);
      if (patch.status === "done" || patch.status === "cancelled") dropReminder(platform.storage, id);
    },

    deleteAppointment(id) {
      appointments.remove(id);
      dropReminder(platform.storage, id);
    },

    billAppointment(id) {
      const booking = get().appointments.find((appointment) => appointment.id === id);
      if (booking?.status !== "upcoming") return false;
      get().addSale({
        id: bookingSaleId(id, get().billMoves),
        date: todayISO(),
        time: clockTime(),
        customer: booking.client,
        ...(booking.phone && { custPhone: booking.phone }),
        ...soldService(booking.serviceName || "Service", booking.amount ?? 0, booking.serviceId),
        mode: "upi",
      });
      get().updateAppointment(id, { status: "done" });
      return true;
    },
  };
};
