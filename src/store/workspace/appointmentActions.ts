import type { Slice } from "../slice";

export interface AppointmentActions {}

export const appointmentActions = (_: Slice): AppointmentActions => ({});
