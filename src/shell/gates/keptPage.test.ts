import { expect, it } from "vitest";
import type { Gate } from "./gate";
import { keepPage, type KeptPage } from "./keptPage";

/** Whether a draft that was typed at the first step is still there after the last one. */
function keepsDraft(...steps: [gate: Gate, owner: string, openElsewhere?: boolean][]) {
  let page: KeptPage | null = null;
  const openings = steps.map(([gate, owner, openElsewhere = false]) => {
    page = keepPage(page, gate, owner, openElsewhere);
    return page?.opening;
  });
  return openings.every((opening) => opening === openings[0]);
}

it.each([
  ["another window took the vault", true, [["lock", "biz1", true]], "biz1"],
  [
    "so it did, and the device has several businesses",
    true,
    [
      ["lock", "biz1", true],
      ["pickBusiness", "biz1"],
    ],
    "biz1",
  ],
  ["somebody else logged in here after that", false, [["lock", "biz1", true]], "biz1 s1"],
  ["the user locked it", false, [["lock", "biz1"]], "biz1"],
  ["another business was picked", false, [["pickBusiness", "biz1"]], "biz2"],
  ["the page itself opened another business", true, [], "biz2"],
] as const)("when %s, a draft stays: %s", (_, stays, between, owner) => {
  expect(
    keepsDraft(["frame", "biz1"], ...between.map((step) => [...step] as [Gate, string, boolean?]), ["frame", owner]),
  ).toBe(stays);
});
