import { expect, it } from "vitest";
import { createNotifications, noticeId } from "./notifications";
import { createTestPlatform } from "@/test/testPlatform";

/** The phone's plugin, which keeps what is pending. */
function phoneWith(permission: string) {
  let pending: { id: number; title?: string }[] = [];
  const plugin = {
    checkPermissions: async () => ({ display: "prompt" }),
    requestPermissions: async () => ({ display: permission }),
    getPending: async () => ({ notifications: pending }),
    cancel: async (list: { notifications: { id: number }[] }) => {
      pending = pending.filter((notice) => !list.notifications.some(({ id }) => id === notice.id));
    },
    schedule: async (list: { notifications: { id: number; title: string }[] }) => pending.push(...list.notifications),
  };
  const { phone } = createTestPlatform({ phone: { system: "android", plugins: { LocalNotifications: plugin } } });
  return { notices: createNotifications(phone, "/"), pending: () => pending };
}

it("replaces a pending notice with the same tag", async () => {
  const { notices, pending } = phoneWith("granted");
  expect(await notices.ensureNotifPermission()).toBe(true);
  await notices.notify("Rent due", "₹5,000", { tag: "abc" });
  await notices.notify("Rent overdue", "₹5,000", { tag: "abc" });
  await notices.notify("Brief", "3 bills", { tag: "brief", nativeId: 7 });
  expect(pending()).toMatchObject([
    { id: 96354, title: "Rent overdue", extra: { route: "/sales" } },
    { id: 7, title: "Brief" },
  ]);
});

it("answers false when it may not or cannot", async () => {
  expect(await phoneWith("denied").notices.ensureNotifPermission()).toBe(false);
  const bare = createTestPlatform({ phone: { system: "android", plugins: {} } }).phone;
  expect(await createNotifications(bare, "/").notify("Rent due", "")).toBe(false);
  expect(await createNotifications(createTestPlatform().phone, "/").notify("Rent due", "")).toBe(false);
  expect(noticeId("")).toBe(1);
});
