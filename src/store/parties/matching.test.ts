/*
 * Checks that a bill finds exactly one party, whichever way it is looked up. The keyed
 * `partyFinder` is held against the plain search of `findParty`, and `recordsOf` is asked for each
 * party in turn.
 */
import { expect, it } from "vitest";
import { aParty } from "@/test/builders";
import { findParty, partyFinder, recordsOf } from "./matching";

it("finds through its keys the same party as by going through the list, in either order of the list", () => {
  const names = ["Sri Traders", " sri traders ", "Do Bhai", ""];
  const phones = ["9800000147", "+91 98000 00147", "9800000258", "", undefined];
  const everybody = names.flatMap((name) => phones.map((phone) => ({ name, phone })));

  // These parties have neither id nor date, so equal copies tie and the first in the list wins.
  // `toBe` wants that very object, which shows that both ways break ties alike.
  for (const parties of [everybody, everybody.toReversed(), everybody.slice(2, 3)]) {
    const partyOf = partyFinder(parties);
    for (const { name, phone } of everybody)
      expect(partyOf({ customer: name, custPhone: phone })).toBe(findParty(parties, name, phone));
  }
});

it.each([
  [
    "the one with its name and phone",
    ["Raju", "1"],
    [
      ["Raju", ""],
      ["Sri", "1"],
      ["Raju", "1"],
    ],
    2,
  ],
  [
    "the one with its name and no phone either",
    ["Raju", ""],
    [
      ["Raju", "1"],
      ["Raju", ""],
    ],
    1,
  ],
  [
    "the oldest of its namesakes",
    ["Raju", ""],
    [
      ["Sri", "3"],
      ["Raju", "1"],
      ["Raju", "2"],
    ],
    1,
  ],
  [
    "the one of that name, before somebody came who has its phone",
    ["Raju", "1"],
    [
      ["Raju", ""],
      ["Raju Traders", "1"],
    ],
    0,
  ],
  [
    "the one of that phone, before a namesake came",
    ["Raju", "1"],
    [
      ["Raju Traders", "1"],
      ["Raju", ""],
    ],
    0,
  ],
])("puts a bill into one khata only: %s", (_, [customer, custPhone], parties, owner) => {
  // The position in the table sets the age: the first party is the oldest.
  const all = parties.map(([name, phone], at) => aParty({ name, phone, createdDate: `2026-04-0${at + 1}` }));
  const bill = { customer, custPhone };
  for (const listed of [all, all.toReversed()]) {
    // Collects the index of each party that claims the bill, so a second claim would lengthen the
    // array. Reversing the list shows that age decides, not position.
    expect(all.flatMap((party, at) => recordsOf(party, [bill], listed).map(() => at))).toEqual([owner]);
    expect(findParty(listed, customer, custPhone)).toBe(all[owner]);
  }
});
