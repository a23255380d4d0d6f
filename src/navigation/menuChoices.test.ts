import { expect, it } from "vitest";
import { createTestPlatform } from "@/test/testPlatform";
import { MENU_HIDDEN_KEY, MENU_ORDER_KEY, readPages, showStaffPages } from "./menuChoices";

it.each([
  ["/invoices /crm /attendance", "/invoices /crm /staff /attendance"],
  ["/invoices /crm", "/invoices /staff /crm"],
  ["/crm /bank", "/crm /bank /staff"],
  ["/staff /crm /attendance", "/staff /crm /attendance"],
])("brings the staff back into the menu %s", (before, after) => {
  const { storage } = createTestPlatform();
  storage.set(MENU_ORDER_KEY, JSON.stringify(before.split(" ")));
  storage.set(MENU_HIDDEN_KEY, '["/staff","/salary","/leave","/attendance"]');
  expect(showStaffPages(storage)).toBe(true);
  expect(readPages(storage, MENU_ORDER_KEY)).toEqual(after.split(" "));
  expect(readPages(storage, MENU_HIDDEN_KEY)).toEqual(["/leave"]);
});

it("makes no list where there is none, and stops at one that cannot be read", () => {
  const { storage } = createTestPlatform();
  expect([showStaffPages(storage), storage.keys()]).toEqual([true, []]);
  storage.set(MENU_HIDDEN_KEY, "{broken");
  storage.set(MENU_ORDER_KEY, '["/crm"]');
  expect([showStaffPages(storage), storage.get(MENU_ORDER_KEY)]).toEqual([false, '["/crm"]']);
});
