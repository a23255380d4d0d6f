import { expect, it } from "vitest";
import type { ImportKind } from "../columns/fields";
import { testShop } from "../testShop";

it.each<[ImportKind, string, string[]]>([
  [
    "parties",
    "Name,Mobile,Balance\nSri,12,500\nOm,,300 Cr\nTara,,50.50 Cr\nRam,,10 Cr\nUma,,1 Cr\n,,75",
    ["Advance / credit balance left out: “Om”, “Tara”, “Ram” and 1 more, ₹361.50.", "No name, skipped: “row 7”, ₹75."],
  ],
  [
    "parties",
    "Name,Balance\nSri,12 hundred\nOm,300\nTara,2.5k",
    ['Balance (udhar) "12 hundred" not understood: “Sri”, “Tara”.'],
  ],
  // The sum of the list, without a word.
  ["parties", "Name,Balance\nSri,500\nOm,300\n,800", []],
  ["items", "Item,Qty,Rate\nSoap,5,20\n,7,30\nOil,,", ["No name, skipped: “row 3”."]],
  ["items", "Item,Packing,Rate\nSalt,1 kg,28\n,500 gm,15", ["No name, skipped: “row 3”."]],
  [
    "bills",
    "Party,Bill no,Amount\nSri,1,5 hundred\nOm,2,2.5k\nTara,3,0\nRam,4,90 Cr",
    ['Amount "5 hundred" not understood: “Sri”, “Om”.', "Advance / credit balance left out: “Ram”, ₹90."],
  ],
  [
    "bills",
    "Party,Bill no,Amount\nHUL,9921,130000 Cr\nHUL,10233,100000 Cr",
    ["Advance / credit balance left out: “HUL”, ₹2,30,000.", "If you owe these to suppliers, choose Suppliers above."],
  ],
  [
    "parties",
    "Name,Balance\nSri,0\nHUL,-500",
    ["Advance / credit balance left out: “HUL”, ₹500.", "If you owe these to suppliers, choose Suppliers above."],
  ],
  [
    "suppliers",
    "Name,Balance\nSri,-500",
    [
      "Supplier owes you (advance), balance left out: “Sri”, ₹500.",
      "If these are customers who owe you, choose Customers above.",
    ],
  ],
])("names what a file of %s has and the books will lack: %#", (kind, file, expected) => {
  expect(testShop({}).bringIn(kind, file).losses).toEqual(expected);
});

it.each(["parties", "suppliers"] as const)("names %s whose balance another list replaces", (kind) => {
  const { bringIn } = testShop({});
  bringIn(kind, "Name,Balance\nSri,500\nOm,40\nTara,");
  expect(bringIn(kind, "Name,Balance\nSri,300\nOm,40\nTara,70").losses).toEqual([
    "Replaces the balance in the app: “Sri”, ₹500.",
  ]);
});
