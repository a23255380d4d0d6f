import { expect, it } from "vitest";
import { createTestPlatform } from "@/test/testPlatform";
import { sidebarLayout } from "./sidebarLayout";

it.each([
  ['["/crm"]', '["/bank", "/clinic", "/orders"]', { hasOrder: true, hidden: 2 }],
  ["[]", '["/clinic"]', { hasOrder: false, hidden: 0 }],
  ["no list", '["/bank"]', { hasOrder: false, hidden: 0 }],
  ['["/crm"]', "{}", { hasOrder: false, hidden: 0 }],
])("the order %s with %s hidden", (order, hidden, layout) => {
  const { storage } = createTestPlatform();
  storage.set("ravelkit.nav.order", order);
  storage.set("ravelkit.nav.hidden", hidden);
  expect(sidebarLayout(storage)).toEqual(layout);
});
