import { expect, it } from "vitest";
import { findParty, partyFinder } from "./matching";

it("finds through its keys the same party as by going through the list, in either order of the list", () => {
  const names = ["Sri Traders", " sri traders ", "Do Bhai", ""];
  const phones = ["9800000147", "+91 98000 00147", "9800000258", "", undefined];
  const everybody = names.flatMap((name) => phones.map((phone) => ({ name, phone })));

  for (const parties of [everybody, everybody.toReversed(), everybody.slice(2, 3)]) {
    const partyOf = partyFinder(parties);
    for (const { name, phone } of everybody)
      expect(partyOf({ customer: name, custPhone: phone })).toBe(findParty(parties, name, phone));
  }
});
