import { numberOf, type Typed } from "@/base/figures";
import { byText } from "@/base/lists";
import { round2 } from "@/base/money";
import type { New } from "@/store/recordList";
import type { Product } from "@/store/records/stock";
import type { Appointment } from "@/store/records/workspace";

export type BookingTab = "upcoming" | "done" | "old";

const PAST_SHOWN = 20;

const soonestFirst = (a: Appointment, b: Appointment) => byText(a.date, b.date) || byText(a.time ?? "", b.time ?? "");

/** The bookings of one tab: all that are to come, soonest first, or the latest twenty of the others and what is open. */
export function bookingsIn(tab: BookingTab, bookings: readonly Appointment[], today: string): Appointment[] {
  const found = bookings.filter((booking) => tabOf(booking, today) === tab);
  if (tab === "upcoming") return found.sort(soonestFirst);
  return found.sort((a, b) => soonestFirst(b, a)).filter(({ status }, at) => at < PAST_SHOWN || status === "upcoming");
}

function tabOf({ status, date }: Appointment, today: string): BookingTab | undefined {
  if (status === "upcoming") return date < today ? "old" : "upcoming";
  return status === "done" ? "done" : status === "cancelled" ? "old" : undefined;
}

/** What is emptied after each booking. Kind, day, time and place stay for the next. */
export const NO_CLIENT = {
  client: "",
  phone: "",
  email: "",
  serviceId: "",
  serviceName: "",
  amount: undefined as Typed,
  note: "",
};

/** The form as the page opens. */
export const firstDraft = (today: string) => ({ ...NO_CLIENT, kind: "service", date: today, time: "10:00", place: "" });

export type BookingDraft = ReturnType<typeof firstDraft>;

/**
 * The booking that a form describes; nothing while the client or the service has no name. What the chosen kind does not
 * show does not count: a service picked earlier would be billed, and the last client's address mailed to this one.
 */
export function bookingOf(
  draft: BookingDraft,
  services: readonly Product[],
  kindLabel: string,
): New<Appointment> | undefined {
  const isService = draft.kind === "service";
  const service = isService ? services.find(({ id }) => id === draft.serviceId) : undefined;
  const client = draft.client.trim();
  const serviceName = isService ? (service?.name ?? draft.serviceName.trim()) : kindLabel;
  if (!client || !serviceName) return undefined;
  return {
    date: draft.date,
    time: draft.time,
    client,
    phone: draft.phone,
    email: draft.email.trim(),
    kind: draft.kind,
    place: isService ? "" : draft.place.trim(),
    ...(service && { serviceId: service.id }),
    serviceName,
    amount: service ? service.price : round2(numberOf(draft.amount)),
    status: "upcoming",
    note: draft.note.trim(),
  };
}
