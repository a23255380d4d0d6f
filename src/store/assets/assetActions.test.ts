/*
 * Takes one asset through the store's actions and compares the whole list strictly, so a field
 * left behind as undefined would fail too.
 */
import { expect, it } from "vitest";
import { createTestPlatform } from "@/test/testPlatform";
import { createBiz } from "../createBiz";

it("edits, sells and revives an asset", () => {
  const state = createBiz(createTestPlatform()).getState;
  const bought = { name: "Van", category: "vehicle", cost: 500_000, boughtOn: "2026-04-01", location: "Shop" };
  const id = state().addAsset(bought);

  // The id in a patch is ignored, and the location given as undefined goes.
  state().updateAsset(id, { id: "other", name: "Delivery van", location: undefined });
  const { location: _, ...left } = bought;
  const van = { ...left, id, name: "Delivery van", status: "active" };
  expect(state().assets).toStrictEqual([van]);

  // A negative sale amount is kept as 0.
  state().disposeAsset(id, "sold", "2026-07-01", -5);
  expect(state().assets).toStrictEqual([{ ...van, status: "sold", disposedOn: "2026-07-01", saleAmount: 0 }]);
  state().reviveAsset(id);
  expect(state().assets).toStrictEqual([van]);

  const before = state();
  // An unknown id returns before set and the log, so the state stays the very same object.
  state().disposeAsset("gone", "scrapped", "2026-07-01", 0);
  expect(state()).toBe(before);
});
