import { IS_HATU } from "@/base/config";
import { fmtDate, todayISO } from "@/base/dates";
import { inr } from "@/base/money";
import { recurDue } from "@/base/recurring";
import { t } from "@/language/dictionary";
import { loadLanguage } from "@/language/tables";
import { mayOpen } from "@/navigation/routePermissions";
import type { Platform } from "@/platform/platform";
import type { BizState } from "@/store/bizState";
import { type BookingReminder, readReminders, REMINDERS_KEY } from "@/store/workspace/bookingReminders";
import { readSmall } from "@/vault/shared/smallTexts";
import { deviceServices, type ShellServices } from "../services";

const BILLS_KEY = "ravelkit.recurNotified";
const MINUTE = 60_000;
const DAY = 86_400_000;
const BRIEF_HOUR = 8;
const BRIEF_LINES = 3;

type Planner = Pick<ShellServices, "dailyBrief">;
type Device = Pick<Platform, "storage" | "notifications">;

/** Looks every minute for what is due and tells it with a notice, until the returned function is called. */
export function startReminders(device: Device, get: () => BizState) {
  const tick = () => void remind(device, get(), deviceServices).catch(() => undefined);
  tick();
  const timer = setInterval(tick, MINUTE);
  return () => clearInterval(timer);
}

/**
 * One look: bookings, the owner's day, bills that come again. What cannot be read ends it until the next one. While
 * notices are off nothing counts as told: it comes once they are on.
 */
export async function remind(device: Device, state: BizState, services: Planner): Promise<void> {
  if ((await device.notifications.state()) !== "on") return;
  remindOfBookings(device, state);
  const brief = tellTheDay(device, state, services).catch(() => undefined);
  await remindOfBills(device, state);
  await brief;
}

function remindOfBookings({ storage, notifications }: Device, { appointments, session }: BizState) {
  // It waits for somebody who may know who comes.
  if (!mayOpen(session, "/appointments")) return;
  const bookings = readReminders(storage) ?? [];
  const now = Date.now();
  const timeOf = ({ at }: BookingReminder) => new Date(at).getTime();
  const due = bookings.filter((booking) => !booking.fired && timeOf(booking) <= now);
  const left = bookings
    .map((booking) => (due.includes(booking) ? { ...booking, fired: true } : booking))
    .filter((booking) => !booking.fired || timeOf(booking) > now - DAY);
  if (due.length > 0 || left.length < bookings.length) storage.set(REMINDERS_KEY, JSON.stringify(left));
  for (const { id } of due) {
    // Another business's booking is not among these.
    const booking = appointments.find((each) => each.id === id);
    const label = booking ? `${booking.client} — ${booking.serviceName ?? ""}` : "A booking is starting now.";
    void notifications.notify("Booking reminder", label, { tag: `appt-${id}` });
  }
}

async function tellTheDay({ storage, notifications }: Device, state: BizState, services: Planner) {
  const { activeBizId, session, lang } = state;
  if (!IS_HATU || !activeBizId || session?.kind === "staff" || new Date().getHours() < BRIEF_HOUR) return;
  const key = `hatuvesk.brief.${activeBizId}`;
  const today = todayISO();
  if (storage.get(key) === today) return;
  // Before anything is worked out, so that the next look does not begin the same day again.
  storage.set(key, today);
  const lines = await services.dailyBrief(state);
  if (lines.length === 0) return;
  const body = lines.slice(0, BRIEF_LINES).join(" · ");
  await loadLanguage(lang);
  const isShown = await notifications.notify(t(lang, "ai_brief_notif_title"), body, { tag: `brief-${today}` });
  if (!isShown) storage.remove(key);
}

async function remindOfBills({ storage, notifications }: Device, { activeBizId, session, recurring }: BizState) {
  if (!activeBizId || recurring.length === 0 || !mayOpen(session, "/expenses")) return;
  const today = todayISO();
  // What was told last of each bill and period: a bill is told once when it is due, and once more when it is late.
  const told = { ...(readSmall(storage.get(BILLS_KEY)) as Record<string, string> | null) };
  const news = recurring.flatMap((bill) => {
    if (!bill.active) return [];
    const due = recurDue(bill, today);
    const period = `${bill.id}:${due.periodKey}`;
    const isNews = (due.state === "due" || due.state === "overdue") && told[period] !== due.state;
    return isNews ? [{ ...due, bill, period }] : [];
  });
  for (const { bill, period, state, dueDate, daysLeft, periodKey } of news) {
    const isLate = state === "overdue";
    const soon = daysLeft === 0 ? "due today" : `due in ${daysLeft}d`;
    const when = isLate ? `overdue since ${fmtDate(dueDate)}` : soon;
    const body = `${bill.label} · ${inr(bill.amount)} · ${when}`;
    const tag = `recur-${bill.id}-${periodKey}`;
    if (await notifications.notify(isLate ? "Bill overdue" : "Bill due soon", body, { tag })) told[period] = state;
  }
  if (news.length > 0) storage.set(BILLS_KEY, JSON.stringify(told));
}
