import { expect, it } from "vitest";
import type { Appointment } from "@/store/records/workspace";
import { aProduct } from "@/test/builders";
import { bookingOf, bookingsIn, type BookingTab, firstDraft } from "./bookings";
import { confirmationMail, detailsLink, reminderLinks } from "./messages";

const TODAY = "2026-07-17";
const at = (date: string, time: string, status: string): Appointment => ({
  id: `${date} ${time}`,
  date,
  time,
  status,
  client: "Asha",
});
const listed = (tab: BookingTab, bookings: Appointment[]) => bookingsIn(tab, bookings, TODAY).map(({ id }) => id);

it("lists what is to come soonest first, and what is missed with the cancelled", () => {
  const bookings = [
    at("2026-07-18", "", "upcoming"),
    at("2026-07-16", "23:00", "upcoming"),
    at(TODAY, "18:00", "upcoming"),
    at("", "10:00", "upcoming"),
    at(TODAY, "00:30", "upcoming"),
    at("2026-07-20", "10:00", "cancelled"),
    at(TODAY, "09:00", "done"),
  ];
  expect(listed("upcoming", bookings)).toEqual(["2026-07-17 00:30", "2026-07-17 18:00", "2026-07-18 "]);
  expect(listed("old", bookings)).toEqual(["2026-07-20 10:00", "2026-07-16 23:00", " 10:00"]);
  expect(listed("done", bookings)).toEqual(["2026-07-17 09:00"]);
});

it("shows all that is open, but only the latest twenty of the past", () => {
  const many = (status: string) => Array.from({ length: 25 }, (_, n) => at(TODAY, `10:${n + 10}`, status));
  const done = listed("done", many("done"));
  expect([done.length, done[0], done.at(-1)]).toEqual([20, "2026-07-17 10:34", "2026-07-17 10:15"]);
  expect(listed("upcoming", many("upcoming"))).toHaveLength(25);
  const missed = listed("old", [at("2026-07-01", "10:00", "upcoming"), ...many("cancelled")]);
  expect([missed.length, missed.at(-1)]).toEqual([21, "2026-07-01 10:00"]);
});

const services = [aProduct({ id: "facial", name: "Facial", price: 850 })];
const typed = { ...firstDraft(TODAY), client: " Asha ", serviceName: " Trim ", amount: 120, place: " Studio " };

it.each([
  [{}, ["Trim", 120, undefined, ""]],
  [{ amount: 1250.505 }, ["Trim", 1250.51, undefined, ""]],
  [{ serviceId: "facial" }, ["Facial", 850, "facial", ""]],
  [{ serviceId: "deleted" }, ["Trim", 120, undefined, ""]],
  [{ serviceId: "facial", kind: "meeting" }, ["मीटिंग", 120, undefined, "Studio"]],
  [{ kind: "meeting", serviceName: "", amount: undefined }, ["मीटिंग", 0, undefined, "Studio"]],
  [{ serviceName: " " }, undefined],
  [{ client: " ", serviceId: "facial" }, undefined],
])("books only what the form shows: %o", (fields, booked) => {
  const booking = bookingOf({ ...typed, ...fields }, services, "मीटिंग");
  expect(booking && [booking.serviceName, booking.amount, booking.serviceId, booking.place]).toEqual(booked);
});

it("words the messages to the client, with and without the details", () => {
  const bare = { ...at(TODAY, "", "upcoming"), serviceName: "Cut & dry" };
  const full = {
    ...bare,
    time: "16:30",
    phone: "9876543210",
    email: "asha@example.com",
    place: "Studio",
    note: "Late",
  };
  const salon = { name: "Glow", email: "glow@example.com" };
  const nameless = { name: "", email: "" };

  expect(Object.values(reminderLinks(full, salon)).map(decodeURIComponent)).toEqual([
    'https://wa.me/919876543210?text=Hi Asha! Reminder: your booking "Cut & dry" on 17 Jul 2026 at 16:30 with Glow. Reply to confirm.',
    'sms:9876543210?body=Reminder: your booking "Cut & dry" on 17 Jul 2026 at 16:30 with Glow.',
  ]);
  expect([detailsLink(full, salon), detailsLink(bare, nameless)].map(decodeURIComponent)).toEqual([
    "mailto:glow@example.com?subject=Booking: Asha — 2026-07-17 16:30&body=Asha (9876543210)\nCut & dry\n17 Jul 2026 at 16:30\nPlace: Studio\nNote: Late",
    "mailto:?subject=Booking: Asha — 2026-07-17 &body=Asha (no phone)\nCut & dry\n17 Jul 2026 at —",
  ]);
  expect(confirmationMail(full, salon, "Booking confirmed")).toEqual({
    to: "asha@example.com",
    replyTo: "glow@example.com",
    subject: "Booking confirmed: Cut & dry — 2026-07-17",
    text: 'Hi Asha,\n\nYour booking "Cut & dry" is confirmed for 2026-07-17 at 16:30 (Studio) with Glow.\n\nReply to this email to reschedule.\n\nThanks!',
    html: expect.stringMatching(/Cut &amp; dry.*2026-07-17 at 16:30.*Studio.*Sent by Glow — reply to reschedule/),
  });
  expect(confirmationMail(bare, nameless, "").text).toContain("for 2026-07-17 at — with us.");
});
