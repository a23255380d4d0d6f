import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import type { Collection } from "@/store/parties/collections";
import type { Business } from "@/store/records/business";

type Urgency = Omit<Collection, "due">;

/** The WhatsApp message that asks a party to pay. It is English in every language of the screen. */
export function reminderText(
  name: string,
  due: number,
  collection: Urgency,
  business: Pick<Business, "name" | "upiId">,
  today: string,
): string {
  const parts = [
    `Namaste ${name}${/\bji$/i.test(name.trim()) ? "" : " ji"},`,
    `Payment reminder from *${business.name || "us"}*.`,
    "",
    `Balance due: *${inr(due)}*`,
    urgency(collection, today),
    business.upiId ? `\nPay by UPI: ${business.upiId}` : "",
    "",
    "Please ignore if already paid. Thank you.",
  ];
  return parts.filter((part, at) => part !== "" || parts[at - 1] !== "").join("\n");
}

function urgency({ overdue, lateDays, dueToday, dueWeek, nextDue }: Urgency, today: string): string {
  if (overdue > 0) return `${inr(overdue)} of it is ${counted(lateDays, "day")} past due.`;
  if (dueToday > 0) return `${inr(dueToday)} is due today.`;
  return dueWeek > 0 ? `${inr(dueWeek)} falls due on ${fmtDate(nextDue ?? today)}.` : "";
}
