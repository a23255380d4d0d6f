import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { createBiz } from "@/store/createBiz";
import { setReminder } from "@/store/workspace/bookingReminders";
import { createTestPlatform } from "@/test/testPlatform";
import { remind } from "./reminders";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function aShop(session: "owner" | "staff" = "owner", ...perms: string[]) {
  const platform = createTestPlatform();
  const store = createBiz(platform);
  store.setState({
    activeBizId: "biz1",
    session: session === "owner" ? { kind: "owner" } : { kind: "staff", staffId: "s1", name: "Bablu", perms },
  });
  const dailyBrief = vi.fn(async () => ["Collect ₹500", "Reorder dal", "One cheque", "GST return"]);
  const lookAt = async (time: string) => {
    vi.setSystemTime(new Date(time));
    platform.test.seen.notices.length = 0;
    await remind(platform, store.getState(), { dailyBrief });
    return platform.test.seen.notices.map(({ title, body }) => `${title}: ${body}`);
  };
  return { platform, store, dailyBrief, lookAt };
}

it("tells of a booking once and only whoever may see it, also when its time passed meanwhile, and forgets it a day later", async () => {
  const { platform, store, lookAt } = aShop("staff", "home");
  const booking = { id: "a1", date: "2026-07-17", time: "10:00", client: "Asha", serviceName: "Fitting" };
  store.setState({ appointments: [booking] });
  for (const id of ["a1", "of another business"]) setReminder(platform.storage, { ...booking, id });
  expect(platform.storage.get("ravelkit.reminders")).not.toContain("Asha");

  expect(await lookAt("2026-07-17T10:20")).toEqual([]);
  store.setState({ session: { kind: "staff", staffId: "s2", name: "Meena", perms: ["bookings"] } });
  expect(await lookAt("2026-07-17T09:59")).toEqual([]);
  expect(await lookAt("2026-07-17T10:30")).toEqual([
    "Booking reminder: Asha — Fitting",
    "Booking reminder: A booking is starting now.",
  ]);
  expect(await lookAt("2026-07-17T10:31")).toEqual([]);
  await lookAt("2026-07-18T10:01");
  expect(platform.storage.get("ravelkit.reminders")).toBe("[]");
});

it("tells of a bill when it is due and once more when it is late, but not to staff who may not see it", async () => {
  const { platform, store, lookAt } = aShop("staff", "sales");
  for (const key of ["ravelkit.reminders", "ravelkit.recurNotified"]) platform.storage.set(key, "[damaged");
  const rent = { id: "r1", label: "Godown rent", amount: 18000, category: "Rent", freq: "monthly" as const };
  const bill = { ...rent, dayOfMonth: 17, leadDays: 2, paidPeriods: [], active: true };
  store.setState({ recurring: [bill, { ...bill, id: "r2", active: false }] });

  expect(await lookAt("2026-07-14T12:00")).toEqual([]);
  const { session } = store.getState();
  store.setState({ session: { kind: "staff", staffId: "s2", name: "Meena", perms: ["home"] } });
  expect(await lookAt("2026-07-15T11:00")).toEqual([]);
  store.setState({ session });
  expect(await lookAt("2026-07-15T12:00")).toEqual(["Bill due soon: Godown rent · ₹18,000 · due in 2d"]);
  expect(await lookAt("2026-07-17T12:00")).toEqual([]);
  expect(await lookAt("2026-07-18T12:00")).toEqual(["Bill overdue: Godown rent · ₹18,000 · overdue since 17 Jul 2026"]);
  expect(await lookAt("2026-07-19T12:00")).toEqual([]);
});

it("sums up the owner's day once, from eight o'clock on", async () => {
  const { dailyBrief, lookAt } = aShop();
  expect(await lookAt("2026-07-17T07:59")).toEqual([]);
  expect(await lookAt("2026-07-17T08:00")).toEqual(["Your day at a glance: Collect ₹500 · Reorder dal · One cheque"]);
  expect(await lookAt("2026-07-17T09:00")).toEqual([]);
  // A day that could not be summed up is not tried again.
  dailyBrief.mockRejectedValueOnce(new Error("offline"));
  expect(await lookAt("2026-07-18T08:00")).toEqual([]);
  expect(await lookAt("2026-07-18T08:01")).toEqual([]);
});

it("tells nothing while notices are off, and all of it once they are on", async () => {
  const { platform, store, lookAt } = aShop();
  const rent = { id: "r1", label: "Godown rent", amount: 18000, category: "Rent", freq: "monthly" as const };
  store.setState({ recurring: [{ ...rent, dayOfMonth: 17, leadDays: 2, paidPeriods: [], active: true }] });
  const { notifications } = platform;
  const { state, notify } = notifications;
  notifications.state = async () => "off";
  expect(await lookAt("2026-07-17T08:00")).toEqual([]);
  notifications.state = state;
  notifications.notify = async () => false;
  expect(await lookAt("2026-07-17T08:01")).toEqual([]);
  notifications.notify = notify;
  expect(await lookAt("2026-07-17T08:02")).toEqual([
    "Bill due soon: Godown rent · ₹18,000 · due today",
    "Your day at a glance: Collect ₹500 · Reorder dal · One cheque",
  ]);
});
