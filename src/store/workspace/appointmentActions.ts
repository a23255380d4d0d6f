import { recordList, type New } from "../recordList";
import type { Appointment } from "../records/workspace";
import type { Slice } from "../slice";

export interface AppointmentActions {
  addAppointment(appointment: New<Appointment>): void;
  updateAppointment(id: string, patch: Partial<Appointment>): void;
  deleteAppointment(id: string): void;
}

export const appointmentActions = (slice: Slice): AppointmentActions => {
  const appointments = recordList(slice, "appointments", "apt");
  return {
    addAppointment: (appointment) => void appointments.add(appointment),
    updateAppointment: appointments.update,
    deleteAppointment: appointments.remove,
  };
};
