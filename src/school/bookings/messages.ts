import { APP_NAME } from "@/base/config";
import { fmtDate } from "@/base/dates";
import { mailto, smsLink, waLink } from "@/base/links";
import { prettyEmail } from "@/platform/prettyEmail";
import type { Business } from "@/store/records/business";
import type { Appointment } from "@/store/records/workspace";

type Sender = Pick<Business, "name" | "email">;

/** The links that remind the client by WhatsApp and by SMS. */
export function reminderLinks({ client, serviceName = "", date, time, phone = "" }: Appointment, { name }: Sender) {
  const text = `Reminder: your booking "${serviceName}" on ${fmtDate(date)} at ${time || "—"} with ${name || "us"}.`;
  return { whatsApp: waLink(phone, `Hi ${client}! ${text} Reply to confirm.`), sms: smsLink(phone, text) };
}

/** The link that writes a booking's details to the business's own address. */
export function detailsLink(booking: Appointment, { email }: Sender): string {
  const { client, serviceName = "", date, time = "", phone, place, note } = booking;
  const lines = [`${client} (${phone || "no phone"})`, serviceName, `${fmtDate(date)} at ${time || "—"}`];
  if (place) lines.push(`Place: ${place}`);
  if (note) lines.push(`Note: ${note}`);
  return mailto(email ?? "", `Booking: ${client} — ${date} ${time}`, lines.join("\n"));
}

/** The mail that confirms a booking to its client. */
export function confirmationMail(booking: Appointment, { name, email }: Sender, title: string) {
  const { client, serviceName = "", date, time, place } = booking;
  const when = `${date} at ${time || "—"}`;
  const card = prettyEmail({
    brand: name || APP_NAME,
    title,
    intro: `Hi ${client}, your booking is confirmed.`,
    rows: [["Service", serviceName], ["Date", when], ...(place ? [["Place", place] as const] : [])],
    footer: `Sent by ${name || "us"} — reply to reschedule`,
  });
  return {
    to: booking.email ?? "",
    subject: `Booking confirmed: ${serviceName} — ${date}`,
    text: [
      `Hi ${client},`,
      `Your booking "${serviceName}" is confirmed for ${when}${place ? ` (${place})` : ""} with ${name || "us"}.`,
      "Reply to this email to reschedule.",
      "Thanks!",
    ].join("\n\n"),
    html: card.html,
    replyTo: email || undefined,
  };
}
