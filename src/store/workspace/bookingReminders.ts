import { dropById } from "@/base/lists";
import type { Platform } from "@/platform/platform";
import type { Appointment } from "../records/workspace";

/** A booking of which the user wants to be reminded. Whose it is stays in the books: this list is readable behind a lock. */
export interface BookingReminder {
  id: string;
  /** Local date and time, "YYYY-MM-DDTHH:MM". */
  at: string;
  fired: boolean;
}

/** One list for all businesses of the device. The frame rings what is due in it. */
export const REMINDERS_KEY = "ravelkit.reminders";

type Storage = Platform["storage"];

/** Sets the alarm of a booking, unless it has one. False when it will not ring. */
export function setReminder(storage: Storage, { id, date, time }: Appointment): boolean {
  const reminders = readReminders(storage);
  if (!reminders || !date) return false;
  if (reminders.some((reminder) => reminder.id === id)) return true;
  const added = { id, at: `${date}T${time || "09:00"}`, fired: false };
  return storage.set(REMINDERS_KEY, JSON.stringify([...reminders, added])) === "ok";
}

/** Takes the alarm of a booking off this device. */
export function dropReminder(storage: Storage, id: string): void {
  const reminders = readReminders(storage) ?? [];
  const left = dropById(reminders, id);
  if (left !== reminders) storage.set(REMINDERS_KEY, JSON.stringify(left));
}

/** Nothing, when what is stored is no list of reminders. */
export function readReminders(storage: Storage): BookingReminder[] | undefined {
  try {
    const list: unknown = JSON.parse(storage.get(REMINDERS_KEY) || "[]");
    return Array.isArray(list) && list.every(Boolean) ? (list as BookingReminder[]) : undefined;
  } catch {
    return undefined;
  }
}
