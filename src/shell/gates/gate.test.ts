import { expect, it } from "vitest";
import { gateFor, type GateState } from "./gate";

const staff = (...perms: string[]) => ({ kind: "staff" as const, staffId: "s1", name: "Bablu", perms });

const ALL_CLOSED: GateState = {
  path: "/reports",
  hydrated: false,
  account: "missing",
  hasVault: false,
  locked: true,
  addingBusiness: true,
  needsBusiness: true,
  pickBiz: true,
  session: staff("sales"),
};

it("opens the gates one after the other", () => {
  const state = { ...ALL_CLOSED };
  const keys: [string, Partial<GateState>][] = [
    ["loading", { hydrated: true }],
    ["signIn", { account: "unproven" }],
    ["twoFactor", { account: "signedIn" }],
    ["firstRun", { hasVault: true }],
    ["lock", { locked: false }],
    ["addBusiness", { addingBusiness: false }],
    ["firstBusiness", { needsBusiness: false }],
    ["pickBusiness", { pickBiz: false }],
    ["noAccess", { session: staff("reports") }],
  ];
  for (const [gate, key] of keys) {
    expect(gateFor(state)).toBe(gate);
    Object.assign(state, key);
  }
  expect(gateFor(state)).toBe("frame");
});

it.each([
  ["/terms", {}, "bare"],
  ["/data-policy", { hydrated: true, locked: false }, "bare"],
  ["/tutorial", {}, "loading"],
  ["/tutorial", { hydrated: true }, "addBusiness"],
  ["/tutorial", { hydrated: true, addingBusiness: false }, "pickBusiness"],
  ["/tutorial", { hydrated: true, addingBusiness: false, pickBiz: false }, "bare"],
])("answers %s with %j by %s", (path, open, gate) => {
  expect(gateFor({ ...ALL_CLOSED, ...open, path })).toBe(gate);
});
