import { expect, it } from "vitest";
import type { Gate } from "./gate";
import { keepPage, type KeptPage } from "./keptPage";

/** Whether a draft that was typed at the first gate is still there at the last one. */
function keepsDraft(path: string, steps: [gate: Gate, owner: string][]) {
  let page: KeptPage | null = null;
  const openings = steps.map(([gate, owner]) => {
    page = keepPage(page, gate, owner, path);
    return page?.opening;
  });
  return openings.every((opening) => opening === openings[0]);
}

it.each<[why: string, stays: boolean, between: Gate[], owner: string, path?: string]>([
  ["the vault was locked", true, ["lock"], "biz1"],
  ["so it was, and the device has several businesses", true, ["lock", "pickBusiness"], "biz1"],
  ["somebody else logged in after that", false, ["lock"], "biz1 s1"],
  ["the vault was locked over a PIN", false, ["lock"], "biz1", "/settings/security"],
  ["the account was signed out", false, ["lock", "signIn", "lock"], "biz1"],
  ["another business was picked", false, ["pickBusiness"], "biz2"],
  ["the page itself opened another business", true, [], "biz2"],
])("when %s, a draft stays: %s", (_, stays, between, owner, path = "/invoices") => {
  const steps = between.map((gate): [Gate, string] => [gate, "biz1"]);
  expect(keepsDraft(path, [["frame", "biz1"], ...steps, ["frame", owner]])).toBe(stays);
});

it("does not stand behind the picker of somebody else", () => {
  const page = { opening: 0, owner: "biz1 ", isWaiting: true };
  expect(keepPage(page, "pickBusiness", "biz2 ", "/invoices")).toBe(page);
  expect(keepPage(page, "pickBusiness", "biz1 s1", "/invoices")).toBeNull();
});
