import { expect, it } from "vitest";
import { aParty } from "@/test/builders";
import { findCustomers, sharedNames } from "./findCustomers";

const ram = aParty({ name: "Ram Traders", phone: "+91 98765 43210" });
const other = aParty({ name: "ram traders ", phone: "9811111111", address: "Shop 98, Pune" });
const sri = aParty({ name: "Sri Stores", phone: "", gstin: "27AABPR0000B1ZN" });
const parties = [ram, other, sri];
/** Written past the program. */
const odd = { ...ram, name: 98765, phone: 9_876_543_210, gstin: {} } as unknown as typeof ram;

it.each([
  ["98765", [ram]],
  ["\u202a+91\u00a098765\u00a043210\u202c", [ram]],
  ["ram 98", [ram, other]],
  ["shop 98", [ram, other]],
  ["aabpr", [sri]],
  ["", parties],
  ["nobody", []],
])("finds the parties that %j may mean", (typed, found) =>
  expect(findCustomers([odd, ...parties], typed)).toEqual(found),
);

it("knows the names that several parties share, and lists no more than 15", () => {
  expect([...sharedNames(parties)]).toEqual(["ram traders"]);
  expect(findCustomers(Array.from({ length: 40 }, () => sri), "sri")).toHaveLength(15); // prettier-ignore
});
